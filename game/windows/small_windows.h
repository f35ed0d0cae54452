// Windows that hardly do more than tell something.
#pragma once
#include "engine/ui/windows/dialogs.h"
#include "game/hud/image_spinner.h"
#include "game/hud/rewards_panel.h"

namespace Game::Windows {

// There isn't enough gold: the way to more of it. OK leads there, if `play` says how.
class WinDecorEarnCoins final : public DeduzUrazod::WindowAbstract {
  public:
    void Initialize(const std::optional<Action<>>& play);
    static void Describe();
};

// Something takes a while. Whoever opened it closes it.
class WinWaiting final : public DeduzUrazod::WindowAbstract {
  public:
    void Initialize(const DeduzUrazod::OptionalText& title);
    static void Describe();

  private:
    Ref<ImageSpinner> spinner_;
};

// A popup beside the player's finger, with the content of the thing that it points at.
class WinRewardContent final : public DeduzUrazod::WindowAbstract {
  public:
    void Initialize(Vector2 finger, const Reward& reward);  // in pixels of the screen
    static void Describe();

  private:
    Ref<UI::RewardsPanel> rewardsPanel_;
};

// A level of a game within the game. However it is closed, it goes on, unless the player wants to go home.
class WinLevelCompleted final : public DeduzUrazod::WindowAbstract {
  public:
    void Initialize(int level, const Reward& reward, const Action<>& goOn, const Action<>& goHome);
    static void Describe();

  protected:
    void OnOpenCompleted(bool isForced) override;
    void OnCancelPressed() override;

  private:
    Ref<Text> coinsCount_, levelInfo_;
    Action<> then_, goHome_;
};

// The help for the switch beside the energy. It comes by itself until it has been closed once.
class WinEnergyBoostHelp final : public DeduzUrazod::WindowAbstract {
  public:
    void TellClosed() override;
    static void Describe();
};

void DescribeSmallWindows();

}  // namespace Game::Windows
