// The scripts' interface to stored timers. C++ code uses ITimersScheduler instead.
//     local event = EventScheduler.Instance:GetOrAddEvent("gift", "gift", 3600, false)
//     local left = EventTimerHelper(event)
//     left:AddListener(function(time) label.Text = TimeTools.TimeToString(time, TimeFormat.DigitsHmsAuto) end)
#pragma once
#include <memory>

#include "engine/time/timers_scheduler.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class EventScheduler final : public Component {
  public:
    // If the timer couldn't be created, it is null, and all methods return 0, false or an empty value.
    struct Event {
        std::shared_ptr<IScheduledTimer> timer;
    };
    static void Describe();

  protected:
    void OnCreated() override;  // the newest one is the Instance
};

// Reports the remaining time once per second while there are listeners.
class EventTimerHelper : public Owner, public Events::TavroEvent<TimeSpan> {
  public:
    EventTimerHelper() = default;
    explicit EventTimerHelper(const EventScheduler::Event* event) { SetTimeEvent(event); }

    // May be set only once: a second call logs an error and removes all listeners. Null if the event doesn't exist.
    void SetTimeEvent(const EventScheduler::Event* event);
    void AddListener(const Listener& listener) override;
    void RemoveListener(const Listener& listener, bool skipCheck = false) override;
    void RemoveAllListeners() override;

  private:
    void Follow();  // subscribes to the timer while there are listeners

    std::weak_ptr<IScheduledTimer> timer_;  // which holds this helper while there are listeners
    bool isSet_ = false, isFollowing_ = false;
};

}  // namespace DeduzUrazod
