// The pairs that the mine shows to a player who rests.
#pragma once
#include "game/mining/rules/board.h"

namespace Game::MergeGames::MergeMiner {

struct HintPair {
    int Priority = 0;  // 0: opens a door, 1: a find that isn't free with its twin, 2: two free ones
    int Cell1 = 0;
    int Cell2 = 0;  // the door
    int Order = 0;  // by chance, among equal ones

    bool IsValid(const Board& board) const { return board[Cell1].Item.Key == key1_ && board[Cell2].Item.Key == key2_; }
    bool Contains(int cell) const { return cell == Cell1 || cell == Cell2; }

  private:
    friend std::vector<HintPair> FindPairsForHint(const Board& board);
    std::string key1_, key2_;
};

// Each item is in one pair at most; the first pair is the one to show.
std::vector<HintPair> FindPairsForHint(const Board& board);

}  // namespace Game::MergeGames::MergeMiner
