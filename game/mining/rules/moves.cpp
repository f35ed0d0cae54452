/*
 * Carries out the player's drags and taps and the passing of time on the board, and returns the
 * events that tell what happened. An action checks first whether it is allowed, then alters the
 * board directly while a Change collects the touched cells and the gains, and ends in
 * Change::Store(), which updates the fog and passes everything to the IMineStorage. Nothing rolls
 * the board back, so an action has to refuse before its first change or put back what it took.
 * Actions with a price make their changes inside the callback for Pay().
 */
#include "game/mining/rules/moves.h"

#include <ranges>

#include "platform/base/log.h"

namespace Game::MergeMiner {

using What = MineEvent::What;
using Result = UseItemsResult;

namespace {

// Leaves out unknown items, which a script may have added.
std::vector<BoardItemCount> ToItems(const std::vector<std::string>& keys, const ResourceManager& resources) {
    std::vector<BoardItemCount> items;
    for (const std::string& key : keys) {
        if (auto item = BoardItemCount::TryCreate(key, 1, resources)) items.push_back(std::move(*item));
    }
    return items;
}

}  // namespace

// Collects what a single action changes.
struct MineMoves::Change : MineChange {
    explicit Change(MineMoves& moves) : moves(moves) {}

    void Add(MineEvent event) {
        cells.insert(event.cell);
        // The source cell usually changes as well, so it has to be stored too. A negative `from`
        // means that there is none.
        if (event.from >= 0) cells.insert(event.from);
        events.push_back(std::move(event));
    }
    void Spawn(int cell, int from, const BoardItem& item) {
        moves.board_.Put(cell, BoardItemModel(moves.resources_, item));
        Add({.what = What::Spawned, .cell = cell, .from = from});
    }
    // Called once something that can keep cells locked has gone: an opened barrier, a used up
    // emitter or lifted fog.
    void Unlock() {
        for (const int cell : moves.board_.FindUnlockedCells()) {
            moves.board_[cell].Item.Locked = false;
            Add({.what = What::Unlocked, .cell = cell});
        }
    }
    MineEvents Store();

    MineMoves& moves;
    MineEvents events;
};

// Stores the action and returns its events, including those for the fog.
MineEvents MineMoves::Change::Store() {
    Board& board = moves.board_;
    // Keeps copies, because UpdateBlockers() changes the state in place and the loop below needs
    // both versions to compare.
    std::map<const LocationBlocker*, Blocker> before;
    for (const Blocker& fog : board.Blockers()) before.emplace(fog.Info.get(), fog);
    for (const int cell : board.UpdateBlockers()) Add({.what = What::Changed, .cell = cell});
    for (const Blocker& fog : board.Blockers() | std::views::reverse) {
        const Blocker& was = before.at(fog.Info.get());
        const auto report = [&](What what) { events.push_back({.what = what, .blocker = fog.Info}); };
        // The two states are compared separately, so fog that is reached while its items already
        // lie on the board reports FogReached and then FogReady.
        if (fog.IsActive != was.IsActive) report(fog.IsActive ? What::FogReached : What::FogLost);
        if (fog.CanBeRemoved != was.CanBeRemoved) report(fog.CanBeRemoved ? What::FogReady : What::FogNotReady);
    }
    // Spares the storage a unit of work if nothing has changed.
    if (cells.empty() && events.empty()) return {};
    moves.storage_.Store(board, *this);
    // The move is explicit because `events` is a member, which a return statement would otherwise
    // copy.
    return std::move(events);
}

MineMoves::MineMoves(Board& board, const ResourceManager& resources, IMineStorage& storage)
    : board_(board), resources_(resources), storage_(storage) {}

// --- Drag and drop

bool MineMoves::CanDrag(int cell) const {
    const BoardItemModel& item = board_[cell].Item;
    return board_[cell].IsInPlay() && !item.IsWall() && !item.IsStatic() && !item.IsLarge();
}

// False while an emitter rests or an item is being built; EndWait() ends both.
bool MineMoves::IsReady(int cell) const {
    const BoardItemModel& item = board_[cell].Item;
    return board_[cell].IsInPlay() && !board_[cell].HasAnimation && !item.IsEmitterLocked() && !item.IsBuilding();
}

// Activate() asks IsReady() instead, so an emitter that is static can still be tapped.
bool MineMoves::CanInteract(int cell) const { return IsReady(cell) && !board_[cell].Item.IsStatic(); }

Result MineMoves::Validate(int from, int to) const {
    const BoardItemModel& dragged = board_[from].Item;
    // A large item covers several cells, so the target is the cell that holds it.
    const Cell& cell = board_[board_.OwnerOf(to)];
    const BoardItemModel& target = cell.Item;
    // Has to come before the check for an empty cell, or items could be dropped into the fog.
    if (cell.HasAnimation || cell.IsBlocked) return Result::CanNotApply;
    if (!target.IsActive()) return Result::EmptyCell;
    if (target.Locked || target.IsWall() || target.IsAnyEmitter()) return Result::CanNotApply;
    // Comes before the check for large items, so a large barrier can be opened as well.
    if (target.IsBarrier()) {
        const bool opens = !dragged.IsBuilding() && dragged.Key == target.Property->Barrier->UnlockItem.Key;
        return opens ? Result::RemoveBarrier : Result::CanNotApply;
    }
    if (target.IsLarge()) return Result::CanNotApply;  // can't be pushed aside
    // From here on both items are the same, and the question is whether they may merge.
    if (dragged.Key != target.Key) return Result::ExchangeItems;
    if (dragged.TaskMark || target.TaskMark) return Result::ErrorMergeTaskItem;
    if (dragged.IsBuilding() || target.IsBuilding()) return Result::ErrorMergeBuildingItems;
    return target.IsLastLevel() ? Result::ErrorItemsHasMaxLevels : Result::MergeSameItems;
}

bool MineMoves::WouldMerge(int from, int to) const {
    // An item compared with itself would have the same key and look like a merge.
    if (from == to || !CanDrag(from)) return false;
    const Result result = Validate(from, to);
    return result == Result::MergeSameItems || result == Result::RemoveBarrier;
}

MineEvents MineMoves::Drop(int from, int to, int64_t now) {
    if (!CanDrag(from) || !storage_.IsOpen()) return {};
    // A move from a cell to itself sends the dragged item back to where it was.
    const MineEvent back{.what = What::Moved, .cell = from, .from = from};
    to = board_.OwnerOf(to);
    if (from == to) return {back};
    const auto refuse = [&](What why) { return MineEvents{{.what = why, .cell = to}, back}; };
    const Result result = Validate(from, to);
    // These cases return while the board is still untouched, so there is nothing to undo.
    switch (result) {
        case Result::CanNotApply: return {back};
        case Result::ErrorItemsHasMaxLevels: return refuse(What::MaxLevel);
        case Result::ErrorMergeTaskItem: return refuse(What::ForTask);
        case Result::ErrorMergeBuildingItems: return refuse(What::IsBuilding);
        default: break;
    }
    Change change(*this);
    // Taken off first, so that its cell counts as free when the target has to make room. With no
    // other free cell, the two items can change places.
    BoardItemModel item = board_.Take(from);
    change.cells.insert(from);
    if (result == Result::MergeSameItems) {
        Merge(to, std::move(item), from, now, change);
    } else if (result == Result::RemoveBarrier) {
        OpenBarrier(to, std::move(item), from, change);
    } else {
        if (result == Result::ExchangeItems) {
            const int free = board_.GetFreeCellAround(to);
            // `change` is dropped without Store(), so the attempt leaves no trace in the database.
            if (free < 0) {
                board_.Put(from, std::move(item));
                return {back};
            }
            // The target has to leave before the dragged item is put into its cell, and the events
            // keep that order.
            board_.Put(free, board_.Take(to));
            change.Add({.what = What::MadeRoom, .cell = free, .from = to});
        }
        board_.Put(to, std::move(item));
        change.Add({.what = What::Moved, .cell = to, .from = from});
    }
    return change.Store();
}

// The target stays in its cell and rises by a level; the dragged item disappears, but what was
// stored in it passes to the target.
void MineMoves::Merge(int cell, BoardItemModel item, int from, int64_t now, Change& change) {
    BoardItemModel& target = board_[cell].Item;
    target.IncLevel(resources_);
    for (const BoardItemCount& inside : item.StoredItems()) target.StoreItem(inside, inside.Count);
    if (target.Settings && target.Settings->Build) target.StartBuild(now);
    // `item` is moved into the event, so its stored items have to be copied before this.
    change.Add({.what = What::Merged, .cell = cell, .from = from, .item = std::move(item)});
    // The key is read after IncLevel(), so the action is that of the produced item and not of the
    // two that merged.
    const auto extras = board_.Location().MergeActions.find(target.Key);
    if (extras != board_.Location().MergeActions.end())
        Scatter(cell, ToItems(extras->second->Items, resources_), change);
}

// Scatters the barrier's items, and those that were stored in the item that opens it.
void MineMoves::OpenBarrier(int cell, BoardItemModel item, int from, Change& change) {
    // Taking the barrier away empties its cell, which Scatter() then fills first.
    BoardItemModel barrier = board_.Take(cell);
    std::vector<BoardItemCount> items = ToItems(barrier.Property->Barrier->ItemsAtEnd, resources_);
    // Emptied before `item` is moved into the event below. These items come after those of the
    // barrier if space runs short.
    std::ranges::copy(item.TakeAllStoredItems(), std::back_inserter(items));
    change.Add(
        {.what = What::BarrierOpened, .cell = cell, .from = from, .item = std::move(item), .was = std::move(barrier)});
    Scatter(cell, items, change);
    change.Unlock();
}

// Removes an item for good. The player keeps the items that were stored in it.
void MineMoves::Remove(MineEvent event, Change& change) {
    const int cell = event.cell;
    // The event keeps the removed item for the view, but without its stored items, which the next
    // line takes out.
    event.was = board_.Take(cell);
    const std::vector<BoardItemCount> inside = event.was.TakeAllStoredItems();
    change.Add(std::move(event));
    Scatter(cell, inside, change);
}

// Puts the items into the cell, if it is empty, and around it. Those that find no room are stored in the cell's item.
void MineMoves::Scatter(int cell, const std::vector<BoardItemCount>& items, Change& change) {
    std::vector<int> free = board_.GetFreeCellsAround(cell, 1);
    // An empty cell goes first. Once it has been filled, it holds an item that can store whatever
    // finds no room.
    if (!board_[cell].HasItem()) free.insert(free.begin(), cell);
    auto next = free.begin();
    for (BoardItemCount item : items) {
        // `next` runs on across the items. With 3 free cells and two kinds of 2 each, both of the
        // first kind and one of the second are placed, and the last one is stored.
        for (; item.Count > 0 && next != free.end(); item.Count--) change.Spawn(*next++, cell, item);
        if (item.Count > 0) board_[cell].Item.StoreItem(item, item.Count);
    }
}

// --- Taps

MineEvents MineMoves::Activate(int cell, int64_t now) {
    if (!board_[cell].IsInPlay() || board_[cell].HasAnimation || !storage_.IsOpen()) return {};
    BoardItemModel& item = board_[cell].Item;
    if (item.IsAnyEmitter()) return IsReady(cell) ? Give(cell, now) : MineEvents();
    Change change(*this);
    if (item.IsCurrency()) {
        // Read before Remove(), which takes the item that `item` refers to off the board.
        change.earned = {item.Chain->Currency->Type, item.Chain->Currency->Worth(item.Level)};
        Remove({.what = What::Collected, .cell = cell, .points = change.earned.Value}, change);
        return change.Store();
    }
    if (!item.HasStoredItems()) return {};
    // Without a free cell Spill() has changed nothing, so `change` can be dropped.
    if (!Spill(cell, 0, change)) return {{.what = What::NoPlace, .cell = cell}};
    return change.Store();
}

bool MineMoves::Spill(int cell, int radius, Change& change) {
    const std::vector<int> free = board_.GetFreeCellsAround(cell, radius);
    BoardItemModel& item = board_[cell].Item;
    // Stops at whichever runs out first: with 2 free cells and 5 stored items, 2 come out and 3
    // stay inside.
    for (size_t i = 0; i < free.size() && item.HasStoredItems(); i++)
        change.Spawn(free[i], cell, item.TakeStoredItem());
    if (!free.empty()) change.Add({.what = What::Changed, .cell = cell});
    return !free.empty();
}

// A cycle without items is paid for and skipped.
MineEvents MineMoves::Give(int cell, int64_t now) {
    const BoardItemModel& emitter = board_[cell].Item;
    const std::vector<std::string> items = emitter.GetDropItems();
    const std::vector<int> free = board_.GetFreeCellsAround(cell, 0);
    // Checked before payment, so the player doesn't pay when nothing can come out. A single free
    // cell is enough.
    if (!items.empty() && free.empty()) return {{.what = What::NoPlace, .cell = cell}};
    MineEvents events;
    const auto give = [&] {
        Change change(*this);
        GiveItems(cell, items, free, now, change);
        events = change.Store();
    };
    const auto price = emitter.GetDropPrice();
    if (!price)
        give();
    else if (!storage_.Pay(*price, "", give))
        return {{.what = What::NoMoney, .cell = cell}};
    return events;
}

void MineMoves::GiveItems(int cell, const std::vector<std::string>& items, const std::vector<int>& free, int64_t now,
                          Change& change) {
    BoardItemModel& emitter = board_[cell].Item;
    // Copies the emitter into the event before BuyCycle() and DropItem() change it.
    change.Add({.what = items.empty() ? What::Changed : What::Gave, .cell = cell, .was = emitter});
    emitter.BuyCycle();
    // If a cycle has 5 items but there are 3 free cells, 3 are dropped and the other 2 remain in
    // the emitter.
    for (size_t i = 0; i < std::min(items.size(), free.size()); i++) {
        change.Spawn(free[i], cell, *BoardItem::TryCreate(items[i], resources_));
        emitter.DropItem();
    }
    if (!emitter.IsEmitterEmpty()) return;
    if (emitter.IsEndlessEmitter()) {
        emitter.LockEmitter(now);
        return change.Add({.what = What::EmitterRests, .cell = cell});
    }
    // Read before Take() below, which removes the emitter from its cell.
    const int points = emitter.Property->Emitter->PointsAtEnd;
    change.keys += points;
    change.Add({.what = What::EmitterGone, .cell = cell, .was = board_.Take(cell), .points = points});
    change.Unlock();
}

// --- Time

int MineMoves::GetUnlockPrice(int cell, int64_t now) const {
    // The 0 for a cell that isn't in play is a price that Unlock() refuses.
    return board_[cell].IsInPlay() ? board_[cell].Item.GetUnlockPrice(now) : 0;
}

void MineMoves::EndWait(int cell, Change& change) {
    BoardItemModel& item = board_[cell].Item;
    // Remembered because ending the rest changes the very state that the event depends on.
    const bool isRest = item.IsEmitterLocked();
    if (isRest)
        item.UnlockEmitter();
    else
        item.BuildCompleted();
    change.Add({.what = isRest ? What::Woke : What::Built, .cell = cell});
}

MineEvents MineMoves::Unlock(int cell, int price) {
    const BoardItemModel& item = board_[cell].Item;
    const bool waits = board_[cell].IsInPlay() && (item.IsEmitterLocked() || item.IsBuilding());
    if (!waits || price < 1 || !storage_.IsOpen()) return {};
    MineEvents events;
    const auto end = [&] {
        Change change(*this);
        EndWait(cell, change);
        events = change.Store();
    };
    // Chosen before the payment, since `end` changes the state that it depends on.
    const char* what = item.IsEmitterLocked() ? "_unlock_emitter" : "_unlock_build";
    if (!storage_.Pay({CurrencyType::Diamonds, price}, what, end)) return {{.what = What::NoMoney, .cell = cell}};
    return events;
}

MineEvents MineMoves::AdvanceTimers(int64_t now) {
    if (!storage_.IsOpen()) return {};
    Change change(*this);
    for (Cell& cell : board_) {
        if (!cell.IsInPlay() || cell.Index == paused_) continue;
        // A corrected time has no event of its own, but the cell still has to be stored.
        if (cell.Item.CorrectTimes(now)) change.cells.insert(cell.Index);
        const auto timer = cell.Item.GetTimer(now);
        if (timer && timer->Seconds < 1) EndWait(cell.Index, change);
        // Items that found no room earlier come out by themselves as soon as a neighbouring cell
        // is free.
        if (cell.Item.HasStoredItems() && !cell.HasAnimation) Spill(cell.Index, 1, change);
    }
    // Keeps a tick without changes from updating the fog and calling the storage.
    return change.cells.empty() ? MineEvents() : change.Store();
}

// --- Fog

MineEvents MineMoves::RemoveBlocker(int blocker) {
    if (blocker < 0 || blocker >= std::ssize(board_.Blockers()) || !storage_.IsOpen()) return {};
    // A copy, because the steps below change the board's own list of fog.
    const Blocker fog = board_.Blockers()[blocker];
    if (!fog.CanBeRemoved) {
        LogError("RemoveBlocker. Not all items found");
        return MineEvents();
    }
    Change change(*this);
    for (const int cell : fog.ItemCells) Remove({.what = What::Given, .cell = cell, .blocker = fog.Info}, change);
    // All cells below the fog are stored again, so that the storage records the items that have
    // now come to light.
    for (const int cell : board_.CellsIn(fog.Info->Corner, fog.Info->Size)) change.cells.insert(cell);
    board_.Uncover(blocker);
    change.keys = fog.Info->PointsAtEnd;
    // Tells the storage to record the removal and to report the unlocked area.
    change.blocker = fog.Info;
    change.events.push_back({.what = What::FogLifted,
                             .cell = board_.PositionToIndex(fog.Info->Corner),
                             .points = change.keys,
                             .blocker = fog.Info});
    // Follows Uncover(), since cells may be unlocked only because the fog has gone.
    change.Unlock();
    return change.Store();
}

}  // namespace Game::MergeMiner
