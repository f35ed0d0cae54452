// The merge board's content service, filled by the script merge_game/merge_game_resources.lua.
#pragma once
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/container.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/inventory.h"

namespace DeduzUrazod {
class LuaScriptHelper;
}

namespace Game::MergeGames {

class MergeGameResourceManager final : public Owner, public IMergeGameResourceManager, public IDisposable {
  public:
    explicit MergeGameResourceManager(std::shared_ptr<IDbAccess> dbAccess);
    ~MergeGameResourceManager() override;

    // Loads the content and the player's progress. To be called after the service was registered, because the script's
    // rewards look up valid items in the container. Throws std::runtime_error if the content isn't playable.
    void OneTimeInit();
    // Runs the script again after a change of the balance. Logs an error and keeps the previous content if that fails.
    bool FetchSettings();
    void Dispose() override;

    using IMergeGameBaseResourceManager::ValidateItem;
    bool ValidateItem(std::string_view type, int level) const override;

    std::shared_ptr<const MergeGameSettings> Settings() const override { return content_.settings; }
    const std::vector<std::vector<std::shared_ptr<CollectSettings>>>& CollectionsGroups() const override {
        return content_.collections;
    }
    int GetCollectionsRewardCount() const override;
    const std::shared_ptr<ItemsPropertiesStorage>& PropsStorage() const override { return itemProperties_; }
    InventoryRepository& Inventory() override;  // loaded on first use
    std::vector<std::string> GetBoardAndInventoryItems(BoardItemsFetchMode mode) override;

    std::string GetResKey(const std::string& itemKey, ResKeyType kind) const override;
    bool HasIconResource(const std::string& itemKey) const override { return content_.keysWithIcons.contains(itemKey); }
    std::string GetItemLocalizedName(const std::string& itemKey) const override;

    void SetOrders(std::shared_ptr<IOrderSources> orders) override { orders_ = std::move(orders); }
    const std::shared_ptr<IOrderSources>& Orders() const override { return orders_; }
    void GetTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) override;
    bool EndlessModeFlag() const override { return isEndless_; }
    void SetEndlessMode(bool isEndless) override;

    static void Describe();

  private:
    struct Content {
        std::shared_ptr<MergeGameSettings> settings;
        std::set<std::string> keysWithIcons;
        std::vector<std::vector<std::shared_ptr<CollectSettings>>> collections;
    };
    void FindClosedBoxes();
    bool FetchCollections(LuaScriptHelper& script);
    void OnItemPropsChanged(const std::string& key, ItemProperties before, ItemProperties current);

    Content content_;
    std::shared_ptr<IDbAccess> dbAccess_;
    std::shared_ptr<ItemsPropertiesStorage> itemProperties_;
    std::unique_ptr<InventoryRepository> inventory_;
    std::shared_ptr<IOrderSources> orders_;
    bool isEndless_ = false;
};

}  // namespace Game::MergeGames
