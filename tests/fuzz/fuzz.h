// Readers of outside data, each fed with any bytes at all. It may refuse them, but never crash, hang or take all memory.
//
//     static const FuzzTarget zip("zip", [](std::string_view bytes) { ... });
//
// ./test feeds them with the files in found/NAME/, which once broke something. ./test --long lets a fuzzer look for new
// ones, a minute each, and puts them there.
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

// For what a reader must never answer.
inline void Insist(bool isRight) {
    if (!isRight) __builtin_trap();
}
