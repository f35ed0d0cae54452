// Windows that do little more than show a message.
#pragma once
#include "engine/ui/windows/dialogs.h"
#include "game/hud/rewards_panel.h"

namespace Game::Windows {

// Explains how to earn more gold. OK calls `play`, if there is one.
class WinDecorEarnCoins final : public WindowAbstract {
  public:
    void Initialize(const Action<>& play);
    static void Describe();
};

// Shown while something takes a while. The caller closes it.
class WinWaiting final : public WindowAbstract {
  public:
    void Initialize(const OptionalText& title);
    static void Describe();
};

// Only a template: for tools that help to test the game.
class WinCheats final : public WindowAbstract {
  public:
    static void Describe();
};

// A popup at the player's finger, with the content of a reward.
class WinRewardContent final : public WindowAbstract {
  public:
    void Initialize(Vector2 finger, const Reward& reward);  // `finger` is in screen pixels
    static void Describe();

  private:
    Ref<UI::RewardsPanel> rewardsPanel_;
};

// A completed level of a minigame. Calls `onLeave` if the player chooses to leave, and `onContinue` if it is closed in
// any other way.
class WinLevelCompleted final : public WindowAbstract {
  public:
    void Initialize(int level, const Reward& reward, const Action<>& onContinue, const Action<>& onLeave);
    static void Describe();

  protected:
    void OnOpenCompleted(bool isForced) override;
    void OnCancelPressed() override;

  private:
    Ref<Text> coinsCount_, levelInfo_;
    Action<> onClosed_, onLeave_;
};

// The help for the energy boost, a switch beside the energy. Opens by itself until the player has closed it once.
class WinEnergyBoostHelp final : public WindowAbstract {
  public:
    void NotifyClosed() override;
    static void Describe();
};

void DescribeSmallWindows();

}  // namespace Game::Windows
