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
        if (item.EmitterType() != EmitterType::None) AdvanceEmitter(cell.Index, now, change);
        if (!isSeen) continue;
        if (item.EmitterType() == EmitterType::ConstAllAtOnce) SpillAround(cell.Index, now, change);
        if (item.BoxTimerShown() && item.GetBoxLockRemainingTime(now)->Seconds < 1) {
            item.OnBoxTimeFinished();
            change.Add({What::ChestOpened, cell.Index});
        }
    }
    return change.Store(*this);
}

// When its time is over, a bubble that opens for diamonds leaves another item behind. Any other bubble disappears with
// its item.
void BoardMoves::AdvanceBubble(int cell, int64_t now, Change& change) {
    BoardItemState& item = board_[cell].Item;
    if (item.GetBubbleRemainingTime(now)->Seconds >= 1) return;
    const auto& settings = item.Settings;
    const bool leavesSomething = item.BubbleType() == BubbleType::UnlockByDiamonds && settings && settings->Bubble;
    auto burst =
        leavesSomething ? BoardItemState::Load(board_.Settings(), settings->Bubble->BurstItemKey) : std::nullopt;
    if (!burst) return Remove(cell, change);
    item = std::move(*burst);
    change.found.push_back(cell);
    change.Add({What::BubbleBurst, cell});
}

void BoardMoves::AdvanceEmitter(int cell, int64_t now, Change& change) {
    BoardItemState& emitter = board_[cell].Item;
    const bool isReset = emitter.ResetCycle(now);
    const auto remaining = emitter.GetCycleRemainingTime(now);
    const bool isNext = remaining && remaining->Seconds < 1 && emitter.OnCycleTimeFinished();
    if (isReset || isNext) BeginNextCycle(cell, change);
}

// Replaces a used-up temporary emitter by one of a lower level, or removes it.
void BoardMoves::BeginNextCycle(int cell, Change& change) {
    BoardItemState& emitter = board_[cell].Item;
    if (emitter.EmitterType() == EmitterType::Temporary && !emitter.GetEmitterCycle()) {
        const int level = emitter.Settings->Emitter->ReducedLevel;
        if (level < 1) return Remove(cell, change);
        emitter = BoardItemState(board_.Settings(), {.Type = emitter.Type, .Level = level});
    }
    change.Add({What::Changed, cell});
}

// Emitters of type ConstAllAtOnce put their items on the free cells around them, without a tap.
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
