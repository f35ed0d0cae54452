// What the player does in the mine, by the rules and without pictures. Every action is stored as a whole before it
// returns: finds, sparks, keys, fog, money. Then it tells what came of it, in order, so that whoever shows it needs no
// rules. What can't be done changes nothing and tells why.
#pragma once
#include "game/mining/rules/board.h"

namespace Game::MergeGames::MergeMiner {

enum class UseItemsResult {
    CanNotApply = 0,
    EmptyCell = 1,
    ExchangeItems = 2,
    MergeSameItems = 3,
    RemoveBarrier = 4,
    ErrorItemsHasMaxLevels = 5,
    ErrorMergeTaskItem = 6,
    ErrorMergeBuildingItems = 7,
};

struct MineEvent {
    enum class What {
        Moved,          // the item came from `from`; into its own cell where it couldn't be used
        MadeRoom,       // the item came from `from`, where another one was dropped
        Merged,         // `item` fell onto the one in the cell, which is another one now
        BarrierOpened,  // `item` fell from `from` onto the door `was`
        Gave,           // the emitter was tapped, and something came out of it
        Spawned,        // the item came out of what is or was in `from`
        EmitterGone,    // `was` is empty and gone, for `points` keys
        EmitterRests,   // the endless one is empty
        Woke,           // it gives again
        Built,          // what was forged is done
        Collected,      // `was` became money: `points` of it
        Given,          // `was` went to the fog over `blocker`
        FogLifted,      // the fog `blocker` is gone, for `points` keys; the cells under it can be seen
        Unlocked,       // the item came free
        Changed,        // its mark or its state is another one
        FogReached,     // the player sees what the fog `blocker` asks for ...
        FogLost,        // ... or doesn't any more
        FogReady,       // all of that lies on the board ...
        FogNotReady,    // ... or doesn't any more
        // Nothing happened, because
        NoPlace,    // there is no free cell
        NoMoney,    // the player has spent it; the shop opens by itself
        MaxLevel,   // both are the last of their chain
        ForTask,    // one is set aside for a fog
        IsBuilding  // one isn't done yet
    };
    What what;
    int cell = 0;
    int from = -1;
    BoardItemModel item = {}, was = {};
    int points = 0;
    std::shared_ptr<const LocationBlocker> blocker = {};
};
using MineEvents = std::vector<MineEvent>;

// What is stored together.
struct MineChange {
    std::set<int> cells;                             // that are no longer as they were
    int keys = 0;                                    // on the way to the prizes
    std::shared_ptr<const LocationBlocker> blocker;  // gone for good
    CurrencyValue earned;
};

class IMineStorage {
  public:
    virtual ~IMineStorage() = default;
    // The mine closes with its event, whatever is still on the screen.
    virtual bool IsOpen() { return true; }
    // As a whole or not at all. Where it fails, the game restarts from what is stored.
    virtual void Store(const Board& board, const MineChange& change) = 0;
    // Takes the price and does what is paid for, as one unit of work. False, and nothing has changed, when there isn't
    // enough. By default everything is free.
    virtual bool Pay(CurrencyValue price, const char* what, const std::function<void()>& paidAction) {
        return paidAction(), true;
    }
};

class MineMoves {
  public:
    // All outlive it.
    MineMoves(Board& board, const ResourceManager& resources, IMineStorage& storage);

    // --- Finds

    bool CanDrag(int cell) const;
    bool CanInteract(int cell) const;  // a tap on it does something
    UseItemsResult Validate(int from, int to) const;
    // The item of `from` is let go over `to`, which may be its own cell.
    MineEvents Drop(int from, int to, int64_t now);
    bool WouldMerge(int from, int to) const;  // or open a door

    // A tap on the chosen cell: an emitter gives, money is taken, what keeps items inside lets go of them.
    MineEvents Activate(int cell, int64_t now);

    // Diamonds end a rest or a forging. The price that the player has seen is the price that is paid.
    int GetUnlockPrice(int cell, int64_t now) const;
    MineEvents Unlock(int cell, int price);

    // --- Fog, by its place in Board::Blockers()

    MineEvents RemoveBlocker(int blocker);
    MineEvents ShowTasks(bool isShown);  // first steps may keep all fog out of reach

    // --- Time. Once a second: what rests wakes, what is forged is done, and what is kept inside comes out where there is
    // room, while the player looks on. For one cell time stands still while the player decides whether to pay; -1: for
    // none.
    MineEvents PassTime(int64_t now, bool isSeen = true);
    void Pause(int cell) { paused_ = cell; }

  private:
    struct Change;
    void Merge(int cell, BoardItemModel item, int from, int64_t now, Change& change);
    void OpenBarrier(int cell, BoardItemModel item, int from, Change& change);
    void Scatter(int cell, const std::vector<std::string>& keys, Change& change);
    void Remove(MineEvent event, Change& change);
    bool Spill(int cell, int radius, Change& change);
    MineEvents Give(int cell, int64_t now);
    void GiveItems(int cell, const std::vector<std::string>& items, const std::vector<int>& free, int64_t now,
                   Change& change);
    void EndWait(int cell, Change& change);

    Board& board_;
    const ResourceManager& resources_;
    IMineStorage& storage_;
    int paused_ = -1;
};

}  // namespace Game::MergeGames::MergeMiner
