// The pairs of items that the mine highlights as a hint while the player is idle.
#pragma once
#include <string>
#include <vector>

#include "game/mining/rules/board.h"

namespace Game::MergeMiner {

struct HintPair {
    int Priority = 0;  // 0: opens a barrier; 1: two items that merge
    int Cell1 = 0;
    int Cell2 = 0;  // the barrier, if the pair opens one
    int Order = 0;  // random, to shuffle pairs of the same priority
    std::string Key1, Key2;

    // Returns whether the move is still possible: neither cell has changed since.
    bool IsValid(const Board& board) const { return board[Cell1].Item.Key == Key1 && board[Cell2].Item.Key == Key2; }
    bool Contains(int cell) const { return cell == Cell1 || cell == Cell2; }
};

// Returns the pairs in the order in which to show them. Each item is in one pair at most.
std::vector<HintPair> FindPairsForHint(const Board& board);

}  // namespace Game::MergeMiner
