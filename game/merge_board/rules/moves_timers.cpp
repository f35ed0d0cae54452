#include "game/merge_board/rules/moves_change.h"

// Timers: bubbles that burst, emitters that recharge, boxes that unlock.
namespace Game::MergeGames {

using What = BoardEvent::What;

BoardEvents BoardMoves::AdvanceTimers(int64_t now, bool isSeen) {
    Change change;
    for (BoardCell& cell : board_) {
        BoardItemState& item = cell.Item;
        if (!item.IsActive() || item.IsLocked() || cell.IsCovered || cell.Index == paused_) continue;
        if (item.CorrectTimes(now)) change.cells.push_back(cell.Index);
        if (item.InBubble()) AdvanceBubble(cell.Index, now, change);
        if (item.Emitter) AdvanceEmitter(cell.Index, now, change);
        if (!isSeen) continue;
        if (item.Emitter.Type() == EmitterType::ConstAllAtOnce) SpillAround(cell.Index, now, change);
        if (item.Box.IsBeingUnlocked() && item.Box.GetRemainingTime(now)->Seconds < 1) {
            item.Box.FinishUnlocking();
            change.Add({What::ChestOpened, cell.Index});
        }
    }
    return change.Store(*this);
}

// When its time is over, a bubble that opens for diamonds leaves another item behind. Any other bubble disappears with
// its item.
void BoardMoves::AdvanceBubble(int cell, int64_t now, Change& change) {
    BoardItemState& item = board_[cell].Item;
    if (item.Bubble.GetRemainingTime(now)->Seconds >= 1) return;
    const auto& settings = item.Settings;
    const bool leavesSomething = item.Bubble.Type == BubbleType::UnlockByDiamonds && settings && settings->Bubble;
    auto burst =
        leavesSomething ? BoardItemState::Load(board_.Settings(), settings->Bubble->BurstItemKey) : std::nullopt;
    if (!burst) return Remove(cell, change);
    item = std::move(*burst);
    change.found.push_back(cell);
    change.Add({What::BubbleBurst, cell});
}

void BoardMoves::AdvanceEmitter(int cell, int64_t now, Change& change) {
    EmitterState& emitter = board_[cell].Item.Emitter;
    const bool isReset = emitter.ResetCycle(now);
    const auto remaining = emitter.GetRemainingTime(now);
    const bool isNext = remaining && remaining->Seconds < 1 && emitter.StartNextCycle();
    if (isReset || isNext) AddChanged(cell, change);
}

// Replaces a used-up temporary emitter by one of a lower level, or removes it.
void BoardMoves::AddChanged(int cell, Change& change) {
    BoardItemState& item = board_[cell].Item;
    if (item.Emitter.Type() == EmitterType::Temporary && !item.Emitter.GetCycle()) {
        const int level = item.Settings->Emitter->ReducedLevel;
        if (level < 1) return Remove(cell, change);
        item = BoardItemState(board_.Settings(), {.Type = item.Type, .Level = level});
    }
    change.Add({What::Changed, cell});
}

// Emitters of type ConstAllAtOnce put their items on the free cells around them, without a tap.
void BoardMoves::SpillAround(int cell, int64_t now, Change& change) {
    const BoardItemState& item = board_[cell].Item;
    const EmitterState& emitter = item.Emitter;
    if (emitter.IsRecharging() || item.InBubble() || board_[cell].HasAnimation || now <= emitter.CycleStart()) return;
    bool hasGiven = false;
    for (const int freeCell : board_.GetFreeCellsAround(cell, 1)) {
        if (emitter.ItemsLeft() < 1 || !SpawnFromEmitter(cell, freeCell, now, change)) break;
        hasGiven = true;
    }
    if (hasGiven) change.Add({What::Changed, cell});
}

}  // namespace Game::MergeGames
