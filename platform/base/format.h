// Composite formatting at run time: "{0}", "{1:D2}", "{0,8}", "{{". The result doesn't depend on the system's language.
// The compiler checks literals; for formats from texts and scripts, a wrong placeholder throws FormatError.
#pragma once
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "platform/base/time.h"

// One argument. Strings aren't copied, so it must not outlive the call that formats it.
class FormatArg {
  public:
    FormatArg() : kind_(Kind::Nothing), integer_(0) {}
    FormatArg(bool v) : kind_(Kind::Bool), integer_(v) {}
    FormatArg(int v) : kind_(Kind::Integer), integer_(v) {}
    FormatArg(unsigned v) : kind_(Kind::Integer), integer_(v) {}
    FormatArg(long v) : kind_(Kind::Integer), integer_(v) {}
    FormatArg(long long v) : kind_(Kind::Integer), integer_(v) {}
    FormatArg(unsigned long v) : kind_(Kind::Unsigned), integer_(static_cast<int64_t>(v)) {}
    FormatArg(float v) : kind_(Kind::Float), real_(v) {}
    FormatArg(double v) : kind_(Kind::Double), real_(v) {}
    FormatArg(const char* v) : kind_(Kind::Text), text_(v ? v : "") {}
    FormatArg(std::string_view v) : kind_(Kind::Text), text_(v) {}
    FormatArg(const std::string& v) : kind_(Kind::Text), text_(v) {}
    FormatArg(DateTime v) : kind_(Kind::Time), integer_(v.ticks) {}

    // Supports D, F, N, X and G with an optional number of digits, patterns such as "0.#####", and date patterns.
    // Throws FormatError for any other specifier.
    std::string ToText(std::string_view specifier) const;

  private:
    enum class Kind : uint8_t { Nothing, Bool, Integer, Unsigned, Float, Double, Text, Time };
    Kind kind_;
    union {
        int64_t integer_;
        double real_;
        std::string_view text_;
    };
};

struct FormatError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Throws FormatError if the format is malformed or an index has no argument.
std::string FormatList(std::string_view format, std::span<const FormatArg> args);

// Returns whether all placeholders have an argument.
constexpr bool IsFormatFor(size_t arguments, std::string_view format) {
    for (size_t i = 0; i < format.size(); ++i) {
        if (format[i] != '{' && format[i] != '}') continue;
        if (i + 1 < format.size() && format[i + 1] == format[i]) {
            ++i;
            continue;
        }
        size_t index = 0, end = i + 1;
        for (; end < format.size() && format[end] >= '0' && format[end] <= '9'; ++end)
            index = index * 10 + static_cast<size_t>(format[end] - '0');
        if (format[i] == '}' || end == i + 1 || index >= arguments) return false;
        i = format.find('}', end);
        if (i == std::string_view::npos) return false;
    }
    return true;
}

// A format for this number of arguments.
template <size_t arguments>
struct FormatFor {
    template <size_t size>
    consteval FormatFor(const char (&literal)[size]) : text(literal) {
        if (!IsFormatFor(arguments, text)) throw "a placeholder of this format has no argument, or is malformed";
    }
    template <std::convertible_to<std::string_view> T>
    FormatFor(const T& uncheckedText) : text(uncheckedText) {}

    std::string_view text;
};

template <class... Args>
std::string Format(FormatFor<sizeof...(Args)> format, const Args&... args) {
    const FormatArg list[] = {FormatArg(args)..., FormatArg()};
    return FormatList(format.text, {list, sizeof...(args)});
}

// Returns the shortest text that parses back to the same number: "0.1", "1E+20", "3", "Infinity", "NaN".
std::string NumberToText(double value);
std::string NumberToText(float value);
