// Items on their way between the board and the bag. Each way is stored as a whole before it returns.
#pragma once
#include "game/merge_board/rules/inventory.h"
#include "game/merge_board/rules/moves.h"

namespace Game::MergeGames {

class BagMoves {
  public:
    // All outlive it.
    BagMoves(Board& board, IBoardStorage& storage, BoardMoves& moves, InventoryRepository& bag)
        : board_(board), storage_(storage), moves_(moves), bag_(bag) {}

    const std::vector<MergeGameItem>& Slots() const { return bag_.Items(); }  // filled ones first
    // False when the bag is full, and for what can't be taken away: items in webs and bubbles.
    bool Put(int cell);
    // Gives the cell in which the item lies now; -1 when the board is full or the slot empty.
    int Take(int slot);
    // One more slot for so many diamonds. False when it isn't bought.
    bool BuySlot(int price);

  private:
    Board& board_;
    IBoardStorage& storage_;
    BoardMoves& moves_;  // tells others of these too
    InventoryRepository& bag_;
};

}  // namespace Game::MergeGames
