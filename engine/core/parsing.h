// Small texts to values and back: versions, numbers, durations, colours. The same on every device, whatever its
// language.
#pragma once
#include <string>
#include <string_view>

#include "platform/base/math.h"
#include "platform/base/time.h"

namespace DeduzUrazod::Utils {

// 1 when the first is newer, -1 when it is older. Missing pieces count as 0: "1.0" equals "1". Texts that are no
// versions are equal to everything, with an error line, so they never bring about an update.
int CompareVersions(std::string_view version1, std::string_view version2);

// Digits after an optional '-', nothing else. Made for names and keys in loops; what overflows wraps around.
bool Int32TryParseFast(std::string_view value, int& result);
// The same with a decimal point, without an exponent.
bool FloatTryParseFast(std::string_view value, float& result);
// "x,y" or "x y".
bool Vector2TryParse(std::string_view text, Vector2& vector);

// "P1DT12H", with years of 365 and months of 30 days.
bool TryParseIso8601Duration(std::string_view period, TimeSpan& duration);
// "59:59", from an hour on "1:00:00".
std::string TimeSecondsToString(int seconds);

double UtcUnixTime(DateTime time);
inline int64_t UtcUnixTimeAsLong(DateTime time) {
    return (time - DateTime::FromUnix(0)).ticks / TimeSpan::TicksPerSecond;
}

// AARRGGBB. A text that is none is opaque red, with an error line.
Color ColorFromHex(std::string_view hexColor);
Color ColorFromInt(uint32_t color);

}  // namespace DeduzUrazod::Utils
