#pragma once
#include "game/events/game_events.h"
#include "platform/base/animations.h"
#include "platform/ui/controls.h"

namespace Game::GameEvents {

class GameEventPiggyBankInfo;

// Beside the ribbon the pig looks in from the right while diamonds fly into it.
class PiggyBankPanel final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void TakeDiamonds(Vector2 from);
    void Show(int value);
    Task<> Slide(bool in);
    Task<> GoAway();

    Ref<Object> diamondIcon_;
    Ref<Slider> progressSlider_;
    Ref<Text> progressText_;
    Ref<GameEventPiggyBankInfo> bank_;
    std::optional<Vector2> place_;
    int flight_ = 0;  // that it waits for
    Animations movements_{*this};
};

}  // namespace Game::GameEvents
