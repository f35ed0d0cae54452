#include "platform/ui/image.h"

#include "platform/base/describe.h"

void Image::SetSprite(std::string name) {
    if (sprite_ == name) return;
    sprite_ = std::move(name);
    Changed();
}

void Image::SetFill(float part) {
    if (std::exchange(fill_, part) != part) Changed();
}

void Image::SetKeepsShape(bool keeps) {
    if (std::exchange(keepsShape_, keeps) != keeps) Changed();
}

void Image::Describe() {
    Enumeration<FillKind> kind("Game.FillKind");
    kind.value("none", FillKind::None);
    kind.value("right", FillKind::Right);
    kind.value("up", FillKind::Up);
    kind.value("around", FillKind::Around);

    Class<Image> c("Game.Image");
    c.bases<Graphic>();
    c.field("sprite", &Image::sprite_);
    c.field("keepsShape", &Image::keepsShape_);
    c.field("tiled", &Image::tiled_);
    c.field("fillKind", &Image::fillKind_);
    c.field("fill", &Image::fill_);
}
