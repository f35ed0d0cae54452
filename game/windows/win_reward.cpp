/*
 * Ends the showing of a reward in one of two ways, which isTaken_ tells apart. OK starts the
 * flight to the counters, while closing without OK just lets the counters update again.
 * WinRewardNoCap shares all this and changes only the texts.
 */
#include "game/windows/win_reward.h"

#include "engine/core/container.h"
#include "game/hud/counters.h"
#include "platform/audio/audio.h"
#include "platform/types/describe.h"

namespace Game::Windows {

void WinReward::OnOkPressed() {
    // Set before the base class handles the button, since OnClose reads it.
    isTaken_ = true;
    audio::Play("preload:collect_reward");
    // Not awaited, so the window can close while the reward is still flying.
    rewards_->AnimateCharging().RunDetached();
    WindowAbstract::OnOkPressed();
}

void WinReward::OnClose(bool isForced) {
    // Without the flight, the counters that the caller suspended have to be resumed here.
    if (!isTaken_) Container::Get<UI::ICurrencyUIHandlersManager>()->ResumeUpdate();
    WindowAbstract::OnClose(isForced);
}

void WinReward::Describe() {
    Class<WinReward> c("Game.Windows.WinReward");
    c.bases<WindowAbstract>();
    c.method("Initialize", +[](WinReward& window, const Reward& reward, const Action<>& onClosed) {
        window.Initialize(reward);
        window.OnClosed.Add(onClosed);
    });
    c.field("rewards", &WinReward::rewards_).hidden();
}

void WinRewardNoCap::Initialize(const Reward& reward, const std::optional<std::string>& info,
                                const std::optional<std::string>& ok) {
    WinReward::Initialize(reward);
    // A missing text hides the whole object, whereas a present but empty one leaves it active.
    infoText_->Host().SetActive(info.has_value());
    infoText_->SetText(info.value_or(""));
    // Without a text of its own, the button keeps its label.
    if (ok) btnOk_->Label()->SetText(*ok);
}

void WinRewardNoCap::Describe() {
    Class<WinRewardNoCap> c("Game.Windows.WinRewardNoCap");
    c.bases<WinReward>();
    using Text = std::optional<std::string>;
    c.method("Initialize", +[](WinRewardNoCap& window, const Reward& reward, const Action<>& onClosed, const Text& info,
                               const Text& ok) {
        window.Initialize(reward, info, ok);
        window.OnClosed.Add(onClosed);
    });
    c.parts<&WinRewardNoCap::infoText_>();
}

}  // namespace Game::Windows
