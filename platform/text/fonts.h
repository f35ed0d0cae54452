// The game's letters: its own font, a fallback font for what that lacks (players' names), and pictures of all glyphs
// shown so far. They share a texture with the game's small pictures, so that a screen is drawn in a few calls.
#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "platform/render/atlas.h"
#include "platform/text/font.h"

namespace pond::lettering {

struct GlyphPicture {
    Rect rect;  // relative to the pen, in fractions of the font size, y up; empty for blanks
    Rect area;  // fractions of the texture, y down
    uint8_t layer = 0;
    gfx::VertexKind kind = gfx::VertexKind::LetterInAlpha;
};

class Fonts {
  public:
    using ReadFile = std::function<std::optional<std::string>(const std::string& path)>;
    static constexpr const char* Own = "fonts/letters.ttf";
    static constexpr const char* OwnBaked = "fonts/letters.baked";
    static constexpr const char* Other = "fonts/other_letters.ttf";  // the fallback, read when first needed

    // Throws std::runtime_error with a readable message if there is no font. The atlas must outlive this object.
    Fonts(gfx::Atlas& atlas, ReadFile read);

    // Returns the font for a character: 0 for the game's own, 1 for the fallback.
    int FontFor(char32_t character);
    Font& Get(int font) { return *fonts_[static_cast<size_t>(font)]; }
    // Whether the game's own font has a character; the fallback doesn't count.
    bool Has(char32_t character) const { return fonts_[0]->GlyphOf(character) != 0; }

    const GlyphPicture& Picture(int font, uint32_t glyph);
    const std::shared_ptr<gfx::Texture>& Texture() const { return atlas_.GetTexture(); }

  private:
    void UseBaked(const std::string& fontFile);
    GlyphPicture Draw(int font, uint32_t glyph);
    GlyphPicture Show(const gfx::Atlas::Slot& slot, int left, int top) const;

    gfx::Atlas& atlas_;
    ReadFile read_;
    std::array<std::unique_ptr<Font>, 2> fonts_;
    bool triedOther_ = false;
    std::unordered_map<uint64_t, GlyphPicture> pictures_;  // by font and glyph
};

// The fonts that draw texts. Null if there are none, as in most tests: sizes are then estimated and nothing is drawn.
Fonts* TheFonts();
void SetFonts(Fonts* fonts);

}  // namespace pond::lettering
