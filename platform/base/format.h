// Composite formatting for texts and scripts: "{0}", "{1:D2}", "{0,8}", "{{". The result doesn't depend on the system's
// language. Everything else uses fmt::format, whose formats the compiler checks.
#pragma once
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "platform/base/time.h"

namespace pond {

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
    FormatArg(TimeSpan v) : kind_(Kind::Duration), integer_(v.ticks) {}

    // Supports D, F, N, X and G with an optional number of digits, patterns such as "0.#####", and patterns of
    // dates and durations.
    // Throws FormatError for any other specifier.
    std::string ToText(std::string_view specifier) const;

  private:
    enum class Kind : uint8_t { Nothing, Bool, Integer, Unsigned, Float, Double, Text, Time, Duration };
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

template <class... Args>
std::string Format(std::string_view format, const Args&... args) {
    const FormatArg list[] = {FormatArg(args)..., FormatArg()};
    return FormatList(format, {list, sizeof...(args)});
}

// Returns the shortest text that parses back to the same number: "0.1", "1E+20", "3", "Infinity", "NaN".
std::string NumberToText(double value);
std::string NumberToText(float value);

}  // namespace pond
