// The player's moves on the board: the rules, without any view. Every move is stored as a whole before it returns; its
// result is a list of events, in order, from which a view can show it without knowing the rules. An impossible move
// changes nothing, and its events give the reason.
//
// The rules know two things about the screen: to which cells an item is still moving, and whether the player sees the
// board.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/merge_board/rules/board.h"
#include "game/merge_board/rules/merge_rule.h"
#include "platform/base/event.h"

namespace Game::MergeGames {

struct BoardEvent {
    enum class What {
        Moved,          // an item was moved here from `from`, which is `cell` if the item returned to its cell
        MadeRoom,       // an item was moved here from `from` because another one was dropped there
        Merged,         // `item` was dropped onto the cell's item, which has risen a level
        Cut,            // `item`, scissors, was dropped onto the cell's item, which has fallen a level
        Spawned,        // a new item came out of `item`, which is or was in `from`
        Gave,           // `item`, an emitter or a box in this cell, was tapped and gave another item
        Arrived,        // `item` came from the stack or the inventory. A box may have opened on arrival
        Removed,        // `item` disappeared from this cell
        PutAway,        // `item` was moved from this cell to the inventory
        Ordered,        // `item` was delivered from this cell to a guest
        Cashed,         // `item` was exchanged for the currency that it stands for
        Sold,           // `item` was sold for its price in gold
        Returned,       // the sale of this cell's item was undone
        BlockerOpened,  // the closed cell was opened
        RectOpened,     // the closed rectangle whose first cell this is was opened
        ChestOpened,    // the box in this cell was opened
        BubbleBurst,    // the cell now has the item from the bubble, or the item that replaces it
        Changed,        // a timer started or ended, or the item has turned into another one
        // The move was impossible, and the board hasn't changed:
        NoPlace,     // there aren't enough free cells
        Recharging,  // the emitter recharges
        MaxLevel,    // the cell's item has the highest level of its chain
        BoxLimit,    // another box is being unlocked
        NoMoney,     // the player can't pay
    };
    What what;
    int cell = 0;
    int from = -1;
    BoardItemState item = {};
    bool webTorn = false;  // the merge freed an item in a web
    int cutReward = 0;     // tournament points that the cut item carried
};
using BoardEvents = std::vector<BoardEvent>;

// The changes of a move, which are stored together.
struct BoardChange {
    std::vector<int> cells;               // changed cells
    std::vector<int> found;               // those with a new item, which then counts for the collections
    std::vector<BoardItem> toStack;       // items that found no free cell
    bool isFromStack = false;             // the stack's top item came to the board
    std::shared_ptr<RectBlocker> opened;  // by the player; null if none
    CurrencyValue earned;                 // negative: taken from the player
    const char* source = "";              // reason for `earned`, for analytics
};

class IBoardStorage {
  public:
    virtual ~IBoardStorage() = default;
    // Stores all or nothing. On failure the game restarts from the stored state.
    virtual void Store(const Board& board, const BoardChange& change) = 0;
    // Runs `callback` once the player's whole action is stored.
    virtual void AfterStore(std::function<void()> callback) { callback(); }

    // --- Money. By default everything is free.
    virtual bool HasMoney(CurrencyValue price) { return true; }
    // Takes the price and runs `paidAction` in one unit of work. Takes nothing if `paidAction` returns false or the
    // player can't afford it, in which case the shop may open.
    virtual void Pay(CurrencyValue price, const char* source, const std::function<bool()>& paidAction) { paidAction(); }
};

// Takes part in the player's moves after the rules have allowed them and before they are stored: its changes to items
// are stored with the move.
class IMovesCompanion {
  public:
    virtual ~IMovesCompanion() = default;
    virtual void BeforeMerge(const BoardItemState& dragged, int cell) {}
    virtual void AfterRise(int cell) {}  // the cell's item has risen one level
    virtual bool IsNeedShowBubbleOnMerge(const BoardItemState& item) { return false; }
    // With the boost, a tap costs 2 energy and gives an item one level higher.
    virtual bool IsEnergyBoosted() { return false; }
    // Return the price in diamonds for ending a recharge or a lock now; 0 if that isn't possible.
    virtual int GetEmitterUnlockPrice(const EmitterSettings& settings, int remainingSeconds) { return 0; }
    virtual int GetBoxUnlockPrice(const BoxSettings& settings, int remainingSeconds) { return 0; }
    // Returns the next item of a box whose items the scene's script chooses.
    virtual std::optional<BoardItem> GetItemFromItemsBox(int boxLevel) { return {}; }
};

// For boards without a story, on which boxes give the items of their own list.
struct NoStoryBoxes final : IBoxItemsSource {
    int SearchGameDayTaskEmitters(int) override { return -1; }
    std::vector<BoardItem> ReadGameDayTaskEmitters(int) override { return {}; }
    int GetBoxDayTask() override { return 0; }
    void SetBoxDayTask(int) override {}
    std::optional<BoardItem> GetItemFromItemsBox(int) override { return {}; }
};

class BoardMoves {
  public:
    // All arguments must outlive this object.
    BoardMoves(Board& board, IBoardStorage& storage, IBoxItemsSource& boxes, IMovesCompanion* companion = nullptr);

    // Drops the item of `from` onto `to`, which may be the same cell.
    BoardEvents Drop(int from, int to);
    // Puts a copy of the cell's item into a bubble nearby, if the companion allows it. To be called after a merge, once
    // OnEvent was raised for it.
    BoardEvents LeaveBubble(int cell, int64_t now);
    bool WouldMerge(int from, int to) const;
    // Taps the item: emitters and open boxes give an item, currency items are cashed in.
    BoardEvents Activate(int cell, int64_t now);

    BoardEvents OpenChest(int cell);
    // Starts the box's timer. Only one box can be unlocked at a time, including those in the inventory:
    // `inventoryBusyUntil` is the time at which the timer of the box there ends.
    BoardEvents UnlockBox(int cell, int64_t now, int64_t inventoryBusyUntil = 0);
    // Diamonds open a bubble, or end a recharge or a lock. The price is 0 if there is none of these.
    int GetUnlockPrice(int cell, int64_t now) const;
    BoardEvents Unlock(int cell, int64_t now);
    BoardEvents OpenBubble(int cell);  // already paid for, with diamonds or by an ad

    // The last sale can be undone while its cell is free, until ForgetSale().
    BoardEvents Sell(int cell);
    BoardEvents UndoSale();
    void ForgetSale() { sold_ = {}; }
    bool CanUndoSale() const { return sold_.IsActive() && !board_[soldFrom_].HasItem(); }
    int SoldFrom() const { return soldFrom_; }

    // From their level on, closed cells open automatically, and closed rectangles can be opened by the player.
    BoardEvents OpenBlockers(int playerLevel);
    BoardEvents OpenRect(int cell, int playerLevel);

    // Hands the items of these cells to a guest.
    BoardEvents FillOrder(const std::vector<int>& cells);
    // Whether the cell's item can be given to an order, and marked as needed by one.
    static bool CanBeOrdered(const BoardCell& cell);
    // Puts the stack's top item, which must have this key, on a random free cell.
    BoardEvents TakeFromStack(const std::string& key);
    BoardEvents ResetTournamentRewards();

    // Advances all timers: emitters recharge, boxes unlock, bubbles burst. Time stands still for items in webs or under
    // closed rectangles, and for the paused cell. Boxes open and emitters spill items only if `isSeen`: while the
    // player looks at the board.
    BoardEvents AdvanceTimers(int64_t now, bool isSeen = true);
    // Stores what scripts have changed since the last move. A move also stores what they change during it.
    BoardEvents StoreScriptChanges();
    // Does so without events, which then follow from StoreScriptChanges(): for when something else is being stored that
    // belongs together, or no further frame may come.
    void SaveScriptChanges();
    // Keeps the timers of one cell from ending while the player pays for its bubble; -1 for none.
    void Pause(int cell) { paused_ = cell; }

    // Raised for each event once the whole action is stored. The view uses the return values of the moves instead.
    Event<const BoardEvent&> OnEvent;
    void RaiseEvents(const BoardEvents& events);

  private:
    struct Change;
    BoardEvents Paid(CurrencyValue price, const char* source, const std::function<BoardEvents()>& move);
    void Merge(int cell, const BoardItemState& item, Change& change);
    void OpenBlocker(int cell, Change& change);
    void Cut(int cell, const BoardItemState& scissors, Change& change);
    BoardEvents GiveFromEmitter(int cell, int64_t now);
    BoardEvents GiveFromBox(int cell);
    bool SpawnFromEmitter(int cell, int to, int64_t now, Change& change);
    void Spawn(int cell, int from, const BoardItem& item, Change& change);
    void SpawnAround(int cell, const BoardItem& item, Change& change);  // on the stack if there is no free cell
    void Remove(int cell, Change& change, BoardEvent::What what = BoardEvent::What::Removed);
    void AdvanceEmitter(int cell, int64_t now, Change& change);
    void AddChanged(int cell, Change& change);
    void AddScriptChanges(Change& change);
    void SpillAround(int cell, int64_t now, Change& change);
    void AdvanceBubble(int cell, int64_t now, Change& change);

    Board& board_;
    IBoardStorage& storage_;
    IBoxItemsSource& boxes_;
    IMovesCompanion& companion_;
    ItemsUseValidator validator_;
    int paused_ = -1;
    BoardItemState sold_;
    int soldFrom_ = 0;
};

}  // namespace Game::MergeGames
