/*
 * Carries out the moves on the board: drops, taps on items that give something, and the passing of
 * time. A move first checks whether it is possible and otherwise returns events that only explain
 * the refusal, or none. It then changes the board in place, noting cells and events in a Change,
 * and Store() writes those cells together and hands the events to the caller. Code that alters a
 * cell without noting it there leaves the storage behind the board.
 */
#include "game/merge_board/moves.h"

namespace Game::MergeGames {

using What = BoardEvent::What;

// What one move changes: stored when it is complete.
struct BoardMoves::Change {
    BoardEvents events;
    std::vector<int> cells;  // changed

    void Add(BoardEvent event) {
        // Read before the event is moved away. A cell may be noted more than once, as when an
        // emitter gives several items in one pass.
        cells.push_back(event.cell);
        events.push_back(std::move(event));
    }
    BoardEvents Store(BoardMoves& moves) {
        // Moves the events out, so a Change can be stored only once.
        if (!cells.empty()) moves.storage_.Store(moves.board_, cells);
        return std::move(events);
    }
};

// --- Drops

bool BoardMoves::WouldMerge(int from, int to) const {
    return from != to && ItemsUseValidator::MapToBool(validator_.Validate(board_[from].Item, board_[to]));
}

BoardEvents BoardMoves::Drop(int from, int to) {
    using Result = UseItemsResult;
    // A move from a cell to itself tells the caller to put the item back.
    const BoardEvent back{What::Moved, from, from};
    if (from == to) return {back};
    const Result result = validator_.Validate(board_[from].Item, board_[to]);
    // Returns before the item is lifted, so there is nothing to restore.
    if (result == Result::ErrorItemsHasMaxLevels) return {{What::MaxLevel, to}, back};

    // From here on the item is in the player's hand, and its cell is free for the one that makes room.
    const BoardItemState item = std::exchange(board_[from].Item, {});
    Change change;
    // The emptied cell gets no event of its own, but has to be stored like the target.
    change.cells.push_back(from);
    switch (result) {
        case Result::ExchangeItems:
            // The cell that the item came from is already empty and can be chosen here. The other
            // item has to leave before the dropped one overwrites it below, and its event comes
            // first.
            if (const int free = board_.GetFreeCellAround(to); free >= 0) {
                board_[free].Item = std::move(board_[to].Item);
                change.Add({What::Moved, free, to});
            }
            [[fallthrough]];
        case Result::EmptyCell:
            board_[to].Item = item;
            change.Add({What::Moved, to, from});
            break;
        case Result::MergeSameItems:
        case Result::MergeWithJoker: Merge(to, item, change); break;
        default:
            // Scissors too, until there is a stack for the pieces that find no place.
            board_[from].Item = item;
            // The board is as before, so the Change is dropped without being stored.
            return {back};
    }
    return change.Store(*this);
}

void BoardMoves::Merge(int cell, const BoardItemState& item, Change& change) {
    BoardItemState& target = board_[cell].Item;
    // Noted before the web is removed, since the event reports it.
    const bool wasWebbed = target.IsLocked();
    target.IncLevel(board_.Settings());
    target.SetLocked(false);
    change.Add({.what = What::Merged, .cell = cell, .item = item, .webTorn = wasWebbed});
    for (const int beside : board_.GetCellsInCross(cell)) {
        BoardItemState& neighbour = board_[beside].Item;
        // Only level 1 opens by a merge next to it; higher ones wait for the player's level.
        if (neighbour.BlockLevel() != 1) continue;
        // Copied first, because the event shows the cell as it was when still closed.
        BoardItemState before = neighbour;
        neighbour.OpenBlocker(board_.Settings());
        change.Add({.what = What::BlockerOpened, .cell = beside, .item = std::move(before)});
    }
}

// --- What gives

BoardEvents BoardMoves::Activate(int cell, int64_t now) {
    const BoardItemState& item = board_[cell].Item;
    if (!item.IsActive() || item.InBubble() || item.IsLocked()) return {};
    // An item in a bubble or web gives nothing, and one with an emitter is not looked at as a box.
    if (item.EmitterType() != EmitterType::None) return GiveFromEmitter(cell, now);
    if (item.BoxIsOpen()) return GiveFromBox(cell);
    return {};
}

BoardEvents BoardMoves::GiveFromEmitter(int cell, int64_t now) {
    BoardItemState& emitter = board_[cell].Item;
    if (emitter.EmitterLocked()) return {{What::Recharging, cell}};
    // The place is found before anything is taken, so a full board doesn't cost the emitter an
    // item. A recharging emitter says so even if there is no place.
    const int free = board_.GetFreeCellAround(cell);
    if (free < 0) return {{What::NoPlace, cell}};
    Change change;
    if (!SpawnFromEmitter(cell, free, now, change)) return {};
    return change.Store(*this);
}

bool BoardMoves::SpawnFromEmitter(int cell, int to, int64_t now, Change& change) {
    BoardItemState& emitter = board_[cell].Item;
    const auto given = emitter.TryEmitterDropItem(board_.Settings(), now, false);
    if (!given) return false;
    // Overwrites the cell, so `to` must be free.
    board_[to].Item = BoardItemState(board_.Settings(), *given);
    change.Add({What::Spawned, to, cell});
    change.Add({What::Changed, cell});
    return true;
}

// A box that is empty, or from which nothing more can come, is gone.
BoardEvents BoardMoves::GiveFromBox(int cell) {
    const int free = board_.GetFreeCellAround(cell);
    if (free < 0) return {{What::NoPlace, cell}};
    Change change;
    int left = 0;
    if (const auto given = board_[cell].Item.TryDropItemFromBox(boxes_, left)) {
        board_[free].Item = BoardItemState(board_.Settings(), *given);
        change.Add({What::Spawned, free, cell});
    }
    // When the last item is taken, the events are Spawned for the new item and then Removed for
    // the box.
    if (left == 0)
        Remove(cell, change);
    else
        change.Add({What::Changed, cell});
    return change.Store(*this);
}

void BoardMoves::Remove(int cell, Change& change) {
    // Empties the cell and passes the old item on in the event, as the board no longer has it.
    change.Add({.what = What::Removed, .cell = cell, .item = std::exchange(board_[cell].Item, {})});
}

BoardEvents BoardMoves::OpenChest(int cell) {
    if (!board_[cell].Item.BoxClosed()) return {};
    board_[cell].Item.OpenChest();
    Change change;
    change.Add({What::ChestOpened, cell});
    return change.Store(*this);
}

// One at a time.
BoardEvents BoardMoves::UnlockBox(int cell, int64_t now) {
    if (!board_[cell].Item.BoxLocked()) return {};
    // A timer counts as running while its end is after `now`: at 100, an end of 101 blocks the
    // box, an end of 100 doesn't.
    const auto isBeingUnlocked = [&](const BoardCell& other) { return other.Item.GetBoxUnlockTime() > now; };
    if (std::ranges::any_of(board_, isBeingUnlocked)) return {{What::BoxLimit, cell}};
    board_[cell].Item.UnlockBox(now);
    Change change;
    change.Add({What::Changed, cell});
    return change.Store(*this);
}

// --- Time

BoardEvents BoardMoves::PassTime(int64_t now) {
    Change change;
    for (BoardCell& cell : board_) {
        // A reference to the cell, so the later checks see what the earlier ones left there. Cells
        // not yet reached may also hold items that were spawned in this pass.
        BoardItemState& item = cell.Item;
        if (!item.IsActive()) continue;
        if (item.InBubble()) PassBubble(cell.Index, now, change);
        if (item.EmitterType() != EmitterType::None) PassEmitter(cell.Index, now, change);
        if (item.BoxTimerShown() && item.GetBoxLockRemainingTime(now)->Seconds < 1) {
            item.OnBoxTimeFinished();
            change.Add({What::ChestOpened, cell.Index});
        }
    }
    return change.Store(*this);
}

// Those for diamonds leave something behind.
void BoardMoves::PassBubble(int cell, int64_t now, Change& change) {
    BoardItemState& item = board_[cell].Item;
    // Needs an item in a bubble, as the remaining time is used unchecked. Less than one second
    // counts as over.
    if (item.GetBubbleRemainingTime(now)->Seconds >= 1) return;
    const auto& settings = item.Settings;
    const bool leavesSomething = item.BubbleType() == BubbleType::UnlockByDiamonds && settings && settings->Bubble;
    auto burst =
        leavesSomething ? BoardItemState::Load(board_.Settings(), settings->Bubble->BurstItemKey) : std::nullopt;
    if (!burst) return Remove(cell, change);
    // Only now, since `settings` refers to the old item and was needed to load the new one.
    item = std::move(*burst);
    change.Add({What::BubbleBurst, cell});
}

void BoardMoves::PassEmitter(int cell, int64_t now, Change& change) {
    BoardItemState& emitter = board_[cell].Item;
    // Comes first, so that the remaining time below is that of the cycle after the reset.
    bool changed = emitter.ResetCycle(now);
    const auto remaining = emitter.GetCycleRemainingTime(now);
    if (remaining && remaining->Seconds < 1 && emitter.OnCycleTimeFinished()) {
        changed = true;
        if (emitter.EmitterType() == EmitterType::Temporary && !emitter.GetEmitterCycle()) {
            // With a reduced level of 2, a used-up "ab5" becomes "ab2"; with 0 it is removed, and
            // its event replaces Changed.
            const int level = emitter.Settings->Emitter->ReducedLevel;
            if (level < 1) return Remove(cell, change);
            emitter = BoardItemState(board_.Settings(), {.Type = emitter.Type, .Level = level});
        }
    }
    if (changed) change.Add({What::Changed, cell});
    // Asks for the type again, because the emitter may have been replaced above.
    if (emitter.EmitterType() == EmitterType::ConstAllAtOnce) SpillAround(cell, now, change);
}

// Some emitters give all they have to the cells around them, without being asked.
void BoardMoves::SpillAround(int cell, int64_t now, Change& change) {
    const BoardItemState& emitter = board_[cell].Item;
    if (emitter.EmitterLocked() || emitter.IsLocked() || emitter.InBubble() || now <= emitter.EmitterTimestamp())
        return;
    // The free cells are listed once and take one item each. With three cells and two items the
    // loop stops at the third cell; with five items, two stay in the emitter.
    for (const int free : board_.GetFreeCellsAround(cell, 1)) {
        if (emitter.EmitterItemsCount() < 1 || !SpawnFromEmitter(cell, free, now, change)) return;
    }
}

}  // namespace Game::MergeGames
