// The merge board's part of the player's database: the rows of "merge_game_items", a kind for each purpose, and small
// tables for story orders, waiting windows and opened rectangles. Items and orders are never deleted: a row that became
// free is used again.
//
// Writing functions say whether it was stored. The board, the inventory and the flags throw std::runtime_error
// when they can't be read, because an empty answer would sooner or later be written over what the player has.
#pragma once
#include <map>
#include <set>
#include <span>

#include "platform/base/event.h"

namespace Game::MergeGames {

// The kinds of rows, and what their "tag" holds.
enum class MergeEntityType {
    MergeGameBoard = 0,           // a cell: its index
    MergeGameStack = 1,           // an item that waits for a place on the board: 1 is the lowest
    MergeGameItemVisibility = 2,  // what the player knows of an item: flags
    MergeGameInventory = 3,       // a slot: its index
    MaxLevelTasks = 4,            // an order for the best item of a chain: 1 while it is active
    EveryDayTasks = 5,            // an order: its id
    EndlessTasks = 6,             // the same
    SetAside = 7,                 // an item that this version doesn't know
};

enum class BoardItemsFetchMode {
    SimpleItems = 0,     // that only lie there
    NotSimpleItems = 1,  // with a state, and in no web
    All = 2,
};

// An item as it is stored: its key, and its state as JSON. Both may be empty.
struct MergeGameItem {
    std::string Key, Data;
    bool IsInWeb() const { return Data.contains("\"l\":"); }
    bool IsInBubble() const { return Data.contains("\"bt\":"); }
    // A tournament's points are no state: guests wish for such an item, too, and take the points along.
    bool IsSimple() const { return Data.empty() || (Data.starts_with("{\"mtr\":") && !Data.contains(',')); }
};

// A cell to be written.
struct MergeGameCellModel : MergeGameItem {
    int Id = 0;  // of its row
};

// An order of the story.
struct MergeGameTask {
    int Day = 0, Num = 0;
};

// An every-day or endless order, as JSON.
struct StoredOrder {
    int Id = 0;
    std::string Data;
};

// A window that waits for its scene, or for any when that is empty. The model is JSON and knows its "id".
struct MergeGameWindow {
    std::string Scene, WinName, ModelType, Model;
};

class IDbAccess {
  public:
    virtual ~IDbAccess() = 0;

    // --- The board

    // The rows of so many cells, in order. Missing ones are made; `prevCount` is how many there were. Empty: it failed.
    std::vector<int> GetBoardItemsIds(int amount, int& prevCount);
    std::map<int, MergeGameItem> ReadBoard() const;  // what cells hold, by index
    // All or none. A cell without a row is an error line and nothing is written.
    bool UpdateBoardItems(const std::vector<MergeGameCellModel>& cells);
    bool CleanupBoard() { return CleanupEntity(MergeEntityType::MergeGameBoard); }

    // Cells that are closed hold no item.
    std::map<int, std::string> ReadBoardItems(BoardItemsFetchMode mode) const;
    std::set<std::string> ReadUniqueBoardItems() const { return ReadUsedItemsKeys({MergeEntityType::MergeGameBoard}); }
    std::set<std::string> ReadUsedItemsKeys(const std::vector<MergeEntityType>& entityTypes) const;
    std::vector<int> GetBlockersIndexes() const;
    bool HasBoxBlockers() const { return !GetBlockersIndexes().empty(); }

    bool RemoveRectBlocker(const std::string& key);  // the player has opened it
    std::set<std::string> GetRemovedRectBlockers() const;

    // --- What the player knows of the items: item_properties.h

    bool WriteItemProperties(const std::string& itemKey, int flags);
    std::map<std::string, int> ReadItemsProperties() const;
    bool CleanupItemProperties();

    // --- The stack of items that wait for a place on the board

    Event<> OnStackChanged;  // once for each action, after it was stored
    bool PushItemToStack(const std::string& itemKey, int count);
    bool TryGetTopItemFromStack(std::string& itemKey, int offset) const;  // `offset` counts down from the top
    int GetItemsCountInStack() const;
    bool PopItemFromStack();  // true also when there is none

    // --- Items that the content doesn't know

    bool SetAside(const std::string& itemKey);  // keeps one that leaves its place
    // Newer content may know them: then they lie on the stack.
    bool TakeBack(const std::function<bool(const std::string& itemKey)>& isKnown);

    // --- The inventory: inventory.h

    std::vector<MergeGameItem> ReadInventory() const;
    bool WriteInventory(const std::vector<MergeGameItem>& slots);
    bool AddSlotToInventory();

    // --- Orders

    bool CompleteTask(MergeGameTask task);
    std::map<int, std::set<int>> ReadCompletedTasks() const;  // numbers by day

    bool SetMaxLevelTaskActive(const std::string& itemKey, bool isActive);
    std::set<std::string> GetMaxLevelActiveTasks() const;

    // `kind` is EveryDayTasks or EndlessTasks. New orders get their ids.
    bool AddAutoTasks(MergeEntityType kind, std::vector<StoredOrder>& tasks);
    std::vector<StoredOrder> ReadAllAutoTasks(MergeEntityType kind) const;  // by id
    bool CompleteAutoTask(MergeEntityType kind, int id);
    bool CleanupAutoTasks(MergeEntityType kind);

    // --- Windows to show later, in the order in which they came

    bool PushWindow(const MergeGameWindow& window, std::string& id);
    std::vector<MergeGameWindow> GetWindows() const;
    bool RemoveWindow(const std::string& id);

    // --- For the game's scripts. What is in memory already doesn't notice.

    bool CleanupEntity(MergeEntityType type);  // nothing is left in any row of that kind
    static bool RemoveAllItemsFromBoardAndInventory(const std::string& itemKey);
    // Endless orders without a reward, or with one of a tournament that is no more.
    static bool RemoveIncorrectEndlessTasks();
    // The marks of a tournament that is over.
    static bool ResetMergeTournamentRewardsField();
    static bool ResetMergeTournamentRewardsInventory();

  private:
    void TellStackChanged();
};

// Services are found by their interface; there is only this one behind it.
class DbAccess final : public IDbAccess {};

}  // namespace Game::MergeGames
