// The base class of all live events: a row of stored state and a persistent timer, both under the event's name. Derived
// classes define what a run is about; state, counters, timer and the three analytics events are only written here.
// docs/events.md builds an event from start to finish.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/analytics.h"
#include "engine/logging/logger.h"
#include "engine/time/timers_scheduler.h"
#include "game/events/game_events.h"

namespace pond {
class LuaTable;
}
namespace DeduzUrazod {
class LuaScriptHelper;
}

namespace Game::GameEvents {

enum class EventEnd { ByTime = 0, Completed = 1, Stopped = 2 };

class GameEventInfo : public Owner, public IGameEventInfo {
  public:
    // `entry` is the event's table in events_config.lua. On failure, logs an error and returns false. The event then
    // doesn't exist until the game is restarted, and its stored state is kept.
    bool Initialize(const std::string& name, const std::shared_ptr<LuaTable>& entry);
    // Called once all events exist. Ends a run whose time ran out while the game was closed.
    virtual void CatchUp();
    // Called after that, once events_manager.lua has set `Single` and `CoolDown`.
    virtual void OnScheduled() {}

    const std::string& Name() const final { return name_; }
    virtual std::string AnalyticsId() const { return name_; }
    EventState State() const final { return state_; }
    virtual bool IsAvailable() const;  // whether it may be offered, apart from other events
    TimeSpan Duration() const override { return duration_; }
    TimeSpan CurTime() const final;
    Events::ITavroEvent<TimeSpan>& TimerUpdateEvent() final { return timer_->SubtimerEvent(); }
    DateTime FinishTime() const { return {finishTicks_}; }  // end of the run; the actual one if it ended early
    int CompletionNumber() const { return completions_; }
    bool IsCompletedLastTime() const { return wasCompleted_; }
    bool IsNew() const { return isNew_; }
    void MarkAsViewed();

    // Set and applied by events_manager.lua, which decides when the event begins.
    bool Single = false;  // runs only once
    TimeSpan CoolDown;    // minimum pause after a run that the player completed

    // Each change is one unit of work. Activate() and Start() log an error in the wrong state.
    virtual void Activate();  // offers the event to the player
    virtual bool Start();     // returns false if the run can't start or wasn't stored
    // Both count as an end in any state, but rewards are only granted for a run that has started.
    void Complete() { Finish(EventEnd::Completed); }
    void Stop() { Finish(EventEnd::Stopped); }
    void OnMainButtonClickAction() override;
    // Name of the window that the event queues at the end of a run, if any. Until it was shown, only tournaments begin.
    virtual std::string ClosingWindow() const { return {}; }

    // Texts stored with the current run.
    std::optional<std::string> GetCustomContent(const std::string& key) const;
    void SetCustomContent(const std::string& key, const std::string& content);

    // --- What an order earns is stored with the order, but shown only when the guest throws it.
    bool IsDisplayPending() const { return isDisplayPending_; }
    void OnGuestPays(Vector2 from) final;
    Event<Vector2> OnEarningsThrown;  // from this position on the screen

    static void Describe();

  protected:
    // Reads the event's own script and settings. Initialize() fails if this throws.
    virtual void ReadSettings() {}
    std::unique_ptr<LuaScriptHelper> ReadScript(const char* file = "_event.lua") const;  // in its folder

    // --- Called inside the unit of work that stores the change
    virtual void OnActivate() {}                // resets the state for a new run
    virtual bool OnStarting() { return true; }  // returns false if the run can't start
    virtual void GrantRewards(EventEnd) {}      // grants outstanding rewards at the end of a started run
    // Returns how long the event pauses after a run. Its timer then measures the pause.
    virtual TimeSpan PauseAfter(EventEnd) const { return {}; }

    // --- Called after the commit
    virtual void OnActivated() {}
    virtual void OnStarted() {}
    virtual void OnRunEnded(EventEnd) {}  // before OnFinish is raised

    virtual void Finish(EventEnd end);
    virtual void OnTimerFinish();  // called when the time of a run or of a pause is over
    virtual void AddCustomAnalytics(AnalyticsEvent&) {}
    void Send(AnalyticsEvent event);  // adds the event's name; sent after the commit
    void SendWaypoint(int number);    // a waypoint that the player has reached, from 1 on
    virtual bool HasTimeLimit() const { return true; }
    virtual bool StartsTimerWhenOffered() const { return false; }  // the timer starts when the event is offered

    // In endless mode, the merge board has no story orders. If this returns false, the event isn't offered in that
    // mode, and a run in progress is stopped.
    virtual bool AvailableInEndlessMode() const { return true; }
    virtual void OnEndlessModeChanged(bool isEndless);

    bool IsDisabled() const { return isDisabled_; }
    void ShowWhenGuestPays() { isDisplayPending_ = true; }  // until OnGuestPays() is called
    void CheckEventAvailability();                          // raises OnBecameAvailable if the event may begin
    void Store();                                           // to be called after a change of stored members
    bool IsStarted(const char* method) const;               // logs an error if not
    void LogStateError(const char* method) const;
    void SetDuration(TimeSpan duration) { duration_ = duration; }
    const VortaLog& Log() const { return *log_; }
    IScheduledTimer& Timer() const { return *timer_; }

    // Limits the player's progress, after a script has set it or an update has changed the event.
    virtual void FitProgress() {}
    // For scripts: sets a stored number of the event, which is a T, and updates the event's buttons.
    template <class T, int T::* member>
    static void SetProgress(T& event, int value) {
        event.*member = value;
        event.StoreProgress();
    }

  private:
    void RunTimer(TimeSpan time);
    void NotifyEnd(EventEnd end);
    Task<> CheckAvailabilityInNextFrame();
    void StoreProgress();
    template <auto member, class T>
    void Set(T value);  // for scripts

    EventState state_ = EventState::Inactive;
    int activations_ = 0, starts_ = 0, completions_ = 0;
    bool isNew_ = true, wasCompleted_ = false;
    int64_t finishTicks_ = 0;
    std::optional<std::map<std::string, std::string>> customData_;

    std::string name_;
    bool isDisabled_ = false, isStored_ = false;
    bool isDisplayPending_ = false;  // from ShowWhenGuestPays() until OnEarningsThrown
    bool isEnding_ = false;          // keeps listeners of OnFinish from starting the next run
    TimeSpan duration_;
    std::optional<VortaLog> log_;
    std::shared_ptr<IScheduledTimer> timer_;
};

// Returns the table in `value`, which the event's script must define. Throws if there is none.
std::shared_ptr<LuaTable> TableOf(const Value& value);

}  // namespace Game::GameEvents
