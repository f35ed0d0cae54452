/*
 * Draws a string through a TextBlock that is shaped only when it is needed. A new text or size
 * goes through Reshape(), which zeroes shapedFor_ and requests a layout, while a new outline or
 * caret just calls Changed(). The next call of Block(), from measuring or from Build(), then
 * shapes the text again. LinkAt() and Letters() read what drawing left in block_, so they call
 * GetMesh() first.
 */
#include "platform/ui/text.h"

#include "platform/text/fonts.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace pond {

// A translated text is looked up when it is first asked for, which is why text_ and key_ are
// mutable. Clearing key_ marks the lookup as done.
const std::string& Text::GetText() const {
    if (!key_.empty()) {
        text_ = Translated(group_, key_);
        key_.clear();
    }
    return text_;
}

void Text::Set(std::string text, bool isPlain) {
    // While key_ is set, text_ doesn't hold the translation yet, so comparing with it would prove
    // nothing.
    if (key_.empty() && text_ == text && plain_ == isPlain) return;
    key_.clear();
    text_ = std::move(text);
    plain_ = isPlain;
    Reshape();
}

void Text::SetSize(float size) {
    if (std::exchange(size_, size) != size) Reshape();
}

void Text::SetOutline(Color color) {
    if (std::exchange(outline_, color) != color) Changed();
}

// No Reshape() here: the caret takes no room and is only handed to Draw(), so a blinking caret
// causes neither shaping nor layout.
void Text::SetCaret(int byte, bool isSeen) {
    if (caret_ == byte && showsCaret_ == isSeen) return;
    caret_ = byte;
    showsCaret_ = isSeen;
    Changed();
}

void Text::Reshape() {
    shapedFor_ = 0;
    Changed();
    RequestLayout(Host());
}

lettering::TextBlock& Text::Block() {
    // Stores the current version and compares the previous one with it. They differ after
    // Reshape(), which left 0, and after the sprites changed.
    if (std::exchange(shapedFor_, gfx::SpritesVersion()) != gfx::SpritesVersion())
        block_.Set(lettering::TheFonts(), GetText(), !plain_, size_);
    return block_;
}

float Text::PreferredSize(Axis axis) {
    if (axis == Axis::Horizontal) return Block().Size(0).x;
    // The height of a wrapped text depends on the width of its object, so that width must be
    // settled before the height is asked for.
    return Block().Size(wrap_ ? Host().Size().x : 0).y;
}

float Text::MinimumSize(Axis axis) {
    return PreferredSize(axis) * (fit_ && !wrap_ && axis == Axis::Horizontal ? lettering::TextBlock::MinimumScale : 1);
}

bool Text::HasCharacter(char32_t character) const {
    return lettering::TheFonts() && lettering::TheFonts()->Has(character);
}

bool Text::CanShow(char32_t character) const {
    lettering::Fonts* fonts = lettering::TheFonts();
    // Glyph 0 is the one that fonts show for characters they lack.
    return fonts && fonts->Get(fonts->FontFor(character)).GlyphOf(character) != 0;
}

std::string Text::LinkAt(Vector2 world) {
    GetMesh();
    return std::string(block_.LinkAt(Host().ToLocal(world)));
}

const std::vector<lettering::Letter>& Text::Letters() {
    GetMesh();
    return block_.Letters();
}

// Weights up to 600 all give 0 and look like the font itself; 800 gives 0.02, twice as much as
// 700.
void Text::Build(gfx::Mesh& mesh) {
    // Weight 700 widens the strokes by 2 % of the font size.
    const float bolder = 0.0001f * static_cast<float>(std::max(weight_ - 600, 0));
    Block().Draw(Host().Rectangle(),
                 {.color = GetColor(),
                  .top = top_,
                  .bottom = bottom_,
                  .outline = outline_,
                  .isThick = thick_,
                  .bolder = bolder,
                  .align = align_,
                  .level = valign_,
                  .wraps = wrap_,
                  .fits = fit_,
                  .caret = caret_,
                  .showsCaret = showsCaret_},
                 mesh);
}

void Text::Describe() {
    Enumeration<TextAlign> align("Game.TextAlign");
    align.value("left", TextAlign::Left);
    align.value("center", TextAlign::Center);
    align.value("right", TextAlign::Right);
    Enumeration<TextLevel> level("Game.TextLevel");
    level.value("top", TextLevel::Top);
    level.value("middle", TextLevel::Middle);
    level.value("bottom", TextLevel::Bottom);

    Class<Text> c("Game.Text");
    c.bases<Graphic>();
    c.property("Text", &Text::GetText, &Text::SetText);
    c.property("Size", &Text::Size, &Text::SetSize);
    c.property("Outline", &Text::Outline, &Text::SetOutline);
    c.method("SetPlainText", &Text::SetPlainText);
    c.parts<&Text::text_, &Text::key_, &Text::group_, &Text::size_, &Text::weight_, &Text::top_, &Text::bottom_,
            &Text::outline_, &Text::thick_, &Text::align_, &Text::valign_, &Text::wrap_, &Text::fit_, &Text::plain_>();
}

}  // namespace pond
