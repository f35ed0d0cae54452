// The merge board without any view: the board and its moves, the inventory, and the stack of items that wait for a free
// cell.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/board_storage.h"
#include "game/merge_screen/inventory_moves.h"
#include "game/orders/story_boxes.h"
#include "game/orders/tasks.h"

namespace Game::MergeGames {

class BoardSession {
  public:
    // Loads the stored board or creates a new one. Throws std::runtime_error if it can't be read or stored.
    explicit BoardSession(IMovesCompanion& companion);
    ~BoardSession();

    IMergeGameResourceManager& Resources() const { return *resources_; }
    const std::shared_ptr<Board>& GetBoard() const { return board_; }  // shared with scripts
    BoardMoves& Moves() const { return *moves_; }
    InventoryMoves& Inventory() const { return *inventory_; }

    // Moves, merges or cuts items, and counts a merge for the player's daily tasks. A merge may leave a bubble, which is
    // stored separately: the script decides about it after it was notified of the merge.
    BoardEvents Drop(int from, int to);
    // Taps the item. The story's suitcase also advances the player's day, in the same transaction.
    BoardEvents Activate(int cell, int64_t now);
    // Raised while a drop or a tap is being stored. What listeners store is part of the transaction.
    Event<const BoardEvents&> OnMove;
    // Only one box can be unlocked at a time, on the board or in the inventory.
    BoardEvents UnlockBox(int cell, int64_t now);
    // Puts the stack's top item on the board. Returns no events if the stack is empty.
    BoardEvents TakeFromStack();

    // Returns the first suitable cell for each item of the order; fewer cells if items are missing.
    std::vector<int> FindItems(const BaseTask& order) const;
    // Takes the items, pays the reward, counts the order for the player's daily tasks, and removes it from its source,
    // which may add new ones: all in one transaction. Returns no events if items are missing.
    BoardEvents FillOrder(const std::shared_ptr<BaseTask>& order);
    // Raised while an order is being filled, with the items that it takes. What listeners store is part of the
    // transaction.
    Event<const BaseTask&, const BoardEvents&> OnFillOrder;
    // Marks the items that can be given to orders for these keys, and returns the number of items for each key.
    std::map<std::string, int> MarkTaskItems(const std::set<std::string>& keys);

    // Returns the cells whose stored row differs from the board. There should never be any.
    std::vector<int> FindDifferences() const { return storage_->FindDifferences(*board_); }

  private:
    std::shared_ptr<IMergeGameResourceManager> resources_;
    std::shared_ptr<IDbAccess> rows_;
    std::shared_ptr<Board> board_;
    std::unique_ptr<BoardStorage> storage_;
    StoryBoxes boxes_;
    std::unique_ptr<BoardMoves> moves_;
    std::unique_ptr<InventoryMoves> inventory_;
};

}  // namespace Game::MergeGames
