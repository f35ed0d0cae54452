#include "game/hud/image_spinner.h"

#include "platform/base/frame.h"
#include "platform/types/describe.h"
#include "platform/ui/image.h"

namespace Game {

void ImageSpinner::OnEnabled() {
    if (!color_) return;
    auto& picture = *Host().Get<Image>();
    ownColor_ = picture.GetColor();
    picture.SetColor(*color_);
}

void ImageSpinner::OnDisabled() {
    if (color_) Host().Get<Image>()->SetColor(ownColor_);
}

void ImageSpinner::OnUpdate() {
    constexpr double degreesASecond = -140;
    if (frames_.empty())
        return Host().SetRotation(static_cast<float>(std::fmod(ThisFrame().game * degreesASecond, 360)));
    const auto frame = static_cast<size_t>(ThisFrame().game / loopTime_);
    Host().Get<Image>()->SetSprite(frames_[frame % frames_.size()]);
}

void ImageSpinner::Describe() {
    Class<ImageSpinner> c("Game.ImageSpinner");
    c.bases<Component>();
    c.method("Show", &ImageSpinner::Show);
    c.method("Hide", &ImageSpinner::Hide);
    c.property("ImageColor", +[](const ImageSpinner& spinner) { return spinner.Host().Get<Image>()->GetColor(); },
               +[](const ImageSpinner& spinner, Color color) { spinner.Host().Get<Image>()->SetColor(color); });
    c.field("color", &ImageSpinner::color_).hidden();
    c.field("frames", &ImageSpinner::frames_).hidden();
    c.field("loopTime", &ImageSpinner::loopTime_).hidden();
}

}  // namespace Game
