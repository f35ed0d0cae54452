// A window with a reward that is stored until the player takes it, however often the game restarts before that.
#pragma once
#include <memory>

#include "engine/ui/windows/window_abstract.h"
#include "game/hud/rewards_panel.h"
#include "game/hud/windows_helper.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::Windows {

// Gives the reward, if there is one, and deletes the stored window. If that was for a completed garden, the next garden
// begins. Stores everything or nothing.
bool TakeStoredReward(const WinModelBase& model, const Reward* reward);

class KeptReward : public WindowAbstract {
  public:
    static void Describe();

  protected:
    void Show(std::shared_ptr<WinModelBase> model,
              std::shared_ptr<Reward> reward);  // null: shows no reward
    bool Take();                                // returns false if it was taken already
    void OnOkPressed() override;

  private:
    Ref<UI::RewardsPanel> rewards_;
    std::shared_ptr<WinModelBase> model_;
    std::shared_ptr<Reward> reward_;
};

// A new level, and its reward.
class WinPlayerLevelUp final : public KeptReward {
  public:
    void Initialize(const std::shared_ptr<WinPlayerLevelUpModel>& model);
    static void Describe();

  protected:
    void OnOpenCompleted(bool isForced) override;

  private:
    Ref<Text> levelValue_;
};

// A completed garden. The reward is given and the next garden begins however the window is closed.
class WinDecorLocationCompleted final : public KeptReward {
  public:
    void Initialize(const std::shared_ptr<WinDecorLocationCompletedModel>& model);
    void NotifyClosed() override;
    static void Describe();

  protected:
    void OnOpenCompleted(bool isForced) override;

  private:
    Ref<Image> picture_;  // the garden's picture
};

}  // namespace Game::Windows
