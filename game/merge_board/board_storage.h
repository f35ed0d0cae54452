// The board in the player's database: a row for each cell in "merge_game_items", made when the board is first that
// large and kept for ever.
#pragma once
#include "game/merge_board/moves.h"

namespace Game::MergeGames {

class BoardStorage final : public IBoardStorage {
  public:
    // What is stored, or else a new board as the content describes it, which is stored then, as a whole. False when the
    // database can't be read or written, with an error line; the board isn't to be used then.
    bool Fill(Board& board);
    void Store(const Board& board, std::span<const int> cells) override;

  private:
    bool FindRows(Board& board, int existing);
    bool FillFromRows(Board& board);
};

}  // namespace Game::MergeGames
