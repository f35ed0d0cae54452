// What the player can do in the mine, without any view. Each action is stored as a whole before it returns: items,
// event energy, points, fog, money. It returns what happened as a list of events in order, so that the view needs no
// rules. An action that isn't possible changes nothing and returns the reason.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/mining/rules/board.h"

namespace Game::MergeMiner {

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
        Moved,          // the item came from `from`, which is its own cell if the drop was refused
        MadeRoom,       // a dropped item pushed this one aside, out of `from`
        Merged,         // `item` was dropped onto the one in the cell, whose level has risen
        BarrierOpened,  // `item` was dropped from `from` onto the barrier `was`
        Gave,           // the emitter was tapped and gave something
        Spawned,        // the item came out of what is or was in `from`
        EmitterGone,    // the emitter `was` is empty and was removed, for `points` points
        EmitterRests,   // the endless emitter is empty
        Woke,           // the endless emitter gives again
        Built,          // the item is no longer being built
        Collected,      // `was` was turned into `points` of its currency
        Given,          // `was` was used up to remove the fog `blocker`
        FogLifted,      // the fog `blocker` was removed, for `points` points; the cells under it are visible
        Unlocked,       // the item is no longer locked
        Changed,        // the item's mark or state has changed
        FogReached,     // the fog `blocker` came into reach: the player sees what it requires
        FogLost,        // the fog `blocker` is out of reach again
        FogReady,       // all that `blocker` requires is on the board
        FogNotReady,    // something that `blocker` requires is missing again
        // Nothing changed, for this reason:
        NoPlace,    // there is no free cell
        NoMoney,    // the player can't afford it; the shop opens by itself
        MaxLevel,   // both items have the highest level
        ForTask,    // one item is reserved for a blocker
        IsBuilding  // one item is still being built
    };
    What what;
    int cell = 0;
    int from = -1;
    BoardItemModel item = {}, was = {};
    int points = 0;
    std::shared_ptr<const LocationBlocker> blocker = {};
};
using MineEvents = std::vector<MineEvent>;

// What an action stores in one transaction.
struct MineChange {
    std::set<int> cells;                             // that have changed
    int keys = 0;                                    // points towards the prizes
    std::shared_ptr<const LocationBlocker> blocker;  // null unless one was removed
    CurrencyValue earned;
};

class IMineStorage {
  public:
    virtual ~IMineStorage() = default;
    // Returns false once the event has ended: the mine closes with it, even if its screen is still open.
    virtual bool IsOpen() { return true; }
    // Stores everything or nothing. If that fails, the game restarts from what is stored.
    virtual void Store(const Board& board, const MineChange& change) = 0;
    // Takes the price and runs `paidAction` in one unit of work. Returns false and changes nothing if the player can't
    // afford it. By default everything is free.
    virtual bool Pay(CurrencyValue price, const char* what, const std::function<void()>& paidAction) {
        paidAction();
        return true;
    }
};

class MineMoves {
  public:
    // All arguments must outlive this object.
    MineMoves(Board& board, const ResourceManager& resources, IMineStorage& storage);

    // --- Items

    bool CanDrag(int cell) const;
    bool CanInteract(int cell) const;  // false for what can't be moved
    bool IsReady(int cell) const;      // in play, and neither moving, resting nor being built
    UseItemsResult Validate(int from, int to) const;
    // Drops the item from `from` onto `to`, which may be the same cell.
    MineEvents Drop(int from, int to, int64_t now);
    bool WouldMerge(int from, int to) const;  // or open a barrier

    // Handles a tap on the selected cell: emitters give items, currency is collected, other items release what is
    // stored in them.
    MineEvents Activate(int cell, int64_t now);

    // Ends a rest or a build for diamonds. `price` is the one that the player has seen; it may have fallen since.
    int GetUnlockPrice(int cell, int64_t now) const;
    MineEvents Unlock(int cell, int price);

    // --- Fog, by its index in Board::Blockers()

    MineEvents RemoveBlocker(int blocker);

    // --- Time. Called in each frame while the player is watching: ends rests and builds that are over, and releases
    // stored items where there is room. Pause() stops the time of one cell while the player decides whether to pay; -1
    // for none.
    MineEvents AdvanceTimers(int64_t now);
    void Pause(int cell) { paused_ = cell; }

  private:
    struct Change;
    void Merge(int cell, BoardItemModel item, int from, int64_t now, Change& change);
    void OpenBarrier(int cell, BoardItemModel item, int from, Change& change);
    void Scatter(int cell, const std::vector<BoardItemCount>& items, Change& change);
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

}  // namespace Game::MergeMiner
