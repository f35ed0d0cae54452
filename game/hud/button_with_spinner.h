// A button that has to fetch something first. Until then it can't be pressed, and shows a spinner.
#pragma once
#include "game/hud/image_spinner.h"
#include "platform/ui/controls.h"

namespace Game {

class ButtonWithSpinner final : public Component {
  public:
    Button& TheButton() const { return *Host().Get<Button>(); }
    void BeginWaiting() { SetWaiting(true); }
    void EndWaiting() { SetWaiting(false); }
    void SetSpinnerVisible(bool isVisible) { spinner_->Host().SetActive(isVisible); }
    static void Describe();

  protected:
    void OnCreated() override { spinner_->Hide(); }

  private:
    void SetWaiting(bool isWaiting);

    Ref<ImageSpinner> spinner_;
    Ref<Object> icon_;  // hidden while the spinner is shown
};

}  // namespace Game
