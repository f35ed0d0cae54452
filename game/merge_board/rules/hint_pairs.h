// The pairs that the board shows to a player who rests.
#pragma once
#include "game/merge_board/rules/board.h"

namespace Game::MergeGames {

struct HintPair {
    int Priority = 0;  // 0: frees a webbed item, 1: two free ones
    int Cell1 = 0;     // the webbed one
    int Cell2 = 0;
    int Order = 0;  // by chance, among equal ones

    // Whether the two can still be merged: neither has changed since.
    bool IsValid(const Board& board) const { return board[Cell1].Item.Key == key_ && board[Cell2].Item.Key == key_; }
    bool Contains(int cell) const { return cell == Cell1 || cell == Cell2; }

  private:
    friend std::vector<HintPair> FindPairsForHint(const Board& board);
    std::string key_;
};

// Each item is in one pair at most; the first pair is the one to show.
std::vector<HintPair> FindPairsForHint(const Board& board);

}  // namespace Game::MergeGames
