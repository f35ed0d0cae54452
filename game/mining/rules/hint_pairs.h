// The pairs that the mine shows to a player who rests.
#pragma once
#include "game/mining/rules/board.h"

namespace Game::MergeGames::MergeMiner {

struct HintPair {
    int Priority = 0;  // 0: opens a door, 1: two that merge
    int Cell1 = 0;
    int Cell2 = 0;  // the door
    int Order = 0;  // by chance, among equal ones
    std::string Key1, Key2;

    // Whether it can still be done: neither has changed since.
    bool IsValid(const Board& board) const { return board[Cell1].Item.Key == Key1 && board[Cell2].Item.Key == Key2; }
    bool Contains(int cell) const { return cell == Cell1 || cell == Cell2; }
};

// Each item is in one pair at most; the first pair is the one to show.
std::vector<HintPair> FindPairsForHint(const Board& board);

}  // namespace Game::MergeGames::MergeMiner
