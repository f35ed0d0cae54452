#pragma once
#include "game/events/game_event_button.h"

namespace Game::GameEvents {

// Opens the piggy bank's window, and shows how many diamonds it holds.
class PiggyBankButton final : public GameEventButtonWithInfo {
  public:
    static void Describe();

  protected:
    bool IsMatchingEvent(const IGameEventInfo& event) const override;
    void UpdateInfo() override;
};

}  // namespace Game::GameEvents
