// An item with its state: web, blocker, bubble, emitter, box and timers. A plain value, independent of any view. An
// empty cell holds one without a key.
//
// Times are Unix times in seconds, durations are seconds. The caller passes `now`; random numbers come from
// TheEnvironment().
#pragma once
#include "game/merge_board/items/settings.h"

namespace Game::MergeGames {

enum class BubbleType { None = 0, UnlockByDiamonds = 1, UnlockByAds = 2 };

struct RemainingTime {
    int Seconds = 0;
    float Fill = 0;  // share of the timer that has passed, 0 to 1
};

// Chooses the items of boxes that don't have a list of their own.
class IBoxItemsSource {
  public:
    virtual ~IBoxItemsSource() = default;
    // The first story day from `start` on whose orders need new emitters, or -1.
    virtual int SearchGameDayTaskEmitters(int start) = 0;
    // The emitters of that day; empty if it can't be read.
    virtual std::vector<BoardItem> ReadGameDayTaskEmitters(int day) = 0;
    // The last story day that a box was filled from. Persisted with the player's data.
    virtual int GetBoxDayTask() = 0;
    virtual void SetBoxDayTask(int day) = 0;
    // The item that the scene's script chooses for a box of this level.
    virtual std::optional<BoardItem> GetItemFromItemsBox(int boxLevel) = 0;
};

class BoardItemState : public BoardItem {
  public:
    BoardItemState() = default;
    // Creates a new item, or a stored one with its state. Logs an error and creates a new item if `data` can't be read.
    BoardItemState(const MergeGameSettings& content, const BoardItem& item, std::string_view data = {});
    // Creates the item with this key, or returns nothing if the content doesn't have it.
    static std::optional<BoardItemState> Load(const MergeGameSettings& content, std::string_view itemKey,
                                              std::string_view data = {});
    static BoardItemState Blocked(std::shared_ptr<const BlockerInfo> blocker);

    // Returns the state that is stored beside the key, as JSON; nothing for an item without state.
    std::optional<std::string> GetData() const;

    // Both keep a web, and reset the state of emitters and boxes.
    void IncLevel(const MergeGameSettings& content) { SetLevel(content, Level + 1); }
    void DecLevel(const MergeGameSettings& content) { SetLevel(content, Level - 1); }

    // --- Webs, blockers, marks

    bool IsLocked() const { return locked_ == 1; }
    void SetLocked(bool locked) { locked_ = locked; }

    int BlockLevel() const { return Blocker ? Blocker->Level : 0; }
    // Replaces the blocker by the item that it hides, in a web.
    void OpenBlocker(const MergeGameSettings& content);

    int MergeTournamentReward() const { return tournamentReward_; }
    void SetMergeTournamentReward(int value);
    void ResetMergeTournamentReward() { tournamentReward_ = 0; }

    // Price in gold; 0 if the item can't be sold.
    int SellCost() const { return Settings && !IsLocked() && !InBubble() ? Settings->SellCost : 0; }

    // --- Bubbles

    static constexpr int BubbleTime = 60;
    MergeGames::BubbleType BubbleType() const { return bubbleType_; }
    bool InBubble() const { return bubbleType_ != MergeGames::BubbleType::None; }
    void AssignBubble(MergeGames::BubbleType type, int64_t now) { bubbleType_ = type, bubbleTimestamp_ = now; }
    void RemoveBubble() { AssignBubble(MergeGames::BubbleType::None, 0); }
    std::optional<RemainingTime> GetBubbleRemainingTime(int64_t now) const;

    // --- Emitters. A cycle is a number of items and the time until the next cycle. An emitter that runs empty earlier
    // recharges until then.

    MergeGames::EmitterType EmitterType() const;
    int64_t EmitterTimestamp() const { return emitterTimestamp_; }
    int EmitterItemsCount() const { return itemsCount_; }
    bool EmitterCycleStarted() const { return emitterTimestamp_ > 0; }
    bool EmitterLocked() const { return emitterLockTime_ != 0; }
    const EmitterCycle* GetEmitterCycle() const { return GetCycle(emitterSubCycle_); }
    // Takes out the next item, or returns nothing and changes nothing. With the energy boost, the item is one level
    // higher if the chain has that level.
    std::optional<BoardItem> TryEmitterDropItem(const MergeGameSettings& content, int64_t now, bool energyBoost);
    // Returns nothing for a temporary emitter past its last cycle.
    std::optional<RemainingTime> GetCycleRemainingTime(int64_t now) const;
    // Starts the next cycle. Returns false if a temporary emitter is already past its last one.
    bool OnCycleTimeFinished();
    // Returns to the first cycle if the reset delay since the first drop has passed. Returns whether it has.
    bool ResetCycle(int64_t now);

    // --- Boxes. A box is locked until the player starts its timer, or closed until they open it; then each tap gives
    // an item.

    bool BoxLocked() const { return IsBox() && boxLocked_ > 0; }
    bool BoxClosed() const { return IsBox() && boxClosed_ > 0; }
    bool IsBox() const { return Settings && Settings->Box; }
    bool HasLockTime() const { return IsBox() && Settings->Box->LockedTime > 0; }
    bool BoxTimerShown() const { return HasLockTime() && !BoxLocked() && boxUnlockTimestamp_ != 0; }
    bool BoxIsOpen() const { return IsBox() && !BoxLocked() && !BoxTimerShown() && !BoxClosed(); }
    bool IsStoryBox() const;   // gives the emitters that the orders of the next days need
    bool IsScriptBox() const;  // gives items that the scene's script chooses
    bool BoxCanOpenAutomaticaly() const { return BoxClosed() && IsStoryBox(); }
    // `itemsInBox` receives the number of items left. At 0 the box is used up, even if nothing came out.
    std::optional<BoardItem> TryDropItemFromBox(IBoxItemsSource& source, int& itemsInBox);
    void UnlockBox(int64_t now) { boxLocked_ = 0, boxUnlockTimestamp_ = now; }
    int64_t GetBoxUnlockTime() const;  // when the timer ends; 0 if none has been started
    std::optional<RemainingTime> GetBoxLockRemainingTime(int64_t now) const;
    void OnBoxTimeFinished() { boxUnlockTimestamp_ = 0; }
    void OpenChest() { boxClosed_ = 0; }

    // Resets start times in the future to `now`. They occur if the device's clock was ahead, and would make a timer run
    // longer than its duration. Returns whether there were any.
    bool CorrectTimes(int64_t now);

    // Returns the timer to show: the bubble's, the emitter's recharge or the box's lock. Nothing if none runs.
    std::optional<RemainingTime> GetTimer(int64_t now) const;

    std::shared_ptr<const ChainItemSettings> Settings;  // null if the content has none for this key
    std::shared_ptr<const BlockerInfo> Blocker;         // set while the cell is closed
    bool TaskMark = false;                              // an order needs this item

    static void Describe();

  private:
    void SetLevel(const MergeGameSettings& content, int level);
    void FindSettings(const MergeGameSettings& content);
    void ResetState();
    bool IsNeedSerialize() const;
    bool IsUsedUp() const;
    static std::optional<BoardItem> GetDropItem(const std::vector<BoardItemCount>& list);

    const EmitterCycle* GetCycle(int index) const;
    bool IsLastCycleOfTemporaryEmitter() const;
    void FillFrom(const EmitterCycle& cycle);
    std::optional<BoardItem> DropFromStoryBox(IBoxItemsSource& source, int& itemsInBox);

    int locked_ = 0;
    int64_t bubbleTimestamp_ = 0;
    MergeGames::BubbleType bubbleType_ = MergeGames::BubbleType::None;
    int64_t emitterStartTime_ = 0;  // first drop of a full first cycle; only set if the emitter has a reset delay
    int64_t emitterTimestamp_ = 0;  // start of the current cycle
    int itemsCount_ = 0;            // left in the cycle or box; for a story box: already taken
    int emitterSubCycle_ = 0;
    int64_t emitterLockTime_ = 0;  // when the emitter ran empty
    int boxLocked_ = 0;
    int boxClosed_ = 0;
    int64_t boxUnlockTimestamp_ = 0;
    int boxDayTask_ = 0;       // of a story box; 0: not chosen yet, -1: the story has no more
    int cycleTimeForced_ = 0;  // INT32_MAX in a cycle without a time limit
    int tournamentReward_ = 0;
};

}  // namespace Game::MergeGames
