// The player's knowledge of each item: whether it has been on the board, whether its collection was rewarded. Bits are
// only ever added, and stored at once.
#pragma once
#include "game/merge_board/items/db_access.h"

namespace Game::MergeGames {

enum class ItemProperties {
    VisibleOnBoard = 1,
    VisibleInTasks = 2,
    CanShowInCollections = 4,
    ReceiveCollectionReward = 8,
    Found = VisibleOnBoard | CanShowInCollections,  // came to the board by the player's own doing
};

class ItemsPropertiesStorage {
  public:
    // Reads them; throws when that fails.
    explicit ItemsPropertiesStorage(std::shared_ptr<IDbAccess> dbAccess);
    void Deserialize();

    bool HasItem(const std::string& itemKey) const { return properties_.contains(itemKey); }
    bool CheckItemProperties(const std::string& itemKey, ItemProperties flags) const;  // all of them
    void SetItemProperties(const std::string& itemKey, ItemProperties properties);

    // After the whole action was stored: the item, its flags before, and those that were given.
    Event<std::string, ItemProperties, ItemProperties> OnPropsChanged;

    static void Describe();

  private:
    std::shared_ptr<IDbAccess> dbAccess_;
    std::map<std::string, int> properties_;
};

}  // namespace Game::MergeGames
