// Durations as players read them: "1:05:09" on a countdown, "2 d 5 h" on a label.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/base/time.h"

namespace DeduzUrazod {

enum class TimeFormat {
    DigitsHmsFixed,         // 0:59:58
    DigitsHmsAuto,          // 59:58, with hours only from one hour on
    TextAndDigitsHmsFixed,  // "2 d 5 h" from a day on, below it 0:59:58
    TextAndDigitsHmsAuto,
    TextFull,    // 2 d 5 h 0 m 3 s
    TextShort,   // its two greatest units, rounded
    TextSingle,  // its greatest unit, rounded
};

struct TimeTools {
    // Of digits: hours, minutes and seconds; minutes and seconds. Of words: four lists, whose first unit is days, hours,
    // minutes and seconds, each beginning with the longest form.
    static void Initialize(const std::string& fullDigits, const std::string& shortDigits,
                           const std::vector<std::vector<std::string>>& words);
    // Before Initialize "dd.hh:mm:ss", with one error line.
    static std::string TimeToString(TimeSpan time, TimeFormat format);
    // What is left of something that ends, on buttons and in windows: at last nothing, never less.
    static std::string TimeLeft(TimeSpan left);
    // "4:00" as settings have it, from 0:00 to 23:59. Nothing for any other text.
    static std::optional<TimeSpan> ParseTimeOfDay(std::string_view text);
    // To days (0), hours, minutes or seconds (3), each unit rounding the next greater one.
    static TimeSpan RoundTime(TimeSpan time, int to);
    static void Describe();
};

// The device's clock, as scripts know it.
struct TavroTime {
    static DateTime UtcNow();  // for all that is stored or compared
    static DateTime Now();     // for what follows the player's day
};

}  // namespace DeduzUrazod
