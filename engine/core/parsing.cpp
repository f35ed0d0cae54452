/*
 * Turns text into versions, numbers, vectors, durations, times and colours, and some of these back
 * into text. The Try functions reset their result first and return false on failure; the throwing
 * ones call the matching Try function and let CheckParsed turn its failure into an exception.
 * StoredUtc sets a mark bit that PastFromStoredUtc clears, so these two must change together. No
 * function keeps state between calls.
 */
#include "engine/core/parsing.h"

#include <fmt/format.h>

#include <span>
#include <stdexcept>

#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/texts.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod::Utils {
namespace {

// Removes the next component from the version. Returns null if it isn't a number, and 0 if there is none left.
std::optional<int> NextPiece(std::string_view& version, bool& left) {
    if (!left) return 0;
    size_t point = std::min(version.find('.'), version.size());
    const auto piece = ParseNumberLeniently<int>(version.substr(0, point));
    // Computed before the prefix is cut, because it depends on the old size. For "1.2" the first
    // call returns 1 and leaves "2"; the second finds no point, returns 2 and clears `left`.
    left = point < version.size();
    version.remove_prefix(left ? point + 1 : point);
    return piece;
}

// Bit 62 lies just below the sign bit, so a marked value stays positive. Ticks must stay below it
// to survive marking and masking.
constexpr int64_t utcMark = int64_t{1} << 62;

}  // namespace

int CompareVersions(std::string_view version1, std::string_view version2) {
    std::string_view rest1 = version1, rest2 = version2;
    for (bool left1 = true, left2 = true; left1 || left2;) {
        // Components compare as numbers, not as text: "1.10" is newer than "1.2" because 10 > 2.
        // The first difference decides, so an invalid component after it is never read.
        const auto a = NextPiece(rest1, left1), b = NextPiece(rest2, left2);
        if (!a || !b) {
            LogError("CompareVersions: error parsing version string: \"{}\" or \"{}\"", version1, version2);
            return 0;
        }
        if (*a != *b) return *a > *b ? 1 : -1;
    }
    return 0;
}

bool Int32TryParseFast(std::string_view value, int& result) {
    result = 0;
    if (value.empty()) return false;
    bool negative = value.starts_with('-');
    // Unsigned, since overflow of a signed int would be undefined: "4294967297" wraps to 1. For
    // "-12" it collects 12, and 0 - 12 converts to -12.
    uint32_t sum = 0;
    for (char c : value.substr(negative)) {
        if (c < '0' || c > '9') return false;
        sum = sum * 10 + static_cast<uint32_t>(c - '0');
    }
    result = static_cast<int>(negative ? 0 - sum : sum);
    return true;
}

bool FloatTryParseFast(std::string_view value, float& result) {
    result = 0;
    if (value.empty()) return false;
    bool negative = value.starts_with('-'), point = false;
    float sum = 0, scale = 1;
    for (char c : value.substr(negative)) {
        if (c == '.' && !point) {
            point = true;
        } else if (c < '0' || c > '9') {
            return false;
        } else if (point) {
            // Each decimal weighs a tenth of the one before: "1.25" adds 2 * 0.1 and 5 * 0.01 to
            // 1. A second point fails in the branch above, since '.' sorts below '0'.
            sum += static_cast<float>(c - '0') * (scale /= 10);
        } else {
            sum = sum * 10 + static_cast<float>(c - '0');
        }
    }
    result = negative ? -sum : sum;
    return true;
}

bool Int32TryParseFast(std::string_view value, int startIndex, int length, int& result) {
    result = 0;
    const auto size = std::ssize(value);
    // Comparing `length` with the remaining size avoids the int overflow that startIndex + length
    // could cause. The checks before it ensure that the remaining size isn't negative.
    if (value.empty() || startIndex < 0 || length < 0 || startIndex > size || length > size - startIndex) return false;
    return length == 0 || Int32TryParseFast(value.substr(startIndex, length), result);
}

static void CheckParsed(std::string_view value, bool isParsed) {
    if (value.empty()) throw std::invalid_argument("Input string was null or empty.");
    if (!isParsed) throw std::invalid_argument("Input string was not in a correct format.");
}

int Int32ParseFast(std::string_view value) {
    int result = 0;
    CheckParsed(value, Int32TryParseFast(value, result));
    return result;
}

int Int32ParseFast(std::string_view value, int startIndex, int length) {
    int result = 0;
    const bool isParsed = Int32TryParseFast(value, startIndex, length, result);
    const auto size = std::ssize(value);
    // The exceptions are ranked: empty text, then a bad range, then a bad format. So both range
    // checks skip empty text and leave it to CheckParsed.
    if (!value.empty() && (startIndex < 0 || startIndex > size))
        throw std::out_of_range("startIndex > input string length.");
    if (!value.empty() && (length < 0 || length > size - startIndex))
        throw std::out_of_range("startIndex + length > input string length.");
    CheckParsed(value, isParsed);
    return result;
}

float FloatParseFast(std::string_view value) {
    float result = 0;
    CheckParsed(value, FloatTryParseFast(value, result));
    return result;
}

bool Vector2TryParse(std::string_view text, Vector2& vector) {
    vector = {};
    size_t cut = text.find_first_of(" ,");
    // Exactly one separator may occur: "1, 2" fails because it has both a comma and a space.
    if (cut == std::string_view::npos || text.find_first_of(" ,", cut + 1) != std::string_view::npos) return false;
    const auto x = ParseNumberLeniently<float>(text.substr(0, cut));
    if (!x) return false;
    const auto y = ParseNumberLeniently<float>(text.substr(cut + 1));
    vector = {*x, y.value_or(0)};
    return y.has_value();
}

bool TryParseIso8601Duration(std::string_view period, TimeSpan& duration) {
    duration = {};
    if (!period.starts_with('P')) return false;
    struct Unit {
        char letter;
        int64_t seconds;
    };
    // 'M' means months before the 'T' and minutes after it, hence two tables. Units are looked for
    // in table order, each at most once.
    static constexpr Unit date[] = {{'Y', 365 * 86400}, {'M', 30 * 86400}, {'W', 7 * 86400}, {'D', 86400}};
    static constexpr Unit time[] = {{'H', 3600}, {'M', 60}, {'S', 1}};

    int64_t seconds = 0;
    auto read = [&](std::string_view& text, std::span<const Unit> units) {
        for (auto& unit : units) {
            size_t digits = std::min(text.find_first_not_of("0123456789"), text.size());
            // The size check must precede text[digits]. In "P1DT12H" the first three date units
            // don't match and are skipped, then 'D' adds 86400 and 'H' adds 43200, together 129600
            // seconds.
            if (digits < 1 || digits > 4 || digits == text.size() || text[digits] != unit.letter) continue;
            int count;
            Int32TryParseFast(text.substr(0, digits), count);
            seconds += count * unit.seconds;
            text.remove_prefix(digits + 1);
        }
    };
    std::string_view rest = period.substr(1);
    read(rest, date);
    if (rest.starts_with('T')) {
        rest.remove_prefix(1);
        read(rest, time);
    }
    duration = {seconds * TimeSpan::TicksPerSecond};
    return true;
}

std::string TimeSecondsToString(int seconds) {
    int hours = seconds / 3600, minutes = seconds / 60 % 60;
    return hours > 0 ? fmt::format("{}:{:02}:{:02}", hours, minutes, seconds % 60)
                     : fmt::format("{:02}:{:02}", minutes, seconds % 60);
}

double UtcUnixTime(DateTime time) { return (time - DateTime::FromUnix(0)).TotalSeconds(); }

std::string StoredUtc(DateTime time) { return fmt::to_string(time.ticks | utcMark); }

std::optional<DateTime> PastFromStoredUtc(std::string_view text) {
    const auto stored = ParseNumber<int64_t>(text);
    if (!stored) return {};
    // The mask removes the mark, and leaves ticks that were stored without it unchanged.
    const DateTime time{*stored & (utcMark - 1)};
    return time > TheEnvironment().UtcNow() ? std::nullopt : std::optional(time);
}

Color ColorFromHex(std::string_view hexColor) {
    // Alpha comes from the top two of eight digits, so "FF0000" gives a fully transparent red.
    if (const auto color = ParseNumberLeniently<uint32_t>(hexColor, 16)) return ColorFromInt(*color);
    LogError("GetColorFromHex: Error of conversion '{}' to int", hexColor);
    return ColorFromInt(0xFFFF0000);
}

Color ColorFromInt(uint32_t color) {
    // The shift binds tighter than the mask. For 0x80FF0000, channel(24) is 128 / 255, about 0.5,
    // and channel(16) is 1.
    auto channel = [&](int shift) { return static_cast<float>(color >> shift & 255) / 255; };
    return {channel(16), channel(8), channel(0), channel(24)};
}

}  // namespace DeduzUrazod::Utils
