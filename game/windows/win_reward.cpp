#include "game/windows/win_reward.h"

#include "engine/core/container.h"
#include "game/hud/counters.h"
#include "platform/audio/audio.h"
#include "platform/types/describe.h"

namespace Game::Windows {

void WinReward::OnOkPressed() {
    isTaken_ = true;
    audio::Play("preload:collect_reward");
    rewards_->AnimateCharging().LetRun();
    Close();
}

void WinReward::OnClose(bool isForced) {
    std::shared_ptr<UI::ICurrencyUIHandlersManager> counters;
    if (!isTaken_ && DeduzUrazod::Container::TryGet(counters)) counters->ResumeUpdate();
    WindowAbstract::OnClose(isForced);
}

void WinReward::Describe() {
    Class<WinReward> c("Game.Windows.WinReward");
    c.bases<DeduzUrazod::WindowAbstract>();
    c.method("Initialize", &WinReward::Initialize);
    c.field("rewards", &WinReward::rewards_).hidden();
}

void WinRewardNoCap::Initialize(const Reward& reward, const std::optional<std::string>& info,
                                const std::optional<std::string>& ok) {
    WinReward::Initialize(reward);
    infoText_->Host().SetActive(info.has_value());
    infoText_->SetText(info.value_or(""));
    if (ok) btnOk_->Label()->SetText(*ok);
}

void WinRewardNoCap::Describe() {
    Class<WinRewardNoCap> c("Game.Windows.WinRewardNoCap");
    c.bases<WinReward>();
    c.method("Initialize", &WinRewardNoCap::Initialize);
    c.parts("infoText", &WinRewardNoCap::infoText_);
}

}  // namespace Game::Windows
