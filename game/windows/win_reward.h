// The window of a reward to the player. It grants nothing: that is stored before it opens, with the counters held back
// (SuspendUpdate). When the player takes it, everything flies to its counter.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "game/hud/rewards_panel.h"

namespace Game::Windows {

class WinReward : public DeduzUrazod::WindowAbstract {
  public:
    void Initialize(const Reward& reward) { rewards_->AddReward(reward); }
    void OnClose(bool isForced) override;
    static void Describe();

  protected:
    void OnOkPressed() override;

  private:
    Ref<UI::RewardsPanel> rewards_;
    bool isTaken_ = false;
};

// With a word about it.
class WinRewardNoCap final : public WinReward {
  public:
    void Initialize(const Reward& reward, const std::optional<std::string>& info, const std::optional<std::string>& ok);
    static void Describe();

  private:
    Ref<Text> infoText_;
};

}  // namespace Game::Windows
