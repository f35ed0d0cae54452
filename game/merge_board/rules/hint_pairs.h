// Finds the pairs that the board suggests to an idle player.
#pragma once
#include <string>
#include <vector>

#include "game/merge_board/rules/board.h"

namespace Game::MergeGames {

struct HintPair {
    int Priority = 0;  // 0: the merge frees a webbed item, 1: both items are free
    int Cell1 = 0;     // the webbed one, if any
    int Cell2 = 0;
    int Order = 0;  // random, among pairs of equal priority

    // Whether both cells still hold the same item as when the pair was found.
    bool IsValid(const Board& board) const { return board[Cell1].Item.Key == key_ && board[Cell2].Item.Key == key_; }
    bool Contains(int cell) const { return cell == Cell1 || cell == Cell2; }

  private:
    friend std::vector<HintPair> FindPairsForHint(const Board& board);
    std::string key_;
};

// Returns the cells whose item could be merged at all: none in bubbles or under closed rectangles, and only locked boxes.
std::vector<int> GetCellsForHint(const Board& board);

// Leaves out items that an order needs. Each item is in one pair at most. The first pair is the one to show.
std::vector<HintPair> FindPairsForHint(const Board& board);

}  // namespace Game::MergeGames
