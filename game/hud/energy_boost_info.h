// The switch for the energy boost, beside the player's energy. Visible once the boost is available.
#pragma once
#include "platform/ui/controls.h"

namespace Game::UI {

class EnergyBoostInfo final : public Component {
  public:
    void SetVisible(bool isVisible) { btnBoost_->Host().SetActive(isVisible); }
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void Switch();
    void Show();

    Ref<Button> btnBoost_;
    Ref<Image> progressBack_, energyIcon_;
    Ref<Object> boosted_;  // the look of the switch while it is on
};

}  // namespace Game::UI
