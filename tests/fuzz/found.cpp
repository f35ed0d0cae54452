#include <doctest/doctest.h>

#include "platform/files/files.h"
#include "tests/fuzz/fuzz.h"

TEST_CASE("what once broke a reader of outside data does it no more") {
    for (const FuzzTarget* target : FuzzTarget::All()) {
        for (const auto& file : files::List(std::filesystem::path(PONDRA_SOURCE "/tests/fuzz/found") / target->name)) {
            INFO(file.string());
            const auto bytes = files::Read(file);
            REQUIRE(bytes);
            target->read(*bytes);
        }
    }
}
