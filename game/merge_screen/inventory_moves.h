// Moves items between the board and the inventory. Each move is stored as a whole before it returns.
#pragma once
#include <memory>
#include <vector>

#include "game/merge_board/rules/inventory.h"
#include "game/merge_board/rules/moves.h"

namespace Game::MergeGames {

class InventoryMoves {
  public:
    // All arguments must outlive this object.
    InventoryMoves(Board& board, IBoardStorage& storage, BoardMoves& moves, InventoryRepository& inventory)
        : board_(board), storage_(storage), moves_(moves), inventory_(inventory) {}

    // Filled slots come first.
    const std::vector<std::shared_ptr<MergeGameItem>>& Slots() const { return inventory_.Items(); }
    // Returns false if the inventory is full, or the item is in a web or bubble.
    bool Put(int cell);
    // Returns the cell in which the item is now, or -1 if the board is full or the slot is empty.
    int Take(int slot);
    // Adds a slot for `price` diamonds. Returns false if it wasn't bought.
    bool BuySlot(int price);

  private:
    Board& board_;
    IBoardStorage& storage_;
    BoardMoves& moves_;  // raises the events of these moves, too
    InventoryRepository& inventory_;
};

}  // namespace Game::MergeGames
