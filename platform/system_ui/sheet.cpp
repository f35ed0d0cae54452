/*
 * Draws rounded areas and text into pixels on the CPU, with FreeType supplying the letters.
 * Measuring and line breaking work in canvas units and ignore the scale, so a text breaks alike on
 * every screen; only drawing multiplies by it. Filling and writing both end in one blending step,
 * which clips and stores premultiplied colors. The font faces are shared by all sheets, and
 * writing changes their size and transform.
 */
#include "platform/system_ui/sheet.h"

#include <fmt/format.h>
#include <ft2build.h>
#include FT_FREETYPE_H

#include "platform/base/texts.h"

namespace pond::system_ui {

namespace {

#pragma clang diagnostic ignored "-Wc23-extensions"
constexpr unsigned char regular[] = {
#embed "Roboto-Regular.ttf"
};
constexpr unsigned char medium[] = {
#embed "Roboto-Medium.ttf"
};

// FreeType reads from the given bytes for as long as the face is used and doesn't copy them, so
// they must outlive it, as the embedded arrays do. The library is created at the first call and
// kept.
FT_Face Open(std::span<const unsigned char> file) {
    static FT_Library library = [] {
        FT_Library created;
        FT_Init_FreeType(&created);
        return created;
    }();
    FT_Face face;
    FT_New_Memory_Face(library, file.data(), static_cast<FT_Long>(file.size()), 0, &face);
    return face;
}

FT_Face FaceOf(Font font) {
    static FT_Face faces[] = {Open(regular), Open(medium)};
    // The bool is the index: false picks the regular face, true the medium one.
    return faces[font.isStrong];
}

}  // namespace

float WidthOf(std::string_view text, Font font) {
    FT_Face face = FaceOf(font);
    FT_Pos width = 0;
    while (!text.empty()) {
        // Unscaled metrics are in font units, so the size that Write last set on the face doesn't
        // matter. With 2048 units per em, a sum of 4096 at size 30 gives 60.
        FT_Load_Char(face, TakeCharacter(text), FT_LOAD_NO_SCALE);
        width += face->glyph->metrics.horiAdvance;
    }
    return static_cast<float>(width) * font.size / face->units_per_EM;
}

std::vector<std::string> BreakLines(std::string_view text, Font font, float width) {
    std::vector<std::string> lines(1);
    // `<=` gives even an empty text one round and so one empty line; a line break at the end
    // likewise leaves an empty last line. A word wider than `width` isn't split but gets a line of
    // its own.
    for (size_t at = 0, end; at <= text.size(); at = end + 1) {
        end = std::min(text.find_first_of(" \n", at), text.size());
        const std::string_view word = text.substr(at, end - at);
        std::string& line = lines.back();
        const bool isFirst = line.empty();
        if (isFirst || WidthOf(fmt::format("{} {}", line, word), font) <= width)
            line += fmt::format("{}{}", isFirst ? "" : " ", word);
        else
            lines.emplace_back(word);
        if (end < text.size() && text[end] == '\n') lines.emplace_back();
    }
    return lines;
}

Sheet::Sheet(Vector2 size, float scale)
    : scale_(scale),
      pixels_(static_cast<int>(std::ceil(size.x * scale)), static_cast<int>(std::ceil(size.y * scale))) {}

void Sheet::Blend(int x, int y, Color color, float cover) {
    // Callers may pass points outside the picture; they are dropped here.
    if (cover <= 0 || x < 0 || y < 0 || x >= pixels_.width || y >= pixels_.height) return;
    uint32_t& pixel = pixels_.At(x, y);
    const float alpha = color.a * std::min(cover, 1.0f);
    uint32_t blended = 0;
    const float parts[] = {color.r, color.g, color.b, 1};
    for (int i = 0; i < 4; ++i) {
        const float below = static_cast<float>(pixel >> (8 * i) & 0xFF);
        // Colors are stored multiplied by alpha, red in the lowest byte. The fourth part is 1, so
        // alpha blends by the same formula: half-transparent white on opaque black gives 128 for
        // each color and 255 for alpha.
        blended |= static_cast<uint32_t>(std::lround(parts[i] * alpha * 255 + below * (1 - alpha))) << (8 * i);
    }
    pixel = blended;
}

void Sheet::Fill(const Rect& area, float radius, Color color, float softness) {
    const Vector2 center = area.Center() * scale_, half = area.Size() * (scale_ / 2);
    const float round = radius * scale_, soft = std::max(softness * scale_, 1.0f);
    const int left = static_cast<int>(center.x - half.x - soft), right = static_cast<int>(center.x + half.x + soft) + 1;
    const int top = static_cast<int>(center.y - half.y - soft), bottom = static_cast<int>(center.y + half.y + soft) + 1;
    for (int y = top; y < bottom; ++y) {
        for (int x = left; x < right; ++x) {
            // Finds the signed distance to the rounded edge in pixels, negative inside. Cover is
            // one half on the edge and changes over `soft` pixels: with 28, it is full 14 pixels
            // inside and gone 14 pixels outside. The minimum of 1 smooths edges that are meant to
            // be sharp.
            const float dx = std::abs(x + 0.5f - center.x) - half.x + round;
            const float dy = std::abs(y + 0.5f - center.y) - half.y + round;
            const float outside = std::hypot(std::max(dx, 0.0f), std::max(dy, 0.0f));
            const float distance = outside + std::min(std::max(dx, dy), 0.0f) - round;
            Blend(x, y, color, 0.5f - distance / soft);
        }
    }
}

void Sheet::Write(std::string_view line, Vector2 start, Font font, Color color) {
    FT_Face face = FaceOf(font);
    // The size is in 1/64 points, and at 72 dpi a point is a pixel: size 30 at scale 2 passes 3840
    // for 60 pixels.
    FT_Set_Char_Size(face, 0, std::lround(font.size * scale_ * 64), 72, 72);
    float pen = start.x * scale_;
    const int base = static_cast<int>(std::lround(start.y * scale_));
    while (!line.empty()) {
        // FreeType renders the fraction of the pen position into the letter, and Blend gets the
        // whole pixels. A pen at 10.75 gives a shift of 48/64 and column 10.
        FT_Vector shift{static_cast<FT_Pos>((pen - std::floor(pen)) * 64), 0};
        FT_Set_Transform(face, nullptr, &shift);
        // A letter that can't be loaded is left out without moving the pen. The loop still ends,
        // since the character has already been taken from the line.
        if (FT_Load_Char(face, TakeCharacter(line), FT_LOAD_RENDER | FT_LOAD_NO_HINTING)) continue;
        const FT_GlyphSlot glyph = face->glyph;
        const FT_Bitmap& letter = glyph->bitmap;
        for (int y = 0; y < static_cast<int>(letter.rows); ++y) {
            for (int x = 0; x < static_cast<int>(letter.width); ++x) {
                Blend(static_cast<int>(std::floor(pen)) + glyph->bitmap_left + x, base - glyph->bitmap_top + y, color,
                      letter.buffer[y * letter.pitch + x] / 255.0f);
            }
        }
        pen += static_cast<float>(glyph->linearHoriAdvance) / 65536;
    }
    // The face is shared, so the shift of the last letter must not stay on it.
    FT_Set_Transform(face, nullptr, nullptr);
}

}  // namespace pond::system_ui
