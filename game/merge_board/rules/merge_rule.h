// Decides what happens when an item is dropped onto a cell, without changing the board.
#pragma once
#include "game/merge_board/rules/board.h"

namespace Game::MergeGames {

enum class UseItemsResult {
    CanNotApply = 0,
    EmptyCell = 1,
    ExchangeItems = 2,  // the cell's item makes room by moving to a free cell
    MergeSameItems = 3,
    MergeWithJoker = 4,     // the cell's item rises one level
    MergeWithScissors = 5,  // the cell's item is cut
    ErrorItemsHasMaxLevels = 6,
    ErrorScissorsMinLevel = 7,
};

class ItemsUseValidator {
  public:
    // `settings` must outlive this object.
    explicit ItemsUseValidator(const MergeGameSettings& settings) : settings_(settings) {}
    UseItemsResult Validate(const BoardItemState& itemOnCursor, const BoardCell& dragOnCell) const;
    static bool MapToBool(UseItemsResult result);  // true for the three kinds of merge

  private:
    const MergeGameSettings& settings_;
};

}  // namespace Game::MergeGames
