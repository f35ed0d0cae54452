// Informs the player that the store has a newer version of the game, and gives a reward after the update.
#pragma once
#include "engine/ui/windows/dialogs.h"
#include "game/rewards/reward.h"

namespace pond {
class Preferences;
}

namespace Game::Windows {

Reward AppVersionUpdateReward();

// OK opens the game's page in the store, and the window stays open. Without `onOkButton`, OK closes it with the result
// true. If the update can't be skipped, there is only an OK button.
class WinAppUpdate final : public Win2BtnDlg {
  public:
    void Initialize(const Reward& reward, bool canSkip);
    static void Describe();
};

// The first window after the update. The preferences remember it until the reward is taken.
class WinAppUpdateReward final : public Win1BtnDlg {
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
