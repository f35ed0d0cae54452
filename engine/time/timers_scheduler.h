// Countdowns that go on while the game is closed: energy, offers, daily tasks. Each has a name, a period, and the names
// of handlers (HandlersHolder), which are told how often it finished since they were last called.
//     HandlersHolder::Instance().AddHandler("energy", [this](int times) { AddEnergy(times); });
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
    virtual int TotalSeconds() const = 0;  // the period; 0 until one was given
    TimeSpan TotalTime() const { return TimeSpan::Seconds(TotalSeconds()); }
    virtual bool Repeatable() const = 0;
    virtual DateTime FinishTime() const = 0;  // UTC; stays when the timer is stopped or has finished
    // Until the finish time. Below zero when that has passed, also of a timer that doesn't run.
    virtual TimeSpan GetTimeRemains() const = 0;

    virtual void Start(int seconds = 0) = 0;  // 0: with the period that it has
    virtual void Stop() = 0;
    // From the next period on, or for what is left of this one too.
    virtual void ChangeTime(int seconds, bool applyImmediately) = 0;

    virtual Events::ITavroEvent<>& OnFinish() = 0;
    // The time that remains, once a second, while the timer runs and somebody listens.
    virtual Events::ITavroEvent<TimeSpan>& SubtimerEvent() = 0;
    virtual bool IsSubtimerActive() const = 0;
    virtual void ChangeSubtimerPeriod(int milliseconds) = 0;

    // How often it finished is counted, and stored, for a handler that isn't there yet. What finishes without anybody
    // who wants to know is counted too, for the default handler.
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
    // Null with an error line when the name is taken. Runs at once unless `seconds` is 0.
    virtual std::shared_ptr<IScheduledTimer> CreateTimer(const std::string& timerName, int seconds, bool repeat) = 0;
    // An existing timer stays as it is, whatever the other arguments say.
    virtual std::shared_ptr<IScheduledTimer> GetOrCreateTimer(const std::string& timerName,
                                                              const std::string& finishHandlerName, int seconds,
                                                              bool repeat) = 0;
    virtual std::shared_ptr<IScheduledTimer> GetTimer(const std::string& timerName) const = 0;  // null: an error line
    virtual bool TryGetTimer(const std::string& timerName, std::shared_ptr<IScheduledTimer>& timer) const = 0;
    virtual void DeleteTimer(const std::string& timerName) = 0;
};

// Reads the stored timers and finishes those that ran out while the game was closed; from then on looks in every frame.
std::shared_ptr<ITimersScheduler> MakeTimersScheduler();

}  // namespace DeduzUrazod
