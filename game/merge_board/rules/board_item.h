// An item with everything that happens to it: webs, blockers, bubbles, emitters, boxes, timers. A plain value, whoever
// shows it. An empty cell holds one without a key.
//
// Times are whole seconds since 1970, durations whole seconds. `now` is given by the caller, chance comes from the
// outside.
#pragma once
#include "game/merge_board/items/settings.h"

namespace Game::MergeGames {

enum class BubbleType { None = 0, UnlockByDiamonds = 1, UnlockByAds = 2 };

struct RemainingTime {
    int Seconds = 0;
    float Fill = 0;  // of the item's timer, 0 to 1
};

// The source of a box's items that aren't in its own list.
class IBoxItemsSource {
  public:
    virtual ~IBoxItemsSource() = default;
    // The first story day from `start` on that brings emitters, or -1; and what it brings, nothing when it can't be
    // read.
    virtual int SearchGameDayTaskEmitters(int start) = 0;
    virtual std::vector<BoardItem> ReadGameDayTaskEmitters(int day) = 0;
    // The last day that a box was filled from. It is stored with the player.
    virtual int GetBoxDayTask() = 0;
    virtual void SetBoxDayTask(int day) = 0;
    // The item that the scene's script chooses for a box of that level.
    virtual std::optional<BoardItem> GetItemFromItemsBox(int boxLevel) = 0;
};

class BoardItemState : public BoardItem {
  public:
    BoardItemState() = default;
    // A new item, or a stored one with its state. Text that can't be read is an error line and gives a new item.
    BoardItemState(const MergeGameSettings& content, const BoardItem& item, std::string_view data = {});
    // The same by key; nothing when the content has no such item.
    static std::optional<BoardItemState> Load(const MergeGameSettings& content, std::string_view itemKey,
                                              std::string_view data = {});
    static BoardItemState Blocked(std::shared_ptr<const BlockerInfo> blocker);

    // Its stored state beside its key; nothing for an item that only lies there.
    std::optional<std::string> GetData() const;

    // The web stays, emitters and boxes begin anew.
    void IncLevel(const MergeGameSettings& content) { SetLevel(content, Level + 1); }
    void DecLevel(const MergeGameSettings& content) { SetLevel(content, Level - 1); }

    // --- Webs, blockers, marks

    bool IsLocked() const { return locked_ == 1; }
    void SetLocked(bool locked) { locked_ = locked; }

    int BlockLevel() const { return Blocker ? Blocker->Level : 0; }
    // The blocker opens: what it hides lies in a web.
    void OpenBlocker(const MergeGameSettings& content);

    int MergeTournamentReward() const { return tournamentReward_; }
    void SetMergeTournamentReward(int value);
    void ResetMergeTournamentReward() { tournamentReward_ = 0; }

    // In gold; 0 where it can't be sold.
    int SellCost() const { return Settings && !IsLocked() && !InBubble() ? Settings->SellCost : 0; }

    // --- Bubbles

    static constexpr int BubbleTime = 60;
    MergeGames::BubbleType BubbleType() const { return bubbleType_; }
    bool InBubble() const { return bubbleType_ != MergeGames::BubbleType::None; }
    void AssignBubble(MergeGames::BubbleType type, int64_t now) { bubbleType_ = type, bubbleTimestamp_ = now; }
    void RemoveBubble() { AssignBubble(MergeGames::BubbleType::None, 0); }
    void DelayBubble(int64_t seconds) { bubbleTimestamp_ += seconds; }
    std::optional<RemainingTime> GetBubbleRemainingTime(int64_t now) const;

    // --- Emitters. A cycle is a number of items and the time until the next one; emptied before, the emitter
    // recharges.

    MergeGames::EmitterType EmitterType() const;
    int64_t EmitterTimestamp() const { return emitterTimestamp_; }
    int EmitterItemsCount() const { return itemsCount_; }
    bool EmitterCycleStarted() const { return emitterTimestamp_ > 0; }
    bool EmitterLocked() const { return emitterLockTime_ != 0; }
    const EmitterCycle* GetEmitterCycle() const { return GetCycle(emitterSubCycle_); }
    // With the energy boost the item comes one level higher where there is one. Nothing: nothing changed.
    std::optional<BoardItem> TryEmitterDropItem(const MergeGameSettings& content, int64_t now, bool energyBoost);
    // Nothing for a temporary emitter past its last cycle.
    std::optional<RemainingTime> GetCycleRemainingTime(int64_t now) const;
    bool OnCycleTimeFinished();
    // Starts all over when the delay since the first drop has passed.
    bool ResetCycle(int64_t now);

    // --- Boxes. Locked until the player starts their timer, or closed until opened; then one item per tap.

    bool BoxLocked() const { return IsBox() && boxLocked_ > 0; }
    bool BoxClosed() const { return IsBox() && boxClosed_ > 0; }
    bool IsBox() const { return Settings && Settings->Box; }
    bool HasLockTime() const { return IsBox() && Settings->Box->LockedTime > 0; }
    bool BoxTimerShown() const { return HasLockTime() && !BoxLocked() && boxUnlockTimestamp_ != 0; }
    bool BoxIsOpen() const { return IsBox() && !BoxLocked() && !BoxTimerShown() && !BoxClosed(); }
    bool IsStoryBox() const;   // it brings what the orders of the next days need
    bool IsScriptBox() const;  // it brings what the scene's script chooses
    bool BoxCanOpenAutomaticaly() const { return BoxClosed() && IsStoryBox(); }
    // `itemsInBox` is what is left; 0 also where nothing came out. Such a box is used up.
    std::optional<BoardItem> TryDropItemFromBox(IBoxItemsSource& source, int& itemsInBox);
    void UnlockBox(int64_t now) { boxLocked_ = 0, boxUnlockTimestamp_ = now; }
    int64_t GetBoxUnlockTime() const;  // 0 when no timer runs
    std::optional<RemainingTime> GetBoxLockRemainingTime(int64_t now) const;
    void OnBoxTimeFinished() { boxUnlockTimestamp_ = 0; }
    void OpenChest() { boxClosed_ = 0; }

    // No timer waits longer than its own length, also when the clock was ahead once. Whether one did.
    bool CorrectTimes(int64_t now);

    // The timer that it shows: its bubble's, its recharge's or its lock's. Nothing when none runs.
    std::optional<RemainingTime> GetTimer(int64_t now) const;

    std::shared_ptr<const ChainItemSettings> Settings;  // none for a key that the content has none for
    std::shared_ptr<const BlockerInfo> Blocker;         // covers the cell
    bool TaskMark = false;                              // an order needs it

    static void Describe();

  private:
    void SetLevel(const MergeGameSettings& content, int level);
    void FindSettings(const MergeGameSettings& content);
    void BeginAnew();
    bool IsNeedSerialize() const;
    bool IsPastLastCycle() const;
    static std::optional<BoardItem> GetDropItem(const std::vector<BoardItemCount>& list);

    const EmitterCycle* GetCycle(int index) const;
    bool IsLastCycleOfTemporaryEmitter() const;
    void FillFrom(const EmitterCycle& cycle);
    std::optional<BoardItem> DropFromStoryBox(IBoxItemsSource& source, int& itemsInBox);

    int locked_ = 0;
    int64_t bubbleTimestamp_ = 0;
    MergeGames::BubbleType bubbleType_ = MergeGames::BubbleType::None;
    int64_t emitterStartTime_ = 0;  // of the first drop of a full first cycle, when a reset is due some time
    int64_t emitterTimestamp_ = 0;  // of the current cycle
    int itemsCount_ = 0;            // left in the cycle or box; in a box of the story: already taken
    int emitterSubCycle_ = 0;
    int64_t emitterLockTime_ = 0;  // when it ran empty
    int boxLocked_ = 0;
    int boxClosed_ = 0;
    int64_t boxUnlockTimestamp_ = 0;
    int boxDayTask_ = 0;       // 0: not chosen yet, -1: there was none
    int cycleTimeForced_ = 0;  // the largest int for a cycle without time
    int tournamentReward_ = 0;
};

}  // namespace Game::MergeGames
