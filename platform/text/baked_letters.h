// The distance fields of a font's common glyphs. They are computed when the content is built, since that takes longer
// than the game's whole start.
#pragma once
#include <cstdint>
#include <expected>
#include <string>
#include <string_view>
#include <vector>

#include "platform/text/font.h"

namespace pond::lettering {

struct BakedLetters {
    static constexpr int Width = 1020;  // the largest width that fits into the atlas
    struct Glyph {
        uint32_t glyph;
        uint16_t x, y, width, height;  // on the sheet; width 0 for blanks
        int16_t left, top;             // as in DistanceField
    };
    std::vector<Glyph> glyphs;
    std::vector<uint8_t> distances;  // row by row
    int Height() const { return static_cast<int>(distances.size() / Width); }
};

BakedLetters Bake(Font& font);

// A file is only valid for the font that it was made from, since glyph numbers differ between fonts.
std::string Write(const BakedLetters& letters, std::string_view fontFile);
std::expected<BakedLetters, std::string> Read(std::string_view file, std::string_view fontFile);

}  // namespace pond::lettering
