#include "game/merge_board/rules/moves.h"

namespace Game::MergeGames {

using What = BoardEvent::What;

// What one move does: stored when it is complete.
struct BoardMoves::Change : BoardChange {
    BoardEvents events;

    void Add(BoardEvent event) {
        cells.push_back(event.cell);
        events.push_back(std::move(event));
    }
    BoardEvents Store(BoardMoves& moves) {
        if (!cells.empty()) moves.storage_.Store(moves.board_, *this);
        return std::move(events);
    }
};

// --- Drops

bool BoardMoves::WouldMerge(int from, int to) const {
    return from != to && ItemsUseValidator::MapToBool(validator_.Validate(board_[from].Item, board_[to]));
}

BoardEvents BoardMoves::Drop(int from, int to) {
    using Result = UseItemsResult;
    if (!board_[from].HasItem() || board_[from].Item.IsLocked()) return {};
    const BoardEvent back{What::Moved, from, from};
    if (from == to) return {back};
    const Result result = validator_.Validate(board_[from].Item, board_[to]);
    if (result == Result::ErrorItemsHasMaxLevels) return {{What::MaxLevel, to}, back};
    if (result == Result::CanNotApply || result == Result::ErrorScissorsMinLevel) return {back};

    // From here on the item is in the player's hand, and its cell is free for the one that makes room.
    const BoardItemState item = std::exchange(board_[from].Item, {});
    Change change;
    change.cells.push_back(from);
    if (result == Result::MergeSameItems || result == Result::MergeWithJoker) {
        Merge(to, item, change);
    } else if (result == Result::MergeWithScissors) {
        Cut(to, item, change);
    } else {
        if (result == Result::ExchangeItems) {
            const int free = board_.GetFreeCellAround(to);
            board_[free].Item = std::move(board_[to].Item);
            change.Add({What::Moved, free, to});
        }
        board_[to].Item = item;
        change.Add({What::Moved, to, from});
    }
    return change.Store(*this);
}

void BoardMoves::Merge(int cell, const BoardItemState& item, Change& change) {
    BoardItemState& target = board_[cell].Item;
    const bool wasWebbed = target.IsLocked();
    target.IncLevel(board_.Settings());
    target.SetLocked(false);
    change.Add({.what = What::Merged, .cell = cell, .item = item, .webTorn = wasWebbed});
    for (const int beside : board_.GetCellsInCross(cell)) {
        BoardItemState& neighbour = board_[beside].Item;
        if (neighbour.BlockLevel() != 1) continue;
        BoardItemState before = neighbour;
        neighbour.OpenBlocker(board_.Settings());
        change.Add({.what = What::BlockerOpened, .cell = beside, .item = std::move(before)});
    }
}

// One item becomes three of the level below.
void BoardMoves::Cut(int cell, const BoardItemState& scissors, Change& change) {
    BoardItemState& target = board_[cell].Item;
    target.DecLevel(board_.Settings());
    target.ResetMergeTournamentReward();
    change.Add({.what = What::Merged, .cell = cell, .item = scissors});
    for (int piece = 0; piece < 2; piece++) {
        const int free = board_.GetFreeCellAround(cell);
        if (free >= 0)
            Spawn(free, cell, target, change);
        else
            change.toStack.push_back(target);
    }
}

// --- What gives

BoardEvents BoardMoves::Activate(int cell, int64_t now) {
    const BoardItemState& item = board_[cell].Item;
    if (!item.IsActive() || item.InBubble() || item.IsLocked()) return {};
    if (item.EmitterType() != EmitterType::None) return GiveFromEmitter(cell, now);
    if (item.BoxIsOpen()) return GiveFromBox(cell);
    if (item.Settings && item.Settings->Currency) return Cash(cell, *item.Settings->Currency);
    return {};
}

BoardEvents BoardMoves::GiveFromEmitter(int cell, int64_t now) {
    if (board_[cell].Item.EmitterLocked()) return {{What::Recharging, cell}};
    const int free = board_.GetFreeCellAround(cell);
    if (free < 0) return {{What::NoPlace, cell}};
    Change change;
    if (!SpawnFromEmitter(cell, free, now, change)) return {};
    // Where nothing recharges, what comes next is there at once.
    if (!PassEmitter(cell, now, change)) change.Add({What::Changed, cell});
    return change.Store(*this);
}

bool BoardMoves::SpawnFromEmitter(int cell, int to, int64_t now, Change& change) {
    const auto given = board_[cell].Item.TryEmitterDropItem(board_.Settings(), now, false);
    if (given) Spawn(to, cell, *given, change);
    return given.has_value();
}

void BoardMoves::Spawn(int cell, int from, const BoardItem& item, Change& change) {
    board_[cell].Item = BoardItemState(board_.Settings(), item);
    change.Add({What::Spawned, cell, from});
}

// A box that is empty, or from which nothing more can come, is gone.
BoardEvents BoardMoves::GiveFromBox(int cell) {
    const int free = board_.GetFreeCellAround(cell);
    if (free < 0) return {{What::NoPlace, cell}};
    Change change;
    int left = 0;
    if (const auto given = board_[cell].Item.TryDropItemFromBox(boxes_, left)) Spawn(free, cell, *given, change);
    if (left == 0)
        Remove(cell, change);
    else
        change.Add({What::Changed, cell});
    return change.Store(*this);
}

void BoardMoves::Remove(int cell, Change& change) {
    change.Add({.what = What::Removed, .cell = cell, .item = std::exchange(board_[cell].Item, {})});
}

BoardEvents BoardMoves::OpenChest(int cell) {
    if (!board_[cell].Item.BoxClosed()) return {};
    board_[cell].Item.OpenChest();
    Change change;
    change.Add({What::ChestOpened, cell});
    return change.Store(*this);
}

BoardEvents BoardMoves::UnlockBox(int cell, int64_t now, int64_t bagBusyUntil) {
    if (!board_[cell].Item.BoxLocked()) return {};
    const auto isBeingUnlocked = [&](const BoardCell& other) { return other.Item.GetBoxUnlockTime() > now; };
    if (bagBusyUntil > now || std::ranges::any_of(board_, isBeingUnlocked)) return {{What::BoxLimit, cell}};
    board_[cell].Item.UnlockBox(now);
    Change change;
    change.Add({What::Changed, cell});
    return change.Store(*this);
}

// --- Money

BoardEvents BoardMoves::Cash(int cell, CurrencyValue worth) {
    Change change;
    change.earned = worth;
    change.Add({.what = What::Cashed, .cell = cell, .item = std::exchange(board_[cell].Item, {})});
    return change.Store(*this);
}

BoardEvents BoardMoves::Sell(int cell) {
    const BoardItemState& item = board_[cell].Item;
    if (item.SellCost() <= 0) return {};
    sold_ = item, soldFrom_ = cell;
    return Cash(cell, {CurrencyType::Gold, item.SellCost()});
}

BoardEvents BoardMoves::UndoSale() {
    if (!sold_.IsActive() || !board_[soldFrom_].IsFree()) return {};
    Change change;
    change.earned = {CurrencyType::Gold, -sold_.SellCost()};
    board_[soldFrom_].Item = std::exchange(sold_, {});
    change.Add({What::Changed, soldFrom_});
    return change.Store(*this);
}

// --- Time

BoardEvents BoardMoves::PassTime(int64_t now) {
    Change change;
    for (BoardCell& cell : board_) {
        BoardItemState& item = cell.Item;
        if (!item.IsActive() || item.IsLocked() || cell.Index == paused_) continue;
        if (item.InBubble()) PassBubble(cell.Index, now, change);
        if (item.EmitterType() != EmitterType::None) PassEmitter(cell.Index, now, change);
        if (item.EmitterType() == EmitterType::ConstAllAtOnce) SpillAround(cell.Index, now, change);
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
    if (item.GetBubbleRemainingTime(now)->Seconds >= 1) return;
    const auto& settings = item.Settings;
    const bool leavesSomething = item.BubbleType() == BubbleType::UnlockByDiamonds && settings && settings->Bubble;
    auto burst =
        leavesSomething ? BoardItemState::Load(board_.Settings(), settings->Bubble->BurstItemKey) : std::nullopt;
    if (!burst) return Remove(cell, change);
    item = std::move(*burst);
    change.Add({What::BubbleBurst, cell});
}

// Whether anything changed. A temporary emitter that is used up becomes a lower one, or nothing.
bool BoardMoves::PassEmitter(int cell, int64_t now, Change& change) {
    BoardItemState& emitter = board_[cell].Item;
    const bool isReset = emitter.ResetCycle(now);
    const auto remaining = emitter.GetCycleRemainingTime(now);
    const bool isNext = remaining && remaining->Seconds < 1 && emitter.OnCycleTimeFinished();
    if (!isReset && !isNext) return false;
    if (emitter.EmitterType() == EmitterType::Temporary && !emitter.GetEmitterCycle()) {
        const int level = emitter.Settings->Emitter->ReducedLevel;
        if (level < 1) return Remove(cell, change), true;
        emitter = BoardItemState(board_.Settings(), {.Type = emitter.Type, .Level = level});
    }
    change.Add({What::Changed, cell});
    return true;
}

// Some emitters give all they have to the cells around them, without being asked.
void BoardMoves::SpillAround(int cell, int64_t now, Change& change) {
    const BoardItemState& emitter = board_[cell].Item;
    if (emitter.EmitterLocked() || emitter.InBubble() || board_[cell].HasAnimation || now <= emitter.EmitterTimestamp())
        return;
    bool hasGiven = false;
    for (const int free : board_.GetFreeCellsAround(cell, 1)) {
        if (emitter.EmitterItemsCount() < 1 || !SpawnFromEmitter(cell, free, now, change)) break;
        hasGiven = true;
    }
    if (hasGiven) change.Add({What::Changed, cell});
}

}  // namespace Game::MergeGames
