// A font, loaded from the bytes of its file: its characters, the shaping of texts, and the pictures of its glyphs. All
// lengths except those of a DistanceField are fractions of the font size, y up.
#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/namespace.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct hb_buffer_t;
struct hb_font_t;

namespace pond::lettering {

struct PlacedGlyph {
    uint32_t glyph;
    uint32_t from;  // offset of its character in the text, in bytes
    float x, y;     // relative to the pen
    float advance;  // to the pen of the next glyph
};

// The distance of each pixel from a glyph's outline: 128 on it, 255 at FieldReach pixels inside, 0 at as many outside.
struct DistanceField {
    int width = 0, height = 0;  // 0 for blanks
    int left = 0, top = 0;      // upper left corner, relative to the pen
    std::vector<uint8_t> distances;
};
constexpr int FieldSize = 64;  // font size in pixels
constexpr int FieldReach = 8;  // pixels; limits outlines to an eighth of the font size, which renderers rely on

class Font {
  public:
    // Throws std::runtime_error if the file isn't a scalable font.
    explicit Font(std::string file);
    ~Font();
    Font(const Font&) = delete;

    uint32_t GlyphOf(char32_t character) const;  // 0 if the font has none
    // Adds the ligatures that replace some of these glyphs, such as "tt".
    void AddLigatures(std::set<uint32_t>& glyphs) const;
    // Appends the glyphs for a part of `text` to `result`, from left to right and with kerning. All of the part must
    // have the same direction.
    void Shape(std::string_view text, size_t from, size_t length, std::vector<PlacedGlyph>& result);
    enum class Quality { Fine, Quick };  // 2 ms per glyph, or 0.2
    DistanceField Draw(uint32_t glyph, Quality quality = Quality::Fine);

  private:
    std::string file_;
    FT_LibraryRec_* library_ = nullptr;
    FT_FaceRec_* face_ = nullptr;
    hb_font_t* shaper_ = nullptr;
    hb_buffer_t* buffer_ = nullptr;
    float unit_ = 0;  // size of the font's own unit
};

}  // namespace pond::lettering
