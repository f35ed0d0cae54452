/*
 * Keeps the button in step with the daily tasks. Update() redraws everything whenever the tasks
 * report a change, while the timer's ticks refresh just the remaining time. The ticks are followed
 * only while the button is enabled; the handler for changes is added once, on creation.
 */
#include "game/tasks/panel_button.h"

#include "engine/time/time_tools.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/hud/progress.h"
#include "game/tasks/daily_tasks.h"
#include "platform/types/describe.h"

namespace Game::GameTasks {

void PanelButton::OnCreated() {
    today_ = Container::Get<IDailyTasksHandler>();
    // Must be read before the first Update(), which replaces the sprite and derives the golden
    // one's name from this one.
    normalBack_ = backImage_->Sprite();
    today_->OnUpdate.Add(*this, [this](bool) { Update(); });
    backImage_->Host().Get<Button>()->OnClick.Add(*this, [this] {
        if (TakesPresses()) Open("WinDailyTasks");
    });
    Update();
}

void PanelButton::OnEnabled() {
    // Null as long as OnCreated() hasn't run.
    if (!today_) return;
    today_->Timer().SubtimerEvent().AddListener({*this, &PanelButton::ShowTime});
    // Shows the time at once instead of leaving an old one until the next tick.
    ShowTime(today_->Timer().GetTimeRemains());
}

void PanelButton::OnDisabled() {
    if (today_) today_->Timer().SubtimerEvent().RemoveListener({*this, &PanelButton::ShowTime});
}

void PanelButton::Update() {
    const auto& tasks = today_->Tasks();
    const auto total = std::ssize(tasks), done = std::ranges::count_if(tasks, &IGameTask::Completed);
    const bool isPrizeWaiting = std::ranges::any_of(tasks, &IGameTask::IsClaimable);
    backImage_->SetSprite(isPrizeWaiting ? normalBack_ + "_complete" : normalBack_);
    progressPanel_->SetActive(!isPrizeWaiting);
    progressPanelCompleted_->SetActive(isPrizeWaiting);
    UI::ShowProgress(*progressSlider_, *progressText_, done, total);
    ShowTime(today_->Timer().GetTimeRemains());
    ShowOnRibbon(today_->Active());
}

void PanelButton::ShowTime(TimeSpan remaining) {
    // A timer that has run out shows zero, not a negative time.
    timerText_->SetText(TimeTools::TimeToString(std::max(remaining, TimeSpan()), TimeFormat::DigitsHmsAuto));
}

void PanelButton::Describe() {
    Class<PanelButton> c("Game.GameTasks.PanelButton");
    c.bases<Component>();
    c.parts<&PanelButton::backImage_, &PanelButton::timerText_, &PanelButton::progressText_,
            &PanelButton::progressSlider_, &PanelButton::progressPanel_, &PanelButton::progressPanelCompleted_>();
}

}  // namespace Game::GameTasks
