// An item of the mine with everything that happens to it. A plain value, whoever shows it. An empty cell holds one without
// a key.
//
// Times are whole seconds since 1970, durations whole seconds.
#pragma once
#include "game/merge_board/rules/board_item.h"
#include "game/mining/rules/location.h"

namespace Game::MergeGames::MergeMiner {

class BoardItemModel : public BoardItem {
  public:
    BoardItemModel() = default;
    // A new item. The content has to know it.
    BoardItemModel(const ResourceManager& resources, const BoardItem& item,
                   std::shared_ptr<const LocationProperty> property = {});

    // What it is; null for an empty cell, and where it has none
    std::shared_ptr<const ChainInfo> Chain;
    std::shared_ptr<const ChainItemSettings> Settings;
    std::shared_ptr<const LocationProperty> Property;

    bool Locked = false;    // what stands around it doesn't let it go yet
    bool TaskMark = false;  // it is set aside for a fog

    Point SizeInCells() const { return Chain ? Chain->SizeInCells : Point(1, 1); }
    bool IsLarge() const { return SizeInCells() != Point(1, 1); }
    bool IsCurrency() const { return Is(ChainType::Currency) && Chain->Currency; }
    bool IsWall() const { return Is(ChainType::Wall); }
    bool IsBarrier() const { return Property && Property->Barrier; }
    bool IsStatic() const { return IsWall() || (Settings && Settings->Static); }
    bool IsLastLevel() const { return Chain && Level >= Chain->Count; }
    int Worth() const;  // of money
    void IncLevel(const ResourceManager& resources);

    // --- Emitters: each cycle is bought, then its items come out, over several taps where there is no room for all.

    bool IsEmitter() const { return Is(ChainType::Emitter) && Property && Property->Emitter; }
    bool IsEndlessEmitter() const { return Is(ChainType::Emitter) && Property && Property->EndlessEmitter; }
    bool IsAnyEmitter() const { return IsEmitter() || IsEndlessEmitter(); }
    bool IsEmitterEmpty() const { return IsAnyEmitter() && !GetCycle(); }
    bool IsEmitterLocked() const { return emitterLockTime_ > 0; }  // it rests
    int CyclesLeft() const;                                        // the current one included
    const EmitterCycle* GetCycle() const;                          // null when it is empty
    std::optional<CurrencyValue> GetDropPrice() const;             // none: the next tap costs nothing
    int ItemsLeft() const { return emitterPaidItemsCount_; }       // of a cycle that is bought
    std::vector<std::string> GetDropItems() const;                 // what is left of the current cycle
    void BuyCycle();                                               // one without items is over at once
    void DropItem();
    void LockEmitter(int64_t now) { emitterLockTime_ = now; }
    void UnlockEmitter() { emitterLockTime_ = 0, emitterDropIndex_ = 0; }

    // --- Finds that are forged, and all that waits. Diamonds end it.

    bool IsBuilding() const { return buildTime_ > 0; }
    void StartBuild(int64_t now) { buildTime_ = now; }
    void BuildCompleted() { buildTime_ = 0; }
    // Of the rest or the forging; nothing when neither goes on.
    std::optional<RemainingTime> GetTimer(int64_t now) const;
    int GetUnlockPrice(int64_t now) const;  // falls with the time; 0 where there is nothing to end

    // --- Items that found no room are kept inside.

    const std::vector<BoardItemCount>& StoredItems() const { return storedItems_; }
    bool HasStoredItems() const { return !storedItems_.empty(); }
    void StoreItem(const ResourceManager& resources, const std::string& key, int count = 1);
    std::string TakeStoredItem();  // empty when there is none

    // --- As it is stored beside its key

    std::string GetData() const;  // empty for an item that only lies there
    // Text that can't be read is an error line and gives a new item.
    static BoardItemModel Load(const ResourceManager& resources, const LocationInfo& location, const std::string& key,
                               std::string_view data);

    static void Describe();

  private:
    bool Is(ChainType type) const { return Chain && Chain->Type == type; }
    const EmitterCycles* Cycles() const;

    std::string propertyKey_;
    int emitterDropIndex_ = 0;
    int emitterPaidItemsCount_ = 0;
    int64_t emitterLockTime_ = 0;
    int64_t buildTime_ = 0;
    std::vector<BoardItemCount> storedItems_;
};

}  // namespace Game::MergeGames::MergeMiner
