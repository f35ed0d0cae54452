// An event's card on the ribbon: a bar that fills as the player comes on.
#pragma once
#include "game/events/game_event_button.h"
#include "game/orders/ribbon_items.h"
#include "platform/base/animations.h"

namespace Game::GameEvents {

class GameEventCard : public GameEventButtonWithInfo, public MergeGames::SpecialTaskBoardItem {
  public:
    static void Describe();

  protected:
    void SetActive(bool active) override { ShowOnRibbon(active); }
    void OnClick() override;
    void ShowLimit(int64_t most);  // for the values that follow
    void ShowValue(float value);
    Task<> Fill(float to);  // from the value that is shown
    // Copies of something fly one after the other to a part of the card, which gulps. The card may have no event by then.
    void TakeIn(const Ref<Object>& thing, int pieces, Vector2 from, const Ref<Object>& goal, const Action<>& then);

    Ref<Slider> progressSlider_;
    Animations movements_{*this};
};

}  // namespace Game::GameEvents
