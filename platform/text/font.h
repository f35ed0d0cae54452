// One font, from the bytes of its file: which characters it has, how a text lies in it, what its glyphs look like.
// All lengths but those of a field are parts of the letters' size, y up.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct hb_buffer_t;
struct hb_font_t;

namespace lettering {

struct PlacedGlyph {
    uint32_t glyph;
    uint32_t from;  // the byte at which its character begins
    float x, y;     // from the pen
    float advance;  // to the next pen
};

// The distance of each pixel from a glyph's outline: 128 on it, 255 inside and 0 outside of it by FieldReach pixels.
struct Field {
    int width = 0, height = 0;  // 0 for blanks
    int left = 0, top = 0;      // of its upper left corner, from the pen
    std::vector<uint8_t> distances;
};
constexpr int FieldSize = 64;  // pixels to the size of the letters
constexpr int FieldReach = 8;  // so no outline is wider than an eighth of the size; renderers rely on it

class Font {
  public:
    // Throws std::runtime_error for what is no font.
    explicit Font(std::string file);
    ~Font();
    Font(const Font&) = delete;

    uint32_t GlyphOf(char32_t character) const;  // 0 when it has none
    // A part of a text in one direction, with kerning; glyphs from left to right.
    void Shape(std::string_view text, size_t from, size_t length, std::vector<PlacedGlyph>& result);
    enum class Quality { Fine, Quick };  // 2 ms a glyph, or 0.2
    Field Draw(uint32_t glyph, Quality quality = Quality::Fine);

  private:
    std::string file_;
    FT_LibraryRec_* library_ = nullptr;
    FT_FaceRec_* face_ = nullptr;
    hb_font_t* shaper_ = nullptr;
    hb_buffer_t* buffer_ = nullptr;
    float unit_ = 0;  // of the font's own lengths
};

}  // namespace lettering
