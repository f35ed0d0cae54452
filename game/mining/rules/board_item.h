// An item of the mine with its complete state: a plain value that doesn't depend on the view. An empty cell holds an
// item without a key.
//
// Times are whole seconds since 1970, durations whole seconds.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/merge_board/rules/board_item.h"
#include "game/mining/rules/location.h"

namespace Game::MergeMiner {

using MergeGames::RemainingTime;

class BoardItemModel : public BoardItem {
  public:
    BoardItemModel() = default;
    // Creates an item in its initial state.
    BoardItemModel(const ResourceManager& resources, const BoardItem& item,
                   std::shared_ptr<const LocationProperty> property = {});
    // Creates the item that the location's map has for the cell. All items except walls start locked. Returns an empty
    // item and logs an error for an unknown word.
    static BoardItemModel FromMap(const ResourceManager& resources, const LocationInfo& location, int cell);
    // Restores a stored item, in its initial state if `data` can't be read. If the content no longer has the item,
    // returns an empty one, or the map's item if it was an emitter that gives points when it is empty.
    static BoardItemModel Load(const ResourceManager& resources, const LocationInfo& location, int cell,
                               const std::string& key, std::string_view data);
    std::string GetData() const;  // the state that is stored beside the key; empty for an initial state

    // From the content; null if not defined
    std::shared_ptr<const ChainInfo> Chain;
    std::shared_ptr<const ChainItemSettings> Settings;
    std::shared_ptr<const LocationProperty> Property;

    bool Locked = false;    // can't be used until a neighbouring cell is empty or unlocked
    bool TaskMark = false;  // reserved for a blocker
    // Set by tutorial scripts to keep the item out of the way: it ignores touches, and its figure isn't animated.
    bool LockedByTutorial = false;

    Point SizeInCells() const { return Chain ? Chain->SizeInCells : Point(1, 1); }
    bool IsLarge() const { return SizeInCells() != Point(1, 1); }
    bool IsSimpleItem() const { return Is(ChainType::Item); }
    bool IsCurrency() const { return Is(ChainType::Currency) && Chain->Currency; }
    bool IsWall() const { return Is(ChainType::Wall); }
    bool IsBarrier() const { return Property && Property->Barrier; }
    bool IsStatic() const { return Settings ? Settings->Static : IsWall(); }
    bool IsLastLevel() const { return Chain && Level >= Chain->Count; }
    void IncLevel(const ResourceManager& resources);  // keeps the stored items
    // Change the key but neither the state nor what the content defines. Return false for a malformed key.
    bool SetKey(const std::string& key);
    bool SetLevel(int level) { return SetKey(MergeGames::DataMapper::ToKey(Type, level)); }
    // Makes the item an emitter or a barrier, or with null an ordinary item again. The property is stored by its key.
    void SetProperty(std::shared_ptr<const LocationProperty> property);
    void CopyTo(BoardItemModel& other) const;  // except whether it is locked

    // --- Emitters. A cycle is bought, then its items come out, over several taps if there is no room for all.

    bool IsEmitter() const { return Is(ChainType::Emitter) && Property && Property->Emitter; }
    bool IsEndlessEmitter() const { return Is(ChainType::Emitter) && Property && Property->EndlessEmitter; }
    bool IsAnyEmitter() const { return IsEmitter() || IsEndlessEmitter(); }
    bool IsEmitterEmpty() const { return IsAnyEmitter() && !GetCycle(); }
    bool IsEmitterLocked() const { return emitterLockTime_ > 0; }  // resting
    const EmitterCycles* Cycles() const;                           // null if it isn't an emitter
    const EmitterCycle* GetCycle() const;                          // null if it is empty
    int CyclesLeft() const;                                        // including the current one
    // Returns the price of the next tap, or nullopt if it is free or nothing is left.
    std::optional<CurrencyValue> GetDropPrice() const;
    std::vector<std::string> GetDropItems() const;            // what is left of the current cycle, paid for or not
    int DropsLeft() const { return emitterPaidItemsCount_; }  // number of items that are already paid for
    void BuyCycle();  // no-op if already bought; a cycle without items ends at once
    void SetDropsLeft(int count) { emitterPaidItemsCount_ = count; }
    bool DropItem();  // returns false if nothing is paid for
    void NextDrop() { emitterDropIndex_++; }
    void LockEmitter(int64_t now) { emitterLockTime_ = now; }
    void UnlockEmitter() {
        emitterLockTime_ = 0;
        emitterDropIndex_ = 0;
    }

    // --- Waits: an emitter that rests, an item that is being built. Diamonds end them.

    bool IsBuilding() const { return buildTime_ > 0; }
    void StartBuild(int64_t now) { buildTime_ = now; }
    void BuildCompleted() { buildTime_ = 0; }
    std::optional<RemainingTime> GetTimer(int64_t now) const;  // nullopt if there is nothing to wait for
    // Returns the time left of a build. `seconds` replaces its duration unless it is 0.
    std::optional<RemainingTime> GetBuildTimer(int64_t now, int seconds = 0) const;
    int GetUnlockPrice(int64_t now) const;  // falls to 0 as time passes
    // Moves start times that are in the future, since the clock was ahead, back to `now`. Returns whether there were
    // any.
    bool CorrectTimes(int64_t now);

    // --- Stored items: those that found no free cell

    const std::vector<BoardItemCount>& StoredItems() const { return storedItems_; }
    bool HasStoredItems() const { return !storedItems_.empty(); }
    void StoreItem(const BoardItem& item, int count = 1);
    BoardItem TakeStoredItem();  // from the end of the list
    std::vector<BoardItemCount> TakeAllStoredItems() { return std::exchange(storedItems_, {}); }

    static void Describe();

  private:
    bool Is(ChainType type) const { return Chain && Chain->Type == type; }
    struct Wait {
        int seconds = 0, price = 0;
    };
    Wait GetWait() const;
    std::optional<std::vector<std::string>> StoredTexts() const;
    void ReadStoredTexts(const std::optional<std::vector<std::string>>& texts);

    std::string propertyKey_;
    int emitterDropIndex_ = 0;
    int emitterPaidItemsCount_ = 0;
    int64_t emitterLockTime_ = 0;
    int64_t buildTime_ = 0;
    std::vector<BoardItemCount> storedItems_;
};

}  // namespace Game::MergeMiner
