#include "game/hud/image_spinner.h"

#include "platform/base/frame.h"
#include "platform/objects/object.h"
#include "platform/types/describe.h"
#include "platform/ui/image.h"

namespace Game {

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
    c.field("frames", &ImageSpinner::frames_).hidden();
    c.field("loopTime", &ImageSpinner::loopTime_).hidden();
}

}  // namespace Game
