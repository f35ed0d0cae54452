// The switch for the energy boost, beside the player's energy. Visible once the boost is available.
#pragma once
#include "platform/base/animations.h"
#include "platform/ui/controls.h"

namespace Game::UI {

class EnergyBoostInfo final : public Component {
    void SetVisible(bool isVisible) { btnBoost_->Host().SetActive(isVisible); }
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void Switch();
    void Show();
    Task<> Flash(Ref<Object> message);

    Ref<Button> btnBoost_;
    Ref<Image> progressBack_, energyIcon_;
    Ref<Object> boosted_;             // the look of the switch while it is on
    Ref<Object> boostOn_, boostOff_;  // messages after switching
    Animations animations_{*this};
};

}  // namespace Game::UI
