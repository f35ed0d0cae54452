// The merge screen without its pictures: the board and its moves, the inventory, and the
// stack of items that wait for a place.
#pragma once
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/board_storage.h"
#include "game/merge_screen/inventory_moves.h"
#include "game/orders/story_boxes.h"
#include "game/orders/tasks.h"

namespace Game::MergeGames {

class BoardSession {
  public:
    // Opens the board as it is stored, or a new one. Throws std::runtime_error when it can't be read or stored.
    explicit BoardSession(IMovesCompanion& companion);
    ~BoardSession();

    IMergeGameResourceManager& Resources() const { return *resources_; }
    const std::shared_ptr<Board>& GetBoard() const { return board_; }  // shared with scripts
    BoardMoves& Moves() const { return *moves_; }
    InventoryMoves& Inventory() const { return *inventory_; }

    // Only one box at a time is unlocked, on the board or in the inventory.
    BoardEvents UnlockBox(int cell, int64_t now);
    // The top item comes to the board. No events when there is none.
    BoardEvents TakeFromStack();

    // The first that can be given, one for each wish; fewer when something is missing.
    std::vector<int> FindItems(const BaseTask& order) const;
    // The guest gets the items and pays, the order leaves its source, and others may come: all of it is stored, or
    // nothing. No events when something is missing.
    BoardEvents FillOrder(const std::shared_ptr<BaseTask>& order);
    // An order gets these items. What listeners store belongs to the same action.
    Event<const BaseTask&, const BoardEvents&> OnFillOrder;
    // Marks what can be given to the orders that ask for these items, and tells how many there are of each.
    std::map<std::string, int> MarkTaskItems(const std::set<std::string>& keys);

    // Cells whose row doesn't hold what lies in them: there should never be one.
    std::vector<int> FindDifferences() const { return storage_->FindDifferences(*board_); }

  private:
    void TellOfOrder(const BaseTask& order, const BoardEvents& taken) const;

    std::shared_ptr<IMergeGameResourceManager> resources_;
    std::shared_ptr<IDbAccess> rows_;
    std::shared_ptr<Board> board_;
    std::unique_ptr<BoardStorage> storage_;
    StoryBoxes boxes_;
    std::unique_ptr<BoardMoves> moves_;
    std::unique_ptr<InventoryMoves> inventory_;
};

}  // namespace Game::MergeGames
