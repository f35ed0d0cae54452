#include "game/hud/button_with_spinner.h"

#include "platform/types/describe.h"

namespace Game {

void ButtonWithSpinner::SetWaiting(bool isWaiting) {
    TheButton().SetInteractable(!isWaiting);
    spinner_->Host().SetActive(isWaiting);
    if (icon_) icon_->SetActive(!isWaiting);
}

void ButtonWithSpinner::Describe() {
    Class<ButtonWithSpinner> c("Game.ButtonWithSpinner");
    c.bases<Component>();
    c.field("spinner", &ButtonWithSpinner::spinner_).hidden();
    c.field("icon", &ButtonWithSpinner::icon_).optional().hidden();
}

}  // namespace Game
