/*
 * Draws one row of a pass and reports clicks on its two prizes. Show fills in the fixed content
 * once and ends with Update, which can be repeated whenever the state changes. The row decides
 * nothing about claims itself: it raises OnClaimClick and waits for its owner to pass a new state.
 */
#include "game/events/passes/golden_pass_item.h"

#include "game/events/passes/pass_event.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void GoldenPassItem::OnCreated() {
    for (const size_t half : {0, 1}) {
        const auto claim = [this, half] {
            // The small button is active only while the prize can be claimed, so its visibility
            // also guards clicks on the larger card.
            if (claimBtn_[half]->Host().IsActive()) OnClaimClick.Raise(PassPrize(half));
        };
        claimBtn_[half]->OnClick.Add(*this, claim);
        claimBtnExt_[half]->OnClick.Add(*this, claim);
    }
}

void GoldenPassItem::Show(const PassItem& item, int index, const State& state) {
    back1_->SetActive(index % 2 == 0);
    back2_->SetActive(index % 2 == 1);
    rewardsPanel_[0]->AddReward(item.Free);
    rewardsPanel_[1]->AddReward(item.Paid);
    for (const auto& panel : rewardsPanel_) panel->ShrinkToFit();
    for (const auto& text : {indexText_, indexTextCompleted_}) text->SetText(fmt::format("{}", index + 1));
    Update(state);
}

void GoldenPassItem::Update(const State& state) {
    completePanel_->SetActive(state.isReached);
    incompletePanel_->SetActive(!state.isReached);
    lockIcon_->SetActive(!state.isPaid);
    for (const size_t half : {0, 1}) {
        // The free half is open to everyone. A reached row without a bought pass thus offers a
        // claim button for half 0 but none for half 1.
        const bool isOpen = half == 0 || state.isPaid, isTaken = isOpen && state.isClaimed[half];
        checkMark_[half]->SetActive(isTaken);
        contentCanvasGroup_[half]->SetAlpha(isTaken ? 0.4f : 1);
        claimBtn_[half]->Host().SetActive(isOpen && !isTaken && state.isReached);
    }
}

void GoldenPassItem::Describe() {
    Class<GoldenPassItem> c("Game.GameEvents.GoldenPassItem");
    c.bases<Component>();
    using I = GoldenPassItem;
    c.parts<&I::back1_, &I::back2_, &I::contentCanvasGroup_, &I::rewardsPanel_, &I::checkMark_, &I::claimBtn_,
            &I::claimBtnExt_, &I::completePanel_, &I::incompletePanel_, &I::indexText_, &I::indexTextCompleted_,
            &I::lockIcon_>();
}

}  // namespace Game::GameEvents
