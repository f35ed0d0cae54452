// The distance fields of a font's usual glyphs, made when the content is built: making them takes longer than the
// game's whole start.
#pragma once
#include <expected>

#include "platform/text/font.h"

namespace lettering {

struct BakedLetters {
    static constexpr int Width = 1020;  // fits on a common page
    struct Glyph {
        uint32_t glyph;
        uint16_t x, y, width, height;  // on the sheet; 0 wide for blanks
        int16_t left, top;             // as in Field
    };
    std::vector<Glyph> glyphs;
    std::vector<uint8_t> distances;  // row by row
    int Height() const { return static_cast<int>(distances.size() / Width); }
};

BakedLetters Bake(Font& font);

// The file belongs to one font: another one has other numbers for its glyphs.
std::string Write(const BakedLetters& letters, std::string_view fontFile);
std::expected<BakedLetters, std::string> Read(std::string_view file, std::string_view fontFile);

}  // namespace lettering
