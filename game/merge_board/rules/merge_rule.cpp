/*
 * Compares a dragged item with the cell under it and names the outcome; the board stays as it is.
 * Checks run from the general to the specific: blocked cells, empty cells, bubbles, boosters, then
 * equal items. BoardMoves::Drop acts on the result, and WouldMerge reduces it to yes or no through
 * MapToBool.
 */
#include "game/merge_board/rules/merge_rule.h"

namespace Game::MergeGames {
namespace {

using Result = UseItemsResult;

// Boxes only merge in their initial state: both locked or, for boxes without a timer, both closed.
bool AreBoxesUntouched(const BoxState& a, const BoxState& b) {
    return a.HasTimer() ? a.IsLocked() && b.IsLocked() : a.IsClosed() && b.IsClosed();
}

}  // namespace

Result ItemsUseValidator::Validate(const BoardItemState& cursor, const BoardCell& cell) const {
    const BoardItemState& target = cell.Item;
    // Comes before the test for an empty cell, so that a covered or blocked cell refuses the item
    // even if there is nothing in it.
    if (cell.HasAnimation || cell.IsCovered || target.BlockLevel() > 0) return Result::CanNotApply;
    if (!cell.HasItem()) return Result::EmptyCell;
    const ChainInfo* cursorChain = settings_.ChainsInfo.Find(cursor.Type).get();
    const ChainInfo* chain = settings_.ChainsInfo.Find(target.Type).get();
    if (!cursorChain || !chain) return Result::CanNotApply;

    // An item in a web can't make room, so a failed match is refused there instead of leading to
    // an exchange.
    const Result noMerge = target.IsLocked() ? Result::CanNotApply : Result::ExchangeItems;
    if (cursor.InBubble() || target.InBubble()) return noMerge;

    const bool takesBooster = chain->CanUseBooster && !target.IsLocked();
    const bool hasMaxLevel = target.Level >= chain->Count;
    // Boosters are tested before the keys are compared, because a booster's key normally differs
    // from the target's and the drop would end as noMerge.
    if (takesBooster && cursorChain->Type == ChainType::Scissors) {
        return target.Level == 1 ? Result::ErrorScissorsMinLevel : Result::MergeWithScissors;
    }
    if (takesBooster && cursorChain->Type == ChainType::Joker) {
        return hasMaxLevel ? Result::ErrorItemsHasMaxLevels : Result::MergeWithJoker;
    }
    if (cursor.Key != target.Key) return noMerge;
    if (chain->Type == ChainType::Box && !AreBoxesUntouched(cursor.Box, target.Box)) return Result::ExchangeItems;
    return hasMaxLevel ? Result::ErrorItemsHasMaxLevels : Result::MergeSameItems;
}

bool ItemsUseValidator::MapToBool(Result result) {
    return result == Result::MergeSameItems || result == Result::MergeWithJoker || result == Result::MergeWithScissors;
}

}  // namespace Game::MergeGames
