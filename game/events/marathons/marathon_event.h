#pragma once
#include <vector>

#include "game/events/cadenced_event.h"
#include "game/rewards/reward.h"

namespace Game::GameEvents {

// An event of an hour or a day that grants one reward after the other and ends with the last one. Each reward is
// granted and recorded in one unit of work.
class MarathonEvent : public RewardEvent {
  public:
    GameEventType Type() const override { return GameEventType::Independent; }
    int CurItemIndex() const { return index_; }  // index of the next reward
    void SetCurItemIndex(int index);             // for scripts
    const std::vector<Reward>& Rewards() const { return rewards_; }
    // Logs an error and returns false unless the event is running and this reward is next. `isGranted`: a purchase
    // brought it already.
    bool ClaimItem(int itemIndex, bool isGranted = false);
    void CatchUp() override;
    static void Describe();

  protected:
    const EventSettings& Settings() const override { return *settings_; }
    void OnActivate() override { index_ = 0; }
    void Finish(EventEnd end) override;
    // To be called by ReadSettings(): for each reward in the script, and once after the last one.
    void AddReward(const Value& table);
    void LimitIndex();
    int Count() const { return static_cast<int>(rewards_.size()); }

    // Grants the rewards [from, to), which the player has bought, unless `isGranted`: the purchase brought them. The run
    // in which they were bought may be over.
    void GivePaid(int from, int to, bool isGranted = false);

    explicit MarathonEvent(const char* remoteKey) : settings_(remoteKey) { Follow(settings_); }

  private:
    void Grant(int itemIndex) const;
    void Advance() { SendWaypoint(++index_); }

    RemoteConfigJson<EventSettings> settings_;
    std::vector<Reward> rewards_;
    int index_ = 0;
};

}  // namespace Game::GameEvents
