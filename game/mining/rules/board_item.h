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
    // A new item, or a stored one with its state. Text that can't be read is an error line and gives a new item.
    BoardItemModel(const ResourceManager& resources, const BoardItem& item,
                   std::shared_ptr<const LocationProperty> property = {});
    // As the map has it: everything but walls is held by what stands around it. Nothing, with an error line, for a word
    // that names nothing.
    static BoardItemModel FromMap(const ResourceManager& resources, const LocationInfo& location, int cell);
    // As it was stored. Where the content doesn't know it any more, the cell is empty, or begins anew if it gave keys.
    static BoardItemModel Load(const ResourceManager& resources, const LocationInfo& location, int cell,
                               const std::string& key, std::string_view data);
    std::string GetData() const;  // what is stored beside its key; empty for an item that only lies there

    // What it is; null where it has none
    std::shared_ptr<const ChainInfo> Chain;
    std::shared_ptr<const ChainItemSettings> Settings;
    std::shared_ptr<const LocationProperty> Property;

    bool Locked = false;    // what stands around it doesn't let it go yet
    bool TaskMark = false;  // it is set aside for a fog
    // A first step's script keeps it out of the way: it hears no finger, and its figure stands still.
    bool LockedByTutorial = false;

    Point SizeInCells() const { return Chain ? Chain->SizeInCells : Point(1, 1); }
    bool IsLarge() const { return SizeInCells() != Point(1, 1); }
    bool IsCurrency() const { return Is(ChainType::Currency) && Chain->Currency; }
    bool IsWall() const { return Is(ChainType::Wall); }
    bool IsBarrier() const { return Property && Property->Barrier; }
    bool IsStatic() const { return IsWall() || (Settings && Settings->Static); }
    bool IsLastLevel() const { return Chain && Level >= Chain->Count; }
    void IncLevel(const ResourceManager& resources);  // it keeps what it holds inside

    // --- Emitters. A cycle is bought, then its items come out, over several taps where there is no room for all.

    bool IsEmitter() const { return Is(ChainType::Emitter) && Property && Property->Emitter; }
    bool IsEndlessEmitter() const { return Is(ChainType::Emitter) && Property && Property->EndlessEmitter; }
    bool IsAnyEmitter() const { return IsEmitter() || IsEndlessEmitter(); }
    bool IsEmitterEmpty() const { return IsAnyEmitter() && !GetCycle(); }
    bool IsEmitterLocked() const { return emitterLockTime_ > 0; }  // it rests
    const EmitterCycle* GetCycle() const;                          // null when it is empty
    int CyclesLeft() const;                                        // the current one included
    // Of the next tap. None: it costs nothing, or there is nothing to come.
    std::optional<CurrencyValue> GetDropPrice() const;
    std::vector<std::string> GetDropItems() const;            // what is left of the current cycle, bought or not
    int DropsLeft() const { return emitterPaidItemsCount_; }  // of what is bought already
    void BuyCycle();  // unless it is bought already. One without items is over at once
    void DropItem();
    void LockEmitter(int64_t now) { emitterLockTime_ = now; }
    void UnlockEmitter() { emitterLockTime_ = 0, emitterDropIndex_ = 0; }

    // --- What takes its time: an emitter that rests, a find that is forged. Diamonds end it.

    bool IsBuilding() const { return buildTime_ > 0; }
    void StartBuild(int64_t now) { buildTime_ = now; }
    void BuildCompleted() { buildTime_ = 0; }
    std::optional<RemainingTime> GetTimer(int64_t now) const;  // nothing when there is nothing to wait for
    int GetUnlockPrice(int64_t now) const;                     // it falls with the time, to 0
    // Nothing waits longer than its own time, also when the clock was ahead once. Whether it did.
    bool CorrectTimes(int64_t now);

    // --- Items that found no room are kept inside.

    const std::vector<BoardItemCount>& StoredItems() const { return storedItems_; }
    bool HasStoredItems() const { return !storedItems_.empty(); }
    void StoreItem(const BoardItem& item, int count = 1);
    BoardItem TakeStoredItem();  // the last first

    static void Describe();

  private:
    bool Is(ChainType type) const { return Chain && Chain->Type == type; }
    const EmitterCycles* Cycles() const;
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

}  // namespace Game::MergeGames::MergeMiner
