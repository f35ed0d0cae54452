/*
 * Calls each listener once per local day and keeps the ids of those already called in the
 * preferences. When the timer ends, BeginDay empties that list, calls everyone and starts the
 * timer again up to the next local midnight. Listeners that are added during the day are served by
 * a separate pass in the next frame. Ids are compared without regard to case throughout.
 */
#include "game/economy/every_day_event.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/base/task.h"
#include "platform/base/texts.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game {

static const VortaLog log = LogManager::GetLogger("EveryDayEvent");

EveryDayEvent::EveryDayEvent() : EveryDayEvent(app::TheApp().GetPreferences()) {}

EveryDayEvent::EveryDayEvent(Preferences& preferences)
    : notified_(InPreference(preferences, "every_day_event_received_list")) {
    const auto scheduler = Container::Get<ITimersScheduler>();
    timer_ = scheduler->GetOrCreateTimer("every_day_event");
    timer_->OnFinish().AddListener({*this, &EveryDayEvent::BeginDay});
    // An inactive timer means that the day has changed since the last run or that there was none.
    // There are no listeners yet, so this only empties the list and starts the timer; AddListener
    // then takes care of the calls.
    if (!timer_->IsActive()) BeginDay();
}

bool EveryDayEvent::WasNotified(const std::string& id) const {
    return std::ranges::any_of(*notified_,
                               [&](const std::string& notified) { return EqualIgnoringCase(notified, id); });
}

void EveryDayEvent::BeginDay() {
    log.Info("OnTimerFinish");
    // Must come before NotifyAll, which would otherwise skip everyone who was called yesterday.
    notified_->clear();
    NotifyAll();
    // Read after the listeners have run, so the time they took isn't added to the wait.
    const DateTime now = TheEnvironment().UtcNow();
    const DateTime midnight = TheEnvironment().ToLocal(now).Date() + TimeSpan::Days(1);
    // A day has 23 or 25 hours when the clocks change.
    const auto seconds = static_cast<int>(TheEnvironment().ToUtc(midnight).UnixSeconds() - now.UnixSeconds());
    // At 22:30:00 local time, on a day without a clock change, this is 5400 seconds, logged as
    // 01:30:00.
    timer_->Start(std::max(seconds, 1));
    log.Info("StartTimer {} ETA: {:02}:{:02}:{:02}", midnight.ToText(), seconds / 3600, seconds / 60 % 60,
             seconds % 60);
}

// A listener that throws is called again at the next notification today.
void EveryDayEvent::NotifyAll() {
    // Iterates over a copy because a callback may add or remove listeners, which would invalidate
    // the iteration. One that is removed during the pass is still called in it.
    for (const Subscriber& subscriber : std::vector(subscribers_)) {
        if (WasNotified(subscriber.id)) continue;
        try {
            subscriber.callback();
            notified_->push_back(subscriber.id);
        } catch (...) {
            LogCurrentException("EveryDayEvent " + subscriber.id);
        }
    }
    // One write for the whole pass. It is needed even if nobody was called, since it also stores
    // the list that BeginDay emptied.
    notified_.Save();
}

void EveryDayEvent::AddListener(const std::string& subscriberId, const Action<>& stateChangeAction) {
    const auto isSame = [&](const Subscriber& subscriber) { return EqualIgnoringCase(subscriber.id, subscriberId); };
    // The first listener with an id stays; a second one is ignored, even if its action differs.
    if (std::ranges::any_of(subscribers_, isSame)) return;
    subscribers_.push_back({subscriberId, stateChangeAction});
    log.Info("AddListener \"{}\"", subscriberId);
    // Several listeners added in the same frame share one pass, as only the first of them finds
    // the flag unset.
    if (!WasNotified(subscriberId) && !std::exchange(isNotifying_, true)) NotifyInNextFrame().RunDetached();
}

Task<> EveryDayEvent::NotifyInNextFrame() {
    co_await NextFrame();
    // Reset before the calls: a listener that is added by a callback isn't in the copy that
    // NotifyAll iterates over, so it needs a pass of its own.
    isNotifying_ = false;
    NotifyAll();
}

void EveryDayEvent::RemoveListener(const std::string& subscriberId) {
    // The id stays in the list of today's calls, so adding the listener again on the same day
    // doesn't call it twice.
    std::erase_if(subscribers_,
                  [&](const Subscriber& subscriber) { return EqualIgnoringCase(subscriber.id, subscriberId); });
}

void EveryDayEvent::Describe() {
    Class<IEveryDayEvent> c("Game.IEveryDayEvent");
    c.method("AddListener", &IEveryDayEvent::AddListener);
    c.method("RemoveListener", &IEveryDayEvent::RemoveListener);
    Class<EveryDayEvent> event("Game.EveryDayEvent");
    event.bases<IEveryDayEvent>();
    event.constructor<>();
}

}  // namespace Game
