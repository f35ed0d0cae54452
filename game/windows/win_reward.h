// Shows a reward to the player, but doesn't give it: the caller stores it before opening the window, and suspends the
// counters (SuspendUpdate). When the player takes the reward, everything flies to its counter.
#pragma once
#include <optional>
#include <string>

#include "engine/ui/windows/window_abstract.h"
#include "game/hud/rewards_panel.h"

namespace Game::Windows {

class WinReward : public WindowAbstract {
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

// With an additional text.
class WinRewardNoCap final : public WinReward {
  public:
    void Initialize(const Reward& reward, const std::optional<std::string>& info, const std::optional<std::string>& ok);
    static void Describe();

  private:
    Ref<Text> infoText_;
};

}  // namespace Game::Windows
