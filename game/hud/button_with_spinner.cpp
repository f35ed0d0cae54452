/*
 * Switches a button between ready and waiting: while waiting it can't be pressed, and the spinner
 * takes the place of the icon, if there is one.
 */
#include "game/hud/button_with_spinner.h"

#include "platform/types/describe.h"

namespace Game {

void ButtonWithSpinner::SetWaiting(bool isWaiting) {
    TheButton().SetInteractable(!isWaiting);
    SetSpinnerVisible(isWaiting);
    if (icon_) icon_->SetActive(!isWaiting);
}

void ButtonWithSpinner::Describe() {
    Class<ButtonWithSpinner> c("Game.ButtonWithSpinner");
    c.bases<Component>();
    c.property("Button", +[](const ButtonWithSpinner& button) { return Ref<Button>(&button.TheButton()); });
    c.method("BeginWaiting", &ButtonWithSpinner::BeginWaiting);
    c.method("EndWaiting", &ButtonWithSpinner::EndWaiting);
    // Changes the spinner alone: the button stays as pressable as it was, and the icon stays as it
    // is.
    c.method("SetSpinnerVisible", &ButtonWithSpinner::SetSpinnerVisible);
    c.field("spinner", &ButtonWithSpinner::spinner_).hidden();
    c.field("icon", &ButtonWithSpinner::icon_).optional().hidden();
}

}  // namespace Game
