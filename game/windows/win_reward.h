// What the player was given. It grants nothing: that is stored before it opens, with the counters held back
// (SuspendUpdate). When he takes it, everything flies to its counter.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "game/hud/rewards_panel.h"

namespace Game::Windows {

class WinReward final : public DeduzUrazod::WindowAbstract {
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

}  // namespace Game::Windows
