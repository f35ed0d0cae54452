#pragma once
#include <string>
#include <vector>

namespace Game {

// A group's texts for durations, in the order that TimeTools wants.
struct TimeFormatLocStrings {
    static std::vector<std::vector<std::string>> CreateList(const std::string& localeGroup);
    static void Describe();
};

}  // namespace Game
