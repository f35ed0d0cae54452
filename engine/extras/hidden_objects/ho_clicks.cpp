/*
 * Turns taps and drags into found objects and keeps the player's list in step with them. A tap
 * goes through OnClick to TryClickItem, where the script may take it over, and then to PickItem,
 * MarkItemAsFound and MarkTaskCompleted. Whether an object still counts is decided by listed_:
 * MarkTaskCompleted removes its id, so a second pick of it has no effect. When the entry's
 * animation ends, OnTaskCompleteAnimFinish puts the next waiting object there.
 */
#include "engine/extras/hidden_objects/abstract_ho_location.h"
#include "engine/scenes/items/items_collection.h"
#include "platform/base/frame.h"

namespace DeduzUrazod {

// --- Taps

void AbstractHoLocation::OnClick(Ref<SceneItemAbstract> item) {
    // Read before the click is handled, since applying the item may empty the cursor, and the
    // branches below depend on the state at the tap.
    const bool isCarrying = ItemOnCursor() != nullptr;
    const bool isGood = isCarrying ? OnClickWithItemOnCursor() : item && TryClickItem(item);
    if (isGood) {
        SuccessClickChecker();
        RandomClickReset();
    } else {
        if (!isCarrying) RandomClickChecker();
        SuccessClickReset();
        if (isCarrying)
            PlayItemWrongApplySound();
        else
            PlayBadClickSound();
    }
    AfterClickItem(isGood);
    PlayClickEffect();
}

// The script may handle the click first.
bool AbstractHoLocation::TryClickItem(Ref<SceneItemAbstract> item) {
    if (bool isDone = false; Script().CallFunction("extern_OnClickItem", Into(isDone), item) && isDone) return true;
    if (!IsObjectToFind(item->ItemId())) return false;
    PickItem(*item);
    return true;
}

// Loose objects can also be picked up by dragging them.
void AbstractHoLocation::OnDragBegin(Ref<SceneItemAbstract> item) {
    if (!item || ItemOnCursor() || !IsItemMovable(item)) return;
    // The result is ignored, so a drag that picks up nothing doesn't count as a bad click.
    TryClickItem(item);
    AfterClickItem(true);
}

bool AbstractHoLocation::IsItemMovable(const Ref<SceneItemAbstract>& item) {
    bool isMovable = false;
    return Script().CallFunction("extern_IsItemMovable", Into(isMovable), item) && isMovable;
}

void AbstractHoLocation::OnDragEnd(Ref<SceneItemAbstract> /*item*/) {
    // An item that wasn't picked up by a drag stays on the cursor and is left to OnClick.
    if (!ItemOnCursor() || !IsItemGotByDrag()) return;
    const bool isGood = OnClickWithItemOnCursor();
    if (isGood)
        SuccessClickChecker();
    else
        SuccessClickReset();
    AfterClickItem(isGood);
}

void AbstractHoLocation::AfterClickItem(bool isGood) {
    if (!isGood) LocationScene::CallScriptHook("extern_OnBadClick");
}

void AbstractHoLocation::RandomClickChecker() {
    badClicks_.push_back(ThisFrame().game);
    if (badClicks_.size() > badClicksInPeriod) badClicks_.erase(badClicks_.begin());
    // Clicks at 0, 2, 4 and 6 seconds span 6, so nothing happens; one more at 6.5 drops the first,
    // and 6.5 - 2 = 4.5 is below 5.
    if (badClicks_.size() < badClicksInPeriod || badClicks_.back() - badClicks_.front() >= badClicksTime) return;
    RandomClickReset();
    LocationScene::CallScriptHook("extern_OnPenaltyForBadClicks");
}

// --- Found objects

void AbstractHoLocation::PickItem(ISceneItem& picked) {
    SceneItemAbstract& item = picked.Item();
    if (!IsObjectToFind(item.ItemId())) return;
    if (HintsManager().IsHinted(item.ItemId())) HintsManager().CancelHintAnimation(item);
    MarkItemAsFound(item);
    PlayItemFoundSound();
    Script().CallFunction("extern_OnPickItem", Ref<SceneItemAbstract>(&item));
}

void AbstractHoLocation::MarkItemAsFound(const std::string& itemName) {
    if (const Ref<SceneItemAbstract> item = Items()->Get(itemName)) MarkItemAsFound(*item);
}

void AbstractHoLocation::MarkTaskCompleted(const std::string& itemName) {
    if (const Ref<SceneItemAbstract> item = Items()->Get(itemName)) MarkTaskCompleted(*item);
}

void AbstractHoLocation::MarkItemAsFound(ISceneItem& found) {
    SceneItemAbstract& item = found.Item();
    if (!IsObjectToFind(item.ItemId())) return;
    item.SetDisabled(true);
    StartItemFoundAnim(item);
    MarkTaskCompleted(item);
}

void AbstractHoLocation::StartItemFoundAnim(SceneItemAbstract& item) {
    if (!Script().CallFunction("extern_StartItemFoundAnim", Ref<SceneItemAbstract>(&item)))
        CompleteItemFoundAnim(item, false);
}

void AbstractHoLocation::CompleteItemFoundAnim(ISceneItem& item, bool forced) { item.Item().SetShown(false); }

void AbstractHoLocation::MarkTaskCompleted(ISceneItem& item) {
    const auto listed = listed_.find(item.Item().ItemId());
    if (listed == listed_.end()) return;
    const std::shared_ptr<HOItemTask> task = listed->second;
    listed_.erase(listed);
    // The members of a group share one task: with 3 left, two finds update the entry to 2 and 1,
    // and the third completes it. A count of 1 or below completes at once.
    if (--task->left > 0) return SetTaskData(task->index, task->hoItemName, task->left);
    ++itemsFound_;
    // listed_ can be empty while further objects wait for an entry to finish its animation, so
    // next_ must have reached the end too.
    if (listed_.empty() && next_ == itemsToFind_.size()) {
        isComplete_ = true;
        SearchComplete();
    }
    const Action<> done(*this, [this, index = task->index] { OnTaskCompleteAnimFinish(index); });
    GetTask(task->index).SetMarked(marks_->AddEvent(done));
}

void AbstractHoLocation::OnTaskCompleteAnimFinish(int taskIndex) {
    if (next_ < itemsToFind_.size()) AddToSearchList(itemsToFind_[next_++], taskIndex);
}

}  // namespace DeduzUrazod
