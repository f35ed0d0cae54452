#include "platform/base/numbers.h"

#include <fast_float/fast_float.h>

#include <cmath>

namespace pond {

// The standard library of phones lacks std::from_chars() for these types.
template <std::floating_point Number>
std::optional<Number> TakeNumber(std::string_view& text) {
    Number number{};
    const auto [end, error] = fast_float::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc()) return {};
    const auto length = static_cast<size_t>(end - text.data());
    // Some versions of the library return infinity or 0 for a number that is out of range.
    if (number == 0 || std::isinf(number)) {
        const std::string_view read = text.substr(0, length), digits = read.substr(0, read.find_first_of("eE"));
        if (digits.find_first_of("123456789") != digits.npos) return {};
    }
    text.remove_prefix(length);
    return number;
}

template std::optional<float> TakeNumber(std::string_view& text);
template std::optional<double> TakeNumber(std::string_view& text);

}  // namespace pond
