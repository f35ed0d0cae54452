// The merge board's content service, one per run of the game: which items exist, their names and pictures, the player's
// progress with them, and the current orders.
//
//     const auto resources = Container::Get<IMergeGameResourceManager>();
//     const auto content = resources->Settings();
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/merge_board/items/db_access.h"
#include "game/merge_board/items/item_properties.h"
#include "game/merge_board/items/settings.h"

namespace pond {
class Value;
}

namespace Game::MergeGames {

enum class TaskType;
class BaseTask;
class IMergeGameResourceManager;
class IMergeGameTasksReader;
class InventoryRepository;
class ITaskGenerator;
class TaskSettingsProvider;

// Selects one of an item's pictures.
enum class ResKeyType { Item = 0, ItemIcon = 1, ItemOpen = 2, ItemOpenIcon = 3, ItemRewardIcon = 4 };
// Returns the end of the picture's name. Scripts may pass any number; unknown ones select the item itself.
constexpr std::string_view SuffixOf(ResKeyType picture) {
    constexpr std::string_view suffixes[] = {"", "_icon", "_open", "_open_icon", "_reward_icon"};
    const auto index = static_cast<size_t>(picture);
    return index < std::size(suffixes) ? suffixes[index] : "";
}

// The sources of orders. Installed by game/orders; until then there are no orders.
class IOrderSources {
  public:
    virtual ~IOrderSources() = default;
    virtual const std::vector<std::shared_ptr<ITaskGenerator>>& Generators() const = 0;
    // Appends the current orders of all sources, in the order of the sources.
    virtual void AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) = 0;
    virtual std::shared_ptr<IMergeGameTasksReader> Reader() const = 0;
    virtual std::shared_ptr<TaskSettingsProvider> Settings() const = 0;
    virtual Value Find(TaskType type) const = 0;  // the source for this type, for scripts

    // Creates the sources for a content service. Set by game/orders.
    static inline std::shared_ptr<IOrderSources> (*CreateSources)(IMergeGameResourceManager& resources) = nullptr;
};

class IMergeGameResourceManager : public IMergeGameBaseResourceManager {
  public:
    // Returns the current content. A change of the balance creates a new object and leaves the old one unchanged.
    virtual std::shared_ptr<const MergeGameSettings> Settings() const = 0;

    // Collections by group, each in the order in which the collections window shows them.
    virtual const std::vector<std::vector<std::shared_ptr<CollectSettings>>>& CollectionsGroups() const = 0;
    virtual int GetCollectionsRewardCount() const = 0;  // number of rewards waiting to be claimed

    virtual const std::shared_ptr<ItemsPropertiesStorage>& PropsStorage() const = 0;
    virtual InventoryRepository& Inventory() = 0;
    // Keys of all items on open cells of the board and in the inventory, one entry per item.
    virtual std::vector<std::string> GetBoardAndInventoryItems(BoardItemsFetchMode mode) = 0;

    // Returns a resource key such as "items:flowers_3_icon", or an empty string for an unknown chain.
    virtual std::string GetResKey(const std::string& itemKey, ResKeyType kind) const = 0;
    virtual bool HasIconResource(const std::string& itemKey) const = 0;  // whether there is an ItemIcon picture
    // Returns the name in the player's language, for money the amount. Empty for an unknown key.
    virtual std::string GetItemLocalizedName(const std::string& itemKey) const = 0;

    virtual void SetOrders(std::shared_ptr<IOrderSources> orders) = 0;
    virtual const std::shared_ptr<IOrderSources>& Orders() const = 0;  // null until SetOrders()
    // Fills `tasks` with all current orders, then raises OnGetTasks, which makes the sources look for new orders.
    virtual void GetTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) = 0;

    // True once the story and all gardens are done and only endless orders are left. Persisted.
    virtual bool EndlessModeFlag() const = 0;
    virtual void SetEndlessMode(bool isEndless) = 0;

    Event<> OnCollectionsPropsChanged;
    Event<> OnGetTasks;
    Event<bool> OnEndlessModeChanged;
};

}  // namespace Game::MergeGames
