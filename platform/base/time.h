// Points in time and durations, as stored and sent: in ticks of 100 ns, for DateTime since 0001-01-01.
#pragma once
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/base/namespace.h"

namespace pond {

struct TimeSpan {
    static constexpr int64_t TicksPerSecond = 10'000'000;
    int64_t ticks = 0;

    static constexpr TimeSpan Days(int64_t n) { return {n * 86400 * TicksPerSecond}; }
    static constexpr TimeSpan Hours(int64_t n) { return {n * 3600 * TicksPerSecond}; }
    static constexpr TimeSpan Minutes(int64_t n) { return {n * 60 * TicksPerSecond}; }
    // Rounds to milliseconds and clamps to the valid range. NaN gives 0.
    static TimeSpan Seconds(double n);
    constexpr double TotalSeconds() const { return static_cast<double>(ticks) / TicksPerSecond; }
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }

    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;
    // Sums and differences are clamped to the valid range: a stored time may be damaged.
    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) {
        int64_t sum = 0;
        return __builtin_add_overflow(a.ticks, b.ticks, &sum) ? a.Limit() : TimeSpan{sum};
    }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) {
        int64_t difference = 0;
        return __builtin_sub_overflow(a.ticks, b.ticks, &difference) ? a.Limit() : TimeSpan{difference};
    }

  private:
    constexpr TimeSpan Limit() const { return {ticks < 0 ? INT64_MIN : INT64_MAX}; }
};

// Has no time zone: the context defines whether it is UTC or local time.
struct DateTime {
    int64_t ticks = 0;

    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static constexpr DateTime FromUnix(int64_t seconds) { return {(seconds + UnixStart) * TimeSpan::TicksPerSecond}; }
    // Parses "2024-01-31T02:45:00Z"; the time and the Z are optional. If it returns false, `result` is unchanged.
    static bool TryParse(std::string_view text, DateTime& result);

    // Rounds down, also before 1970.
    constexpr int64_t UnixSeconds() const { return ticks / TimeSpan::TicksPerSecond - UnixStart; }
    constexpr DateTime Date() const { return {ticks - ticks % TimeSpan::Days(1).ticks}; }
    struct Parts {
        int year, month, day, hour, minute, second, millisecond;
        int dayOfWeek;  // Sunday is 0
    };
    Parts Split() const;
    // Replaces runs of the letters y M d H m s f and copies all other characters.
    std::string ToText(std::string_view pattern = "yyyy-MM-dd HH:mm:ss") const;

    friend constexpr auto operator<=>(DateTime, DateTime) = default;
    friend constexpr DateTime operator+(DateTime a, TimeSpan b) { return {(TimeSpan{a.ticks} + b).ticks}; }
    friend constexpr DateTime operator-(DateTime a, TimeSpan b) { return {(TimeSpan{a.ticks} - b).ticks}; }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan{a.ticks} - TimeSpan{b.ticks}; }

  private:
    static constexpr int64_t UnixStart = 62'135'596'800;  // seconds from 0001-01-01 to 1970-01-01
};

}  // namespace pond
