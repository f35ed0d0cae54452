#pragma once
#include <memory>

#include "game/events/game_event_card.h"
#include "game/hud/rewards_panel.h"

namespace Game::GameEvents {

class GameEventCollectRewardsInfo;

// The card of Harvest Days on the ribbon, with the progress towards the next prize. When a prize is reached, it flies
// to its counter, and the bar starts again for the next one.
class CollectRewardsEventPanel final : public GameEventCard {
  public:
    static void Describe();

  protected:
    bool IsMatchingEvent(const IGameEventInfo& event) const override;
    void OnEventChanged() override;
    void UpdateInfo() override;

  private:
    void OnFruitThrown(Vector2 from);
    void HoldPrize();
    void OnValueChanged();
    Task<> ShowChange(bool isPrizeReached);
    void ShowPrize();

    Ref<UI::RewardsPanel> rewardPanel_;
    Ref<Object> basket_, fruitPrefab_;
    std::shared_ptr<GameEventCollectRewardsInfo> harvest_;
    int shownIndex_ = -1;
    std::shared_ptr<void> heldPrize_;  // keeps the prize off the stack until it flies there
};

}  // namespace Game::GameEvents
