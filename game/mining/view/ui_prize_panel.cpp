/*
 * Shows the points towards the next prize and can lag behind the event while points are still
 * flying. Setup() subscribes to the event and draws its progress. During a hold, changes of the
 * event are ignored and Arrive() advances the copy in shown_ point by point; Release() then
 * redraws from the event, so Setup() has to come first.
 */
#include "game/mining/view/ui_prize_panel.h"

#include "game/hud/progress.h"
#include "platform/audio/audio.h"
#include "platform/effects/skeleton.h"
#include "platform/types/describe.h"

namespace Game::MergeMiner {

void UiPrizePanel::OnCreated() {
    button_->OnClick.Add(*this, [this] { OnClick.Raise(); });
}

void UiPrizePanel::Setup(std::shared_ptr<GameEvents::IGameEventMergeMinerInfo> event) {
    event_ = std::move(event);
    event_->OnProgress.Add(*this, &UiPrizePanel::Follow);
    Show(event_->GetProgress());
}

void UiPrizePanel::Follow() {
    if (!isHeld_) Show(event_->GetProgress());
}

void UiPrizePanel::Show(const GameEvents::IGameEventMergeMinerInfo::Progress& progress) {
    shown_ = progress;
    const auto& [prize, keys, needed] = progress;
    UI::ShowProgress(*progressSlider_, *progressText_, keys, needed);
    levelText_->SetText(fmt::format("{}", prize));
    OnShown.Raise();
}

// The sign sways a little with each point; the chest jumps once there are enough.
void UiPrizePanel::Arrive() {
    // Without a hold the event's total is on display already. At 10 of 10 further arrivals are
    // dropped, and Release() shows the rest.
    if (!isHeld_ || shown_.Keys >= shown_.Needed) return;
    auto next = shown_;
    next.Keys++;
    Show(next);
    const bool isEnough = next.Keys == next.Needed;
    Host().GetInParents<Skeleton>()->Play(isEnough ? "prize" : "keys");
    audio::Play(isEnough ? "common:pass_step" : "merge_game:key", 0.8f);
}

// A badge for the prize that the points reach waits for them, too.
void UiPrizePanel::Hold() {
    // A badge that is visible now stays; otherwise its holder is switched off until Release(). A
    // repeated Hold() keeps the first decision. The holder needs at least one child.
    if (!std::exchange(isHeld_, true)) news_->SetActive(news_->Children().front()->IsActive());
}

void UiPrizePanel::Release() {
    // Must be cleared before Follow(), which does nothing during a hold.
    isHeld_ = false;
    news_->SetActive(true);
    Follow();
}

void UiPrizePanel::Describe() {
    Class<UiPrizePanel> c("Game.MergeGames.MergeMiner.UiPrizePanel");
    c.bases<Component>();
    c.parts<&UiPrizePanel::progressSlider_, &UiPrizePanel::progressText_, &UiPrizePanel::levelText_,
            &UiPrizePanel::button_, &UiPrizePanel::news_>();
}

}  // namespace Game::MergeMiner
