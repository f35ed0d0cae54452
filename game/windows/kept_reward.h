// A window with a reward that waits until the player takes it, however often the game ends before.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "game/hud/rewards_panel.h"
#include "game/hud/windows_helper.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::Windows {

// Gives what such a window brings, if anything, and ends it; after a garden's the next garden begins. All of it is stored,
// or nothing.
bool TakeKept(const WinModelBase& model, const Reward* reward);

class KeptReward : public DeduzUrazod::WindowAbstract {
  public:
    static void Describe();

  protected:
    void Show(std::shared_ptr<WinModelBase> model,
              std::shared_ptr<Reward> reward);  // none: there is just nothing in it
    void OnOkPressed() override;

  private:
    Ref<UI::RewardsPanel> rewards_;
    std::shared_ptr<WinModelBase> model_;
    std::shared_ptr<Reward> reward_;
};

// A new level, and what comes with it.
class WinPlayerLevelUp final : public KeptReward {
  public:
    void Initialize(const std::shared_ptr<WinPlayerLevelUpModel>& model);
    static void Describe();

  protected:
    void OnOpenCompleted(bool isForced) override;

  private:
    Ref<Text> levelValue_;
};

// The last part of a garden is done. The next one begins when the player has taken this.
class WinDecorLocationCompleted final : public KeptReward {
  public:
    void Initialize(const std::shared_ptr<WinDecorLocationCompletedModel>& model);
    static void Describe();

  protected:
    void OnOpenCompleted(bool isForced) override;

  private:
    Ref<Image> place_;  // in the wreath
};

}  // namespace Game::Windows
