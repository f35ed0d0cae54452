#pragma once
#include "game/events/cadenced_event.h"
#include "game/rewards/reward.h"

namespace Game::GameEvents {

// An event of an hour or a day that gives one present after the other. The last one ends the run. Each is given and noted
// in one unit of work.
class MarathonEvent : public RewardEvent {
  public:
    GameEventType Type() const override { return GameEventType::Independent; }
    int CurItemIndex() const { return index_; }  // of the present that is next
    const std::vector<Reward>& Rewards() const { return rewards_; }
    // False, with an error line, unless that one is next and the event runs.
    bool ClaimItem(int itemIndex);
    void CatchUp() override;
    static void Describe();

  protected:
    const EventSettings& Settings() const override { return *settings_; }
    void OnActivate() override { index_ = 0; }
    void AddReward(const Value& table);  // while the script is read
    void LimitIndex();                   // at its end
    int Count() const { return static_cast<int>(rewards_.size()); }

    // What was paid for: it is given also when its run is over.
    void GivePaid(int from, int to);

    explicit MarathonEvent(const char* remoteKey) : settings_(remoteKey) { Follow(settings_); }

  private:
    void Give(int itemIndex);

    RemoteConfigJson<EventSettings> settings_;
    std::vector<Reward> rewards_;
    int index_ = 0;
};

}  // namespace Game::GameEvents
