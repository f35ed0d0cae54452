/*
 * Turns marked-up text into the quads of a mesh. Set parses the text and shapes it into glyphs_,
 * measured before scaling; Break groups these into lines_ that cover every glyph in order; Draw
 * picks a scale, places one letter per glyph and adds the quads. glyphs_[i] and letters_[i] belong
 * together, so drawing and link lookup use one index for both. Set empties only glyphs_: letters_
 * is renewed by the next Draw, which has to come before LinkAt. The y axis points up, and letters
 * stand on their line's baseline.
 */
#include "platform/text/text_block.h"

#include "platform/base/texts.h"
#include "platform/text/fonts.h"
#include "platform/text/inline_pictures.h"

namespace pond::lettering {
namespace {

// Fractions of the font size.
constexpr float outlineWidth = 0.095f, thickWidth = 0.125f;
constexpr float outlineDrop = 0.06f, thickDrop = 0.09f;
constexpr float capitals = 0.7f;                    // height of capital letters
// A line is as high as both together, 1.21 of its largest size: 24.2 at size 20.
constexpr float ascent = 0.974f, descent = 0.236f;  // of the game's font; the fallback must not push lines apart
constexpr float usualAdvance = 0.55f;
constexpr float otherBolder = 0.01f;  // the fallback font is thinner than the game's

bool IsRightToLeft(char32_t c) {
    return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFEFF);
}
bool IsBlank(char32_t c) { return c == ' ' || c == 0xA0 || c == 0x200B || c == '\t'; }
// Combining marks stay with the character before them, whatever font has them.
bool IsMark(char32_t c) {
    // Accents, the zero-width joiner, variation selectors and the voicing marks of kana. AddSpan
    // doesn't change the font at one of these.
    return (c >= 0x300 && c < 0x370) || c == 0x200D || (c >= 0xFE00 && c < 0xFE10) || (c >= 0x3099 && c < 0x309B);
}
// Chinese and Japanese lines may break after every character.
bool IsIdeograph(char32_t c) { return c >= 0x2E80 && c < 0xA000; }
// An emoji that no font has is left out, and so is the rest of one that was cut off. Other missing characters are shown
// as a box, since a name must not vanish.
bool IsEmoji(char32_t c) { return (c >= 0x2190 && c < 0x2C00) || c == 0xFFFD || (c >= 0x1F000 && c < 0x1FB00); }

// Maps 0 to FieldReach / FieldSize onto 0 to 255. Negative values become 0 and greater ones 255;
// adding 0.5 rounds to the nearest step instead of down.
uint8_t AsGrow(float parts) {
    return static_cast<uint8_t>(std::clamp(parts * FieldSize / FieldReach, 0.0f, 1.0f) * 255 + 0.5f);
}

// Extrapolates beyond 0 and 1, so that a quad that reaches beyond the letter has the right colours in between.
Color Mixed(const Color& a, const Color& b, float t) {
    const auto mix = [t](float from, float to) { return std::clamp(from + (to - from) * t, 0.0f, 1.0f); };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b)};
}

// The share of the free space that goes to the left of a line, or above the text: of 40 free
// units, a centred line has 20 on its left.
float ShareOf(TextAlign align) { return align == TextAlign::Left ? 0 : align == TextAlign::Center ? 0.5f : 1; }
float ShareOf(TextLevel level) { return level == TextLevel::Top ? 0 : level == TextLevel::Middle ? 0.5f : 1; }

}  // namespace

// --- Glyphs

void TextBlock::Set(Fonts* fonts, std::string_view source, bool hasMarks, float size) {
    fonts_ = fonts;
    size_ = size;
    Parse(source, hasMarks, rich_);
    glyphs_.clear();
    for (size_t i = 0; i < rich_.spans.size(); ++i)
        AddSpan(i, i + 1 < rich_.spans.size() ? rich_.spans[i + 1].begin : rich_.text.size());
}

float TextBlock::SizeOf(const RichText::Style& style) const {
    return (style.size > 0 ? style.size : size_) * style.share;
}

// Splits a span into runs with one font and one direction, and at line breaks.
void TextBlock::AddSpan(size_t span, size_t end) {
    const size_t begin = rich_.spans[span].begin;
    if (rich_.spans[span].style.picture >= 0) return AddPictureGlyph(span);
    std::string_view rest = std::string_view(rich_.text).substr(begin, end - begin);
    size_t runBegin = begin;
    // The first run is assumed to be in font 0 and left to right. If the first character needs
    // something else, AddRun gets an empty range and adds nothing.
    int font = 0;
    bool isRightToLeft = false;
    while (!rest.empty()) {
        const size_t at = end - rest.size();
        const char32_t character = TakeCharacter(rest);
        if (character == '\n') {
            AddRun(span, runBegin, at, font, isRightToLeft);
            glyphs_.push_back(
                {.from = static_cast<uint32_t>(at), .span = static_cast<uint16_t>(span), .role = Role::LineEnd});
            runBegin = at + 1;
            continue;
        }
        if (IsMark(character)) continue;
        const int itsFont = fonts_ ? fonts_->FontFor(character) : 0;
        // A blank has no direction and takes that of its run, so a space between two Arabic words
        // doesn't split them by direction.
        const bool turns = IsBlank(character) ? isRightToLeft : IsRightToLeft(character);
        if (itsFont == font && turns == isRightToLeft) continue;
        AddRun(span, runBegin, at, font, isRightToLeft);
        runBegin = at;
        font = itsFont;
        isRightToLeft = turns;
    }
    AddRun(span, runBegin, end, font, isRightToLeft);
}

void TextBlock::AddRun(size_t span, size_t from, size_t to, int font, bool isRightToLeft) {
    if (from == to) return;
    // Shared by all blocks to reuse its memory: only one thread at a time may set texts.
    static std::vector<PlacedGlyph> placed;
    placed.clear();
    if (fonts_) {
        fonts_->Get(font).Shape(rich_.text, from, to - from, placed);
    } else {
        for (size_t i = from; i < to; ++i) {
            if ((rich_.text[i] & 0xC0) != 0x80)
                placed.push_back({.from = static_cast<uint32_t>(i), .advance = usualAdvance});
        }
    }
    const RichText::Style& style = rich_.spans[span].style;
    const float size = SizeOf(style);
    for (const PlacedGlyph& glyph : placed) {
        std::string_view rest = std::string_view(rich_.text).substr(glyph.from);
        const char32_t character = TakeCharacter(rest);
        if (glyph.glyph == 0 && IsEmoji(character)) continue;
        // A no-break space is blank but offers no break. Neither do glyphs within nobr or in
        // right-to-left runs, so TakeLine moves these to the next line together if it can.
        const bool isBlank = IsBlank(character), parts = (isBlank && character != 0xA0) || IsIdeograph(character);
        glyphs_.push_back({.glyph = glyph.glyph,
                           .from = glyph.from,
                           .x = glyph.x * size,
                           .y = glyph.y * size,
                           .advance = glyph.advance * size,
                           .size = size,
                           .span = static_cast<uint16_t>(span),
                           .font = static_cast<uint8_t>(font),
                           .role = isBlank ? Role::Blank : Role::Letter,
                           .mayEndLine = parts && !style.keepsTogether && !isRightToLeft});
    }
}

void TextBlock::AddPictureGlyph(size_t span) {
    const RichText::Span& sign = rich_.spans[span];
    const float size = SizeOf(sign.style);
    const InlinePicture picture = FindInlinePicture(rich_.pictures[sign.style.picture]);
    // Without a sprite the picture counts as square. If no advance is given, it follows from the
    // height: a 40 by 20 sprite with height 1 advances by 2 font sizes.
    const float shape = picture.sprite ? picture.sprite->size.x / picture.sprite->size.y : 1;
    glyphs_.push_back({.glyph = static_cast<uint32_t>(sign.style.picture),
                       .from = static_cast<uint32_t>(sign.begin),
                       .advance = (picture.advance > 0 ? picture.advance : picture.height * shape) * size,
                       .size = size,
                       .span = static_cast<uint16_t>(span),
                       .role = Role::Picture});
}

// --- Lines

TextBlock::Line TextBlock::TakeLine(size_t first, float width) const {
    // `line` grows glyph by glyph, and `lastWhole` remembers it at the last place where it may
    // end. With glyphs 10 wide and a width of 100, "aaaa bbbbbbbb" overflows at the sixth b, and
    // the line returned has 5 glyphs and a width of 40.
    Line line{first, first, 0, 0, false}, lastWhole = line;
    float pen = 0;
    while (line.end < glyphs_.size()) {
        const Glyph& glyph = glyphs_[line.end];
        const bool isBlank = glyph.role == Role::Blank;
        // Blanks may hang over the edge, and 0.01 absorbs rounding errors. A line takes its first
        // glyph however wide it is, since Break would never end if a line took none.
        if (width > 0 && !isBlank && pen + glyph.advance > width + 0.01f && line.end > first) {
            if (lastWhole.end > first) return lastWhole;
            line.breaksWord = true;
            return line;
        }
        ++line.end;
        if (glyph.role == Role::LineEnd) return line;
        pen += glyph.advance;
        line.size = std::max(line.size, glyph.size);
        // Blanks at the end don't count, so centred and right-aligned lines are placed by what is
        // visible. Blanks between letters are in `pen` already.
        if (!isBlank) line.width = pen;
        if (glyph.mayEndLine) lastWhole = line;
    }
    return line;
}

void TextBlock::Break(float width) {
    lines_.clear();
    for (size_t next = 0; next < glyphs_.size(); next = lines_.back().end) lines_.push_back(TakeLine(next, width));
    // A text that is empty or ends with a line break has one more line, without glyphs, where
    // PlaceLetters leaves `end_` for the caret.
    if (glyphs_.empty() || glyphs_.back().role == Role::LineEnd)
        lines_.push_back({glyphs_.size(), glyphs_.size(), 0, 0, false});
    for (Line& line : lines_) {
        if (line.size == 0) line.size = size_;
    }
}

Vector2 TextBlock::LinesSize() const {
    Vector2 size;
    for (const Line& line : lines_) size = {std::max(size.x, line.width), size.y + line.size * (ascent + descent)};
    return size;
}

Vector2 TextBlock::Size(float width) {
    Break(width);
    return LinesSize();
}

// Returns the scale at which the text fits.
float TextBlock::BreakToFit(const Rect& rect, const Look& look) {
    if (!look.wraps) {
        Break(0);
        const float width = LinesSize().x;
        return look.fits && width > rect.width ? std::max(rect.width / width, MinimumScale) : 1;
    }
    // Breaks the lines anew at each step, as smaller letters also change where lines end. Glyphs
    // are unscaled, so the rectangle is widened instead: 120 at scale 0.8 means breaking at 150.
    // std::max returns MinimumScale exactly, so the comparison below ends the loop.
    for (float scale = 1;; scale = std::max(scale - 0.05f, MinimumScale)) {
        Break(rect.width / scale);
        const bool isGood = LinesSize().y * scale <= rect.height + 1 && std::ranges::none_of(lines_, &Line::breaksWord);
        if (!look.fits || isGood || scale == MinimumScale) return scale;
    }
}

// --- Drawing

void TextBlock::PlaceLetters(const Rect& rect, const Look& look) {
    letters_.clear();
    const float free = rect.height - LinesSize().y * scale_;
    float top = rect.YMax() - free * ShareOf(look.level);
    for (const Line& line : lines_) {
        const float size = line.size * scale_;
        end_ = {rect.x + (rect.width - line.width * scale_) * ShareOf(look.align), top - ascent * size};
        // Blanks and line breaks get a letter too, which keeps the indexes of letters_ equal to
        // those of glyphs_.
        for (size_t i = line.first; i < line.end; ++i) {
            const float width = glyphs_[i].advance * scale_;
            letters_.push_back({glyphs_[i].from, {end_.x, end_.y, width, ascent * glyphs_[i].size * scale_}});
            end_.x += width;
        }
        top -= (ascent + descent) * size;
    }
}

void TextBlock::Draw(const Rect& rect, const Look& look, gfx::Mesh& mesh) {
    scale_ = BreakToFit(rect, look);
    PlaceLetters(rect, look);
    if (!fonts_) return;
    // Has to follow PlaceLetters and precede the drawing of letters, because it may move them.
    if (look.caret >= 0) DrawCaret(rect, look, mesh);
    // All outlines come first, so that none covers a neighbouring letter.
    if (look.outline.a > 0) DrawOutlines(look, mesh);
    DrawFaces(look, mesh);
}

void TextBlock::DrawCaret(const Rect& rect, const Look& look, gfx::Mesh& mesh) {
    // The caret stands before the first letter that starts at or after its offset, or at `end_` if
    // there is none, as with offset 3 in "abc".
    const auto next = std::ranges::find_if(
        letters_, [&](const Letter& letter) { return letter.from >= static_cast<uint32_t>(look.caret); });
    Vector2 pen = next == letters_.end() ? end_ : Vector2{next->rect.x, next->rect.y};
    // Scrolls even while the caret is hidden, so that the text doesn't jump when it shows. A pen
    // at 130 in a rectangle that ends at 100 moves all letters 30 to the left.
    if (const float beyond = pen.x - rect.XMax(); beyond > 0) {
        for (Letter& letter : letters_) letter.rect.x -= beyond;
        pen.x -= beyond;
    }
    if (!look.showsCaret) return;
    const Glyph bar{.glyph = fonts_->Get(0).GlyphOf('|'), .size = size_};
    const float middle = fonts_->Picture(0, bar.glyph).rect.Center().x * size_ * scale_;
    // Without a new quad, the last four vertices would belong to something else.
    if (DrawGlyph(bar, {pen.x - middle, pen.y}, 0, look.color, mesh) < 0) return;
    // Halves the bar's width, since there is little room between letters.
    for (gfx::Vertex& corner : std::span(mesh.vertices).last(4)) corner.x = Lerp(pen.x, corner.x, 0.5f);
}

void TextBlock::DrawOutlines(const Look& look, gfx::Mesh& mesh) {
    Color color = look.outline;
    color.a *= look.color.a;
    // A glyph's distance field ends 0.125 beyond its edge: an outline that wide would be a rectangle.
    const float grow = std::min((look.isThick ? thickWidth : outlineWidth) + look.bolder, 0.112f);
    const float drop = look.isThick ? thickDrop : outlineDrop;
    // The lower copies of all letters go in before any upper one, or the drop of a letter would
    // cover its neighbour's outline.
    for (bool isLower : {true, false}) {
        for (size_t i = 0; i < glyphs_.size(); ++i) {
            if (glyphs_[i].role != Role::Letter) continue;
            const float below = isLower ? drop * glyphs_[i].size * scale_ : 0;
            const Vector2 pen{letters_[i].rect.x, letters_[i].rect.y - below};
            letters_[i].quads[isLower ? 0 : 1] = DrawGlyph(glyphs_[i], pen, grow, color, mesh);
        }
    }
}

void TextBlock::DrawFaces(const Look& look, gfx::Mesh& mesh) {
    for (size_t i = 0; i < glyphs_.size(); ++i) {
        const Glyph& glyph = glyphs_[i];
        const Vector2 pen{letters_[i].rect.x, letters_[i].rect.y};
        if (glyph.role == Role::Letter) {
            Color color = rich_.spans[glyph.span].style.color.value_or(Color{look.color.r, look.color.g, look.color.b});
            color.a *= look.color.a;
            letters_[i].quads[2] = DrawGlyph(glyph, pen, look.bolder, color, mesh);
            if (look.top.a > 0 && !rich_.spans[glyph.span].style.color)
                letters_[i].quads[3] = ApplyGradient(glyph, letters_[i].quads[2], pen.y, look, mesh);
        } else if (glyph.role == Role::Picture) {
            letters_[i].quads[2] = DrawPicture(glyph, pen, look.color.a, mesh);
        }
    }
}

int TextBlock::DrawGlyph(const Glyph& glyph, Vector2 pen, float grow, Color color, gfx::Mesh& mesh) const {
    const GlyphPicture& picture = fonts_->Picture(glyph.font, glyph.glyph);
    if (picture.rect.width == 0) return -1;
    const float size = glyph.size * scale_;
    const Vector2 start = pen + Vector2{glyph.x, glyph.y} * scale_;
    const int quad = static_cast<int>(mesh.vertices.size() / 4);
    gfx::Vertex* corners = mesh.AddQuad(fonts_->Texture());
    // ApplyGradient relies on this order: low left, high left, high right, low right. `v` runs
    // against y, so the low corners take the area's YMax.
    for (const Vector2 part : {Vector2{0, 0}, {0, 1}, {1, 1}, {1, 0}}) {
        *corners++ = {.x = start.x + (picture.rect.x + picture.rect.width * part.x) * size,
                      .y = start.y + (picture.rect.y + picture.rect.height * part.y) * size,
                      .u = picture.area.x + picture.area.width * part.x,
                      .v = picture.area.YMax() - picture.area.height * part.y,
                      .color = gfx::Premultiplied(color),
                      .layer = picture.layer,
                      .kind = picture.kind,
                      .grow = AsGrow(grow + (glyph.font == 0 ? 0 : otherBolder))};
    }
    return quad;
}

// Colours a letter's quad from top to bottom. A quad can only blend two colours, so it is split where the letter has
// its own colour. Returns the number of the lower part, or -1.
int TextBlock::ApplyGradient(const Glyph& glyph, int quad, float base, const Look& look, gfx::Mesh& mesh) const {
    if (quad < 0) return -1;
    // The middle of the gradient lies at half the height of capitals, not of this letter, so that
    // neighbours match: at size 40 and scale 1, 14 above the baseline.
    const float half = capitals / 2 * glyph.size * scale_, middle = base + half;
    enum { LowLeft, HighLeft, HighRight, LowRight };
    const auto cornersOf = [&mesh](int number) { return &mesh.vertices[static_cast<size_t>(number) * 4]; };
    const float low = cornersOf(quad)[LowLeft].y, high = cornersOf(quad)[HighLeft].y;
    int lower = -1;
    if (low < middle && middle < high) {
        lower = static_cast<int>(mesh.vertices.size() / 4);
        gfx::Vertex* added = mesh.AddQuad(fonts_->Texture());
        // Looked up after AddQuad, as adding vertices can move the others in memory.
        gfx::Vertex* upper = cornersOf(quad);
        std::copy_n(upper, 4, added);
        // The texture is cut at the same fraction as the quad: from 100 to 140 with the middle at
        // 114, that is 0.35.
        const float v = Lerp(upper[LowLeft].v, upper[HighLeft].v, (middle - low) / (high - low));
        for (gfx::Vertex* corner : {&added[HighLeft], &added[HighRight], &upper[LowLeft], &upper[LowRight]}) {
            corner->y = middle;
            corner->v = v;
        }
    }
    const auto paint = [&](int number, bool isUpper) {
        for (gfx::Vertex& corner : std::span(cornersOf(number), 4)) {
            // This is 0 at the middle, 1 at the top of capitals and -1 at the baseline. A tail
            // below the baseline goes beyond -1, where Mixed extrapolates.
            const float distance = (corner.y - middle) / half;
            Color color = isUpper ? Mixed(look.color, look.top, distance) : Mixed(look.color, look.bottom, -distance);
            color.a = look.color.a;
            corner.color = gfx::Premultiplied(color);
        }
    };
    paint(quad, high > middle);
    if (lower >= 0) paint(lower, false);
    return lower;
}

int TextBlock::DrawPicture(const Glyph& glyph, Vector2 pen, float alpha, gfx::Mesh& mesh) const {
    const InlinePicture picture = FindInlinePicture(rich_.pictures[glyph.glyph]);
    if (!picture.sprite) return -1;
    const gfx::Sprite& sprite = *picture.sprite;
    // `unit` is the length of one sprite unit in the mesh: height 1 at size 30 gives 0.6 for a
    // sprite 50 high. Margins lie outside the picture's own place, so the rectangle starts further
    // left and lower by them.
    const float size = glyph.size * scale_, unit = picture.height * size / sprite.size.y;
    const Rect rect{pen.x + picture.left * size - sprite.margin.left * unit,
                    pen.y + picture.bottom * size - sprite.margin.bottom * unit,
                    (sprite.margin.left + sprite.size.x + sprite.margin.right) * unit,
                    (sprite.margin.bottom + sprite.size.y + sprite.margin.top) * unit};
    const int quad = static_cast<int>(mesh.vertices.size() / 4);
    mesh.AddRect(picture.sprite, rect, sprite.area, gfx::Premultiplied({1, 1, 1, alpha}));
    return quad;
}

std::string_view TextBlock::LinkAt(Vector2 point) const {
    for (size_t i = 0; i < letters_.size(); ++i) {
        const int link = rich_.spans[glyphs_[i].span].style.link;
        Rect rect = letters_[i].rect;
        // Letters' rectangles end at the baseline. This adds the part below it, 4.72 at size 20
        // and scale 1, so that a point on the tail of a g counts.
        const float below = descent * glyphs_[i].size * scale_;
        rect.y -= below;
        rect.height += below;
        if (link >= 0 && rect.Contains(point)) return rich_.links[link];
    }
    return {};
}

}  // namespace pond::lettering
