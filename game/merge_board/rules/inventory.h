// The slots beside the board in which the player keeps items, with their state. Filled slots come first. Every change
// is stored immediately, as part of the caller's unit of work if one is open. Only what a script changes is stored when
// it returns: it may be moving items between inventory and board, in any order.
#pragma once
#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/merge_board/items/db_access.h"
#include "game/merge_board/rules/board_item.h"
#include "platform/base/event.h"

namespace Game::MergeGames {

class InventoryRepository {
  public:
    // Loads the slots, or creates the initial ones for a new player. Throws std::runtime_error if they can't be read.
    InventoryRepository(std::shared_ptr<const MergeGameSettings> settings, std::shared_ptr<IDbAccess> dbAccess);
    void ReadInventory();

    // Scripts hold on to single slots. One that is emptied moves to the end.
    const std::vector<std::shared_ptr<MergeGameItem>>& Items() const { return slots_; }
    bool TryPutItemToInventory(const BoardItemState& item);  // false if the inventory is full
    void RemoveItem(const MergeGameItem& slot);              // one of Items()
    void RemoveItemByIndex(int index);
    // Isn't stored: scripts also call IDbAccess::AddSlotToInventory().
    void AddSlot() { slots_.push_back(std::make_shared<MergeGameItem>()); }
    void Serialize();
    void SerializeAfterScripts();
    void StoreChanges();  // those that wait for the end of a script
    Event<> OnStore;      // raised while the slots are being stored; what listeners store is part of the transaction

    bool HasTaskItems(const std::set<std::string>& taskKeys) const;
    // The unlock time of the first box whose timer still runs, else of the first finished box; 0 if no timer was
    // started.
    int64_t GetBoxUnlockTime(int64_t now) const;

  private:
    void CheckSlots();

    std::shared_ptr<const MergeGameSettings> settings_;
    std::shared_ptr<IDbAccess> dbAccess_;
    std::vector<std::shared_ptr<MergeGameItem>> slots_;
    bool isChanged_ = false;  // and not stored yet
    Owner life_;
};

}  // namespace Game::MergeGames
