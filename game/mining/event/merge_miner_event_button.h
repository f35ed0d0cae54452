#pragma once
#include "game/events/game_event_button.h"
#include "game/orders/ribbon_items.h"

namespace Game::GameEvents {

// The button that leads into the mine: a card on the ribbon of orders.
class MergeMinerEventButton final : public GameEventButton, public MergeGames::SpecialTaskBoardItem {
  public:
    static void Describe();

  protected:
    void SetActive(bool active) override { ShowOnRibbon(active); }
    void OnClick() override {
        if (TakesPresses()) GameEventButton::OnClick();
    }
};

}  // namespace Game::GameEvents
