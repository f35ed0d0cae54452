/*
 * Turns durations into text by splitting them into days, hours, minutes and seconds and filling
 * these into templates supplied by Initialize(). TimeToString() picks the template by the format
 * and the largest unit that the duration reaches, and rounds first where the format shows fewer
 * units. Units are numbered from days (0) to seconds (3), so a greater number is a smaller unit,
 * and the number also indexes the word templates. The templates are shared by all callers; until
 * they are set, a fixed digit format is used.
 */
#include "engine/time/time_tools.h"

#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

enum Unit { Days, Hours, Minutes, Seconds };
using Units = std::array<int64_t, 4>;
// Indexed by Unit: limits[Hours] is 24 because 24 hours make a day. The 0 for days must not become
// a divisor, so the loops below stop before they reach it.
constexpr Units limits{0, 24, 60, 60};  // units per next larger unit; unlimited for days

struct Templates {
    std::string fullDigits, shortDigits;
    std::vector<std::vector<std::string>> words;
};
std::optional<Templates> templates;

// Splits a duration into units, none of them larger than `greatest`. Negative durations count as 0.
Units Split(TimeSpan time, int largestUnit) {
    Units units{};
    int64_t left = std::max<int64_t>(time.ticks, 0) / TimeSpan::TicksPerSecond;
    // Takes the units off from the smallest up; the largest one keeps the whole rest, even beyond
    // its usual limit. 1:05:09 is 3909 s: with Minutes as the largest unit it gives 65 min 9 s,
    // with Hours 1 h 5 min 9 s.
    for (int unit = Seconds; unit > largestUnit; --unit) {
        units[unit] = left % limits[unit];
        left /= limits[unit];
    }
    units[largestUnit] = left;
    return units;
}

int LargestUnit(TimeSpan time) {
    return time >= TimeSpan::Days(1)      ? Days
           : time >= TimeSpan::Hours(1)   ? Hours
           : time >= TimeSpan::Minutes(1) ? Minutes
                                          : Seconds;
}

std::string FormatUnits(const std::string& format, TimeSpan time, int largestUnit) {
    const Units units = Split(time, largestUnit);
    // Units above the largest are left out, so {0} in a template is the largest unit of that
    // template, not always days.
    std::vector<FormatArg> shown(units.begin() + largestUnit, units.end());
    return FormatList(format, shown);
}

// Omits trailing units that are 0.
std::string InWords(TimeSpan time) {
    const int largestUnit = LargestUnit(time);
    const Units units = Split(time, largestUnit);
    size_t zeros = 0;
    // The largest unit is never dropped, so a duration of 0 still has a text. For 2 d 5 h 0 m 0 s,
    // `zeros` is 2, which selects the third form for days.
    for (int unit = Seconds; unit > largestUnit && units[unit] == 0; --unit) ++zeros;
    return FormatUnits(templates->words.at(largestUnit).at(zeros), time, largestUnit);
}

std::string WithoutTemplates(TimeSpan time) {
    static bool isLogged = false;
    if (!std::exchange(isLogged, true)) LogError("TimeTools class is not initialized!");
    return FormatUnits("{0:D2}.{1:D2}:{2:D2}:{3:D2}", time, Days);
}

}  // namespace

std::optional<TimeSpan> TimeTools::ParseTimeOfDay(std::string_view text) {
    const size_t colon = text.find(':');
    // The length check demands exactly two digits after the colon: "4:00" has its colon at 1 and 4
    // characters, while "4:0" fails. Without a colon, npos fails `colon <= 2`. Only one or two
    // digits can remain on either side, so both numbers below are read without checking for a
    // failed parse.
    const bool isTime = colon >= 1 && colon <= 2 && text.size() == colon + 3 &&
                        text.find_first_not_of("0123456789:") == text.npos && text.find(':', colon + 1) == text.npos;
    if (!isTime) return {};
    const auto hours = ParseNumber<int>(text.substr(0, colon)), minutes = ParseNumber<int>(text.substr(colon + 1));
    if (*hours > 23 || *minutes > 59) return {};
    return TimeSpan::Hours(*hours) + TimeSpan::Minutes(*minutes);
}

void TimeTools::Initialize(const std::string& fullDigits, const std::string& shortDigits,
                           const std::vector<std::vector<std::string>>& words) {
    // With days as the largest unit, up to three trailing units can be 0, which takes four forms;
    // with seconds there is nothing to omit. InWords() relies on these sizes for its indexes. A
    // mismatch throws before the assignment, so earlier templates stay in use.
    constexpr std::array<size_t, 4> forms{4, 3, 2, 1};
    if (!std::ranges::equal(words, forms, {}, &std::vector<std::string>::size))
        throw std::invalid_argument("TimeTools: days, hours, minutes and seconds need 4, 3, 2 and 1 texts");
    templates = {fullDigits, shortDigits, words};
}

TimeSpan TimeTools::RoundTime(TimeSpan time, int to) {
    Units units = Split(time, Days);
    for (int unit = Seconds; unit > std::max(to, +Days); --unit) {
        // 23:59:40 rounded to hours: 40 s make it 60 min, these make it 24 h, and the sum below
        // turns that into one day. As each unit is rounded in turn, 0:29:30 becomes 1 h.
        if (units[unit] >= limits[unit] / 2) ++units[unit - 1];  // which may in turn round up the next one
        units[unit] = 0;
    }
    return TimeSpan::Days(units[Days]) + TimeSpan::Hours(units[Hours]) + TimeSpan::Minutes(units[Minutes]) +
           TimeSpan{units[Seconds] * TimeSpan::TicksPerSecond};
}

std::string TimeTools::TimeLeft(TimeSpan left) {
    return TimeToString(std::max(left, TimeSpan()), TimeFormat::TextAndDigitsHmsAuto);
}

std::string TimeTools::TimeToString(TimeSpan time, TimeFormat format) {
    if (!templates) return WithoutTemplates(time);
    const int largestUnit = LargestUnit(time);
    switch (format) {
        case TimeFormat::TextFull: return InWords(time);
        // Rounds to the unit after the largest; seconds have none after them, hence the limit.
        // InWords() determines the largest unit anew because rounding can reach a larger one: as
        // TextSingle, 59:40 becomes 60 min and is shown as 1 h.
        case TimeFormat::TextShort: return InWords(RoundTime(time, std::min(largestUnit + 1, +Seconds)));
        case TimeFormat::TextSingle: return InWords(RoundTime(time, largestUnit));
        case TimeFormat::TextAndDigitsHmsFixed:
        case TimeFormat::TextAndDigitsHmsAuto:
            if (largestUnit == Days) return InWords(RoundTime(time, Hours));
            break;
        case TimeFormat::DigitsHmsFixed:
        case TimeFormat::DigitsHmsAuto: break;
        default: LogError("TimeTools.TimeToString: 'TimeFormat.{}' is not implemented!", static_cast<int>(format));
    }
    const bool isShort = format == TimeFormat::DigitsHmsAuto || format == TimeFormat::TextAndDigitsHmsAuto;
    if (isShort && largestUnit >= Minutes) return FormatUnits(templates->shortDigits, time, Minutes);
    // Days are counted as hours here, so 2 d 5 h is formatted with 53 hours. An unknown format
    // ends here too, after its error.
    return FormatUnits(templates->fullDigits, time, Hours);
}

void TimeTools::Describe() {
    Enumeration<TimeFormat> format("DeduzUrazod.TimeFormat");
    format.value("DigitsHmsFixed", TimeFormat::DigitsHmsFixed);
    format.value("DigitsHmsAuto", TimeFormat::DigitsHmsAuto);
    format.value("TextAndDigitsHmsFixed", TimeFormat::TextAndDigitsHmsFixed);
    format.value("TextAndDigitsHmsAuto", TimeFormat::TextAndDigitsHmsAuto);
    format.value("TextFull", TimeFormat::TextFull);
    format.value("TextShort", TimeFormat::TextShort);
    format.value("TextSingle", TimeFormat::TextSingle);

    Class<TimeTools> c("DeduzUrazod.TimeTools");
    c.staticMethod("Initialize", &TimeTools::Initialize);
    c.staticMethod("TimeToString", &TimeTools::TimeToString);
    c.staticMethod("RoundTime", &TimeTools::RoundTime);

    Class<TavroTime> clock("DeduzUrazod.TavroTime");
    clock.staticProperty("UtcNow", &TavroTime::UtcNow);
    clock.staticProperty("Now", &TavroTime::Now);
}

DateTime TavroTime::UtcNow() { return TheEnvironment().UtcNow(); }
DateTime TavroTime::Now() { return TheEnvironment().Now(); }

}  // namespace DeduzUrazod
