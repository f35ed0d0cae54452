// Fuzz targets: parsers of external data, called with arbitrary bytes. They may reject them, but must never crash, hang
// or use up all memory.
//
//     static const FuzzTarget zip("zip", [](std::string_view bytes) { ... });
//
// ./test runs them with the files in found/NAME/, each of which once broke something. ./test --long runs a fuzzer for one
// minute per target, and stores new findings there.
#pragma once
#include <string_view>
#include <vector>

struct FuzzTarget {
    FuzzTarget(const char* name, void (*read)(std::string_view bytes)) : name(name), read(read) {
        All().push_back(this);
    }
    static std::vector<const FuzzTarget*>& All() {
        static std::vector<const FuzzTarget*> all;
        return all;
    }
    const char* name;
    void (*read)(std::string_view bytes);
};

// Crashes if the condition is false: for results that a parser must never return.
inline void Insist(bool isRight) {
    if (!isRight) __builtin_trap();
}
