// The card of an event on the order ribbon, with a progress bar.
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
    void ShowLimit(int64_t most);  // maximum for the values that follow
    void ShowValue(float value);
    Task<> Fill(float to);  // animates the bar from the value shown
    // Lets copies of `thing` fly one after the other to `goal`, a part of the card that gulps at each arrival, and
    // calls `then` at the end. The card may have no event any more by then.
    void FlyIntoCard(const Ref<Object>& thing, int pieces, Vector2 from, const Ref<Object>& goal, const Action<>& then);

    Ref<Slider> progressSlider_;
    Animations movements_{*this};
};

}  // namespace Game::GameEvents
