// What the player's database keeps of the merge board: the rows of "merge_game_items", a kind for each purpose, and the
// rectangles that the player has opened. Rows are never deleted: one that became free is used again.
//
// What changes something says whether it was stored. The board, the inventory and the flags throw std::runtime_error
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
    MaxLevelTasks = 4,
    EveryDayTasks = 5,
    EndlessTasks = 6,
};

enum class BoardItemsFetchMode {
    SimpleItems = 0,     // that only lie there
    NotSimpleItems = 1,  // with a state, and in no web
    All = 2,
};

// An item as it is stored: its key, and its state as JSON. Both may be empty.
struct MergeGameItem {
    std::string Key, Data;
};

// A cell to be written.
struct MergeGameCellModel : MergeGameItem {
    int Id = 0;  // of its row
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

    Event<> OnStackChanged;
    bool PushItemToStack(const std::string& itemKey, int count);
    bool TryGetTopItemFromStack(std::string& itemKey, int offset) const;  // `offset` counts down from the top
    int GetItemsCountInStack() const;
    bool PopItemFromStack();  // true also when there is none

    // --- The inventory: inventory.h

    std::vector<MergeGameItem> ReadInventory() const;
    bool WriteInventory(const std::vector<MergeGameItem>& slots);
    bool AddSlotToInventory();

    // --- For the game's scripts. What is in memory already doesn't notice.

    bool CleanupEntity(MergeEntityType type);  // nothing is left in any row of that kind
    static bool RemoveAllItemsFromBoardAndInventory(const std::string& itemKey);
    // The marks of a tournament that is over.
    static bool ResetMergeTournamentRewardsField();
    static bool ResetMergeTournamentRewardsInventory();
};

// Services are found by their interface; there is only this one behind it.
class DbAccess final : public IDbAccess {};

void DescribeDbAccess();

}  // namespace Game::MergeGames
