// An item of the mine as scripts see it: its state on the board, and its view. Changes of the state are only stored by
// Serialize(), and only visible after UpdateView().
#include "engine/database/data_requester.h"
#include "game/mining/rules/board_repository.h"
#include "game/mining/view/ui_board_item.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"
#include "platform/ui/image.h"

namespace Game::MergeMiner {

// An item that has left takes precedence over the board, so a script still working on it neither
// reads nor changes what the cell holds now. The reference leads to the state itself, so writing
// through it takes effect at once.
BoardItemModel& UiBoardItem::State() const {
    if (!board_) throw std::logic_error("This item isn't on the board");
    return itemThatLeft_ ? *itemThatLeft_ : (*board_)[cell_].Item;
}

// The sizes are compared before anything is written, so a rejected item leaves the old one intact.
// This replaces a single entry of the board and doesn't adjust the neighbours that a large item
// covers, hence the equal size.
void UiBoardItem::SetState(BoardItemModel item) const {
    if (item.SizeInCells() != State().SizeInCells())
        throw std::invalid_argument("'" + item.Key + "' covers other cells than the item that it replaces");
    State() = std::move(item);
}

void UiBoardItem::SetKey(const std::string& key) const {
    // Works on a copy, so the item stays as it was if the key is refused or SetState() throws.
    BoardItemModel item = State();
    if (!item.SetKey(key)) return;
    // The chain and settings belong to the key; without these two lines, the item would keep those
    // of its old key.
    item.Chain = resources_->ChainsInfo.Find(item.Type);
    item.Settings = resources_->ChainItems.Find(key);
    SetState(std::move(item));
}

// The call of State() is there for its exception: it stops the function before a null board is
// used.
void UiBoardItem::Assign(const BoardItemModel& item) const {
    (void)State();
    // Builds the item anew from its key and data for this location and cell, instead of taking
    // over the object of the stored board.
    SetState(BoardItemModel::Load(*resources_, board_->Location(), cell_, item.Key, item.GetData()));
}

void UiBoardItem::Reset() const {
    (void)State();
    // Emptied in place, because State() still refers to this object and others may share it.
    if (itemThatLeft_) *itemThatLeft_ = {};
    board_->Take(cell_);
    // Show() resets the scale of the icon but not that of the whole view, so a scale left by a
    // script would carry over to the next item.
    Host().SetScale(1);
}

// Stores what is on the board, even while State() refers to an item that has left. The row stays
// the same in both cases: an empty cell overwrites its row with an empty item. Returns the result
// of the commit.
bool UiBoardItem::Store(bool isEmpty) const {
    (void)State();
    const BoardItemModel& item = (*board_)[cell_].Item;
    const int row = (*board_)[cell_].DatabaseId;
    db::UnitOfWork work(DataRequesterLocal::Connection());
    BoardRepository::Update(isEmpty || !item.IsActive() ? StoredCell{{}, row}
                                                        : StoredCell{{item.Key, item.GetData()}, row});
    return work.Commit();
}

namespace {

using View = UiBoardItem;
using Item = BoardItemModel;

// Gets a member of the item's state.
template <auto member>
auto Of(View& view) {
    // std::invoke reads a field and calls a method in the same way, so one template serves both.
    // The result is returned by value, so scripts can't change the state through it.
    return std::invoke(member, view.State());
}

// What the item is, for reading only. Each of these goes through State() and so throws for a view
// without a board.
void DescribeKind(Class<View>& c) {
    c.property("Key", +[](View& view) { return OrNothing(view.State().Key); });
    c.property("Type", Of<&Item::Type>);
    c.property("Level", Of<&Item::Level>);
    c.method("ToString", Of<&Item::ToString>);
    c.property("IsActive", Of<&Item::IsActive>);
    c.property("ChainInfo", +[](View& view) { return ForScripts(view.State().Chain); });
    c.property("ChainItemSettings", +[](View& view) { return ForScripts(view.State().Settings); });
    c.property("IsSimpleItem", Of<&Item::IsSimpleItem>);
    c.property("IsCurrency", Of<&Item::IsCurrency>);
    c.property("IsWall", Of<&Item::IsWall>);
    c.property("IsStatic", Of<&Item::IsStatic>);
    c.property("IsEmitter", Of<&Item::IsEmitter>);
    c.property("IsEndlessEmitter", Of<&Item::IsEndlessEmitter>);
    c.property("IsAnyEmitter", Of<&Item::IsAnyEmitter>);
    c.property("IsBarrier", Of<&Item::IsBarrier>);
    // Scripts get a copy of the item, so they can't alter the barrier's own definition. The check
    // comes first because the barrier's data is read only for barriers.
    c.property("BarrierUnlockItem", +[](View& view) {
        const Item& item = view.State();
        return item.IsBarrier() ? std::make_shared<BoardItem>(item.Property->Barrier->UnlockItem) : nullptr;
    });
    // Nothing, rather than 0, for items that aren't barriers.
    c.property("BarrierItemsAtEnd", +[](View& view) {
        const Item& item = view.State();
        return item.IsBarrier() ? std::optional(item.Property->Barrier->ItemsAtEnd) : std::nullopt;
    });
}

void DescribeState(Class<View>& c) {
    c.property("Locked", Of<&Item::Locked>, +[](View& view, bool isLocked) { view.State().Locked = isLocked; });
    c.property("TaskMark", Of<&Item::TaskMark>, +[](View& view, bool isMarked) { view.State().TaskMark = isMarked; });
    // The view takes this over as IsFrozen() at its next Show(), which then leaves out the idle
    // figure.
    c.property("LockedByTutorial", Of<&Item::LockedByTutorial>,
               +[](View& view, bool isLocked) { view.State().LockedByTutorial = isLocked; });
    c.method("AssignKey", &View::SetKey);
    c.method("AssignLocationProperty", +[](View& view, const std::shared_ptr<LocationProperty>& property) {
        view.State().SetProperty(property);
    }).optional();
    // Null or an inactive item empties the cell, so scripts can assign and clear with one call.
    c.method("AssignModel", +[](View& view, const std::shared_ptr<Item>& item) {
        if (item && item->IsActive())
            view.Assign(*item);
        else
            view.Reset();
    }).optional();
    // Level 3 becomes level 4 of the same type. The limit isn't checked here: if SetKey() refuses
    // the new key, the item keeps its level.
    c.method("IncLevel", +[](View& view) {
        view.SetKey(MergeGames::DataMapper::ToKey(view.State().Type, view.State().Level + 1));
    });
    c.method("DecLevel", +[](View& view) {
        view.SetKey(MergeGames::DataMapper::ToKey(view.State().Type, view.State().Level - 1));
    });
    // Copies from this view to `target`. Starting with the target's own state keeps whatever
    // CopyTo() doesn't overwrite. The result is true whenever the call returns; items of different
    // sizes raise the exception of SetState() instead.
    c.method("CopyModel", +[](View& view, const View& target) {
        BoardItemModel copy = target.State();
        view.State().CopyTo(copy);
        target.SetState(std::move(copy));
        return true;
    });
    c.method("ResetToDefaultSettings", &View::Reset);
    // State() is read again after the reset, so Show() gets the emptied item and hides the view.
    c.method("ResetAndHide", +[](View& view) {
        view.Reset();
        view.Show(view.State());
    });
    c.method("Serialize", +[](View& view) { return view.Store(false); });
    // Empties the stored row while the item stays on the board; a later Serialize() writes it
    // back.
    c.method("SerializeEmpty", +[](View& view) { return view.Store(true); });

    c.property("StoredItems", +[](View& view) { return OrNothing(Shared(view.State().StoredItems())); });
    c.property("HasStoredItems", Of<&Item::HasStoredItems>);
    // A key or count from which no item can be created is ignored without an error.
    c.method("StoreItem", +[](View& view, const std::string& key, int count) {
        Item& state = view.State();
        if (const auto item = BoardItemCount::TryCreate(key, count, view.Resources())) state.StoreItem(*item, count);
    });
    c.method("TryTakeItem", +[](View& view, std::optional<std::string>& key) {
        key = OrNothing(view.State().TakeStoredItem().Key);
        return key.has_value();
    });
}

void DescribeEmitter(Class<View>& c) {
    c.property("IsEmitterEmpty", Of<&Item::IsEmitterEmpty>);
    // Says only that the item is an unlocked emitter. Whether it is empty or resting has to be
    // asked separately.
    c.property("CanDropItems", +[](View& view) { return !view.State().Locked && view.State().IsAnyEmitter(); });
    c.property("IsPaidDrop",
               +[](View& view) { return !view.State().Locked && view.State().GetDropPrice().has_value(); });
    c.property("EmitterPointsAtEnd", +[](View& view) {
        const Item& item = view.State();
        return item.IsEmitter() ? item.Property->Emitter->PointsAtEnd : 0;
    });
    c.method("TryGetDropItems", +[](View& view, std::optional<std::vector<std::string>>& items) {
        items = OrNothing(view.State().GetDropItems());
        return items.has_value();
    });
    // Sets either `next` or `itemsLeft`, never both, and leaves the other as the caller passed it.
    // If 3 of a cycle's 8 items are left, `itemsLeft` is 3; with 0 or all 8 left, the cycle itself
    // is returned as `next`.
    c.method("GetEmitterInfo", +[](View& view, std::shared_ptr<EmitterCycle>& next, int& cycles,
                                   int& itemsLeft) {  // `itemsLeft` only if some items of the cycle are out
        const Item& item = view.State();
        if (item.Locked || !item.GetCycle()) return false;
        // Counts from the end: with 5 cycles and 2 left, this is the fourth. The check above has
        // to come first, since with no cycles left this would point past the last one.
        const std::shared_ptr<EmitterCycle>& cycle = *(item.Cycles()->end() - item.CyclesLeft());
        cycles = static_cast<int>(item.Cycles()->size());
        if (item.DropsLeft() == 0 || item.DropsLeft() == cycle->UnlockItemsCount())
            next = cycle;
        else
            itemsLeft = item.DropsLeft();
        return true;
    });
    // Sets the drops to the full count of the cycle instead of adding to them: 2 left and a cycle
    // of 8 give 8, not 10.
    c.method("PurchaseEmitterItems", +[](View& view, const EmitterCycle& cycle) {
        view.State().SetDropsLeft(cycle.UnlockItemsCount());
        return view.State().DropsLeft() > 0;
    });
    c.method("DropItem", +[](View& view) { return view.State().DropItem(); });
    c.method("NextDrop", +[](View& view) { view.State().NextDrop(); });
}

void DescribeWaits(Class<View>& c) {
    c.property("IsEmitterLocked", Of<&Item::IsEmitterLocked>);
    // Does nothing during a wait; otherwise a second call would start the wait again from the
    // current time.
    c.method("LockEmitter", +[](View& view) {
        if (!view.State().IsEmitterLocked()) view.State().LockEmitter(UnixNow());
    });
    c.method("UnlockEmitter", +[](View& view) {
        if (view.State().IsEmitterLocked()) view.State().UnlockEmitter();
    });
    // Reports a rest of endless emitters only. The timer is dereferenced just in that case; for
    // other items, the outputs come from a default RemainingTime and the result is false.
    c.method("TryGetRemainingEmitterLockTime", +[](View& view, int64_t now, int& remaining, float& fill) {
        const Item& item = view.State();
        const bool isResting = item.IsEmitterLocked() && item.IsEndlessEmitter();
        const RemainingTime timer = isResting ? *item.GetTimer(now) : RemainingTime();
        remaining = timer.Seconds;
        fill = timer.Fill;
        return isResting;
    });
    c.property("BuildFlag", Of<&Item::IsBuilding>);
    // The build settings are read only while a build timer exists; without one, the cost is 0.
    c.property("BuildSpeedupCost", +[](View& view) {
        const Item& item = view.State();
        return item.GetBuildTimer(UnixNow()) ? item.Settings->Build->Price : 0;
    });
    // A build that is under way keeps its start time, as with LockEmitter.
    c.method("StartBuild", +[](View& view) {
        if (!view.State().IsBuilding()) view.State().StartBuild(UnixNow());
    });
    c.method("BuildCompleted", +[](View& view) { view.State().BuildCompleted(); });
    // Without a build, both outputs become 0, so scripts don't see old values.
    c.method("TryGetRemainingBuildTime", +[](View& view, int64_t now, int forcedTotal, int& remaining, float& fill) {
        const auto timer = view.State().GetBuildTimer(now, forcedTotal);
        remaining = timer ? timer->Seconds : 0;
        fill = timer ? timer->Fill : 0;
        return timer.has_value();
    });
    c.method("GetUnlockPrice", +[](View& view) { return view.State().GetUnlockPrice(UnixNow()); });
}

void DescribeView(Class<View>& c) {
    c.property("RectTransform", +[](View& view) { return Ref<Object>(&view.Host()); });
    // A new picture type appears only with the next UpdateView().
    c.property("ResType", &View::ResType, &View::SetResType);
    c.method("UpdateView", +[](View& view) { view.Show(view.State()); });
    // Lasts until the next UpdateView(), which sets the visibility from the state again.
    c.method("SetVisible", +[](View& view, bool isVisible) { view.Host().SetActive(isVisible); });
    c.method("SetVisibleIcon", +[](View& view, bool isVisible) { view.Icon().SetActive(isVisible); });
    c.method("SetSize", +[](View& view, Vector2 size) { view.Host().SetSize(size); });
    c.method("SetScale", +[](View& view, float scale) { view.Host().SetScale(scale); });
    // SetScale takes a single number for all axes, so x stands for the whole scale.
    c.method("GetScale", +[](View& view) { return view.Host().Scale().x; });
    c.method("SetAlpha", &View::SetAlpha);
    c.method("SetTimerValue", &View::ShowTimer);
    c.method("GetUiElement", &View::GetUiElement);
}

}  // namespace

void UiBoardItem::Describe() {
    Class<UiBoardItem> c("Game.MergeGames.MergeMiner.UiBoardItem");
    c.bases<ItemView>();
    c.parts<&UiBoardItem::icon_>();
    // The templates are listed with explicit names because the names for scripts lack the "Prefab"
    // of the members.
    c.parts("taskMark", &UiBoardItem::taskMarkPrefab_, "itemsMark", &UiBoardItem::itemsMarkPrefab_, "timer",
            &UiBoardItem::timerPrefab_, "itemFill", &UiBoardItem::itemFillPrefab_);
    DescribeKind(c);
    DescribeState(c);
    DescribeEmitter(c);
    DescribeWaits(c);
    DescribeView(c);
}

}  // namespace Game::MergeMiner
