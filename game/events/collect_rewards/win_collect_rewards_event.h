#pragma once
#include "game/events/win_game_event.h"
#include "game/hud/rewards_panel.h"

namespace Game::GameEvents {

class GameEventCollectRewardsInfo;

// A segment of the progress bar, with its prize at the end.
class RewardProgressSegment final : public Component {
  public:
    void Show(const Reward& reward, float filled);  // `filled` is 1 once the prize is reached
    static void Describe();

  private:
    Ref<Slider> progressSlider_;
    Ref<Object> iconProgress_, iconComplete_;
    Ref<UI::RewardsPanel> rewardsPanel_;
};

class CollectRewardsProgress final : public Component {
  public:
    void Show(const GameEventCollectRewardsInfo& event);
    static void Describe();

  private:
    Ref<RewardProgressSegment> segment_, finalSegment_;
};

class WinCollectRewardsEvent final : public WinGameEventAbstract {
  public:
    void Initialize(const Ref<GameEventCollectRewardsInfo>& event);
    static void Describe();

  protected:
    void OnOkPressed() override;

  private:
    Ref<Slider> localProgressBar_;
    Ref<Text> localProgressText_;
    Ref<CollectRewardsProgress> mainProgressBar_;
};

}  // namespace Game::GameEvents
