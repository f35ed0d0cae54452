// Slots beside the board where the player parks items, with their state. Filled ones come first. Every change is stored
// at once, as part of the caller's unit of work where there is one.
#pragma once
#include "game/merge_board/items/db_access.h"
#include "game/merge_board/rules/board_item.h"

namespace Game::MergeGames {

class InventoryRepository {
  public:
    // Reads the slots, or makes the first ones for a new player. Throws when they can't be read.
    InventoryRepository(std::shared_ptr<const MergeGameSettings> settings, std::shared_ptr<IDbAccess> dbAccess);
    void ReadInventory();

    const std::vector<MergeGameItem>& Items() const { return slots_; }
    bool TryPutItemToInventory(const BoardItemState& item);  // false when it is full
    void RemoveItemByIndex(int index);
    bool AddSlot();
    void Serialize() { dbAccess_->WriteInventory(slots_); }

    bool HasTaskItems(const std::set<std::string>& taskKeys) const;
    // When the first box whose timer runs is done, or else when the first one was; 0 when none was begun.
    int64_t GetBoxUnlockTime() const;

  private:
    void CheckSlots();

    std::shared_ptr<const MergeGameSettings> settings_;
    std::shared_ptr<IDbAccess> dbAccess_;
    std::vector<MergeGameItem> slots_;
};

}  // namespace Game::MergeGames
