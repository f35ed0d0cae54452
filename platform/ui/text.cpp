#include "platform/ui/text.h"

#include "platform/base/describe.h"

void Text::SetText(std::string text) {
    if (text_ == text) return;
    text_ = std::move(text);
    Changed();
    RequestLayout(Host());
}

void Text::SetSize(float size) {
    if (std::exchange(size_, size) == size) return;
    Changed();
    RequestLayout(Host());
}

float Text::PreferredSize(Axis axis) { return axis == Axis::Horizontal ? size_ * 0.55f * text_.size() : size_ * 1.21f; }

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
    c.field("text", &Text::text_).hidden();
    c.field("key", &Text::key_).hidden();
    c.field("group", &Text::group_).hidden();
    c.field("size", &Text::size_).hidden();
    c.field("weight", &Text::weight_).hidden();
    c.field("outline", &Text::outline_).hidden();
    c.field("align", &Text::align_).hidden();
    c.field("valign", &Text::valign_).hidden();
    c.field("wrap", &Text::wrap_).hidden();
    c.field("fit", &Text::fit_).hidden();
}
