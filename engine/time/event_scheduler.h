// Stored timers as scripts know them. Only scripts use this; C++ asks ITimersScheduler.
//     local event = EventScheduler.Instance:GetOrAddEvent("gift", "gift", 3600, false)
//     local left = EventTimerHelper(event)
//     left:AddListener(function(time) label.Text = TimeTools.TimeToString(time, TimeFormat.DigitsHmsAuto) end)
#pragma once
#include "engine/time/timers_scheduler.h"
#include "platform/base/owner.h"

namespace DeduzUrazod {

class EventScheduler : public Owner {
  public:
    // An event that couldn't be made has no timer: it answers 0, false or nothing.
    struct Event {
        std::shared_ptr<IScheduledTimer> timer;
    };
    static void Describe();
};

// Tells the time that remains once a second, while anybody listens.
class EventTimerHelper : public Owner, public Events::TavroEvent<TimeSpan> {
  public:
    EventTimerHelper() = default;
    explicit EventTimerHelper(const EventScheduler::Event& event) { SetTimeEvent(event); }

    // Another one than before is an error line, and nobody listens any more.
    void SetTimeEvent(const EventScheduler::Event& event);
    void AddListener(const Listener& listener) override;
    void RemoveListener(const Listener& listener, bool skipCheck = false) override;
    void RemoveAllListeners() override;

  private:
    void Follow();  // the timer, or no longer

    std::shared_ptr<IScheduledTimer> timer_;
    bool isFollowing_ = false;
};

}  // namespace DeduzUrazod
