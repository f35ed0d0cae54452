#include "game/hud/image_spinner.h"

#include "platform/base/frame.h"
#include "platform/objects/object.h"
#include "platform/types/describe.h"

namespace Game {

void ImageSpinner::OnUpdate() {
    constexpr double degreesASecond = -140;
    if (isTurning_) Host().SetTurn(static_cast<float>(std::fmod(ThisFrame().game * degreesASecond, 360)));
}

void ImageSpinner::Describe() {
    Class<ImageSpinner> c("Game.ImageSpinner");
    c.bases<Component>();
}

}  // namespace Game
