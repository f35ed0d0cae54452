/*
 * Converts between ticks and calendar fields or text. TryParse() checks its fields and builds the
 * result with Of(), which counts days with std::chrono and passes Unix seconds to FromUnix().
 * ToText() takes the opposite way, through Split().
 */
#include "platform/base/time.h"

#include <fmt/format.h>

#include <chrono>
#include <cmath>

#include "platform/base/numbers.h"

namespace pond {

TimeSpan TimeSpan::Seconds(double n) {
    // 9.2e11 seconds are 9.2e18 ticks, just below INT64_MAX of about 9.22e18.
    constexpr double limit = 9.2e11;  // seconds that fit into 64-bit ticks
    // Tested first, since clamp would let NaN through and llround has no defined result for it.
    if (std::isnan(n)) return {};
    // For example, 1.2345678 rounds to 1235 ms, which gives 12,350,000 ticks.
    return {std::llround(std::clamp(n, -limit, limit) * 1000) * (TicksPerSecond / 1000)};
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second) {
    using namespace std::chrono;
    auto days = sys_days(std::chrono::year(year) / month / day).time_since_epoch().count();
    return FromUnix(int64_t{days} * 86400 + hour * 3600 + minute * 60 + second);
}

bool DateTime::TryParse(std::string_view text, DateTime& result) {
    // Fields that the text omits keep these values, so a date alone means midnight.
    int fields[6] = {0, 1, 1, 0, 0, 0};
    static constexpr char separators[] = {'-', '-', 'T', ':', ':'};
    int count = 0;
    while (count < 6) {
        const auto field = TakeNumber<int>(text);
        if (!field) return false;
        fields[count++] = *field;
        if (text.empty() || text[0] == 'Z' || count == 6) break;
        char separator = separators[count - 1];
        if (text[0] != separator && !(separator == 'T' && text[0] == ' ')) return false;
        text.remove_prefix(1);
    }
    if (text.starts_with('Z')) text.remove_prefix(1);
    if (fields[0] < 1 || fields[0] > 9999) return false;  // std::chrono::year would overflow
    auto date = std::chrono::year(fields[0]) / fields[1] / fields[2];
    bool inDay =
        fields[3] >= 0 && fields[3] < 24 && fields[4] >= 0 && fields[4] < 60 && fields[5] >= 0 && fields[5] < 60;
    // Accepts a date alone (3 fields), or one with hours and minutes (5) or also seconds (6).
    // "2024-01" and a lone hour are refused, as is text left over.
    if (!text.empty() || (count != 3 && count < 5) || !date.ok() || !inDay) return false;
    result = Of(fields[0], fields[1], fields[2], fields[3], fields[4], fields[5]);
    return true;
}

DateTime::Parts DateTime::Split() const {
    using namespace std::chrono;
    int64_t seconds = UnixSeconds();
    // Division truncates towards zero, so negative seconds are shifted to round down: -1 gives day
    // -1 and 86399 seconds in it, which is 1969-12-31 23:59:59.
    auto day = sys_days(days((seconds >= 0 ? seconds : seconds - 86399) / 86400));
    auto date = year_month_day(day);
    auto inDay = static_cast<int>(seconds - int64_t{day.time_since_epoch().count()} * 86400);
    return {int(date.year()),
            int(unsigned(date.month())),
            int(unsigned(date.day())),
            inDay / 3600,
            inDay / 60 % 60,
            inDay % 60,
            static_cast<int>(ticks / 10'000 % 1000),
            static_cast<int>(weekday(day).c_encoding())};
}

std::string DateTime::ToText(std::string_view pattern) const {
    Parts parts = Split();
    std::string text;
    for (size_t i = 0; i < pattern.size();) {
        // A run that reaches the end of the pattern gives npos, which min turns into the size.
        size_t end = std::min(pattern.find_first_not_of(pattern[i], i), pattern.size());
        int width = static_cast<int>(end - i);
        switch (pattern[i]) {
            case 'y': text += fmt::format("{:0{}}", width == 2 ? parts.year % 100 : parts.year, width); break;
            case 'M': text += fmt::format("{:0{}}", parts.month, width); break;
            case 'd': text += fmt::format("{:0{}}", parts.day, width); break;
            case 'H': text += fmt::format("{:0{}}", parts.hour, width); break;
            case 'm': text += fmt::format("{:0{}}", parts.minute, width); break;
            case 's': text += fmt::format("{:0{}}", parts.second, width); break;
            // Cuts the seven digits without rounding: "fff" turns 1234567 ticks into "123".
            case 'f': text += fmt::format("{:07}", ticks % TimeSpan::TicksPerSecond).substr(0, width); break;
            default: text += pattern.substr(i, end - i);
        }
        i = end;
    }
    return text;
}

}  // namespace pond
