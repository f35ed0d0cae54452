/*
 * Fills in small windows and connects their buttons to the callbacks of whoever opens them. An
 * `Initialize` method receives the texts, rewards and actions, and the window keeps what it needs
 * for a later tap or for its closing. `DescribeSmallWindows` registers the types and their
 * `Initialize` methods by name.
 */
#include "game/windows/small_windows.h"

#include "engine/core/container.h"
#include "game/economy/energy_boost.h"
#include "game/settings/tools.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/layout.h"

namespace Game::Windows {

// --- More gold

void WinDecorEarnCoins::Initialize(const Action<>& play) {
    // Without an action `onOkButton` stays unset, so OK keeps the behaviour of the base class.
    if (!play) return;
    onOkButton = {*this, [this, play] {
        Close();
        play();
    }};
}

void WinDecorEarnCoins::Describe() {
    Class<WinDecorEarnCoins> c("Game.Windows.WinDecorEarnCoins");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinDecorEarnCoins::Initialize);
}

// --- Waiting

void WinWaiting::Initialize(const OptionalText& title) {
    if (title) SetTitleText(*title);
}

void WinWaiting::Describe() {
    Class<WinWaiting> c("Game.Windows.WinWaiting");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinWaiting::Initialize);
}

// --- Content of a reward

// The lower right corner is at the finger, unless part of the popup would be off the screen.
void WinRewardContent::Initialize(Vector2 finger, const Reward& reward) {
    rewardsPanel_->AddReward(reward);
    // The new reward changes the popup's size, so the layout has to be rebuilt before `Size` is
    // read below.
    RebuildLayout(Host());
    const Ref<Object> parent = Host().Parent();
    const Vector2 size = Host().Size(), position = parent->ToLocal(TheScreen().ToWorld(finger));
    const Rect bounds = parent->Rectangle();
    // In a parent from x = 0 with width 1000, a popup 300 wide goes to 600 for a finger at 900,
    // but to 0 instead of -100 for a finger at 200. `std::max` handles a popup larger than its
    // parent: a width of 1200 would give an upper limit of -200, below the lower one, which
    // `std::clamp` doesn't allow.
    const Vector2 corner = {
        std::clamp(position.x - size.x, bounds.x, std::max(bounds.x, bounds.x + bounds.width - size.x)),
        std::clamp(position.y, bounds.y, std::max(bounds.y, bounds.y + bounds.height - size.y))};
    // The position is that of the popup's centre, hence half of its size is added to the corner.
    Host().SetWorldPosition(parent->ToWorld(corner + size / 2));
}

void WinRewardContent::Describe() {
    Class<WinRewardContent> c("Game.Windows.WinRewardContent");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinRewardContent::Initialize);
    c.parts<&WinRewardContent::rewardsPanel_>();
}

// --- Completed level

void WinLevelCompleted::Initialize(int level, const Reward& reward, const Action<>& onContinue,
                                   const Action<>& onLeave) {
    levelInfo_->SetText(Format(GetString("LEVEL_NUM"), level));
    coinsCount_->SetText(Tools::NumberToString(reward.AmountOf(CurrencyType::Gold)));
    onClosed_ = onContinue;
    onLeave_ = onLeave;
    // Reads `onClosed_` when the window closes, not now, so that `OnCancelPressed` can still
    // exchange the action.
    OnClosed.Add(*this, [this] { onClosed_(); });
}

void WinLevelCompleted::OnCancelPressed() {
    // Has to happen before `Close`, or closing would run `onContinue`.
    onClosed_ = onLeave_;
    Close();
}

void WinLevelCompleted::OnOpenCompleted(bool isForced) {
    WindowAbstract::OnOpenCompleted(isForced);
    // A forced opening stays silent.
    if (!isForced) audio::Play("common:level_complete");
}

void WinLevelCompleted::Describe() {
    Class<WinLevelCompleted> c("Game.Windows.WinLevelCompleted");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinLevelCompleted::Initialize);
    c.parts<&WinLevelCompleted::coinsCount_, &WinLevelCompleted::levelInfo_>();
}

// --- Energy boost

void WinEnergyBoostHelp::NotifyClosed() {
    // Any way of closing the help counts as having seen it, not just OK.
    Container::Get<IEnergyBoost>()->TutorialShown();
    WindowAbstract::NotifyClosed();
}

void WinEnergyBoostHelp::Describe() {
    Class<WinEnergyBoostHelp> c("Game.Windows.WinEnergyBoostHelp");
    c.bases<WindowAbstract>();
}

void WinCheats::Describe() {
    Class<WinCheats> c("Game.Windows.WinCheats");
    c.bases<WindowAbstract>();
}

void DescribeSmallWindows() {
    WinCheats::Describe();
    WinDecorEarnCoins::Describe();
    WinEnergyBoostHelp::Describe();
    WinLevelCompleted::Describe();
    WinRewardContent::Describe();
    WinWaiting::Describe();
}

}  // namespace Game::Windows
