/*
 * Replays stored inputs through the registered fuzz targets as ordinary test cases, without a
 * fuzzer. Each target reads the files in the subfolder that bears its name, such as found/zip.
 */
#include <doctest/doctest.h>

#include "platform/files/files.h"
#include "tests/fuzz/fuzz.h"

using namespace pond;

static void ReadAll(const char* folder) {
    for (const FuzzTarget* target : FuzzTarget::All()) {
        for (const auto& file :
             files::List(std::filesystem::path(PONDRA_SOURCE "/tests/fuzz") / folder / target->name)) {
            // Doctest prints this path with a failed assertion.
            INFO(file.string());
            const auto bytes = files::Read(file);
            REQUIRE(bytes);
            target->read(*bytes);
        }
    }
}

TEST_CASE("inputs that once broke a parser are handled") { ReadAll("found"); }
TEST_CASE("parsers accept the examples from which the fuzzer starts") { ReadAll("seeds"); }
