// The merge board's content service, one for each run of the game: what there is on the board, what it is called and
// looks like, what the player knows of it, and which orders there are.
//
//     const auto resources = Container::Get<IMergeGameResourceManager>();
//     const auto content = resources->Settings();
#pragma once
#include "game/merge_board/items/db_access.h"
#include "game/merge_board/items/item_properties.h"
#include "game/merge_board/items/settings.h"

class Value;

namespace Game::MergeGames {

enum class TaskType;
class BaseTask;
class IMergeGameResourceManager;
class IMergeGameTasksReader;
class InventoryRepository;
class ITaskGenerator;

// The pictures of an item.
enum class ResKeyType { Item = 0, ItemIcon = 1, ItemOpen = 2, ItemOpenIcon = 3, ItemRewardIcon = 4 };

// The source of orders, which game/orders sets; until then there are none.
class IOrderSources {
  public:
    virtual ~IOrderSources() = default;
    virtual const std::vector<std::shared_ptr<ITaskGenerator>>& Generators() const = 0;
    virtual void AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) = 0;  // of all, in their order
    virtual std::shared_ptr<IMergeGameTasksReader> Reader() const = 0;
    virtual Value Find(TaskType type) const = 0;  // the source of that kind, for scripts

    // Makes them for a content service. The room of the orders sets it.
    static inline std::shared_ptr<IOrderSources> (*MakeAll)(IMergeGameResourceManager& resources) = nullptr;
};

class IMergeGameResourceManager : public IMergeGameBaseResourceManager {
  public:
    // The content as it is now. A change of the balance makes a new one: who keeps this one plays on with it.
    virtual std::shared_ptr<const MergeGameSettings> Settings() const = 0;

    // The collections by group, each in the order in which its window shows them.
    virtual const std::vector<std::vector<std::shared_ptr<CollectSettings>>>& CollectionsGroups() const = 0;
    virtual int GetCollectionsRewardCount() const = 0;  // that wait to be claimed

    virtual const std::shared_ptr<ItemsPropertiesStorage>& PropsStorage() const = 0;
    virtual InventoryRepository& Inventory() = 0;
    // The keys of all that lies on open cells of the board and in the inventory, one for each item.
    virtual std::vector<std::string> GetBoardAndInventoryItems(BoardItemsFetchMode mode) = 0;

    // "items:flowers_3_icon". Empty for a key that there isn't.
    virtual std::string GetResKey(const std::string& itemKey, ResKeyType kind) const = 0;
    virtual bool HasIconResource(const std::string& itemKey) const = 0;  // a picture of its own for lists and panels
    // In the player's language, money with its amount. Empty for a key that there isn't.
    virtual std::string GetItemLocalizedName(const std::string& itemKey) const = 0;

    virtual void SetOrders(std::shared_ptr<IOrderSources> orders) = 0;
    virtual const std::shared_ptr<IOrderSources>& Orders() const = 0;  // null until there are some
    // All orders of now. Raises OnGetTasks, which sources use to look for new ones.
    virtual void GetTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) = 0;

    // Story and gardens are done: only orders without end are left. It is stored.
    virtual bool EndlessModeFlag() const = 0;
    virtual void SetEndlessMode(bool isEndless) = 0;

    Event<> OnCollectionsPropsChanged;
    Event<> OnGetTasks;
    Event<bool> OnEndlessModeChanged;
};

}  // namespace Game::MergeGames
