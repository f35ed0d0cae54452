/*
 * Keeps an event's card in step with its progress. The card remembers in shownIndex_ which prize
 * it displays, and the distance to the event's own index decides between an animated change and an
 * immediate redraw. Thrown fruit flies first and then calls OnValueChanged, the same handler that
 * the event's signal uses.
 */
#include "game/events/collect_rewards/collect_rewards_panel.h"

#include "engine/core/container.h"
#include "game/events/collect_rewards/game_event_collect_rewards_info.h"
#include "game/hud/counters.h"
#include "platform/audio/audio.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

bool CollectRewardsEventPanel::IsMatchingEvent(const IGameEventInfo& event) const {
    return IsMatching<GameEventCollectRewardsInfo>(event);
}

void CollectRewardsEventPanel::OnEventChanged() {
    heldPrize_ = nullptr;
    movements_.CancelAll();  // finishes running animations, which still need harvest_
    if (harvest_) {
        // The old event must lose its handlers before the pointer changes, or it would go on
        // calling this card.
        harvest_->OnValueChanged.Remove(*this, &CollectRewardsEventPanel::OnValueChanged);
        harvest_->OnEarningsThrown.Remove(*this, &CollectRewardsEventPanel::OnFruitThrown);
    }
    harvest_ = std::dynamic_pointer_cast<GameEventCollectRewardsInfo>(EventInfo());
    if (harvest_) {
        harvest_->OnValueChanged.Add(*this, &CollectRewardsEventPanel::OnValueChanged);
        harvest_->OnEarningsThrown.Add(*this, &CollectRewardsEventPanel::OnFruitThrown);
    }
    GameEventCard::OnEventChanged();
}

void CollectRewardsEventPanel::UpdateInfo() {
    movements_.CancelAll();
    heldPrize_ = nullptr;
    ShowPrize();
    ShowValue(static_cast<float>(harvest_->GetLocalProgress().current));
}

void CollectRewardsEventPanel::ShowPrize() {
    shownIndex_ = harvest_->CurItemIndex();
    ShowLimit(harvest_->GetLocalProgress().total);
    rewardPanel_->Clear();
    if (shownIndex_ < std::ssize(harvest_->Items()))
        rewardPanel_->AddReward(harvest_->Items()[static_cast<size_t>(shownIndex_)].reward);
    rewardPanel_->ShrinkToFit();
}

// The fruit flies into the basket first, then the bar moves.
void CollectRewardsEventPanel::OnFruitThrown(Vector2 from) {
    // The event is already past the shown prize, so its items are held back before the fruit takes
    // off.
    if (harvest_->CurItemIndex() > shownIndex_) HoldPrize();
    FlyIntoCard(fruitPrefab_, 4, from, basket_, {*this, &CollectRewardsEventPanel::OnValueChanged});
}

void CollectRewardsEventPanel::HoldPrize() {
    int items = 0;
    for (const auto& object : rewardPanel_->Objects()) {
        // Other kinds of reward fail the cast and aren't counted.
        const auto item = std::dynamic_pointer_cast<RewardItemMergeGameItem>(object->RewardItem());
        if (item) items += item->Count;
    }
    heldPrize_ = Container::Get<UI::ICurrencyUIHandlersManager>()->HoldItems(items);
}

void CollectRewardsEventPanel::OnValueChanged() {
    if (!harvest_ || harvest_->IsDisplayPending()) return;
    // If the card shows index 2 and the event is at 3, the change is animated. At 4 one animation
    // can't show both prizes, so the card is redrawn, as it is after the last prize, when there is
    // no next bar to fill.
    const int reached = harvest_->CurItemIndex() - shownIndex_;
    const bool isOver = harvest_->CurItemIndex() == std::ssize(harvest_->Items());
    if (reached > 1 || isOver)
        UpdateInfo();
    else
        ShowChange(reached == 1).RunDetached();
}

Task<> CollectRewardsEventPanel::ShowChange(bool isPrizeReached) {
    if (isPrizeReached) {
        // From 80 of 100, a gain of 50 fills the bar to 100, then starts the next prize at 0 and
        // fills it to 30.
        co_await Fill(progressSlider_->Maximum());
        audio::Play("common:gift_reached");
        rewardPanel_->AnimateCharging().RunDetached();
        heldPrize_ = nullptr;
        // Also moves shownIndex_ on, so that later changes are measured from the new prize.
        ShowPrize();
        ShowValue(0);
    }
    co_await Fill(static_cast<float>(harvest_->GetLocalProgress().current));
}

void CollectRewardsEventPanel::Describe() {
    Class<CollectRewardsEventPanel> c("Game.GameEvents.CollectRewardsEventPanel");
    c.bases<GameEventCard>();
    using P = CollectRewardsEventPanel;
    c.parts<&P::rewardPanel_, &P::basket_, &P::fruitPrefab_>();
}

}  // namespace Game::GameEvents
