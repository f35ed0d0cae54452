// The card of an event on the order ribbon, with a progress bar.
#pragma once
#include <cstdint>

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
    void ShowLimit(int64_t maximum);  // maximum for the values that follow; 0 hides the bar
    void ShowValue(float value);
    Task<> Fill(float to);  // animates the bar from the value shown
    // Lets copies of `original` fly one after the other to `goal`, a part of the card that swells briefly at each
    // arrival. Calls `onComplete` at the end, when the card's event may already be over, unless the card is hidden.
    void FlyIntoCard(const Ref<Object>& original, int pieces, Vector2 from, const Ref<Object>& goal,
                     const Action<>& onComplete);

    Ref<Slider> progressSlider_;
    Animations movements_{*this};
};

}  // namespace Game::GameEvents
