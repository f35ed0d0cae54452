#pragma once
#include "game/events/cadenced_event.h"
#include "game/rewards/reward.h"

namespace Game::GameEvents {

struct CollectRewardsSettings : EventSettings {
    int startDay = 1;                // of the week: 1 is Monday, 7 Sunday
    std::string startTime = "0:00";  // UTC
    CollectRewardsSettings() { Duration = 3; }
    // What is left of its days, 0 outside of them. A week begins on Monday: later than that they don't last.
    TimeSpan UntilClosing(DateTime now) const;
    static void Describe();
};

// Harvest Days: on some days of each week wishes fill a chain of prizes, which are paid as soon as they are reached.
class GameEventCollectRewardsInfo final : public RewardEvent {
  public:
    GameEventCollectRewardsInfo() { Follow(settings_); }
    GameEventType Type() const override { return GameEventType::GrindInMainGame; }
    bool IsAvailable() const override;
    void CatchUp() override;
    void OnOrderFilled(const MergeGames::BaseTask& order, const std::vector<MergeGames::BoardEvent>& taken) override;
    void OnGuestPays(Vector2 from) override;

    struct Item {
        Game::Reward reward;
        int cost;  // points from the prize before it
    };
    const std::vector<Item>& Items() const { return items_; }
    int CurItemIndex() const { return index_; }  // of the prize that is next
    int Value() const { return value_; }         // points on the way to it
    void AddValue(int value);
    struct Progress {
        int current, total;
    };
    Progress GetLocalProgress() const;  // to the next prize; all of the last one when there is none any more
    float GetAbsoluteProgress() const;  // in prizes

    Event<> OnValueChanged;
    Event<Vector2> OnFruitThrown;  // by a guest whose wish has changed the value; from that place of the screen
    bool IsFruitOnItsWay() const { return isOnItsWay_; }  // that is still to come
    static void Describe();

  protected:
    const EventSettings& Settings() const override { return *settings_; }
    const char* WindowName() const override { return "WinCollectRewardsEvent"; }
    void ReadEntry(const std::shared_ptr<LuaTable>& entry) override;
    void OnActivate() override;
    TimeSpan PauseAfter(EventEnd) const override { return {}; }
    void OnOver(EventEnd end) override;
    bool AvailableInEndlessMode() const override { return false; }

  private:
    bool IsOpen() const { return UntilClosing().ticks > 0; }
    TimeSpan UntilClosing() const;
    Task<> WaitForItsDays();

    RemoteConfigJson<CollectRewardsSettings> settings_{"event_collect_rewards"};
    std::vector<Item> items_;
    int value_ = 0, index_ = 0;
    bool isOnItsWay_ = false;
};

}  // namespace Game::GameEvents
