// A newer version of the game is in the phone's store, and what it brings the player.
#pragma once
#include "engine/ui/windows/dialogs.h"
#include "game/rewards/reward.h"

class Preferences;

namespace Game::Windows {

Reward AppVersionUpdateReward();

// Its answer is whether the player wants it. Without a way to skip it only OK is left.
class WinAppUpdate final : public DeduzUrazod::Win2BtnDlg {
  public:
    void Initialize(const Reward& reward, bool canSkip);
    static void Describe();
};

// The first thing that the new version shows. The preferences remember it until the reward is taken.
class WinAppUpdateReward final : public DeduzUrazod::Win1BtnDlg {
  public:
    static void SetNeedReward(Preferences& preferences);
    static bool NeedReward(const Preferences& preferences);

    void Initialize(const Reward& reward);
    static void Describe();

  protected:
    void OnOkPressed() override;

  private:
    Reward reward_;
};

}  // namespace Game::Windows
