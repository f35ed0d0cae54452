#pragma once
#include "game/events/game_event_button.h"
#include "game/hud/rewards_panel.h"
#include "game/orders/ribbon_items.h"
#include "platform/base/animations.h"

namespace Game::GameEvents {

class GameEventCollectRewardsInfo;

// The harvest on the ribbon: how far its next prize is. A prize that is reached flies off before the bar goes on.
class CollectRewardsEventPanel final : public GameEventButtonWithInfo, public MergeGames::SpecialTaskBoardItem {
  public:
    static void Describe();

  protected:
    void OnEventChanged() override;
    void UpdateInfo() override;
    void SetActive(bool active) override { ShowOnRibbon(active); }
    void OnClick() override;

  private:
    void OnValueChanged();
    Task<> ShowChange(bool isPrizeReached);
    void ShowPrize();
    Task<> Fill(float to);
    void ShowValue(float value);

    Ref<Slider> progressSlider_;
    Ref<UI::RewardsPanel> rewardPanel_;
    std::shared_ptr<GameEventCollectRewardsInfo> harvest_;
    int shownIndex_ = -1;
    Task<> showing_;
    Animations movements_{*this};
};

}  // namespace Game::GameEvents
