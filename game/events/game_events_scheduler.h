// A fixed calendar: a script lists when each event begins, by the player's clock. For events that everybody has on the same
// days; those that follow the player are begun by events_manager.lua.
//     events = { picnic = { "2.12:00:00", { "2024-05-01 10:00", "2024-06-01 10:00" } } }    -- two and a half days each
#pragma once
#include "engine/logging/logger.h"
#include "engine/time/timers_scheduler.h"
#include "platform/base/event.h"

namespace Game::GameEvents {

class GameEventsScheduler final : public Owner {
  public:
    explicit GameEventsScheduler(std::string scriptPath) : scriptPath_(std::move(scriptPath)) {}
    void Initialize();

    struct Run {
        bool isOn = false;
        DateTime start;  // of this run, or of the next one; 0 when none is left
        TimeSpan duration;
    };
    Run GetEventNearestTime(const std::string& eventName) const;  // an error line for an unknown name

    // A start that comes while the game runs. Of several in one moment only the first is told.
    Event<const std::string&> OnEventBegins;

  private:
    struct Entry {
        TimeSpan duration;
        std::vector<DateTime> starts;
    };
    void ReadScript();
    void Arm(size_t from);
    void OnTimerFinish();

    std::string scriptPath_;
    DeduzUrazod::VortaLog log_ = DeduzUrazod::LogManager::GetLogger("GameEventsScheduler");
    std::map<std::string, Entry> events_;
    std::vector<std::pair<DateTime, std::string>> dates_;  // of all events
    size_t next_ = 0;                                      // the one that the timer waits for
    std::shared_ptr<DeduzUrazod::IScheduledTimer> timer_;
};

}  // namespace Game::GameEvents
