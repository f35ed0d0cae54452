#pragma once
#include <cstdint>
#include <string>

namespace Game {

// Numbers and durations in the player's language.
struct Tools {
    static std::string NumberToString(int64_t number);  // "1,234,567"
    static std::string GainToString(int64_t amount);    // "+50"
    static std::string CountToString(int64_t pieces);   // "×2"
    // "2d 12h" above two days, otherwise "1:05:09" or "5:09", rounded up. A negative time is unlimited.
    static std::string TimeToString(float seconds, bool forceHmsFormat);
    static void Describe();
};

}  // namespace Game
