// Parses and formats versions, numbers, durations and colours, independently of the device's locale.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/base/math.h"
#include "platform/base/time.h"

namespace DeduzUrazod::Utils {

// Returns 1 if the first version is newer, -1 if it is older, 0 if they are equal. Missing components count as 0: "1.0"
// equals "1". If a version is invalid, logs an error and returns 0, so that it never causes an update.
int CompareVersions(std::string_view version1, std::string_view version2);

// Accepts only digits after an optional '-'. Made for parsing names and keys in loops; overflow wraps around.
bool Int32TryParseFast(std::string_view value, int& result);
// Likewise, for a part of the text. Also returns false if that lies beyond its end.
bool Int32TryParseFast(std::string_view value, int startIndex, int length, int& result);
// Likewise, with an optional decimal point but no exponent.
bool FloatTryParseFast(std::string_view value, float& result);
// These functions throw an exception if the text is invalid. An empty part is 0.
int Int32ParseFast(std::string_view value);
int Int32ParseFast(std::string_view value, int startIndex, int length);
float FloatParseFast(std::string_view value);
// Parses "x,y" or "x y".
bool Vector2TryParse(std::string_view text, Vector2& vector);

// Parses "P1DT12H". A year counts as 365 days, a month as 30.
bool TryParseIso8601Duration(std::string_view period, TimeSpan& duration);
// Returns "59:59", or "1:00:00" from one hour on.
std::string TimeSecondsToString(int seconds);

double UtcUnixTime(DateTime time);
inline int64_t UtcUnixTimeAsLong(DateTime time) {
    return (time - DateTime::FromUnix(0)).ticks / TimeSpan::TicksPerSecond;
}

// Formats a time for a file or the preferences: its ticks, marked as UTC.
std::string StoredUtc(DateTime time);
// Returns nullopt if the text is invalid, or if the time is in the future: then the device's clock was wrong.
std::optional<DateTime> PastFromStoredUtc(std::string_view text);

// Parses AARRGGBB. Logs an error and returns opaque red if the text is invalid.
Color ColorFromHex(std::string_view hexColor);
Color ColorFromInt(uint32_t color);

}  // namespace DeduzUrazod::Utils
