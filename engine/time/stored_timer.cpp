/*
 * Runs one timer whose state is mirrored in the local database, so that it goes on while the game
 * is closed. The owner drives it: FollowClock reacts to a clock that was set back, Finish grants a
 * finish that is due, and Tick reports the remaining time to listeners. Changes are made in memory
 * first and then stored, and the owner learns of a changed schedule through changed_. seconds_ is
 * the length of the next run and runningSeconds_ that of the current one; they differ after a
 * change that isn't applied immediately.
 */
#include "engine/time/stored_timer.h"

#include <algorithm>
#include <limits>

#include "engine/core/handlers_holder.h"
#include "engine/database/data_requester.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

// Counts finishes while there is no other handler and no listener.
constexpr const char* defaultHandler = "ScheduledTimerDefHandler";

template <class... A>
void Store(std::string_view query, const A&... arguments) {
    DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery(query, arguments...));
}

// A failed query gives an empty list, like one without rows.
template <class T, class... A>
std::vector<T> ReadRows(std::string_view query, const A&... arguments) {
    return DataRequesterLocal::ReadRows<T>(QueriesHolder::GetQuery(query, arguments...)).value_or(std::vector<T>());
}

// Damaged rows may have periods of thousands of years.
int ToInt(int64_t seconds) {
    return static_cast<int>(std::clamp<int64_t>(seconds, 0, std::numeric_limits<int>::max()));
}

constexpr TimeSpan Milliseconds(int64_t n) { return {n * (TimeSpan::TicksPerSecond / 1000)}; }
constexpr TimeSpan WholeSeconds(int64_t n) { return {n * TimeSpan::TicksPerSecond}; }

}  // namespace

// Repairs what a damaged row may contain: a timer without a length can't be active, since
// CountFinishes divides by seconds_, and a missing running length falls back to the normal one.
StoredTimer::StoredTimer(const Row& row, Action<> changed)
    : name_(row.name),
      log_(LogManager::GetLogger(fmt::format("ScheduledTimer ({})", row.name))),
      changed_(std::move(changed)),
      isRepeatable_(row.isRepeatable),
      isActive_(row.isActive && row.seconds > 0),
      seconds_(ToInt(row.seconds)),
      runningSeconds_(ToInt(row.runningSeconds > 0 ? row.runningSeconds : row.seconds)),
      finish_{std::max<int64_t>(row.finishTicks, 0)} {}

std::vector<std::shared_ptr<StoredTimer>> StoredTimer::ReadAll(const Action<>& changed) {
    std::vector<std::shared_ptr<StoredTimer>> timers;
    for (const Row& row : ReadRows<Row>("TSGetTimers")) {
        const auto& timer = timers.emplace_back(std::make_shared<StoredTimer>(row, changed));
        // The order matters: CallHandlers goes through this list from its end.
        timer->handlers_ = ReadRows<Handler>("TSGetHandlers", row.name);
        (void)DataRequesterLocal::Connection().Read(
            QueriesHolder::GetQuery("TSGetGivenUp", row.name),
            [&](const db::Row& abandoned) { timer->abandoned_.insert({abandoned.Integer(0)}); });
    }
    return timers;
}

void StoredTimer::Describe() {
    Class<Row> row("DeduzUrazod.TimersSchedulerDbAccess.TimerEntryData");
    row.field("Name", &Row::name).column("name");
    row.field("Seconds", &Row::seconds).column("seconds");
    row.field("FinishTime", &Row::finishTicks).column("time_long");
    row.field("Repeat", &Row::isRepeatable).column("repeat");
    row.field("Active", &Row::isActive).column("active");
    row.field("RunningSeconds", &Row::runningSeconds).column("running");
    Class<Handler> handler("DeduzUrazod.TimersSchedulerDbAccess.HandlerEntryData");
    handler.field("Name", &Handler::name).column("name");
    handler.field("Calls", &Handler::calls).column("calls");
}

// --- Running

TimeSpan StoredTimer::GetTimeRemains() const { return finish_ - TheEnvironment().UtcNow(); }

// A length of 0 or less means the one already set: Start(0) on a timer of 60 seconds runs for 60
// seconds.
void StoredTimer::Start(int seconds) {
    if (isActive_) return log_.Error("Timer already started!");
    if (seconds <= 0 && seconds_ < 1) return log_.Error("Argument 'seconds' must be setted!");
    if (seconds > 0) seconds_ = seconds;
    runningSeconds_ = seconds_;
    finish_ = TheEnvironment().UtcNow() + WholeSeconds(seconds_);
    isActive_ = true;
    // One transaction, so that a kill can't leave the handler counts reset without the new run.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    for (Handler& handler : handlers_) SetCalls(handler, 0);
    Store("TSStartTimer", name_, finish_.ticks, seconds_);
    work.CommitOrRestart();
    AlignTicks();
    // Comes last, so that the owner sees the finished state.
    changed_();
}

void StoredTimer::Stop() {
    if (!isActive_) return;
    isActive_ = false;
    Store("TSDeactivateTimer", name_);
    changed_();
}

void StoredTimer::ChangeTime(int seconds, bool applyImmediately) {
    if (seconds == seconds_) return;
    if (seconds < 1) return log_.Error("Argument out of range! (seconds={})", seconds);
    if (applyImmediately) {
        // Time already passed stays counted. With 20 of 60 seconds left, a change to 90 leaves 50;
        // a change to 30 would leave -10, so the timer finishes in 100 ms instead.
        const TimeSpan remains = GetTimeRemains() + WholeSeconds(int64_t{seconds} - seconds_);
        finish_ = TheEnvironment().UtcNow() + std::max(remains, Milliseconds(100));
        runningSeconds_ = seconds;
    }
    seconds_ = seconds;
    Store("TSChangeTime", name_, finish_.ticks, seconds_, runningSeconds_);
    // The current run keeps its finish, so neither ticks nor the owner are affected. The new
    // length applies from the next run.
    if (!applyImmediately) return;
    AlignTicks();
    changed_();
}

// The clock may be set back by months, by the player or when the device synchronizes its time. Instead of waiting that
// long, the timer begins a new run. Timers of a day tolerate an hour, so that they still end at midnight.
void StoredTimer::FollowClock() {
    // A timer of one hour gets 150 seconds, so it begins a new run only when more than 3,750
    // seconds remain. Below 24 seconds nothing is tolerated.
    const int tolerated = std::min(3600, runningSeconds_ / 24);
    if (!isActive_ || GetTimeRemains() <= WholeSeconds(int64_t{runningSeconds_} + tolerated)) return;
    // Must precede SetFinish, which overwrites the finish to be remembered.
    AbandonRun();
    SetFinish(TheEnvironment().UtcNow() + WholeSeconds(seconds_));
}

// Returns whether the run is over. Time that had passed before the clock was set back has already been rewarded. So
// once the clock comes near the finish of an abandoned run again, that run continues, and the current one is abandoned
// in its place, in case the clock is set back once more.
bool StoredTimer::IsOver() {
    const DateTime now = TheEnvironment().UtcNow();
    // The entry before this one is the latest abandoned finish that is at most one run away from
    // now.
    const auto ahead = abandoned_.upper_bound(now + WholeSeconds(seconds_));
    // Take a run of one hour due at 12:00, checked at that time. An abandoned finish at 14:00 is
    // too far ahead, so the run is over. One at 12:40 takes over, and nothing is granted yet. An
    // equal finish counts as over, so a resumed run isn't held up by its own entry.
    if (ahead == abandoned_.begin() || *std::prev(ahead) <= finish_) return true;
    const DateTime reached = *std::prev(ahead);
    AbandonRun();
    SetFinish(reached);
    // The resumed finish may have passed too. Lateness is then counted from it and not from the
    // earlier finish, so the time between them isn't rewarded again.
    return finish_ <= now;
}

void StoredTimer::AbandonRun() {
    abandoned_.insert(finish_);
    Store("TSGiveUp", name_, finish_.ticks);
}

void StoredTimer::SetFinish(DateTime finish) {
    finish_ = finish;
    // The run that begins or continues here is measured with the current length, even if the
    // previous one had another.
    runningSeconds_ = seconds_;
    Store("TSFollowClock", name_, finish_.ticks);
    AlignTicks();
    changed_();
}

void StoredTimer::Add() { Store("TSAddTimer", name_, seconds_, int{isRepeatable_}, int{isActive_}); }

void StoredTimer::Delete() {
    // Others may still hold this timer, so it is made inactive before its row goes.
    Stop();
    Store("TSDeleteTimer", name_);
}

// --- Finishing

int StoredTimer::CountFinishes() const {
    // Whole seconds past the finish; 0 if it hasn't come yet.
    const int64_t late = std::max<int64_t>(-GetTimeRemains().ticks, 0) / TimeSpan::TicksPerSecond;
    // A timer of 60 seconds that is 150 seconds late has finished 150 / 60 + 1 = 3 times. The
    // limit leaves room for the added 1.
    return static_cast<int>(std::min<int64_t>(late / seconds_, std::numeric_limits<int>::max() - 1)) + 1;
}

// Stores the finish and its rewards in one transaction, so that they are granted only once even if the game is killed.
void StoredTimer::Finish() {
    db::UnitOfWork work(DataRequesterLocal::Connection());
    // The commit is needed here too, since IsOver may have stored a switch to an abandoned run.
    // The caller must have checked that the active timer is due: without such a run, IsOver
    // returns true without comparing the finish with the clock.
    if (!IsOver()) return work.CommitOrRestart();
    const int finishes = isRepeatable_ ? CountFinishes() : 1;
    if (isRepeatable_) {
        // Counts from the old finish, not from now, so the schedule doesn't drift. In the example
        // of 3 finishes it moves by 180 seconds and lies 30 seconds ahead.
        finish_ = finish_ + WholeSeconds(int64_t{finishes} * seconds_);
        runningSeconds_ = seconds_;
        Store("TSStartTimer", name_, finish_.ticks, seconds_);
        AlignTicks();
    } else {
        // Done before the handlers are called, so that one of them can start the timer again.
        isActive_ = false;
        Store("TSDeactivateTimer", name_);
    }
    CallHandlers(finishes);
    work.CommitOrRestart();
}

// Handlers may modify this timer and its list of handlers.
void StoredTimer::CallHandlers(int finishes) {
    // Without this, a finish that nobody handles would leave no count to ask for later.
    if (handlers_.empty() && onFinish_.IsEmpty()) AddFinishHandler(defaultHandler);
    // A copy, newest handler first, so that additions and removals during the calls don't disturb
    // the loop.
    const std::vector<Handler> called(handlers_.rbegin(), handlers_.rend());
    // Searches anew each time, because a handler that changes the list can invalidate iterators
    // and pointers into it.
    const auto current = [this](const std::string& name) { return std::ranges::find(handlers_, name, &Handler::name); };
    for (const Handler& handler : called) {
        if (handler.name == defaultHandler && !onFinish_.IsEmpty()) continue;
        // An earlier handler has removed this one.
        if (current(handler.name) == handlers_.end()) continue;
        // Adds the finishes that the handler has missed: with 2 kept and 3 new ones it is called
        // once, with 5.
        const int times = static_cast<int>(
            std::min<int64_t>(int64_t{current(handler.name)->calls} + finishes, std::numeric_limits<int>::max()));
        const bool isCalled = CallHandler(handler.name, times);
        // If the handler doesn't exist at the moment, the total is kept for the next finish. It
        // may also have removed itself during the call.
        if (const auto left = current(handler.name); left != handlers_.end()) SetCalls(*left, isCalled ? 0 : times);
    }
    try {
        // Listeners are called once, however many finishes there were. An exception must not leave
        // this method, or Finish wouldn't reach its commit.
        onFinish_.Invoke();
    } catch (...) {
        LogCurrentException(fmt::format("Finish listener of timer '{}'", name_));
    }
}

// Returns false if there is no such handler. One that throws counts as called, since it may have done half of its work.
bool StoredTimer::CallHandler(const std::string& name, int times) const {
    try {
        return HandlersHolder::Instance().CallAction(name, times);
    } catch (...) {
        LogCurrentException(fmt::format("Finish handler '{}' of timer '{}'", name, name_));
        return true;
    }
}

// --- Handlers

void StoredTimer::SetCalls(Handler& handler, int calls) {
    // Writes to the database only if the count changes.
    if (std::exchange(handler.calls, calls) != calls) Store("TSUpdateHandler", name_, handler.name, calls);
}

const StoredTimer::Handler* StoredTimer::Find(const std::string& handlerName) const {
    const auto found = std::ranges::find(handlers_, handlerName, &Handler::name);
    if (found != handlers_.end()) return &*found;
    log_.Error("Handler '{}' does not exist!", handlerName);
    return nullptr;
}

void StoredTimer::AddFinishHandler(const std::string& handlerName) {
    if (std::ranges::find(handlers_, handlerName, &Handler::name) != handlers_.end())
        return log_.Error("Handler '{}' already added!", handlerName);
    // The first real handler replaces the default one, whose count is dropped with it.
    if (handlers_.size() == 1 && handlers_.front().name == defaultHandler) RemoveFinishHandler(defaultHandler);
    handlers_.push_back({handlerName});
    Store("TSAddHandler", name_, handlerName);
}

void StoredTimer::RemoveFinishHandler(const std::string& handlerName) {
    const Handler* handler = Find(handlerName);
    if (!handler) return;
    handlers_.erase(handlers_.begin() + (handler - handlers_.data()));
    Store("TSRemoveHandler", name_, handlerName);
}

int StoredTimer::GetHandlerCallsCount(const std::string& handlerName) const {
    const Handler* handler = Find(handlerName);
    return handler ? handler->calls : 0;
}

int StoredTimer::GetAndResetHandlerCallsCount(const std::string& handlerName) {
    const int calls = GetHandlerCallsCount(handlerName);
    // A count above 0 proves that the handler exists, so the search can't fail.
    if (calls > 0) SetCalls(*std::ranges::find(handlers_, handlerName, &Handler::name), 0);
    return calls;
}

int StoredTimer::GetAndResetDefaultHandlerCallsCount() {
    // A timer without handlers gives 0 without the error that Find would log.
    return handlers_.empty() ? 0 : GetAndResetHandlerCallsCount(defaultHandler);
}

// --- Remaining time

void StoredTimer::Ticks::AddListener(const Listener& listener) {
    // Tick doesn't advance nextTick_ while nobody listens. Without a new alignment, the first
    // listener would get a burst of overdue ticks.
    if (IsEmpty()) timer_.AlignTicks();
    TavroEvent::AddListener(listener);
}

// Ticks occur at whole periods before the finish.
void StoredTimer::AlignTicks() {
    const TimeSpan remains = GetTimeRemains();
    // With 2,350 ms left and a period of 1,000, the next tick comes in 350 ms, when 2,000 are
    // left.
    nextTick_ = TheEnvironment().UtcNow() + TimeSpan{remains.ticks % Milliseconds(tickPeriod_).ticks};
}

void StoredTimer::ChangeSubtimerPeriod(int milliseconds) {
    if (milliseconds <= 0) return log_.Error("StartSubtimer({}) invalid argument!", milliseconds);
    tickPeriod_ = milliseconds;
    AlignTicks();
}

void StoredTimer::Tick() {
    if (!isActive_ || ticks_.IsEmpty()) return;
    const TimeSpan until = nextTick_ - TheEnvironment().UtcNow();
    // The next tick is normally at most one period away.
    if (until > Milliseconds(tickPeriod_)) return AlignTicks();  // the clock was set back
    if (until > TimeSpan()) return;
    // Advanced before the listeners run, so that a period they set isn't overwritten. Adding to
    // the planned time rather than to now keeps ticks aligned with the finish; overdue ones follow
    // one per call.
    nextTick_ = nextTick_ + Milliseconds(tickPeriod_);
    try {
        ticks_.Invoke(GetTimeRemains());
    } catch (...) {
        LogCurrentException(fmt::format("Tick listener of timer '{}'", name_));
    }
}

}  // namespace DeduzUrazod
