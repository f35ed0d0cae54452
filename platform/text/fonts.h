// The game's letters: its own font, another one for what that lacks (players' names), and pictures of all glyphs that
// were ever shown, side by side with the game's small pictures, so that a screen is drawn in few calls.
#pragma once
#include <functional>
#include <optional>
#include <unordered_map>

#include "platform/render/pages.h"
#include "platform/text/font.h"

namespace lettering {

struct GlyphPicture {
    Rect place;  // from the pen, in parts of the letters' size, y up; empty for blanks
    Rect area;   // on the texture, in parts of it, y down
    uint8_t layer = 0;
    gfx::VertexKind kind = gfx::VertexKind::LetterInAlpha;
};

class Fonts {
  public:
    using ReadFile = std::function<std::optional<std::string>(const std::string& path)>;
    static constexpr const char* Own = "fonts/letters.ttf";
    static constexpr const char* OwnBaked = "fonts/letters.baked";
    static constexpr const char* Other = "fonts/other_letters.ttf";  // read when it is first needed

    // Throws std::runtime_error with a sentence for people when there is no font. The pages outlive it.
    Fonts(gfx::Pages& pages, ReadFile read);

    // The number of a font: 0 the game's own, 1 the other one.
    int FontFor(char32_t character);
    Font& Get(int font) { return *fonts_[static_cast<size_t>(font)]; }
    // In the game's own font, whatever the other one has.
    bool Has(char32_t character) const { return fonts_[0]->GlyphOf(character) != 0; }

    const GlyphPicture& Picture(int font, uint32_t glyph);
    const std::shared_ptr<gfx::Texture>& Texture() const { return pages_.GetTexture(); }

  private:
    void UseBaked(const std::string& fontFile);
    GlyphPicture Draw(int font, uint32_t glyph);
    GlyphPicture Show(const gfx::Pages::Place& place, int left, int top) const;

    gfx::Pages& pages_;
    ReadFile read_;
    std::array<std::unique_ptr<Font>, 2> fonts_;
    bool triedOther_ = false;
    std::unordered_map<uint64_t, GlyphPicture> pictures_;  // by font and glyph
};

// The fonts that draw texts. Null where there are none, as in most tests: texts are then measured by rule of thumb
// and not drawn.
Fonts* TheFonts();
void SetFonts(Fonts* fonts);

}  // namespace lettering
