/*
 * Fills the window with one of three kinds of row per task and plays the claim of a reward.
 * Claim() first takes the reward from the tasks' handler, then awaits the animations one after
 * another: the wipe, the reward's flight, the bonus bar. Meanwhile claims_ is above zero, which
 * stops Update() from destroying rows in motion, and the currency counters are suspended. The last
 * claim to end lets the counters go on and rebuilds the rows.
 */
#include "game/tasks/win_daily_tasks.h"

#include "engine/time/time_tools.h"
#include "game/economy/currency.h"
#include "game/hud/counters.h"
#include "game/hud/progress.h"
#include "platform/audio/audio.h"
#include "platform/base/cleanup.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/graphic.h"

namespace Game::GameTasks {

// --- Rows

// Returns the name of the task's picture and texts, such as "CurrencySpend_Energy".
static std::string LookOf(const IGameTask& task) {
    std::string name = EnumerationText(typeOf<GameTaskType>, static_cast<int>(task.Type()));
    if (const auto* spending = dynamic_cast<const GameTaskCurrencySpend*>(&task))
        name += "_" + EnumerationText(typeOf<CurrencyType>, static_cast<int>(spending->CurrencyType()));
    return name;
}

void DailyTaskNormalUI::Show(const std::shared_ptr<IGameTask>& task, const WindowAbstract& window) {
    task_ = task;
    // Picture and caption share this name: "Merges" leads to the sprite
    // "daily_tasks_win:icon_Merges" and the text "Merges_cap".
    const std::string look = LookOf(*task);
    taskIcon_->SetSprite("daily_tasks_win:icon_" + look);
    captionText_->SetText(window.GetString(look + "_cap"));
    const int current = task->CurrentValue(), target = task->TargetValue();
    UI::ShowProgress(*progressSlider_, *progressText_, current, target);
    // Replaces the numbers that ShowProgress() has just written, so it has to come after that
    // call.
    if (current == target) progressText_->SetText(Translated("common", "COMPLETED_TEXT"));
    if (task->Reward()) rewardsPanel_->AddReward(*task->Reward());
}

void DailyTaskNormalUI::Describe() {
    Class<DailyTaskNormalUI> c("Game.GameTasks.DailyTaskNormalUI");
    c.bases<Component>();
    c.parts<&DailyTaskNormalUI::taskIcon_, &DailyTaskNormalUI::captionText_, &DailyTaskNormalUI::progressText_,
            &DailyTaskNormalUI::progressSlider_, &DailyTaskNormalUI::rewardsPanel_>();
}

// Names only the parts that this row adds; the shared ones are described with the base class.
void DailyTaskReadyUI::Describe() {
    Class<DailyTaskReadyUI> c("Game.GameTasks.DailyTaskReadyUI");
    c.bases<DailyTaskNormalUI>();
    c.parts<&DailyTaskReadyUI::btnClaim_, &DailyTaskReadyUI::claimButton_>();
}

constexpr float completeAlpha = 0.7f;

void DailyTaskCompleteUI::Show(const std::shared_ptr<IGameTask>& task, const WindowAbstract& window) {
    DailyTaskNormalUI::Show(task, window);
    // Dims a finished row. For one that has just been claimed, ShowPrize() undoes this until the
    // reward has left.
    canvasGroup_->SetAlpha(completeAlpha);
}

// Gives the row the look it had before the claim, with the reward in place of the tick. Call it
// after Show(), which would dim the row again.
void DailyTaskCompleteUI::ShowPrize() {
    canvasGroup_->SetAlpha(1);
    completeIcon_->Host().SetActive(false);
    rewardsPanel_->Host().SetActive(true);
}

Task<> DailyTaskCompleteUI::AnimateReward() {
    // Called while the panel is still active and awaited only at the end, so the tick doesn't have
    // to wait for the flight.
    Task<bool> flight = rewardsPanel_->AnimateCharging();
    rewardsPanel_->Host().SetActive(false);
    completeIcon_->Host().SetActive(true);
    completeIcon_->SetFill(0);
    // The tick is full after 0.1 + 0.2 = 0.3 seconds; the row then fades from 1 to 0.7 within
    // another 0.1.
    co_await movements_.Play(
        {.seconds = 0.2f, .delay = 0.1f, .step = [icon = completeIcon_](float t) { icon->SetFill(t); }});
    co_await movements_.Play(
        {.seconds = 0.1f, .step = [group = canvasGroup_](float t) { group->SetAlpha(Lerp(1, completeAlpha, t)); }});
    co_await flight;
}

void DailyTaskCompleteUI::Describe() {
    Class<DailyTaskCompleteUI> c("Game.GameTasks.DailyTaskCompleteUI");
    c.bases<DailyTaskNormalUI>();
    c.parts<&DailyTaskCompleteUI::canvasGroup_, &DailyTaskCompleteUI::completeIcon_>();
}

// --- Bonus

void DailyTaskBonusUI::Show(const Reward* reward, Progress progress) {
    // Unlike the rows, the bonus isn't rebuilt with each update, so without this the rewards would
    // pile up.
    rewardsPanel_->Clear();
    if (reward) rewardsPanel_->AddReward(*reward);
    UI::ShowProgress(*progressSlider_, *progressText_, progress.current, progress.total);
}

Task<> DailyTaskBonusUI::MoveTo(Progress progress) {
    // A second claim can arrive while the bar still moves. Only the newest movement may drive it,
    // and it starts from wherever the bar is now.
    movements_.CancelAll();
    progressText_->SetText(UI::ProgressText(progress.current, progress.total));
    const float from = progressSlider_->Value(), to = static_cast<float>(progress.current);
    // The full bar takes 0.8 seconds: from 2 to 3 of 5 tasks is a fifth of it, or 0.16. The
    // minimum of 0.1 also covers a step of zero or backwards.
    co_await movements_.Play({.seconds = std::max((to - from) / static_cast<float>(progress.total) * 0.8f, 0.1f),
                              .step = [bar = progressSlider_, from, to](float t) { bar->SetValue(Lerp(from, to, t)); },
                              .settles = true});
}

void DailyTaskBonusUI::Describe() {
    Class<DailyTaskBonusUI> c("Game.GameTasks.DailyTaskBonusUI");
    c.bases<Component>();
    c.parts<&DailyTaskBonusUI::rewardsPanel_, &DailyTaskBonusUI::progressText_, &DailyTaskBonusUI::progressSlider_>();
}

// --- Window

void WinDailyTasks::Initialize() {
    today_ = Container::Get<IDailyTasksHandler>();
    today_->OnUpdate.Add(*this, [this](bool) { Update(); });
    today_->Timer().SubtimerEvent().AddListener({*this, &WinDailyTasks::ShowTime});
    Update();
    // Without tasks there is nothing to show, so the window closes right after opening.
    if (today_->Tasks().empty()) Close();
}

void WinDailyTasks::OnClose(bool isForced) {
    // Covers a window closed in the middle of a claim: the cleanup in Claim() returns early once
    // the window is closing, so the counters would stay suspended.
    if (claims_ > 0) Container::Get<UI::ICurrencyUIHandlersManager>()->ResumeUpdate();
    WindowAbstract::OnClose(isForced);
}

void WinDailyTasks::ShowTime(TimeSpan remaining) {
    timerText_->SetText(TimeTools::TimeToString(std::max(remaining, TimeSpan()), TimeFormat::DigitsHmsAuto));
}

template <class T>
T& WinDailyTasks::AddRow(const Ref<T>& prefab, const std::shared_ptr<IGameTask>& task) {
    T& row = Object::Copy(*prefab, itemsLayout_.Get());
    row.Show(task, *this);
    return row;
}

// Rebuilds all rows, also when a new day begins. Does nothing while a claim is animated: Claim() calls it at the end.
void WinDailyTasks::Update() {
    if (claims_ > 0 || IsClosing()) return;
    // Loops over a copy of the list of children, which stays valid while the rows are destroyed.
    for (Object* row : std::vector(itemsLayout_->Children())) Destroy(*row);
    for (const auto& task : today_->Tasks()) {
        if (task->IsClaimable()) {
            DailyTaskReadyUI& row = AddRow(itemTemplateReady_, task);
            // The handler keeps a Ref and not the plain reference, as the claim goes on across
            // several waits. Nobody awaits the claim, so it has to restore the window's state by
            // itself.
            row.ClaimButton().OnClick.Add(*this,
                                          [this, row = Ref<DailyTaskReadyUI>(&row)] { Claim(row).RunDetached(); });
        } else if (task->RewardReceived()) {
            AddRow(itemTemplateComplete_, task);
        } else {
            AddRow(itemTemplateNormal_, task);
        }
    }
    itemBonus_->Show(today_->BonusReward().get(), today_->GetBonusProgress());
    ShowTime(today_->Timer().GetTimeRemains());
}

Task<> WinDailyTasks::Claim(Ref<DailyTaskReadyUI> row) {
    const auto task = row->GoalTask();
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    if (!task->IsClaimable()) co_return;  // double tap
    // Must come before ClaimReward(): an update during that call would otherwise rebuild the rows
    // and destroy the one about to be animated.
    claims_++;
    btnClose_->SetInteractable(false);
    counters->SuspendUpdate();
    // Runs however the claim ends, also after a refused reward. With two claims running, the first
    // to end lowers claims_ from 2 to 1 and stops there; only the second restores the button and
    // the rows.
    const Cleanup shown([this, counters] {
        if (--claims_ > 0 || !StillExists() || IsClosing()) return;
        if (!counters->IsFlying()) counters->ResumeUpdate();  // nothing has flown
        btnClose_->SetInteractable(true);
        // Catches up on the updates that were skipped during the claims.
        Update();
    });
    if (!today_->ClaimReward(*task)) co_return;
    // Read now and not after the animations, so that the bar moves to the state of this claim even
    // if another one follows meanwhile.
    const auto progress = today_->GetBonusProgress();
    audio::Play("preload:collect_reward2");
    const Ref<DailyTaskCompleteUI> done = &AddRow(itemTemplateComplete_, task);
    done->ShowPrize();
    // Takes the place of the claimed row, so the order of the tasks doesn't change on screen.
    done->Host().SetIndex(row->Host().Index());
    row->ClaimButton().Host().SetActive(false);
    co_await Wipe(&row->Host(), &done->Host());
    co_await done->AnimateReward();
    co_await itemBonus_->MoveTo(progress);
    // The bonus follows only the last task: 3 of 5 ends here, 5 of 5 goes on and closes the
    // window.
    if (progress.current < progress.total) co_return;
    audio::Play("preload:collect_reward");
    co_await itemBonus_->AnimateReward();
    Close();
}

// Clips the row from left to right, which uncovers the one below it.
Task<> WinDailyTasks::Wipe(Ref<Object> row, Ref<Object> uncovered) {
    // As a child stretched to the full size, the old row leaves the list's layout and covers
    // exactly the row that it will uncover.
    row->SetParent(uncovered.Get());
    row->SetAnchors({0, 0}, {1, 1});
    row->SetOffsets({0, 0}, {0, 0});
    const Ref<Clip> clip = &row->Add<Clip>();
    audio::Play("common:wipe");
    // The padding grows from 0 to the full width: at t = 0.5, a row 600 wide has lost its left
    // 300.
    co_await Movements().Play({.seconds = 0.3f, .target = row, .step = [clip](float t) {
        clip->SetPadding({.left = clip->Host().Size().x * t});
    }});
    // The row may have been destroyed during the wait.
    if (row) Destroy(*row);
}

void WinDailyTasks::Describe() {
    Class<WinDailyTasks> c("Game.GameTasks.WinDailyTasks");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinDailyTasks::Initialize);
    c.parts<&WinDailyTasks::timerText_, &WinDailyTasks::itemsLayout_, &WinDailyTasks::itemTemplateNormal_,
            &WinDailyTasks::itemTemplateReady_, &WinDailyTasks::itemTemplateComplete_, &WinDailyTasks::itemBonus_>();
}

}  // namespace Game::GameTasks
