#pragma once
#include "game/events/win_game_event.h"
#include "game/hud/rewards_panel.h"

namespace Game::GameEvents {

class GameEventCollectRewardsInfo;

// A part of the way to the last prize, with its own at the end.
class RewardProgressSegment final : public Component {
  public:
    void Show(const Reward& reward, float filled);  // 1: its prize is reached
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
