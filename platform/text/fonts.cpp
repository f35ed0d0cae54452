/*
 * Keeps the game's font and a fallback, and finds or makes the pictures of their glyphs in a
 * shared atlas. The constructor enters the baked letters into the map first; Picture draws other
 * glyphs when they are first asked for and keeps them. The number that FontFor returns must go
 * with the glyph into Picture, since glyph numbers only have meaning within one font.
 */
#include "platform/text/fonts.h"

#include <stdexcept>

#include "platform/base/log.h"
#include "platform/text/baked_letters.h"

namespace pond::lettering {
namespace {

Fonts* theFonts = nullptr;

// Font 1 and glyph 5 give 2^32 + 5, so equal glyph numbers of both fonts stay apart.
uint64_t KeyOf(int font, uint32_t glyph) { return static_cast<uint64_t>(font) << 32 | glyph; }

uint32_t PixelOf(uint8_t distance) { return static_cast<uint32_t>(distance) << 24; }

}  // namespace

Fonts* TheFonts() { return theFonts; }
void SetFonts(Fonts* fonts) { theFonts = fonts; }

Fonts::Fonts(gfx::Atlas& atlas, ReadFile read) : atlas_(atlas), read_(std::move(read)) {
    auto file = read_(Own);
    if (!file) throw std::runtime_error("the game's font file is missing");
    // Must come before the next line, which moves the bytes away.
    UseBaked(*file);
    fonts_[0] = std::make_unique<Font>(std::move(*file));
}

int Fonts::FontFor(char32_t character) {
    if (Has(character)) return 0;
    // Set before the attempt, so a missing or broken file is tried only once. Characters that
    // neither font has fall to font 0.
    if (!std::exchange(triedOther_, true)) {
        try {
            if (auto file = read_(Other)) fonts_[1] = std::make_unique<Font>(std::move(*file));
        } catch (const std::exception& error) {
            LogError("{} can't be used: {}", Other, error.what());
        }
    }
    return fonts_[1] && fonts_[1]->GlyphOf(character) != 0 ? 1 : 0;
}

// The reference stays valid when more pictures are added, as an unordered_map doesn't move its
// elements.
const GlyphPicture& Fonts::Picture(int font, uint32_t glyph) {
    const auto [entry, isNew] = pictures_.try_emplace(KeyOf(font, glyph));
    if (isNew) entry->second = Draw(font, glyph);
    return entry->second;
}

void Fonts::UseBaked(const std::string& fontFile) {
    const auto file = read_(OwnBaked);
    if (!file) return;
    const auto letters = Read(*file, fontFile);
    if (!letters) return LogError("{} can't be used: {}", OwnBaked, letters.error());
    // Each colour channel holds a quarter of the rows. The first letter of a row is its tallest.
    const auto tallest = std::ranges::max(letters->glyphs, {}, &BakedLetters::Glyph::height).height;
    // Four channels are enough, since each is left only after more than a quarter of the rows.
    // With 400 rows and a tallest letter of 80, a channel holds 180, so a row that doesn't fit
    // begins more than 100 below the channel's top.
    gfx::Pixels pixels(BakedLetters::Width, letters->Height() / 4 + tallest);
    const gfx::Atlas::Slot sheet = atlas_.Reserve(pixels.width, pixels.height);
    int channel = 0, top = 0;
    for (const BakedLetters::Glyph& glyph : letters->glyphs) {
        if (glyph.y + glyph.height - top > pixels.height) {
            ++channel;
            top = glyph.y;
        }
        const int y = glyph.y - top;
        for (int row = 0; row < glyph.height; ++row) {
            const uint8_t* distances = &letters->distances[size_t{BakedLetters::Width} * (glyph.y + row) + glyph.x];
            for (int x = 0; x < glyph.width; ++x)
                pixels.At(glyph.x + x, y + row) |= uint32_t{distances[x]} << 8 * channel;
        }
        GlyphPicture& picture = pictures_[KeyOf(0, glyph.glyph)];
        picture = Show({sheet.layer, sheet.x + glyph.x, sheet.y + y, glyph.width, glyph.height}, glyph.left, glyph.top);
        // Relies on the kinds after LetterInRed being in the order of the channels.
        picture.kind = static_cast<gfx::VertexKind>(static_cast<int>(gfx::VertexKind::LetterInRed) + channel);
    }
    atlas_.Write(sheet, pixels, 0, gfx::Atlas::RowsOf(pixels.height));
}

GlyphPicture Fonts::Draw(int font, uint32_t glyph) {
    const DistanceField field = Get(font).Draw(glyph, font == 0 ? Font::Quality::Fine : Font::Quality::Quick);
    if (field.width == 0) return {};
    gfx::Pixels pixels(field.width, field.height);
    std::ranges::transform(field.distances, pixels.data.begin(), PixelOf);
    return Show(atlas_.Add(pixels), field.left, field.top);
}

GlyphPicture Fonts::Show(const gfx::Atlas::Slot& slot, int left, int top) const {
    const auto scaled = [](int x, int y, int width, int height, float unit) {
        return Rect{static_cast<float>(x) * unit, static_cast<float>(y) * unit, static_cast<float>(width) * unit,
                    static_cast<float>(height) * unit};
    };
    // The lower edge is top - height, as y goes up here: 48 - 56 = -8 pixels, or -0.125 of the
    // font size.
    return {.rect = scaled(left, top - slot.height, slot.width, slot.height, 1.0f / FieldSize),
            .area = scaled(slot.x, slot.y, slot.width, slot.height, 1.0f / gfx::Atlas::Side),
            .layer = static_cast<uint8_t>(slot.layer)};
}

}  // namespace pond::lettering
