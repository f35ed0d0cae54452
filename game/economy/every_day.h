/*
 * Declares a daily event whose listeners register under a string id. The ids that were told today
 * are persisted, while the listeners themselves live only in memory and have to be added again
 * after each start.
 */
#pragma once
#include "engine/time/timers_scheduler.h"
#include "game/economy/every_day_event.h"
#include "platform/types/persisted_json.h"

namespace Game {

class EveryDayEvent final : public Owner, public IEveryDayEvent {
  public:
    EveryDayEvent();
    explicit EveryDayEvent(Preferences& preferences);

    void AddListener(const std::string& subscriberId, const Action<>& stateChangeAction) override;
    void RemoveListener(const std::string& subscriberId) override;

    static void Describe();

  private:
    struct Subscriber {
        std::string id;
        Action<> tell;
    };
    bool WasTold(const std::string& id) const;
    void BeginDay();
    void TellAll();
    Task<> TellInNextFrame();

    std::vector<Subscriber> subscribers_;
    PersistedJson<std::vector<std::string>> told_;  // today, also by former runs
    std::shared_ptr<DeduzUrazod::IScheduledTimer> timer_;
    bool isGoingToTell_ = false;
};

}  // namespace Game
