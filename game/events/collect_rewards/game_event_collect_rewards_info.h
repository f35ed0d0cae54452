#pragma once
#include <string>
#include <vector>

#include "game/events/cadenced_event.h"
#include "game/rewards/reward.h"

namespace Game::GameEvents {

struct CollectRewardsSettings : EventSettings {
    int startDay = 1;                // day of the week, from 1 (Monday) to 7 (Sunday)
    std::string startTime = "0:00";  // UTC
    CollectRewardsSettings() { Duration = 3; }
    // Returns the time left until the event closes, 0 while it is closed. If the duration extends past Sunday, the
    // event still counts as closed from Monday on: a run in progress continues, but none begins.
    TimeSpan UntilClosing(DateTime now) const;
    TimeSpan WeeklyStartTime() const;  // since the beginning of Monday
    static void Describe();
};

// Harvest Days: on certain days of each week, orders fill a chain of prizes, which are granted as soon as they are
// reached.
class GameEventCollectRewardsInfo final : public RewardEvent {
  public:
    GameEventCollectRewardsInfo() { Follow(settings_); }
    GameEventType Type() const override { return GameEventType::GrindInMainGame; }
    bool IsAvailable() const override;
    void CatchUp() override;
    std::string ClosingWindow() const override { return "WinCollectRewardsEventFinish"; }
    void OnOrderFilled(const MergeGames::BaseTask& order, const std::vector<MergeGames::BoardEvent>& taken) override;

    // Returns the points for an order. Up to 50 gold, each gold coin is a point. Above that, the points grow
    // logarithmically: 1000 gold give 85.
    static int PointsFor(const MergeGames::BaseTask& order);

    struct Item {
        Game::Reward reward;
        int cost;  // points needed after the previous prize
    };
    const std::vector<Item>& Items() const { return items_; }
    int CurItemIndex() const { return index_; }  // index of the next prize
    int Value() const { return value_; }         // points towards the next prize
    void AddValue(int value);
    struct Progress {
        int current, total;
    };
    Progress GetLocalProgress() const;  // towards the next prize; full if all are reached
    float GetAbsoluteProgress() const;  // in prizes

    Event<> OnValueChanged;
    static void Describe();

  protected:
    const EventSettings& Settings() const override { return *settings_; }
    const char* WindowName() const override { return "WinCollectRewardsEvent"; }
    void ReadSettings() override;
    void FitProgress() override;
    void OnActivate() override;
    TimeSpan PauseAfter(EventEnd) const override { return {}; }
    void OnRunEnded(EventEnd end) override;
    bool AvailableInEndlessMode() const override { return false; }

  private:
    bool IsOpen() const { return UntilClosing().ticks > 0; }
    TimeSpan UntilClosing() const;
    Task<> WaitForOpening();

    RemoteConfigJson<CollectRewardsSettings> settings_{"event_collect_rewards"};
    CollectRewardsSettings hours_;  // opening hours, as set when this run of the game began
    std::vector<Item> items_;
    int value_ = 0, index_ = 0;
};

}  // namespace Game::GameEvents
