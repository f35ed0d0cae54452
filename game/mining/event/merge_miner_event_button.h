#pragma once
#include "game/events/game_event_button.h"
#include "game/orders/ribbon_items.h"

namespace Game::GameEvents {

// The way into the mine is a card on the ribbon of wishes.
class MergeMinerEventButton final : public GameEventButton, public MergeGames::SpecialTaskBoardItem {
  public:
    static void Describe();

  protected:
    void SetActive(bool active) override { ShowOnRibbon(active); }
    void OnClick() override {
        if (IsInteractable()) GameEventButton::OnClick();
    }
};

}  // namespace Game::GameEvents
