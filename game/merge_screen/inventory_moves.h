// Items on their way between the board and the inventory. Each way is stored as a whole before it returns.
#pragma once
#include "game/merge_board/rules/inventory.h"
#include "game/merge_board/rules/moves.h"

namespace Game::MergeGames {

class InventoryMoves {
  public:
    // All outlive it.
    InventoryMoves(Board& board, IBoardStorage& storage, BoardMoves& moves, InventoryRepository& inventory)
        : board_(board), storage_(storage), moves_(moves), inventory_(inventory) {}

    const std::vector<MergeGameItem>& Slots() const { return inventory_.Items(); }  // filled ones first
    // False when the inventory is full, and for what can't be taken away: items in webs and bubbles.
    bool Put(int cell);
    // Gives the cell in which the item lies now; -1 when the board is full or the slot empty.
    int Take(int slot);
    // One more slot for so many diamonds. False when it isn't bought.
    bool BuySlot(int price);

  private:
    Board& board_;
    IBoardStorage& storage_;
    BoardMoves& moves_;  // tells others of these too
    InventoryRepository& inventory_;
};

}  // namespace Game::MergeGames
