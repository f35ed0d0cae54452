// An item with its state: web, blocker, and its parts for bubbles, emitters and boxes. A plain value, independent of any
// view. An empty cell holds one without a key.
//
// Times are Unix times in seconds, durations are seconds. The caller passes `now`; random numbers come from
// TheEnvironment().
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/merge_board/items/settings.h"

namespace Game::MergeGames {

enum class BubbleType { None = 0, UnlockByDiamonds = 1, UnlockByAds = 2 };

struct RemainingTime {
    int Seconds = 0;
    float Fill = 0;  // share of the timer that has passed, 0 to 1

    // Returns the rest of a timer that was started at `start` and runs for `duration` seconds.
    static RemainingTime Of(int64_t start, int duration, int64_t now);
};

// Chooses an item at random. `Count` is its weight.
std::optional<BoardItem> ChooseItem(const std::vector<BoardItemCount>& list);

struct BubbleState {
    static constexpr int Duration = 60;

    BubbleType Type = BubbleType::None;
    int64_t Start = 0;
    std::optional<RemainingTime> GetRemainingTime(int64_t now) const;
};

// An emitter gives items in cycles: a number of items, and the time until the next cycle. If it runs empty earlier, it
// recharges until then.
class EmitterState {
  public:
    EmitterType Type() const { return settings_ ? settings_->Type : EmitterType::None; }
    explicit operator bool() const { return Type() != EmitterType::None; }  // false: the item isn't an emitter
    const EmitterCycle* GetCycle() const { return GetCycle(cycle_); }  // null for a temporary emitter past its last one
    int ItemsLeft() const { return itemsLeft_; }
    int64_t CycleStart() const { return cycleStart_; }
    bool IsRecharging() const { return *this && emptySince_ != 0; }
    // Returns the time until the next cycle, or nothing for a temporary emitter past its last one.
    std::optional<RemainingTime> GetRemainingTime(int64_t now) const;
    static constexpr int Unlimited = INT32_MAX;  // seconds that remain if the cycle lasts until its last item

    // Takes out the next item, or returns nothing and changes nothing. With the energy boost, the item is one level
    // higher if the chain has that level.
    std::optional<BoardItem> TryDropItem(const MergeGameSettings& content, int64_t now, bool energyBoost);
    // Starts the next cycle. Returns false if a temporary emitter is already past its last one.
    bool StartNextCycle();
    // Returns to the first cycle if the reset delay since the first drop has passed. Returns whether it has.
    bool ResetCycle(int64_t now);

  private:
    friend class BoardItemState;
    const EmitterCycle* GetCycle(int index) const;
    bool IsInLastCycle() const;  // of a temporary emitter
    bool IsUsedUp() const;
    void Reset();

    std::shared_ptr<const EmitterSettings> settings_;
    int64_t firstDrop_ = 0;   // of a full first cycle; only set if the emitter has a reset delay
    int64_t cycleStart_ = 0;  // 0 until the first drop
    int itemsLeft_ = 0;       // in the current cycle
    int cycle_ = 0;
    int64_t emptySince_ = 0;  // 0 unless it recharges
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

// A box is locked until the player starts its timer, or closed until they open it; then each tap gives an item.
class BoxState {
  public:
    explicit operator bool() const { return settings_ != nullptr; }  // false: the item isn't a box
    bool HasTimer() const { return settings_ && settings_->LockedTime > 0; }
    bool IsLocked() const { return settings_ && locked_ > 0; }
    bool IsBeingUnlocked() const { return HasTimer() && !IsLocked() && unlockStart_ != 0; }
    bool IsClosed() const { return settings_ && closed_ > 0; }
    bool IsOpen() const { return settings_ && !IsLocked() && !IsBeingUnlocked() && !IsClosed(); }
    bool IsStoryBox() const;   // gives the emitters that the orders of the next days need
    bool IsScriptBox() const;  // gives items that the scene's script chooses
    bool OpensAutomatically() const { return IsClosed() && IsStoryBox(); }

    void Unlock(int64_t now) {
        locked_ = 0;
        unlockStart_ = now;
    }
    void FinishUnlocking() { unlockStart_ = 0; }
    int64_t GetUnlockTime() const;  // when the timer ends; 0 if none has been started
    std::optional<RemainingTime> GetRemainingTime(int64_t now) const;
    void Open() { closed_ = 0; }
    // `itemsInBox` receives the number of items left. At 0 the box is used up, even if nothing came out.
    std::optional<BoardItem> TryDropItem(IBoxItemsSource& source, int boxLevel, int& itemsInBox);

  private:
    friend class BoardItemState;
    std::optional<BoardItem> DropFromStory(IBoxItemsSource& source, int& itemsInBox);
    void Reset();

    std::shared_ptr<const BoxSettings> settings_;
    int locked_ = 0, closed_ = 0;  // 0 or 1, as they are stored
    int64_t unlockStart_ = 0;      // 0 unless the timer runs
    int itemsLeft_ = 0;            // in a box that isn't a story box
    int itemsTaken_ = 0;           // out of a story box
    static constexpr int NotChosen = 0, StoryIsOver = -1;
    int storyDay_ = NotChosen;  // whose emitters a story box gives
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

    // Turns this into another item, which stays in the web or bubble. Emitters and boxes are new unless `keepsState`. Logs
    // an error and returns false if the content doesn't have the item.
    bool Assign(const MergeGameSettings& content, const BoardItem& item, bool keepsState = false);
    // Both work like Assign().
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
    bool InBubble() const { return Bubble.Type != BubbleType::None; }

    // Resets start times in the future to `now`. They occur if the device's clock was ahead, and would make a timer run
    // longer than its duration. Returns whether there were any.
    bool CorrectTimes(int64_t now);

    // Returns the timer to show: the bubble's, the emitter's recharge or the box's lock. Nothing if none runs.
    std::optional<RemainingTime> GetTimer(int64_t now) const;

    std::shared_ptr<const ChainItemSettings> Settings;  // null if the content has none for this key
    std::shared_ptr<const BlockerInfo> Blocker;         // set while the cell is closed
    bool TaskMark = false;                              // an order needs this item
    bool IsChangedByScript = false;                     // until BoardMoves has stored the change

    // Most items lack some of these parts, whose functions then return false, 0 or nothing.
    BubbleState Bubble;
    EmitterState Emitter;
    BoxState Box;

    static void Describe();

  private:
    void SetLevel(const MergeGameSettings& content, int level);
    void SetItem(const MergeGameSettings& content, const BoardItem& item, bool keepsState);
    void FindSettings(const MergeGameSettings& content);
    bool IsNeedSerialize() const;
    int ItemsCount() const;
    void SetItemsCount(int count);

    int locked_ = 0;
    int tournamentReward_ = 0;
};

}  // namespace Game::MergeGames
