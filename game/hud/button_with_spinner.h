// A button behind which something has to be fetched first. Meanwhile it can't be pressed, and a spinner turns on it.
#pragma once
#include "game/hud/image_spinner.h"
#include "platform/ui/controls.h"

namespace Game {

class ButtonWithSpinner final : public Component {
  public:
    Button& TheButton() const { return *Host().Get<Button>(); }
    void BeginWaiting() { SetWaiting(true); }
    void EndWaiting() { SetWaiting(false); }
    static void Describe();

  protected:
    void OnCreated() override { spinner_->Host().SetActive(false); }

  private:
    void SetWaiting(bool waits);

    Ref<ImageSpinner> spinner_;
    Ref<Object> icon_;  // whose place the spinner takes
};

}  // namespace Game
