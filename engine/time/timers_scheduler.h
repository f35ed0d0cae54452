// Countdowns that continue while the game is closed: energy, offers, daily tasks. Each has a name, a period, and the
// names of its handlers (HandlersHolder), which receive the number of finishes since their last call.
//     HandlersHolder::Instance().AddHandler("energy", Action<int>(*this, &Player::AddEnergy));
//     auto timer = Container::Get<ITimersScheduler>()->GetOrCreateTimer("energy", "energy", 120, true);
// Every change is stored at once. Main thread only.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/events.h"
#include "platform/base/time.h"

namespace DeduzUrazod {

class IScheduledTimer {
  public:
    virtual ~IScheduledTimer() = default;
    virtual const std::string& Name() const = 0;
    virtual bool IsActive() const = 0;
    virtual int TotalSeconds() const = 0;  // the period; 0 if none has been set
    TimeSpan TotalTime() const { return TimeSpan::Seconds(TotalSeconds()); }
    virtual bool Repeatable() const = 0;
    virtual DateTime FinishTime() const = 0;  // UTC; kept when the timer is stopped or has finished
    // Time until FinishTime(). Negative if that has passed, also for an inactive timer.
    virtual TimeSpan GetTimeRemains() const = 0;

    virtual void Start(int seconds = 0) = 0;  // 0 keeps the current period
    virtual void Stop() = 0;
    // Applies from the next period on, or also to the rest of the current one.
    virtual void ChangeTime(int seconds, bool applyImmediately) = 0;

    virtual Events::ITavroEvent<>& OnFinish() = 0;
    // Reports the remaining time, once per second by default, while the timer is active and there are listeners.
    virtual Events::ITavroEvent<TimeSpan>& SubtimerEvent() = 0;
    virtual bool IsSubtimerActive() const = 0;
    virtual void ChangeSubtimerPeriod(int milliseconds) = 0;

    // Finishes are counted, and the count is stored, for a handler that isn't registered at the moment. Without any
    // handler or listener, they are counted for the default handler.
    virtual void AddFinishHandler(const std::string& handlerName) = 0;
    virtual void RemoveFinishHandler(const std::string& handlerName) = 0;
    virtual int GetHandlerCallsCount(const std::string& handlerName) const = 0;
    virtual int GetAndResetHandlerCallsCount(const std::string& handlerName) = 0;
    virtual int GetAndResetDefaultHandlerCallsCount() = 0;
};

class ITimersScheduler {
  public:
    virtual ~ITimersScheduler() = default;
    virtual std::vector<std::shared_ptr<IScheduledTimer>> AllTimers() const = 0;
    // Logs an error and returns null if the name is taken. Starts the timer unless `seconds` is 0.
    virtual std::shared_ptr<IScheduledTimer> CreateTimer(const std::string& timerName, int seconds, bool repeat) = 0;
    // Returns an existing timer unchanged, regardless of the other arguments.
    virtual std::shared_ptr<IScheduledTimer> GetOrCreateTimer(const std::string& timerName,
                                                              const std::string& finishHandlerName = {},
                                                              int seconds = 0, bool repeat = false) = 0;
    virtual std::shared_ptr<IScheduledTimer> GetTimer(const std::string& timerName) const = 0;  // logged if missing
    virtual bool TryGetTimer(const std::string& timerName, std::shared_ptr<IScheduledTimer>& timer) const = 0;
    virtual void DeleteTimer(const std::string& timerName) = 0;
};

// Loads the stored timers and finishes those that ran out while the game was closed. Then checks them every frame.
std::shared_ptr<ITimersScheduler> MakeTimersScheduler();

}  // namespace DeduzUrazod
