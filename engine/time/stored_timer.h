// A timer of the scheduler, with its rows in the database.
#pragma once
#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/logging/logger.h"
#include "engine/time/timers_scheduler.h"

namespace DeduzUrazod {

class StoredTimer final : public IScheduledTimer {
  public:
    struct Row {
        std::string name;
        int64_t seconds = 0;
        int64_t finishTicks = 0;
        bool isRepeatable = false;
        bool isActive = false;
        int64_t runningSeconds = 0;  // of the current run; 0 if the same as `seconds`
    };
    struct Handler {
        std::string name;
        int calls = 0;  // finishes that haven't been reported to it
    };
    // `changed` is called when the timer's finish time changes, and when it stops.
    StoredTimer(const Row& row, Action<> changed);
    static std::vector<std::shared_ptr<StoredTimer>> ReadAll(const Action<>& changed);
    static void Describe();

    const std::string& Name() const override { return name_; }
    bool IsActive() const override { return isActive_; }
    int TotalSeconds() const override { return seconds_; }
    bool Repeatable() const override { return isRepeatable_; }
    DateTime FinishTime() const override { return finish_; }
    TimeSpan GetTimeRemains() const override;

    void Start(int seconds) override;
    void Stop() override;
    void ChangeTime(int seconds, bool applyImmediately) override;

    Events::ITavroEvent<>& OnFinish() override { return onFinish_; }
    Events::ITavroEvent<TimeSpan>& SubtimerEvent() override { return ticks_; }
    bool IsSubtimerActive() const override { return !ticks_.IsEmpty(); }
    void ChangeSubtimerPeriod(int milliseconds) override;

    void AddFinishHandler(const std::string& handlerName) override;
    void RemoveFinishHandler(const std::string& handlerName) override;
    int GetHandlerCallsCount(const std::string& handlerName) const override;
    int GetAndResetHandlerCallsCount(const std::string& handlerName) override;
    int GetAndResetDefaultHandlerCallsCount() override;

    // --- For the scheduler
    void FollowClock();
    void Tick();    // reports the remaining time to listeners if a tick is due
    void Finish();  // repeats or ends the timer, and calls its handlers
    void Add();     // inserts its database row
    void Delete();

  private:
    // Aligns the ticks when the first listener is added.
    class Ticks final : public Events::TavroEvent<TimeSpan> {
      public:
        explicit Ticks(StoredTimer& timer) : timer_(timer) {}
        void AddListener(const Listener& listener) override;

      private:
        StoredTimer& timer_;
    };

    bool IsOver();
    void AbandonRun();
    void SetFinish(DateTime finish);
    int CountFinishes() const;
    bool CallHandler(const std::string& name, int times) const;
    void CallHandlers(int finishes);
    void SetCalls(Handler& handler, int calls);
    const Handler* Find(const std::string& handlerName) const;  // logs an error and returns null if there is none
    void AlignTicks();

    const std::string name_;
    const VortaLog log_;
    const Action<> changed_;
    const bool isRepeatable_;
    bool isActive_;
    int seconds_;
    int runningSeconds_;  // of the current run: a new period may only apply from the next run on
    DateTime finish_;
    std::set<DateTime> abandoned_;  // finish times of runs that were abandoned when the clock was set back
    std::vector<Handler> handlers_;
    Events::TavroEventThreadSafe<> onFinish_;

    Ticks ticks_{*this};
    int tickPeriod_ = 1000;  // ms
    DateTime nextTick_;
};

}  // namespace DeduzUrazod
