// The player's moves on the board, by the rules and without pictures. Every move is stored as a whole before it
// returns; then it tells what happened, in order, so that whoever shows it needs no rules. A move that can't be done
// changes nothing and tells why.
#pragma once
#include "game/merge_board/rules/board.h"
#include "game/merge_board/rules/merge_rule.h"
#include "platform/base/event.h"

namespace Game::MergeGames {

struct BoardEvent {
    enum class What {
        Moved,          // the item came from `from`; into its own cell where it couldn't be used
        MadeRoom,       // the item came from `from`, where another one was dropped
        Merged,         // `item` fell onto the one in the cell, which is another one now
        Spawned,        // the item came out of `item`, which is or was in `from`
        Gave,           // `item` was tapped in this cell, and something came out of it
        Arrived,        // `item` came from elsewhere: the stack or the inventory; some boxes have opened since
        Removed,        // `item` was there, and is gone
        PutAway,        // the same: it lies in the inventory
        Ordered,        // the same: a guest has it
        Cashed,         // the same, and the player has what it is worth
        Sold,           // the same, and the player has what it was sold for
        Returned,       // the sold item is there again
        BlockerOpened,  // the cell was closed; `item` is what covered it
        RectOpened,     // the rectangle that begins with this cell was closed
        ChestOpened,
        BubbleBurst,  // and what it became lies there
        Changed,      // a timer began or ended, or what the item was has become something else
        // Nothing happened, because
        NoPlace,     // the board is full
        Recharging,  // the emitter rests
        MaxLevel,    // both are the last of their chain
        BoxLimit,    // another box is being unlocked
        NoMoney,     // the player has spent it
    };
    What what;
    int cell = 0;
    int from = -1;
    BoardItemState item = {};
    bool webTorn = false;  // by this merge
    int cutReward = 0;     // of a tournament, which the cut item carried
};
using BoardEvents = std::vector<BoardEvent>;

// The changes of a move, which are stored together.
struct BoardChange {
    std::vector<int> cells;               // that are no longer as they were
    std::vector<BoardItem> toStack;       // items that found no place on the board
    bool isFromStack = false;             // its top item came to the board
    std::shared_ptr<RectBlocker> opened;  // for good
    CurrencyValue earned;                 // below 0: paid back
    const char* source = "";              // for what it was earned
};

class IBoardStorage {
  public:
    virtual ~IBoardStorage() = default;
    // As a whole or not at all. Where it fails, the game restarts from what is stored.
    virtual void Store(const Board& board, const BoardChange& change) = 0;
    // Runs once all of the player's action is stored, whatever became of others that wanted to know.
    virtual void AfterStore(std::function<void()> tell) { tell(); }

    // --- Money. By default everything is free.
    virtual bool HasMoney(CurrencyValue price) { return true; }
    // Takes the price and does what is paid for, as one unit of work. Where that answers false, or there isn't enough,
    // nothing is paid.
    virtual void Pay(CurrencyValue price, const char* source, const std::function<bool()>& paidAction) { paidAction(); }
};

// Has a say in the player's moves, after the rule has allowed one and before it is stored: what it does to an item is
// stored with the move.
class IMovesCompanion {
  public:
    virtual ~IMovesCompanion() = default;
    virtual void BeforeMerge(const BoardItemState& dragged, int cell) {}
    virtual void AfterRise(int cell) {}  // the cell's item is one level higher
    virtual bool IsNeedShowBubbleOnMerge(const BoardItemState& item) { return false; }
    // With the boost a tap costs 2 energy, and what comes out is a level higher.
    virtual bool IsEnergyBoosted() { return false; }
    // In diamonds, to end a rest or a lock now; 0: it can't be done.
    virtual int GetEmitterUnlockPrice(const EmitterSettings& settings, int remainingSeconds) { return 0; }
    // For boxes whose items the script chooses.
    virtual std::optional<BoardItem> GetItemFromItemsBox(int boxLevel) { return {}; }
    virtual int GetBoxUnlockPrice(const BoxSettings& settings, int remainingSeconds) { return 0; }
};

// For boxes, as long as nobody tells the story: they bring their own items.
struct NoStory final : IBoxItemsSource {
    int SearchGameDayTaskEmitters(int) override { return -1; }
    std::vector<BoardItem> ReadGameDayTaskEmitters(int) override { return {}; }
    int GetBoxDayTask() override { return 0; }
    void SetBoxDayTask(int) override {}
    std::optional<BoardItem> GetItemFromItemsBox(int) override { return {}; }
};

class BoardMoves {
  public:
    // All outlive it.
    BoardMoves(Board& board, IBoardStorage& storage, IBoxItemsSource& boxes, IMovesCompanion* companion = nullptr);

    // The item of `from` is let go over `to`, which may be its own cell.
    BoardEvents Drop(int from, int to);
    bool WouldMerge(int from, int to) const;
    // Activates the item: emitters and open boxes give something, coins go to the others.
    BoardEvents Activate(int cell, int64_t now);

    BoardEvents OpenChest(int cell);
    // One box at a time; `inventoryBusyUntil` is when the one in the inventory is done.
    BoardEvents UnlockBox(int cell, int64_t now, int64_t inventoryBusyUntil = 0);
    // Diamonds open a bubble, and end a rest or a lock. The price is 0 where there is nothing to end.
    int GetUnlockPrice(int cell, int64_t now) const;
    BoardEvents Unlock(int cell, int64_t now);
    BoardEvents OpenBubble(int cell);  // it is paid for already

    // The last sale can be undone as long as its cell is free and nobody forgot it.
    BoardEvents Sell(int cell);
    BoardEvents UndoSale();
    void ForgetSale() { sold_ = {}; }
    bool CanUndoSale() const { return sold_.IsActive() && !board_[soldFrom_].HasItem(); }
    int SoldFrom() const { return soldFrom_; }

    // Closed cells open at their level, rectangles when the player wants it from their level on.
    BoardEvents OpenBlockers(int playerLevel);
    BoardEvents OpenRect(int cell, int playerLevel);

    // The items of these cells go to a guest.
    BoardEvents FillOrder(const std::vector<int>& cells);
    // A cell can give its item to an order, and show that one wants it.
    static bool CanBeOrdered(const BoardCell& cell);
    // The top item of the stack, which has that key, comes to any free cell.
    BoardEvents TakeFromStack(const std::string& key);
    // Whether the player sees the stack: only then may a cut leave something there.
    void SetStackShown(bool isShown) { isStackShown_ = isShown; }
    BoardEvents ResetTournamentRewards();

    // Emitters are ready again, boxes unlocked, bubbles burst. Under a web time stands still, and for one cell while the
    // player pays for its bubble. Boxes open and emitters spill only while the player looks on.
    BoardEvents PassTime(int64_t now, bool isSeen = true);
    void Pause(int cell) { paused_ = cell; }
    void Resume(int64_t pause);  // the bubble has as much time left as before these seconds

    // Each thing that happened, once the whole action is stored. The view has the same as the moves' answer.
    Event<const BoardEvent&> OnEvent;
    void Tell(const BoardEvents& events);

  private:
    struct Change;
    BoardEvents Paid(CurrencyValue price, const char* source, const std::function<BoardEvents()>& move);
    void Merge(int cell, const BoardItemState& item, Change& change);
    void LeaveBubble(int cell, Change& change);
    void OpenBlocker(int cell, Change& change);
    void Cut(int cell, const BoardItemState& scissors, Change& change);
    BoardEvents GiveFromEmitter(int cell, int64_t now);
    BoardEvents GiveFromBox(int cell);
    bool SpawnFromEmitter(int cell, int to, int64_t now, Change& change);
    void Spawn(int cell, int from, const BoardItem& item, Change& change);
    void Remove(int cell, Change& change, BoardEvent::What what = BoardEvent::What::Removed);
    bool PassEmitter(int cell, int64_t now, Change& change);
    void BeginNextCycle(int cell, Change& change);
    void SpillAround(int cell, int64_t now, Change& change);
    void PassBubble(int cell, int64_t now, Change& change);

    Board& board_;
    IBoardStorage& storage_;
    IBoxItemsSource& boxes_;
    IMovesCompanion& companion_;
    ItemsUseValidator validator_;
    int paused_ = -1;
    bool isStackShown_ = false;
    BoardItemState sold_;
    int soldFrom_ = 0;
};

}  // namespace Game::MergeGames
