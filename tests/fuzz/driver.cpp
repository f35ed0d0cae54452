// The entry point for the fuzzer. PONDRA_FUZZ selects the target.
#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>

#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <cstdlib>

#include "tests/fuzz/fuzz.h"

namespace {

// Finds the target by its registered name. A missing or unknown name ends the process with code 2.
const FuzzTarget& Wanted() {
    static doctest::Context context;
    // Some targets use REQUIRE, which needs a default context here because no test case is
    // running.
    context.setAsDefaultForAssertsOutOfTestCases();
    const char* name = std::getenv("PONDRA_FUZZ");
    for (const FuzzTarget* target : FuzzTarget::All()) {
        if (name && std::string_view(target->name) == name) return *target;
    }
    std::fputs("PONDRA_FUZZ must name a target\n", stderr);
    std::exit(2);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Looked up once, on the first input, when the static targets have already registered.
    static const FuzzTarget& wanted = Wanted();
    wanted.read({reinterpret_cast<const char*>(data), size});
    return 0;
}
