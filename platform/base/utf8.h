// Characters of texts, which are UTF-8 everywhere.
#pragma once
#include <algorithm>
#include <string>
#include <string_view>

// The next character, taken from the text's beginning. Bytes that are none count one by one.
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
