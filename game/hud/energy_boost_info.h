// The switch beside the player's energy, as soon as it may be used: whether a tap takes and gives as usual or twice.
#pragma once
#include "platform/base/animations.h"
#include "platform/ui/controls.h"

namespace Game::UI {

class EnergyBoostInfo final : public Component {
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
    Ref<Object> boosted_;             // how the switch looks when it is on
    Ref<Object> boostOn_, boostOff_;  // say what has been switched
    Animations animations_{*this};
};

}  // namespace Game::UI
