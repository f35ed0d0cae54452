// Formats durations for the player: "1:05:09" in a countdown, "2 d 5 h" on a label.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/time.h"

namespace DeduzUrazod {

enum class TimeFormat {
    DigitsHmsFixed,         // 0:59:58
    DigitsHmsAuto,          // 59:58, with hours only from one hour on
    TextAndDigitsHmsFixed,  // "2 d 5 h" from one day on, otherwise 0:59:58
    TextAndDigitsHmsAuto,
    TextFull,    // 2 d 5 h 0 m 3 s
    TextShort,   // the two largest units, rounded
    TextSingle,  // the largest unit, rounded
};

struct TimeTools {
    // `fullDigits` formats hours, minutes and seconds, `shortDigits` minutes and seconds. `words` has four lists, for
    // durations whose largest unit is days, hours, minutes and seconds. Each list begins with the form that has all
    // units down to seconds, and each further form omits one more unit at the end.
    static void Initialize(const std::string& fullDigits, const std::string& shortDigits,
                           const std::vector<std::vector<std::string>>& words);
    // Before Initialize() it returns "dd.hh:mm:ss" and logs one error.
    static std::string TimeToString(TimeSpan time, TimeFormat format);
    // The remaining time of an event or offer, for buttons and windows. A negative time is shown as 0.
    static std::string TimeLeft(TimeSpan left);
    // Parses a time such as "4:00" in the settings, from 0:00 to 23:59. Returns nullopt for any other text.
    static std::optional<TimeSpan> ParseTimeOfDay(std::string_view text);
    // Rounds to days (0), hours, minutes or seconds (3), one unit after the other, beginning with seconds.
    static TimeSpan RoundTime(TimeSpan time, int to);
    static void Describe();
};

// The device's clock, for scripts.
struct TavroTime {
    static DateTime UtcNow();  // for times that are stored or compared
    static DateTime Now();     // local time, for what depends on the player's day
};

}  // namespace DeduzUrazod
