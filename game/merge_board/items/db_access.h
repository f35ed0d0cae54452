// The merge board's part of the player's database: the table "merge_game_items", whose rows have a type for each
// purpose, and small tables for story orders, queued windows and opened rectangles. Rows of items and orders that
// become free are reused.
//
// Functions that write return whether the data was stored. Functions that read throw std::runtime_error on failure,
// because the game would take an empty result for the player's data and store it. Only GetBoardItemsIds(), the functions
// for the stack and those whose name begins with "Try" don't throw.
#pragma once
#include <functional>
#include <map>
#include <set>
#include <span>
#include <string>
#include <vector>

#include "platform/base/event.h"

namespace Game::MergeGames {

// Row types (column "type"), and what the column "tag" holds for each.
enum class MergeEntityType {
    MergeGameBoard = 0,           // index of the board cell
    MergeGameStack = 1,           // position in the stack of items that wait for a free cell: 1 is the lowest
    MergeGameItemVisibility = 2,  // ItemProperties of the item
    MergeGameInventory = 3,       // index of the inventory slot
    MaxLevelTasks = 4,            // order for the best item of a chain: 1 while it is active
    EveryDayTasks = 5,            // id of the order
    EndlessTasks = 6,             // id of the order
    SetAside = 7,                 // unused. The row keeps an item that the current content lacks
};

enum class BoardItemsFetchMode {
    SimpleItems = 0,     // without state
    NotSimpleItems = 1,  // with state, except for items in webs
    All = 2,
};

// An item as it is stored: its key, and its state as JSON. Both may be empty. All members of the state are numbers, so
// that its text can be searched for their names.
struct MergeGameItem {
    std::string Key, Data;
    bool IsInWeb() const { return Data.contains("\"l\":"); }
    bool IsInBubble() const { return Data.contains("\"bt\":"); }
    // Tournament points alone don't count as state: orders accept such an item, too, and take the points with it.
    bool IsSimple() const { return Data.empty() || (Data.starts_with("{\"mtr\":") && !Data.contains(',')); }
};

// A board cell to write.
struct MergeGameCellModel : MergeGameItem {
    int Id = 0;  // id of its row
};

// A story order.
struct MergeGameTask {
    int Day = 0, Num = 0;
};

// A daily or endless order, as JSON.
struct StoredOrder {
    int Id = 0;
    std::string Data;
};

// A window to show later, in the scene with the name `Scene`, or in any scene if that is empty. `Model` is JSON, to
// which GetWindows() adds the window's "id".
struct MergeGameWindow {
    std::string Scene, WinName, ModelType, Model;
};

class IDbAccess {
  public:
    virtual ~IDbAccess() = 0;

    // --- Board

    // Returns the row ids of `amount` cells, in order, and creates missing rows. `prevCount` receives the number of
    // rows that existed before. Returns an empty list on failure.
    std::vector<int> GetBoardItemsIds(int amount, int& prevCount);
    std::map<int, MergeGameItem> ReadBoard() const;  // non-empty cells by index
    // Writes all cells or none. Logs an error and returns false if a cell has no row id.
    bool UpdateBoardItems(const std::vector<MergeGameCellModel>& cells);
    bool CleanupBoard() { return CleanupEntity(MergeEntityType::MergeGameBoard); }

    // Item keys by cell index, without closed cells.
    std::map<int, std::string> ReadBoardItems(BoardItemsFetchMode mode) const;
    std::set<std::string> ReadUniqueBoardItems() const { return ReadUsedItemsKeys({MergeEntityType::MergeGameBoard}); }
    std::set<std::string> ReadUsedItemsKeys(const std::vector<MergeEntityType>& entityTypes) const;
    std::vector<int> GetBlockersIndexes() const;
    bool HasBoxBlockers() const { return !GetBlockersIndexes().empty(); }

    bool RemoveRectBlocker(const std::string& key);  // stores that the player opened it
    std::set<std::string> GetRemovedRectBlockers() const;

    // --- Item properties: item_properties.h

    bool WriteItemProperties(const std::string& itemKey, int flags);
    std::map<std::string, int> ReadItemsProperties() const;
    bool CleanupItemProperties();

    // --- The stack of items that wait for a free cell

    Event<> OnStackChanged;  // raised once per action, after it was stored
    bool PushItemToStack(const std::string& itemKey, int count);
    bool TryGetTopItemFromStack(std::string& itemKey, int offset) const;  // `offset` counts down from the top
    int GetItemsCountInStack() const;
    bool PopItemFromStack();  // also returns true if the stack is empty

    // --- Items unknown to the content

    bool SetAside(const std::string& itemKey);  // keeps an item that is removed from its cell or slot
    // Moves the items that `isKnown` accepts to the stack, since a content update may have brought them back.
    bool RestoreKnownItems(const std::function<bool(const std::string& itemKey)>& isKnown);

    // --- Inventory: inventory.h

    std::vector<MergeGameItem> ReadInventory() const;
    bool WriteInventory(const std::vector<MergeGameItem>& slots);
    bool AddSlotToInventory();

    // --- Orders

    bool CompleteTask(MergeGameTask task);
    std::map<int, std::set<int>> ReadCompletedTasks() const;  // order numbers by day
    bool TryCheckIsGameDaySubTaskCompleted(int day, int num, bool& isCompleted) const;

    bool SetMaxLevelTaskActive(const std::string& itemKey, bool isActive);
    std::set<std::string> GetMaxLevelActiveTasks() const;

    // `kind` is EveryDayTasks or EndlessTasks. AddAutoTasks() assigns the new orders their ids.
    bool AddAutoTasks(MergeEntityType kind, std::vector<StoredOrder>& tasks);
    std::vector<StoredOrder> ReadAllAutoTasks(MergeEntityType kind) const;  // sorted by id
    bool CompleteAutoTask(MergeEntityType kind, int id);
    bool CleanupAutoTasks(MergeEntityType kind);

    // --- Windows to show later, oldest first

    bool PushWindow(const MergeGameWindow& window, std::string& id);
    std::vector<MergeGameWindow> GetWindows() const;
    bool RemoveWindow(const std::string& id);

    // --- For scripts. These functions change only the database, not what other services have already loaded from it.

    bool CleanupEntity(MergeEntityType type);  // clears item and state in all rows of this type
    static bool RemoveAllItemsFromBoardAndInventory(const std::string& itemKey);
    // Removes endless orders without a reward, or with one of a tournament that no longer exists.
    static bool RemoveIncorrectEndlessTasks();
    // Remove the points of a finished tournament from the items on the board or in the inventory.
    static bool ResetMergeTournamentRewardsField();
    static bool ResetMergeTournamentRewardsInventory();

  private:
    void RaiseStackChanged();
};

// Scripts create the service as a DbAccess and register it as IDbAccess, which contains the implementation.
class DbAccess final : public IDbAccess {};

}  // namespace Game::MergeGames
