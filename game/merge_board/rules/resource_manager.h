// The merge board's content, as the script merge_game/merge_game_resources.lua tells it, and what belongs to it beside
// the board.
#pragma once
#include "game/merge_board/items/content.h"
#include "game/merge_board/items/item_properties.h"
#include "game/merge_board/rules/inventory.h"

namespace Game::MergeGames {

class MergeGameResourceManager final : public IMergeGameBaseResourceManager {
  public:
    // Throws std::runtime_error when the script doesn't tell what there is, or the database can't be read.
    explicit MergeGameResourceManager(std::shared_ptr<IDbAccess> dbAccess);

    // Reads the script again, when the balance has changed. What can't be read is an error line, and the former content
    // stays. An open board and the inventory keep the content that they began with.
    bool FetchSettings();

    const std::shared_ptr<MergeGameSettings>& Settings() const { return content_.settings; }
    const std::vector<std::shared_ptr<CollectSettings>>& Collections() const { return content_.collections; }
    using IMergeGameBaseResourceManager::ValidateItem;
    bool ValidateItem(std::string_view type, int level) const override;

    const std::shared_ptr<ItemsPropertiesStorage>& PropsStorage() const { return itemProperties_; }
    InventoryRepository& Inventory();  // read when it is first asked for

  private:
    struct Content {
        std::shared_ptr<MergeGameSettings> settings;
        std::set<std::string> keysWithIcons;
        std::vector<std::shared_ptr<CollectSettings>> collections;
    };
    Content content_;
    std::shared_ptr<IDbAccess> dbAccess_;
    std::shared_ptr<ItemsPropertiesStorage> itemProperties_;
    std::unique_ptr<InventoryRepository> inventory_;
};

}  // namespace Game::MergeGames
