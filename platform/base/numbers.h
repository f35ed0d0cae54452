// Parses numbers, independently of the device's locale: "12", "-0.5", "1e3", "inf". A result is null if the text doesn't
// begin with a number, or if the number doesn't fit into the type.
#pragma once
#include <charconv>
#include <concepts>
#include <cstddef>
#include <optional>
#include <string_view>
#include <system_error>

#include "platform/base/namespace.h"
#include "platform/base/texts.h"

namespace pond {

// Removes the number at the beginning of `text` and returns it. Leaves `text` unchanged if the result is null.
template <std::integral Number>
std::optional<Number> TakeNumber(std::string_view& text, int base = 10) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    if (error != std::errc()) return {};
    text.remove_prefix(static_cast<size_t>(end - text.data()));
    return number;
}
template <std::floating_point Number>
std::optional<Number> TakeNumber(std::string_view& text);

// Accepts nothing else in the text: no blanks, no '+' and no prefix such as "0x".
template <class Number, std::same_as<int>... Base>
std::optional<Number> ParseNumber(std::string_view text, Base... base) {
    const std::optional<Number> number = TakeNumber<Number>(text, base...);
    return text.empty() ? number : std::nullopt;
}

// Also accepts whitespace around the number, and a '+' before it.
template <class Number, std::same_as<int>... Base>
std::optional<Number> ParseNumberLeniently(std::string_view text, Base... base) {
    text = Trimmed(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    return ParseNumber<Number>(text, base...);
}

}  // namespace pond
