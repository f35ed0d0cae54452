// The base of all live events: a row of stored state and a stored timer, both by the event's name. A kind says what its
// runs are about; state, counters, timer and the three analytics events are written here and nowhere else.
//
//     class GameEventPicnicInfo final : public CadencedEvent {     // comes again by itself: cadenced_event.h
//       public:
//         GameEventPicnicInfo() { Follow(settings_); }
//         GameEventType Type() const override { return GameEventType::Independent; }
//         static void Describe();                                   // members with .json(...) are stored, too
//       protected:
//         void OnActivate() override { sandwiches_ = 0; }
//     };
// It is found by the name of its GameEventId, Picnic, with which events_config.lua lists it.
#pragma once
#include "engine/core/analytics.h"
#include "engine/logging/logger.h"
#include "engine/time/timers_scheduler.h"
#include "game/events/game_events.h"

class LuaTable;
namespace DeduzUrazod {
class LuaScriptHelper;
}

namespace Game::GameEvents {

enum class EventEnd { ByTime = 0, Completed = 1, Stopped = 2 };

class GameEventInfo : public Owner, public IGameEventInfo {
  public:
    // `entry` is its table in events_config.lua. False: an error line, the event is left out of this run of the game and
    // what is stored of it stays.
    bool Initialize(const std::string& name, const std::shared_ptr<LuaTable>& entry);
    // Once all events are there: what ended while the game was closed ends now.
    virtual void CatchUp();

    const std::string& Name() const final { return name_; }
    virtual std::string AnalyticsId() const { return name_; }
    EventState State() const final { return state_; }
    virtual bool IsAvailable() const;  // may be offered, as far as the event itself knows
    TimeSpan Duration() const override { return duration_; }
    TimeSpan CurTime() const final;
    DeduzUrazod::Events::ITavroEvent<TimeSpan>& TimerUpdateEvent() final { return timer_->SubtimerEvent(); }
    DateTime FinishTime() const { return {finishTicks_}; }  // of the run; when it was ended early, that moment
    int StartsNumber() const { return starts_; }
    int CompletionNumber() const { return completions_; }
    bool IsCompletedLastTime() const { return wasCompleted_; }
    bool IsNew() const { return isNew_; }
    void MarkAsViewed();

    // What its entry in events_config.lua asks of events_manager.lua, which decides when it comes.
    bool Single = false;  // only once
    TimeSpan CoolDown;    // at least so long after a run whose end the player has reached

    // Each answers a call in the wrong state with an error line. They are units of work of their own.
    virtual void Activate();  // offered
    virtual bool Start();
    void Complete() { End("Complete", EventEnd::Completed); }
    void Stop() { End("Stop", EventEnd::Stopped); }
    void OnMainButtonClickAction() override;

    // Texts that belong to one run.
    std::optional<std::string> GetCustomContent(const std::string& key) const;
    void SetCustomContent(const std::string& key, const std::string& content);

    static void Describe();

  protected:
    // Reads the event's own script and settings. What it throws leaves the event out.
    virtual void ReadEntry(const std::shared_ptr<LuaTable>&) {}
    std::unique_ptr<DeduzUrazod::LuaScriptHelper> ReadScript(const char* file = "_event.lua") const;  // of its folder

    // --- Inside the unit of work that stores the change
    virtual void OnActivate() {}                // what a run begins with
    virtual bool OnStarting() { return true; }  // false: it can't start
    virtual void OnPay(EventEnd) {}             // what a started run still brings at its end
    // How long the event rests from now on. Its timer runs meanwhile.
    virtual TimeSpan PauseAfter(EventEnd) const { return {}; }

    // --- Once it is stored
    virtual void OnActivated() {}
    virtual void OnStarted() {}
    virtual void OnOver(EventEnd) {}  // before OnFinish

    virtual void Finish(EventEnd end);
    virtual void OnTimerFinish();  // of a run, which ends by that, or of a pause
    virtual void AddCustomAnalytics(DeduzUrazod::AnalyticsEvent&) {}
    void Send(DeduzUrazod::AnalyticsEvent event);  // with the event's name, once all is stored
    void SendWaypoint(int number);                 // the player has reached it; from 1 on
    virtual bool HasTimeLimit() const { return true; }
    virtual bool RunsWhileOffered() const { return false; }  // its time doesn't wait for the player

    // The merge board goes on without story orders. Where the event makes no sense then, it isn't offered and a run is
    // stopped.
    virtual bool AvailableInEndlessMode() const { return true; }
    virtual void OnEndlessModeChanged(bool isEndless);

    void CheckEventAvailability();             // tells the manager if it may begin
    void Store();                              // after a change of what is stored
    bool IsStarted(const char* method) const;  // or an error line
    void StateError(const char* method) const;
    void SetDuration(TimeSpan duration) { duration_ = duration; }
    const DeduzUrazod::VortaLog& Log() const { return *log_; }
    DeduzUrazod::IScheduledTimer& Timer() const { return *timer_; }

  private:
    void End(const char* method, EventEnd end);
    void RunTimer(TimeSpan time);
    void TellOver(EventEnd end);
    Task<> BeAvailableAgain();

    EventState state_ = EventState::Inactive;
    int activations_ = 0, starts_ = 0, completions_ = 0;
    bool isNew_ = true, wasCompleted_ = false;
    int64_t finishTicks_ = 0;
    std::optional<std::map<std::string, std::string>> customData_;

    std::string name_;
    bool isDisabled_ = false, isStored_ = false;
    bool isEnding_ = false;  // whoever hears of the end doesn't begin the next run
    TimeSpan duration_;
    std::optional<DeduzUrazod::VortaLog> log_;
    std::shared_ptr<DeduzUrazod::IScheduledTimer> timer_;
};

// A table that the event's script must have. Throws where it is missing.
std::shared_ptr<LuaTable> TableOf(const Value& value);

}  // namespace Game::GameEvents
