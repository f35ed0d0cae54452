/*
 * Animates a waiting indicator on the image of its own object. Enabling applies the optional
 * colour, each update advances a looping clock that selects the frame or the angle, and disabling
 * rewinds the clock and restores the colour.
 */
#include "game/hud/image_spinner.h"

#include "platform/base/frame.h"
#include "platform/types/describe.h"
#include "platform/ui/image.h"

namespace Game {

void ImageSpinner::OnEnabled() {
    if (!color_) return;
    auto& picture = *Host().Get<Image>();
    // Remembered at each enabling, so OnDisabled gives back the colour the picture had just
    // before.
    ownColor_ = picture.GetColor();
    picture.SetColor(*color_);
}

void ImageSpinner::OnDisabled() {
    time_ = 0;
    if (color_) Host().Get<Image>()->SetColor(ownColor_);
}

void ImageSpinner::OnUpdate() {
    constexpr float longestStep = 1.0f / 60;  // so that it doesn't jump after a long frame
    if (loopTime_ <= 0) return;
    // Counting at least one frame gives an empty list a cycle of one loopTime_.
    const float count = std::max(static_cast<float>(frames_.size()), 1.0f), cycle = loopTime_ * count;
    time_ = std::fmod(time_ + std::min(ThisFrame().gameStep, longestStep), cycle);
    const float part = time_ / cycle;
    // With 5 frames, a part of 0.9 gives 3.6, so index 3; index 4 is never reached because part
    // stays below 1.
    if (!frames_.empty()) Host().Get<Image>()->SetSprite(frames_[static_cast<size_t>(part * (count - 1))]);
    if (count == 1) Host().SetRotation(-360 * part);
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
