// The player's history with each item, as flags: whether it has been on the board, whether its collection reward was
// claimed. Flags are never removed, and each change is stored immediately.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "game/merge_board/items/db_access.h"

namespace Game::MergeGames {

enum class ItemProperties {
    VisibleOnBoard = 1,
    VisibleInTasks = 2,
    CanShowInCollections = 4,
    ReceiveCollectionReward = 8,
    Found = VisibleOnBoard | CanShowInCollections,  // made by the player, not just bought or seen in a web
};

class ItemsPropertiesStorage {
  public:
    // Loads the flags; throws std::runtime_error on failure.
    explicit ItemsPropertiesStorage(std::shared_ptr<IDbAccess> dbAccess);
    void Deserialize();

    bool HasItem(const std::string& itemKey) const { return properties_.contains(itemKey); }
    bool CheckItemProperties(const std::string& itemKey, ItemProperties flags) const;  // whether all `flags` are set
    void SetItemProperties(const std::string& itemKey, ItemProperties properties);

    // Raised once the whole action is stored, with the item's key, its flags before, and the flags that were set.
    Event<std::string, ItemProperties, ItemProperties> OnPropsChanged;

    static void Describe();

  private:
    std::shared_ptr<IDbAccess> dbAccess_;
    std::map<std::string, int> properties_;
};

}  // namespace Game::MergeGames
