#pragma once
#include <optional>

#include "game/events/game_events.h"
#include "platform/base/animations.h"
#include "platform/ui/controls.h"

namespace Game::GameEvents {

class GameEventPiggyBankInfo;

// A panel beside the ribbon, which slides in from the right while diamonds fly into the piggy bank.
class PiggyBankPanel final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void ShowNewDiamonds(Vector2 from);
    void Show(int value);
    Task<> Slide(bool isEntering);

    Ref<Object> diamondIcon_;
    Ref<Slider> progressSlider_;
    Ref<Text> progressText_;
    Ref<GameEventPiggyBankInfo> bank_;
    std::optional<Vector2> shownPosition_;  // position while visible, as in the template
    Animations movements_{*this};
};

}  // namespace Game::GameEvents
