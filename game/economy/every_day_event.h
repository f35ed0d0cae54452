// Notifies listeners once a day: at local midnight, or at the first start after it.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/time/timers_scheduler.h"
#include "platform/base/action.h"
#include "platform/types/persisted_json.h"

namespace Game {

class IEveryDayEvent {
  public:
    virtual ~IEveryDayEvent() = default;
    // The id identifies a listener across restarts. One that wasn't called today yet is called in the next frame, any
    // other not before the next day.
    virtual void AddListener(const std::string& subscriberId, const Action<>& stateChangeAction) = 0;
    virtual void RemoveListener(const std::string& subscriberId) = 0;
};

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
        Action<> callback;
    };
    bool WasNotified(const std::string& id) const;
    void BeginDay();
    void NotifyAll();
    Task<> NotifyInNextFrame();

    std::vector<Subscriber> subscribers_;
    PersistedJson<std::vector<std::string>> notified_;  // ids notified today, also in earlier runs
    std::shared_ptr<IScheduledTimer> timer_;
    bool isNotifying_ = false;
};

}  // namespace Game
