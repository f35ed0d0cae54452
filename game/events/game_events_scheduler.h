// A fixed calendar for events that all players have on the same days. A script lists when each event begins, in the
// player's local time. (Events whose start depends on the player are started by events_manager.lua.)
//     events = { picnic = { "2.12:00:00", { "2024-05-01 10:00", "2024-06-01 10:00" } } }    -- two and a half days each
#pragma once
#include <cstddef>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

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
        DateTime start;  // of the current run, or else of the next one; 0 if all runs are over
        TimeSpan duration;
    };
    Run GetEventNearestTime(const std::string& eventName) const;  // logs an error for an unknown name

    // Raised when an event begins while the game is running. If several begin at the same moment, it is only raised for
    // one of them.
    Event<const std::string&> OnEventBegins;
    static void Describe();

  private:
    struct Entry {
        TimeSpan duration;
        std::vector<DateTime> starts;
    };
    void ReadScript();
    void Arm(size_t from);
    void OnTimerFinish();

    std::string scriptPath_;
    VortaLog log_ = LogManager::GetLogger("GameEventsScheduler");
    std::map<std::string, Entry> events_;
    std::vector<std::pair<DateTime, std::string>> dates_;  // starts of all events, sorted
    size_t next_ = 0;                                      // index of the start that the timer waits for
    std::shared_ptr<IScheduledTimer> timer_;
};

}  // namespace Game::GameEvents
