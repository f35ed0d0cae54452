/*
 * Fills the window of the Harvest Days event: one bar for the points towards the next prize, and
 * one made of a segment per prize. Initialize reads both from the event once, when the window is
 * set up. CollectRewardsProgress::Show copies a template segment for each prize and hands it its
 * share of the overall progress.
 */
#include "game/events/collect_rewards/win_collect_rewards_event.h"

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "game/events/collect_rewards/game_event_collect_rewards_info.h"
#include "game/hud/progress.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

// `filled` may lie outside 0 to 1, since the caller only subtracts the segment's index: the slider
// gets the clamped value, and anything from 1 up counts as reached.
void RewardProgressSegment::Show(const Reward& reward, float filled) {
    const bool isReached = filled >= 1;
    progressSlider_->SetValue(std::clamp(filled, 0.f, 1.f));
    iconProgress_->SetActive(!isReached);
    iconComplete_->SetActive(isReached);
    rewardsPanel_->AddReward(reward);
    rewardsPanel_->ShrinkToFit();
}

void RewardProgressSegment::Describe() {
    Class<RewardProgressSegment> c("Game.GameEvents.RewardProgressSegment");
    c.bases<Component>();
    c.parts<&RewardProgressSegment::progressSlider_, &RewardProgressSegment::iconProgress_,
            &RewardProgressSegment::iconComplete_, &RewardProgressSegment::rewardsPanel_>();
}

// Adds the segments from last to first, so that each covers the one that follows it.
void CollectRewardsProgress::Show(const GameEventCollectRewardsInfo& event) {
    const auto& items = event.Items();
    const float progress = event.GetAbsoluteProgress();
    // Testing before the decrement lets the unsigned index stop at 0, and an empty list adds
    // nothing.
    for (size_t i = items.size(); i-- > 0;) {
        const bool isLast = i + 1 == items.size();
        // With a progress of 2.4, segments 0 and 1 get 2.4 and 1.4 (both reached), segment 2 gets
        // 0.4 and segment 3 gets -0.6, shown as empty.
        Object::Copy(isLast ? *finalSegment_ : *segment_, &Host())
            .Show(items[i].reward, progress - static_cast<float>(i));
    }
}

void CollectRewardsProgress::Describe() {
    Class<CollectRewardsProgress> c("Game.GameEvents.CollectRewardsProgress");
    c.bases<Component>();
    c.parts<&CollectRewardsProgress::segment_, &CollectRewardsProgress::finalSegment_>();
}

void WinCollectRewardsEvent::Initialize(const Ref<GameEventCollectRewardsInfo>& event) {
    // Checked first, as the bars below dereference the event.
    if (!event) return Close();
    WinGameEventAbstract::Initialize(event);
    mainProgressBar_->Show(*event);
    const auto [current, total] = event->GetLocalProgress();
    UI::ShowProgress(*localProgressBar_, *localProgressText_, current, total);
}

void WinCollectRewardsEvent::OnOkPressed() {
    WinGameEventAbstract::OnOkPressed();
    const auto scenes = Container::Get<IScenesManager>();
    // In other scenes the button does only what the base class does.
    if (scenes->CurSceneName() == "main_screen") scenes->CurSceneObject()->CallScriptHook("extern_OnClickPlay");
}

void WinCollectRewardsEvent::Describe() {
    Class<WinCollectRewardsEvent> c("Game.GameEvents.WinCollectRewardsEvent");
    c.bases<WinGameEventAbstract>();
    c.method("Initialize", &WinCollectRewardsEvent::Initialize);
    c.parts<&WinCollectRewardsEvent::localProgressBar_, &WinCollectRewardsEvent::localProgressText_,
            &WinCollectRewardsEvent::mainProgressBar_>();
}

}  // namespace Game::GameEvents
