// String functions that the standard library lacks. All strings are UTF-8.
#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/base/namespace.h"

namespace pond {

// Removes the first character from `text` and returns it. Invalid bytes are removed one at a time.
inline char32_t TakeCharacter(std::string_view& text) {
    const auto byte = [&](size_t i) { return i < text.size() ? static_cast<uint8_t>(text[i]) : 0u; };
    const unsigned first = byte(0);
    const size_t length = first < 0xC0 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    char32_t character = length == 1 ? first : first & (0xFF >> (length + 1));
    for (size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) {
            text.remove_prefix(1);
            return 0xFFFD;
        }
        character = character << 6 | (byte(i) & 0x3F);
    }
    text.remove_prefix(std::min(length, text.size()));
    return character;
}

// Returns the character in UTF-8.
inline std::string WriteCharacter(char32_t c) {
    if (c < 0x80) return {static_cast<char>(c)};
    std::string bytes;
    const int following = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    for (int i = 0; i < following; ++i, c >>= 6) bytes.insert(bytes.begin(), static_cast<char>(0x80 | (c & 0x3F)));
    bytes.insert(bytes.begin(), static_cast<char>((0xF0 << (3 - following)) | c));
    return bytes;
}

// Removes whitespace from both ends.
inline std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const size_t begin = text.find_first_not_of(blanks);
    return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(blanks) - begin + 1);
}

constexpr bool IsDigit(char c) { return c >= '0' && c <= '9'; }
// ASCII letters only.
constexpr char LowerCase(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + ('a' - 'A')) : c; }
inline std::string InLowerCase(std::string text) {
    std::ranges::transform(text, text.begin(), LowerCase);
    return text;
}
inline bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, {}, LowerCase, LowerCase);
}
// For maps with case-insensitive keys.
struct LessIgnoringCase {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const {
        return std::ranges::lexicographical_compare(a, b, {}, LowerCase, LowerCase);
    }
};

// Returns the length in UTF-16 code units, in which some outside services count.
constexpr size_t Utf16Length(std::string_view text) {
    size_t units = 0;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        if ((byte & 0xC0) != 0x80) units += byte >= 0xF0 ? 2 : 1;
    }
    return units;
}
// Returns the longest prefix or suffix of at most `limit` UTF-16 code units, without splitting a character.
constexpr std::string_view Utf16Head(std::string_view text, size_t limit) {
    size_t units = 0;
    for (size_t end = 0; end < text.size(); ++end) {
        units += Utf16Length(text.substr(end, 1));
        if (units > limit) return text.substr(0, end);
    }
    return text;
}
constexpr std::string_view Utf16Tail(std::string_view text, size_t limit) {
    size_t units = Utf16Length(text), begin = 0;
    while (units > limit || (begin < text.size() && (text[begin] & 0xC0) == 0x80))
        units -= Utf16Length(text.substr(begin++, 1));
    return text.substr(begin);
}

}  // namespace pond
