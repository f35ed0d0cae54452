// One timer of the scheduler, and its rows in the database.
#pragma once
#include <set>

#include "engine/logging/logger.h"
#include "engine/time/timers_scheduler.h"

namespace DeduzUrazod {

class StoredTimer final : public IScheduledTimer {
  public:
    struct Row {
        std::string name;
        int seconds = 0;
        int64_t finishTicks = 0;
        bool isRepeatable = false;
        bool isActive = false;
        int runningSeconds = 0;  // of the current run; 0: the same
    };
    struct Handler {
        std::string name;
        int calls = 0;  // finishes that it wasn't told yet
    };
    // `changed` is called when it finishes at another time than before, or no longer at all.
    StoredTimer(const Row& row, Action<> changed);
    static std::vector<std::shared_ptr<StoredTimer>> ReadAll(const Action<>& changed);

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
    void Tick();    // tells the time that remains, if it is time to
    void Finish();  // goes on or ends, and tells whoever waits for it
    void Add();     // its rows
    void Delete();

  private:
    // Finds out when it gets its first listener.
    class Ticks final : public Events::TavroEvent<TimeSpan> {
      public:
        explicit Ticks(StoredTimer& timer) : timer_(timer) {}
        void AddListener(const Listener& listener) override;

      private:
        StoredTimer& timer_;
    };

    bool IsOver();
    void GiveUp();
    void GoTo(DateTime finish);
    int CountFinishes() const;
    bool CallHandler(const std::string& name, int times) const;
    void TellHandlers(int finishes);
    void SetCalls(Handler& handler, int calls);
    const Handler* Find(const std::string& handlerName) const;  // null with an error line
    void AlignTicks();

    const std::string name_;
    const VortaLog log_;
    const Action<> changed_;
    const bool isRepeatable_;
    bool isActive_;
    int seconds_;
    int runningSeconds_;  // of the current run: another period may hold only from the next one on
    DateTime finish_;
    std::set<DateTime> givenUp_;  // finishes of runs that ended when the clock was set back
    std::vector<Handler> handlers_;
    Events::TavroEventThreadSafe<> onFinish_;

    Ticks ticks_{*this};
    int tickPeriod_ = 1000;  // ms
    DateTime nextTick_;
};

}  // namespace DeduzUrazod
