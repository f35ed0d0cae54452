/*
 * Carries out drops, merges and cuts, and changes the board for opened blockers, filled orders and
 * items from the stack. A move first tests its conditions and returns early if it is impossible.
 * It then edits the board in place and records each edit in a Change, whose Store() adds what
 * scripts have changed, hands everything to the storage and raises the events. Helpers that take a
 * Change only add to it, so the calling move must store it once, at the end.
 */
#include "game/merge_board/rules/moves.h"

#include "game/merge_board/rules/moves_change.h"

namespace Game::MergeGames {
namespace {

// The default companion does nothing and has no state, so one instance can serve every board. With
// it, companion_ can be called without a null check.
IMovesCompanion& NoCompanion() {
    static IMovesCompanion none;
    return none;
}

}  // namespace

using What = BoardEvent::What;

// The validator keeps a reference to the board's settings, so that settings object must stay in
// place as long as this one is used.
BoardMoves::BoardMoves(Board& board, IBoardStorage& storage, IBoxItemsSource& boxes, IMovesCompanion* companion)
    : board_(board),
      storage_(storage),
      boxes_(boxes),
      companion_(companion ? *companion : NoCompanion()),
      validator_(board.Settings()) {}

void BoardMoves::RaiseEvents(const BoardEvents& events) {
    if (OnEvent.IsEmpty() || events.empty()) return;
    // The events are captured by value, since the storage may run the callback after the move has
    // returned and its list has been moved away. This object must still exist at that time.
    storage_.AfterStore([this, events] {
        for (const BoardEvent& event : events) OnEvent.Raise(event);
    });
}

// --- Scripts

BoardEvents BoardMoves::StoreScriptChanges() { return Change().Store(*this); }

void BoardMoves::SaveScriptChanges() {
    BoardChange change;
    for (const BoardCell& cell : board_) {
        // The mark is only read here. It stays set, so that AddScriptChanges finds the cell again
        // later and reports its event.
        if (cell.Item.IsChangedByScript) change.cells.push_back(cell.Index);
    }
    if (!change.cells.empty()) storage_.Store(board_, change);
}

// An item that a script has freed or raised counts as found, like any other.
void BoardMoves::AddScriptChanges(Change& change) {
    for (BoardCell& cell : board_) {
        // Clears the mark while testing it, so that each change by a script is reported once.
        if (!std::exchange(cell.Item.IsChangedByScript, false)) continue;
        if (!cell.HasItem()) {
            change.Add({What::Removed, cell.Index});
            continue;
        }
        change.found.push_back(cell.Index);
        AddChanged(cell.Index, change);
    }
}

// --- Drops

bool BoardMoves::WouldMerge(int from, int to) const {
    // Without the first test, an item would be compared with itself, and its equal key could pass
    // for a merge.
    return from != to && ItemsUseValidator::MapToBool(validator_.Validate(board_[from].Item, board_[to]));
}

BoardEvents BoardMoves::Drop(int from, int to) {
    using Result = UseItemsResult;
    const BoardCell& source = board_[from];
    if (!source.HasItem() || source.Item.IsLocked() || source.IsCovered) return {};
    const BoardEvent back{What::Moved, from, from};
    if (from == to) return {back};
    const Result result = validator_.Validate(source.Item, board_[to]);
    if (result == Result::ErrorItemsHasMaxLevels) return {{What::MaxLevel, to}, back};
    if (result == Result::CanNotApply || result == Result::ErrorScissorsMinLevel) return {back};
    // The item is in the player's hand, so its cell counts as free unless another item is moving there.
    const int freeCells = board_.GetFreeCellsCount() + !source.HasAnimation;
    // On a full board the count is 0 + 1 = 1, and the exchange works because the other item can
    // move to the cell just left. If another item is still moving to that cell, it is 0 + 0 = 0
    // and the dragged item goes back.
    if (result == Result::ExchangeItems && freeCells < 1) return {back};

    // Taken out only after the checks, which read it through `source`. From here on its cell is
    // empty, so the searches for a free cell below can find it.
    const BoardItemState item = std::exchange(board_[from].Item, {});
    Change change;
    change.cells.push_back(from);
    if (result == Result::MergeSameItems || result == Result::MergeWithJoker) {
        Merge(to, item, change);
    } else if (result == Result::MergeWithScissors) {
        Cut(to, item, change);
    } else {
        if (result == Result::ExchangeItems) {
            const int freeCell = board_.GetFreeCellAround(to);
            // Has to happen before the dropped item is written to `to`, or the item there would be
            // lost. The events keep the same order.
            board_[freeCell].Item = std::move(board_[to].Item);
            change.Add({What::MadeRoom, freeCell, to});
        }
        board_[to].Item = item;
        change.Add({What::Moved, to, from});
    }
    return change.Store(*this);
}

// The companion is called before the target changes and again once it has risen and left its web.
// A merge also opens neighbouring blockers of level 1; higher ones wait for OpenBlockers.
void BoardMoves::Merge(int cell, const BoardItemState& item, Change& change) {
    companion_.BeforeMerge(item, cell);
    BoardItemState& target = board_[cell].Item;
    // Remembered now, because the lock is cleared before the event is made.
    const bool wasWebbed = target.IsLocked();
    target.IncLevel(board_.Settings());
    target.SetLocked(false);
    companion_.AfterRise(cell);
    change.found.push_back(cell);
    change.Add({.what = What::Merged, .cell = cell, .item = item, .webTorn = wasWebbed});
    for (const int neighbour : board_.GetCellsInCross(cell)) {
        if (board_[neighbour].Item.BlockLevel() == 1) OpenBlocker(neighbour, change);
    }
}

BoardEvents BoardMoves::LeaveBubble(int cell, int64_t now) {
    const BoardItemState item = board_[cell].Item;  // a copy, since the companion may change the board
    if (!item.Settings || !item.Settings->Bubble || !companion_.IsNeedShowBubbleOnMerge(item)) return {};
    const int freeCell = board_.GetFreeCellAround(cell);
    if (freeCell < 0) return {};
    Change change;
    Spawn(freeCell, cell, item, change);
    // Set after Spawn, which assigns a whole new item to the cell and would erase the bubble.
    board_[freeCell].Item.Bubble = {BubbleType::UnlockByDiamonds, now};
    return change.Store(*this);
}

// A cell under a closed rectangle opens without an event, since the player can't see it.
void BoardMoves::OpenBlocker(int cell, Change& change) {
    board_[cell].Item.OpenBlocker(board_.Settings());
    if (board_[cell].IsCovered)
        change.cells.push_back(cell);
    else
        change.Add({What::BlockerOpened, cell});
}

// Cuts the item into three items one level below.
void BoardMoves::Cut(int cell, const BoardItemState& scissors, Change& change) {
    BoardItemState& target = board_[cell].Item;
    // Read before the reset, so that the event can still report the points the item carried.
    const int reward = target.MergeTournamentReward();
    target.DecLevel(board_.Settings());
    target.ResetMergeTournamentReward();
    change.found.push_back(cell);
    change.Add({.what = What::Cut, .cell = cell, .item = scissors, .cutReward = reward});
    // The target has already fallen a level and is copied twice: an item of level 4 becomes three
    // of level 3. A piece without a free cell goes to the stack.
    for (int piece = 0; piece < 2; piece++) SpawnAround(cell, target, change);
}

void BoardMoves::SpawnAround(int cell, const BoardItem& item, Change& change) {
    const int freeCell = board_.GetFreeCellAround(cell);
    if (freeCell >= 0)
        Spawn(freeCell, cell, item, change);
    else
        change.toStack.push_back(item);
}

void BoardMoves::Spawn(int cell, int from, const BoardItem& item, Change& change) {
    // Only the BoardItem part is passed on, so the new item starts with state of its own and
    // doesn't inherit a bubble or web from its origin.
    board_[cell].Item = BoardItemState(board_.Settings(), item);
    change.found.push_back(cell);
    change.Add({What::Spawned, cell, from, board_[from].Item});
}

void BoardMoves::Remove(int cell, Change& change, What what) {
    change.Add({.what = what, .cell = cell, .item = std::exchange(board_[cell].Item, {})});
}

// --- Opening by level

BoardEvents BoardMoves::OpenBlockers(int playerLevel) {
    Change change;
    for (const BoardCell& cell : board_) {
        const int level = cell.Item.BlockLevel();
        // Level 1 is left out, since those blockers open through a merge next to them. At player
        // level 5, blockers of levels 2 to 5 open and one of level 6 stays closed.
        if (level > 1 && level <= playerLevel) OpenBlocker(cell.Index, change);
    }
    return change.Store(*this);
}

BoardEvents BoardMoves::OpenRect(int cell, int playerLevel) {
    const auto& all = board_.RectBlockers();
    const auto found = std::ranges::find_if(all, [&](const auto& blocker) { return blocker->IsCellBlocked(cell); });
    if (found == all.end() || (*found)->Level > playerLevel) return {};
    Change change;
    // The shared pointer is copied before Uncover, so the rectangle stays valid for the event and
    // the storage even if the board drops it from its list.
    change.opened = *found;
    board_.Uncover(change.opened);
    change.Add({What::RectOpened, change.opened->BlockedCellIndexes.front()});
    return change.Store(*this);
}

// --- Orders and the stack

bool BoardMoves::CanBeOrdered(const BoardCell& cell) {
    return cell.HasItem() && !cell.HasAnimation && !cell.IsCovered && !cell.Item.IsLocked() && !cell.Item.InBubble();
}

BoardEvents BoardMoves::FillOrder(const std::vector<int>& cells) {
    // Every cell is tested before the first item is removed, so an order is filled completely or
    // not at all.
    if (!std::ranges::all_of(cells, [&](int cell) { return CanBeOrdered(board_[cell]); })) return {};
    Change change;
    for (const int cell : cells) Remove(cell, change, What::Ordered);
    return change.Store(*this);
}

BoardEvents BoardMoves::TakeFromStack(const std::string& key) {
    if (!board_.HasFreeCells(1)) return {{What::NoPlace}};
    auto item = BoardItemState::Load(board_.Settings(), key);
    if (!item) return {};
    // Copied before the box may open, so that the event shows the item as it was on the stack.
    const BoardItemState before = *item;
    if (item->Box.OpensAutomatically()) item->Box.Open();
    const int cell = board_.GetFreeRandomCells(1)[0];
    board_[cell].Item = std::move(*item);
    Change change;
    change.isFromStack = true;
    change.Add({.what = What::Arrived, .cell = cell, .item = before});
    return change.Store(*this);
}

BoardEvents BoardMoves::ResetTournamentRewards() {
    Change change;
    sold_.ResetMergeTournamentReward();  // the sale may still be undone
    for (BoardCell& cell : board_) {
        // Skips items without points. If no cell had any and scripts changed nothing, the change
        // stays empty and nothing is stored.
        if (cell.Item.MergeTournamentReward() < 1) continue;
        cell.Item.ResetMergeTournamentReward();
        change.Add({What::Changed, cell.Index});
    }
    return change.Store(*this);
}

}  // namespace Game::MergeGames
