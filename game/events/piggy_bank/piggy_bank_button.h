#pragma once
#include "game/events/game_event_button.h"

namespace Game::GameEvents {

class PiggyBankButton final : public GameEventButtonWithInfo {
  public:
    static void Describe();

  protected:
    void OnEnabled() override;
    void UpdateInfo() override;
};

}  // namespace Game::GameEvents
