/*
 * Gives scripts access to stored timers by name. EventScheduler keeps no timers itself: its
 * methods ask the ITimersScheduler in the container and wrap the result in an Event, which
 * forwards calls to the timer. EventTimerHelper passes the timer's ticks on to its own listeners
 * and is subscribed to the timer only while it has some. Each change of its listeners or its timer
 * therefore ends in Follow, which compares the wanted state with the current one.
 */
#include "engine/time/event_scheduler.h"

#include "engine/core/container.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

// --- Remaining time

namespace {

// Holds the helper while the timer calls it: a script needn't keep it.
struct Following final : CallTarget {
    // The pointer to the helper is a strong one, while the helper refers to its timer weakly. Two
    // strong pointers would form a cycle and keep both alive forever.
    explicit Following(EventTimerHelper& followed)
        : helper(std::static_pointer_cast<EventTimerHelper>(followed.shared_from_this())) {}
    // Follow makes a new Following each time, so a subscription can be found for removal only by
    // comparing the helpers, not the addresses of the targets.
    bool Same(const CallTarget& other) const override { return helper == static_cast<const Following&>(other).helper; }
    static void Call(CallTarget& target, TimeSpan&& left) { static_cast<Following&>(target).helper->Invoke(left); }
    const std::shared_ptr<EventTimerHelper> helper;
};

}  // namespace

void EventTimerHelper::SetTimeEvent(const EventScheduler::Event* event) {
    // isSet_ stays false after a null event or one without a timer, so such a call doesn't use up
    // the single chance to set a timer.
    if (isSet_) {
        LogError("Time event already set!");
        RemoveAllListeners();
        // Follow has already cleared this if the old timer is alive. If that timer is gone, Follow
        // returns early, and a flag left true would prevent the subscription to the new one.
        isFollowing_ = false;
    }
    isSet_ = event && event->timer;
    timer_ = isSet_ ? event->timer : nullptr;
    // Subscribes at once if listeners were added before the timer was set.
    Follow();
}

void EventTimerHelper::AddListener(const Listener& listener) {
    TavroEvent::AddListener(listener);
    Follow();
}

void EventTimerHelper::RemoveListener(const Listener& listener, bool skipCheck) {
    TavroEvent::RemoveListener(listener, skipCheck);
    Follow();
}

void EventTimerHelper::RemoveAllListeners() {
    TavroEvent::RemoveAllListeners();
    Follow();
}

void EventTimerHelper::Follow() {
    const auto timer = timer_.lock();
    // Returns if the timer is gone or nothing changes, as when a second listener is added. The
    // constructor also ends here, since it has no listeners yet; going on would need
    // shared_from_this before any shared pointer owns the helper.
    if (!timer || isFollowing_ == !IsEmpty()) return;
    isFollowing_ = !IsEmpty();
    // Also holds the helper until Follow returns, even if the timer drops its own reference
    // meanwhile.
    const Listener invoke(new Following(*this), Following::Call);
    if (!isFollowing_) return timer->SubtimerEvent().RemoveListener(invoke);
    // The period belongs to the timer, so its other tick listeners get one tick per second from
    // now on too.
    timer->ChangeSubtimerPeriod(1000);
    timer->SubtimerEvent().AddListener(invoke);
}

// --- For scripts

namespace {

using Event = EventScheduler::Event;
using Timer = std::shared_ptr<IScheduledTimer>;

// Asks the container on every call, so that no pointer to a scheduler is kept here.
std::shared_ptr<ITimersScheduler> Timers() { return Container::Get<ITimersScheduler>(); }

Ref<EventScheduler>& Newest() {
    static Ref<EventScheduler> newest;
    return newest;
}

// Returns an event even for a null timer, so that scripts can call its methods without a check.
std::shared_ptr<Event> Wrap(Timer timer) { return std::make_shared<Event>(std::move(timer)); }

// Calls a method of the timer, if there is one.
template <auto method, class R, class... A>
R Forward(Event& event, A... arguments) {
    // R() yields a zero time, 0 or false, and is also valid for void, so one template serves both
    // getters and commands.
    return event.timer ? ((*event.timer).*method)(arguments...) : R();
}

void DescribeEvent() {
    Class<Event> c("DeduzUrazod.EventScheduler.Event");
    c.property("Name", +[](Event& event) { return event.timer ? event.timer->Name() : std::string(); });
    c.property("OnFinish", +[](Event& event) -> Events::ITavroEvent<>& {
        // Stands in for the event of a missing timer, so that scripts can still add listeners. It
        // is allocated once, shared by all such events and not destroyed at exit.
        static auto& never = *new Events::TavroEvent<>;
        return event.timer ? event.timer->OnFinish() : never;
    });
    c.method("GetTimeRemains", &Forward<&IScheduledTimer::GetTimeRemains, TimeSpan>);
    c.method("GetTotalTime", &Forward<&IScheduledTimer::TotalTime, TimeSpan>);
    c.method("IsActive", &Forward<&IScheduledTimer::IsActive, bool>);
    // Only sets the period. Ticks begin when a listener is added.
    c.method("StartPeriodicEvent", &Forward<&IScheduledTimer::ChangeSubtimerPeriod, void, int>);
    c.method("StopPeriodicEvent", +[](Event&) {});  // ticks end with the last listener
    c.method("IsPeriodicEvent", &Forward<&IScheduledTimer::IsSubtimerActive, bool>);
    c.method("AddOnFinishListener", &Forward<&IScheduledTimer::AddFinishHandler, void, const std::string&>);
    c.method("RemoveOnFinishListener", &Forward<&IScheduledTimer::RemoveFinishHandler, void, const std::string&>);
    c.method("GetHandlerCallsCount", &Forward<&IScheduledTimer::GetHandlerCallsCount, int, const std::string&>);
    c.method("GetAndResetHandlerCallsCount",
             &Forward<&IScheduledTimer::GetAndResetHandlerCallsCount, int, const std::string&>);
    c.method("AddOnTimePeriodListener", +[](Event& event, const Action<TimeSpan>& listener) {
        if (event.timer) event.timer->SubtimerEvent().AddListener(listener);
    });
    c.method("RemoveTimePeriodListener", +[](Event& event, const Action<TimeSpan>& listener) {
        if (event.timer) event.timer->SubtimerEvent().RemoveListener(listener);
    });
}

void DescribeHelper() {
    Class<EventTimerHelper> c("DeduzUrazod.EventTimerHelper");
    c.constructor<>();
    c.constructor<const Event*>().optional();
    c.method("SetTimeEvent", &EventTimerHelper::SetTimeEvent).optional();
    c.method("AddListener", &EventTimerHelper::AddListener);
    c.method("RemoveListener",
             +[](EventTimerHelper& helper, const Action<TimeSpan>& listener, std::optional<bool> skipCheck) {
        helper.RemoveListener(listener, skipCheck.value_or(false));
    });
    c.method("RemoveAllListeners", &EventTimerHelper::RemoveAllListeners);
    c.property("IsEmpty", &EventTimerHelper::IsEmpty);
    c.method("Invoke", &EventTimerHelper::Invoke);
}

}  // namespace

// Overwrites the previous instance, so after a scene change scripts reach the scheduler created
// last.
void EventScheduler::OnCreated() { Newest() = this; }

void EventScheduler::Describe() {
    DescribeEvent();
    DescribeHelper();
    Class<EventScheduler> c("DeduzUrazod.EventScheduler");
    c.bases<Component>();
    c.staticProperty("Instance", +[] { return Newest(); });
    c.method("GetEvent", +[](EventScheduler&, const std::string& name) {
        Timer timer;
        // An unknown name gives null here, unlike in AddEvent and GetOrAddEvent, which return an
        // event in any case.
        return Timers()->TryGetTimer(name, timer) ? Wrap(timer) : nullptr;
    });
    c.method("GetOrAddEvent",
             +[](EventScheduler&, const std::string& name, const std::string& handler, int seconds, bool repeat) {
        return Wrap(Timers()->GetOrCreateTimer(name, handler, seconds, repeat));
    }).optional();
    c.method("AddEvent", +[](EventScheduler&, const std::string& name, int seconds, bool repeat) {
        return Wrap(Timers()->CreateTimer(name, seconds, repeat));
    });
    c.method("StartEvent", +[](EventScheduler&, const std::string& name, int seconds) {
        // A null timer makes this call do nothing; the same holds for ChangeEventTime and
        // StopEvent.
        if (const Timer timer = Timers()->GetTimer(name)) timer->Start(seconds);
    });
    c.method("ChangeEventTime", +[](EventScheduler&, const std::string& name, int seconds, bool applyImmediately) {
        if (const Timer timer = Timers()->GetTimer(name)) timer->ChangeTime(seconds, applyImmediately);
    });
    c.method("StopEvent", +[](EventScheduler&, const std::string& name) {
        if (const Timer timer = Timers()->GetTimer(name)) timer->Stop();
    });
    c.method("DeleteEvent", +[](EventScheduler&, const std::string& name) { Timers()->DeleteTimer(name); });
    c.method("LoadSavedData", +[](EventScheduler&) {});  // timers are already loaded
}

}  // namespace DeduzUrazod
