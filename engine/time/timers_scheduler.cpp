/*
 * Keeps the stored timers in memory and drives them once per frame. Update() first checks whether
 * the clock was set back, then lets the timers report their remaining time, and at last finishes
 * those that are due, earliest first. The timer with the earliest finish is cached to avoid a
 * search in every frame, and timers report through `changed_` when it must be looked up again.
 * Handlers run inside Update() and may call back into the scheduler, so the loops that tick and
 * finish timers hold their own references to them.
 */
#include "engine/time/timers_scheduler.h"

#include <limits>

#include "engine/database/data_requester.h"
#include "engine/time/stored_timer.h"
#include "platform/base/task.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("TimersScheduler");

class TimersScheduler final : public Owner, public ITimersScheduler {
  public:
    TimersScheduler() : timers_(StoredTimer::ReadAll(changed_)) {
        Update();
        UpdateEachFrame().RunDetached();
    }

    std::vector<std::shared_ptr<IScheduledTimer>> AllTimers() const override {
        // A copy, so the caller can create or delete timers while going through it.
        return {timers_.begin(), timers_.end()};
    }
    std::shared_ptr<IScheduledTimer> CreateTimer(const std::string& timerName, int seconds, bool repeat) override;
    std::shared_ptr<IScheduledTimer> GetOrCreateTimer(const std::string& timerName,
                                                      const std::string& finishHandlerName, int seconds,
                                                      bool repeat) override;
    std::shared_ptr<IScheduledTimer> GetTimer(const std::string& timerName) const override;
    bool TryGetTimer(const std::string& timerName, std::shared_ptr<IScheduledTimer>& timer) const override;
    void DeleteTimer(const std::string& timerName) override;

  private:
    using Timer = std::shared_ptr<StoredTimer>;
    Timer Find(const std::string& timerName) const;
    Task<> UpdateEachFrame();
    void Update();
    void FindNearest();

    // Must stay declared before `timers_`: members are initialized in this order, and the
    // constructor passes it to ReadAll().
    const Action<> changed_{*this, [this] { isNearestKnown_ = false; }};
    std::vector<Timer> timers_;  // in order of creation
    Timer nearest_;              // active timer with the earliest finish
    bool isNearestKnown_ = false;
    DateTime lastUpdate_{std::numeric_limits<int64_t>::max()};  // so that the first update checks the clock
};

Task<> TimersScheduler::UpdateEachFrame() {
    while (true) {
        // Waits first, because the constructor has already done an update.
        co_await NextFrame();
        Update();
    }
}

// Handlers may create, change and delete timers.
void TimersScheduler::Update() {
    const DateTime now = TheEnvironment().UtcNow();
    // True if the clock is behind the previous update, that is, if it was set back while the game
    // ran. The first update always passes, since `lastUpdate_` starts at the maximum.
    if (now < std::exchange(lastUpdate_, now)) {
        for (const Timer& timer : timers_) timer->FollowClock();
    }
    if (!isNearestKnown_) FindNearest();
    if (!nearest_) return;
    // The index stays usable when a listener adds or deletes timers, which would invalidate
    // iterators. The copied pointer keeps the timer alive during its own Tick(), even if it is
    // deleted there.
    for (size_t i = 0; i < timers_.size(); ++i) Timer(timers_[i])->Tick();
    while (true) {
        if (!isNearestKnown_) FindNearest();
        // A copy for the same reason: a handler may delete the timer that is just finishing. `now`
        // isn't read again, so all timers of this update are compared with the same time.
        const Timer due = nearest_;
        if (!due || due->FinishTime() > now) return;
        // Forces a new search in the next pass, which finds either the next due timer or this one
        // again if its new finish time has passed too.
        isNearestKnown_ = false;
        due->Finish();
    }
}

void TimersScheduler::FindNearest() {
    // Also set if no timer is active. Then `nearest_` stays null and Update() returns early,
    // without searching again in each frame.
    isNearestKnown_ = true;
    nearest_ = nullptr;
    for (const Timer& timer : timers_) {
        if (timer->IsActive() && (!nearest_ || timer->FinishTime() < nearest_->FinishTime())) nearest_ = timer;
    }
}

TimersScheduler::Timer TimersScheduler::Find(const std::string& timerName) const {
    const auto found = std::ranges::find(timers_, timerName, [](const Timer& timer) { return timer->Name(); });
    return found == timers_.end() ? nullptr : *found;
}

std::shared_ptr<IScheduledTimer> TimersScheduler::CreateTimer(const std::string& timerName, int seconds, bool repeat) {
    if (Find(timerName)) {
        log.Error("Event with name '{}' already exists!", timerName);
        return nullptr;
    }
    if (seconds < 0) {
        log.Error("Argument out of range! (seconds={})", seconds);
        return nullptr;
    }
    const auto timer =
        std::make_shared<StoredTimer>(StoredTimer::Row{.name = timerName, .isRepeatable = repeat}, changed_);
    timers_.push_back(timer);
    // Groups the inserted row and the start, so that both are stored together.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    timer->Add();
    if (seconds > 0) timer->Start(seconds);
    work.CommitOrRestart();
    return timer;
}

// A timer that was stored without its handler would never get it.
std::shared_ptr<IScheduledTimer> TimersScheduler::GetOrCreateTimer(const std::string& timerName,
                                                                   const std::string& finishHandlerName, int seconds,
                                                                   bool repeat) {
    if (const Timer timer = Find(timerName)) return timer;
    // Encloses the unit of work in CreateTimer(), so that the timer and its handler are stored
    // together. Otherwise a stored timer could lack its handler, and the return above would hand
    // it out like that from then on.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    const auto timer = CreateTimer(timerName, seconds, repeat);
    // Null only for negative seconds here, as Find() has already ruled out a taken name.
    if (timer && !finishHandlerName.empty()) timer->AddFinishHandler(finishHandlerName);
    work.CommitOrRestart();
    return timer;
}

std::shared_ptr<IScheduledTimer> TimersScheduler::GetTimer(const std::string& timerName) const {
    const Timer timer = Find(timerName);
    if (!timer) log.Error("Timer named '{}' does not exist!", timerName);
    return timer;
}

bool TimersScheduler::TryGetTimer(const std::string& timerName, std::shared_ptr<IScheduledTimer>& timer) const {
    timer = Find(timerName);
    return timer != nullptr;
}

void TimersScheduler::DeleteTimer(const std::string& timerName) {
    if (!GetTimer(timerName)) return;
    // GetTimer() above logs a missing timer but returns the interface, which has no Delete(). This
    // pointer also keeps the timer alive once it is erased from the list.
    const Timer timer = Find(timerName);
    std::erase(timers_, timer);
    timer->Delete();
}

}  // namespace

std::shared_ptr<ITimersScheduler> MakeTimersScheduler() { return Make<TimersScheduler>(); }

}  // namespace DeduzUrazod
