#pragma once
#include <string>
#include <vector>

namespace Game {

// A text group's formats for durations, in the order that TimeTools expects.
struct TimeFormatLocStrings {
    static std::vector<std::vector<std::string>> CreateList(const std::string& localeGroup);
    static void Describe();
};

}  // namespace Game
