/*
 * Turns numbers, durations and other arguments into text, and fills the placeholders of a
 * composite format with them. FormatList() splits each placeholder into index, width and
 * specifier, and FormatArg::ToText() picks the conversion by the argument's kind. Numbers go
 * through NumberText(), which hands digit patterns to Patterned() and otherwise chooses by the
 * specifier's letter. Shortest() and Fixed() write the digits of floating-point numbers, and both
 * drop the sign of a negative zero.
 */
#include "platform/base/format.h"

#include <fmt/format.h>

#include <cmath>
#include <type_traits>

#include "platform/base/numbers.h"

namespace pond {

namespace {

// Writes "1.5E+20" instead of the standard library's "1.5e+20", and no exponent from 1e-5 up to 1e15 (float: 1e7).
template <class Number>
std::string Shortest(Number value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    char buffer[64];
    double size = std::abs(static_cast<double>(value));
    // The size tells float from double: 1e7 is "10000000" as a double, but "1E+07" as a float.
    bool plain = size == 0 || (size >= 1e-5 && size < (sizeof(Number) == 4 ? 1e7 : 1e15));
    auto format = plain ? std::chars_format::fixed : std::chars_format::scientific;
    // Without a precision, to_chars() writes the fewest digits that parse back to the same value.
    // The limits for plain notation also keep the text well within the buffer.
    std::string text(buffer, std::to_chars(buffer, buffer + sizeof buffer, value, format).ptr);
    if (auto e = text.find('e'); e != std::string::npos) text[e] = 'E';
    return text == "-0" ? "0" : text;
}

std::string Fixed(double value, int digits) {
    if (!std::isfinite(value)) return Shortest(value);
    std::string text = fmt::format("{:.{}f}", value, digits);
    // Rounding can leave nothing but zeros after a minus sign: -0.004 with 2 digits gives "-0.00",
    // which is returned as "0.00".
    bool zero = text.find_first_of("123456789") == std::string::npos;
    return zero && text[0] == '-' ? text.substr(1) : text;
}

std::string Grouped(std::string text) {
    size_t first = text[0] == '-' ? 1 : 0;
    size_t point = std::min(text.find('.'), text.size());
    // Works leftward from the point, so an insertion doesn't shift the places still to come:
    // "1234567.89" becomes "1234,567.89", then "1,234,567.89". Counting from `first` keeps a comma
    // from following the sign, as in "-123,456".
    for (size_t at = point; at > first + 3;) text.insert(at -= 3, 1, ',');
    return text;
}

// Patterns such as "0.#####": a 0 is a digit that is always written, a # one that is left out if it is a trailing zero.
std::string Patterned(double value, std::string_view pattern) {
    size_t point = std::min(pattern.find('.'), pattern.size());
    auto whole = pattern.substr(0, point);
    auto fraction = pattern.substr(std::min(point + 1, pattern.size()));
    // Rounds to the longest fraction that the pattern allows; zeros that it doesn't demand are
    // removed below.
    std::string text = Fixed(value, static_cast<int>(fraction.size()));
    // The number of decimals up to the pattern's last 0, which stay even if they are zeros. For
    // "0.0##" it is 1, so 2.5 is first "2.500" and then "2.5". For "0.##" it is 0, so 3 shrinks
    // from "3.00" to "3." and then loses the point too.
    size_t needed = fraction.rfind('0') == std::string_view::npos ? 0 : fraction.rfind('0') + 1;
    if (!fraction.empty()) {
        size_t shortest = text.size() - fraction.size() + needed;
        while (text.size() > shortest && text.back() == '0') text.pop_back();
        if (text.back() == '.') text.pop_back();
    }
    size_t sign = text[0] == '-' ? 1 : 0;
    size_t digits = std::min(text.find('.'), text.size()) - sign;
    auto wanted = static_cast<size_t>(std::ranges::count(whole, '0'));
    // The zeros go behind the sign: with the pattern "000", 7 becomes "007" and -7 becomes "-007".
    if (digits < wanted) text.insert(sign, wanted - digits, '0');
    // With "#.##", 0.5 is written as ".5", but a zero stays "0", since its point is already gone.
    if (wanted == 0 && text.compare(sign, 2, "0.") == 0) text.erase(sign, 1);
    return text;
}

std::string Plain(float value) { return Shortest(value); }
std::string Plain(double value) { return Shortest(value); }
std::string Plain(int64_t value) { return fmt::to_string(value); }
std::string Plain(uint64_t value) { return fmt::to_string(value); }

FormatError UnknownFormat(std::string_view specifier) {
    return FormatError(fmt::format("unknown number format \"{}\"", specifier));
}

// Returns the number of digits in a specifier such as "D2", or `fallback` if it has none.
int DigitsIn(std::string_view specifier, int fallback) {
    const std::string_view text = specifier.substr(1);
    if (text.empty()) return fallback;
    // Text that isn't a number becomes -1, so the range check below refuses it as well.
    const int digits = ParseNumber<int>(text).value_or(-1);
    if (digits < 0 || digits > 99) throw UnknownFormat(specifier);
    return digits;
}

template <class Number>
std::string NumberText(Number number, std::string_view specifier) {
    constexpr bool isWhole = std::is_integral_v<Number>;
    const auto real = static_cast<double>(number);
    if (specifier.empty()) return Plain(number);
    if (specifier.find_first_not_of("0#.") == std::string_view::npos) return Patterned(real, specifier);

    const int digits = DigitsIn(specifier, 1), decimals = DigitsIn(specifier, 2);
    switch (specifier[0]) {
        case 'D':
        case 'd':
            // The width includes the sign, so a negative number gets one more: -5 with "D2" is
            // "-05".
            if constexpr (isWhole) return fmt::format("{:0{}}", number, digits + (number < 0));
            break;
        case 'F':
        case 'f': return Fixed(real, decimals);
        case 'N':
        // A whole number without decimals avoids the conversion to double, which can't hold every
        // integer beyond 2^53.
        case 'n': return Grouped(isWhole && decimals == 0 ? Plain(number) : Fixed(real, decimals));
        case 'G':
        case 'g': return Plain(number);
        case 'X':
            if constexpr (isWhole) return fmt::format("{:0{}X}", static_cast<uint64_t>(number), digits);
            break;
        case 'x':
            if constexpr (isWhole) return fmt::format("{:0{}x}", static_cast<uint64_t>(number), digits);
            break;
        default: break;
    }
    throw UnknownFormat(specifier);
}

// Without a pattern, returns "23:59:58", or "1.23:59:58" from one day on. Patterns such as "d hh\:mm\:ss" have the
// letters d, h, m and s, and a backslash before each character that isn't one of them.
std::string DurationText(int64_t ticks, std::string_view pattern) {
    // The division rounds toward zero, so minus half a second is "00:00:00" without a sign. 93784
    // seconds are "1.02:03:04".
    const int64_t whole = ticks / TimeSpan::TicksPerSecond, seconds = std::abs(whole), days = seconds / 86400;
    if (pattern.empty()) {
        return fmt::format("{}{}{:02}:{:02}:{:02}", whole < 0 ? "-" : "", days > 0 ? fmt::format("{}.", days) : "",
                           seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
    }
    std::string text;
    for (size_t i = 0, end = 0; i < pattern.size(); i = end) {
        // Each round takes a run of one repeated character. For a letter, its length is the
        // minimum number of digits: "h" writes 2 hours as "2", "hh" as "02".
        end = std::min(pattern.find_first_not_of(pattern[i], i), pattern.size());
        const auto width = static_cast<int>(end - i);
        switch (pattern[i]) {
            case 'd': text += fmt::format("{:0{}}", days, width); break;
            case 'h': text += fmt::format("{:0{}}", seconds / 3600 % 24, width); break;
            case 'm': text += fmt::format("{:0{}}", seconds / 60 % 60, width); break;
            case 's': text += fmt::format("{:0{}}", seconds % 60, width); break;
            case '\\':
                text += pattern.substr(i + 1, 1);
                // Replaces the end of the run, so that two backslashes in a row write one. After a
                // backslash that ends the pattern, nothing is left to copy, and the loop stops.
                end = i + 2;
                break;
            default: text += pattern.substr(i, end - i);
        }
    }
    return text;
}

}  // namespace

std::string NumberToText(double value) { return Shortest(value); }
std::string NumberToText(float value) { return Shortest(value); }

std::string FormatArg::ToText(std::string_view specifier) const {
    switch (kind_) {
        case Kind::Bool: return integer_ ? "True" : "False";
        case Kind::Integer: return NumberText(integer_, specifier);
        // Undoes the cast in the constructor, so that values from 2^63 on don't turn negative.
        case Kind::Unsigned: return NumberText(static_cast<uint64_t>(integer_), specifier);
        // As a float again, 0.1f is written as "0.1"; as a double it would be
        // "0.10000000149011612".
        case Kind::Float: return NumberText(static_cast<float>(real_), specifier);
        case Kind::Double: return NumberText(real_, specifier);
        case Kind::Text: return std::string(text_);
        case Kind::Time: return DateTime{integer_}.ToText(specifier.empty() ? "MM/dd/yyyy HH:mm:ss" : specifier);
        case Kind::Duration: return DurationText(integer_, specifier);
        case Kind::Nothing: break;
    }
    return {};
}

std::string FormatList(std::string_view format, std::span<const FormatArg> args) {
    std::string text;
    text.reserve(format.size() + args.size() * 8);
    auto fail = [&] {
        return FormatError(fmt::format("\"{}\" can't be formatted with {} arguments", format, args.size()));
    };
    for (size_t i = 0; i < format.size(); ++i) {
        char c = format[i];
        if (c != '{' && c != '}') {
            text += c;
            continue;
        }
        // Doubled braces are handled before placeholders, so "{{0}}" gives "{0}" without looking
        // up an argument.
        if (i + 1 < format.size() && format[i + 1] == c) {
            text += c;
            ++i;
            continue;
        }
        // A placeholder ends at the first closing brace, so its specifier can't contain one.
        size_t close = format.find('}', i);
        if (c == '}' || close == std::string_view::npos) throw fail();

        auto inside = format.substr(i + 1, close - i - 1);
        // In "{0,-8:F1}", the specifier is "F1" and the argument part "0,-8". Once the index is
        // taken, ",-8" remains and gives the width.
        size_t colon = std::min(inside.find(':'), inside.size());
        auto specifier = inside.substr(std::min(colon + 1, inside.size()));
        auto argument = inside.substr(0, colon);
        const auto index = TakeNumber<size_t>(argument);
        if (!index || *index >= args.size()) throw fail();
        std::optional<int> width = 0;
        if (!argument.empty()) {
            argument.remove_prefix(std::min(argument.find_first_not_of(", "), argument.size()));
            width = ParseNumber<int>(argument);
            if (!width || std::abs(*width) > 1000) throw fail();
        }
        std::string value = args[*index].ToText(specifier);
        // The sign of the width only chooses the side: 8 aligns to the right, -8 to the left. It
        // is removed because fmt refuses negative widths.
        text += *width >= 0 ? fmt::format("{:>{}}", value, *width) : fmt::format("{:<{}}", value, -*width);
        i = close;
    }
    return text;
}

}  // namespace pond
