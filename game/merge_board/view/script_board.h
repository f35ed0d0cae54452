// The board as scripts see it: its searches return cells of the screen, and nil if there are none.
#pragma once
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "game/merge_board/view/cell.h"

namespace Game::MergeGames {

class ScriptBoard {
  public:
    using Cells = std::vector<Ref<Cell>>;

    // `cells` are those of the screen, by index.
    ScriptBoard(std::shared_ptr<Board> board, const std::vector<Ref<Cell>>& cells)
        : board_(std::move(board)), cells_(cells.begin(), cells.end()) {}
    Board& GetBoard() const { return *board_; }
    // Return the cells of the screen with these indexes.
    Ref<Cell> At(int index) const { return index < 0 ? nullptr : cells_.at(index); }  // null for -1
    Cells At(const std::vector<int>& indexes) const;
    std::optional<Cells> AnyAt(const std::vector<int>& indexes) const;  // nothing if there are none

    // Passes the pairs that the board would suggest, the best one first. Returns false if there are none.
    bool TryFindPairForHint(Value& pairs) const;
    // Passes the pair of these two cells. Returns false if the board wouldn't suggest it now.
    bool TryGetHintPair(int cell1, int cell2, Value& pair) const;
    bool IsItemAt(int cell, const BoardItemState* item) const { return item == &(*board_)[cell].Item; }
    static void Describe();

  private:
    std::shared_ptr<Board> board_;
    Cells cells_;
};

}  // namespace Game::MergeGames
