/*
 * Announces events at the start dates listed in a script. Initialize() reads them into events_,
 * merges the starts of all events into the sorted list dates_ and arms one timer for the nearest.
 * When it finishes, OnTimerFinish() arms it for a later one and raises OnEventBegins. Starts that
 * passed before Initialize() aren't announced. GetEventNearestTime() doesn't use the timer, but
 * compares the calendar with the current time.
 */
#include "game/events/game_events_scheduler.h"

#include <regex>

#include "engine/core/container.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/events/game_event_info.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {
namespace {

// Parses "3" (days), "1.12:30" (days, hours and minutes) or "0:30:00.5". Throws for anything else.
TimeSpan ToDuration(const std::string& text) {
    static const std::regex days(R"((-?)(\d{1,7}))"),
        time(R"((-?)(?:(\d{1,7})\.)?(\d{1,2}):(\d{1,2})(?::(\d{1,2}(?:\.\d{1,7})?))?)");
    std::smatch parts;
    const auto number = [&](size_t i) { return parts[i].length() > 0 ? std::stod(parts[i]) : 0; };
    double seconds = 0;
    // For example, "1.12:30" gives 1, 12 and 30 as parts 2 to 4, so 86400 + 43200 + 1800 = 131400
    // seconds; the missing part 5 counts as 0. "24:00" throws, since a full day is written as "1".
    if (std::regex_match(text, parts, days))
        seconds = number(2) * 86400;
    else if (std::regex_match(text, parts, time) && number(3) < 24 && number(4) < 60 && number(5) < 60)
        seconds = number(2) * 86400 + number(3) * 3600 + number(4) * 60 + number(5);
    else
        throw std::runtime_error("'" + text + "' is not a valid duration");
    return TimeSpan::Seconds(parts[1].length() > 0 ? -seconds : seconds);
}

// Also reads "05/31/2024 10:00", with the month first.
bool TryParse(const std::string& text, DateTime& date) {
    static const std::regex monthFirst(R"((\d+)/(\d+)/(\d+)(.*))");
    return DateTime::TryParse(std::regex_replace(text, monthFirst, "$3-$1-$2$4"), date);
}

// Reading ends at the first value that isn't text, but text that isn't a date rejects the whole
// list. GetEventNearestTime() relies on the sorting.
std::vector<DateTime> ToDates(const LuaTable& list) {
    std::vector<DateTime> dates;
    for (int i = 1; true; i++) {
        const Value text = list.Get(i);
        if (text.GetType().kind != Kind::Text) break;
        if (!TryParse(text.To<std::string>(), dates.emplace_back()))
            throw std::runtime_error("'" + text.To<std::string>() + "' is not a valid date");
    }
    std::ranges::sort(dates);
    return dates;
}

}  // namespace

void GameEventsScheduler::Initialize() {
    try {
        ReadScript();
    } catch (const std::exception& error) {
        events_.clear();
        log_.Error(error.what());
    }
    for (const auto& [name, event] : events_)
        for (const DateTime start : event.starts) dates_.emplace_back(start, name);
    std::ranges::sort(dates_);
    timer_ = Container::Get<ITimersScheduler>()->GetOrCreateTimer("GameEventsScheduler");
    timer_->Stop();
    timer_->OnFinish().AddListener({*this, &GameEventsScheduler::OnTimerFinish});
    Arm(0);
}

void GameEventsScheduler::ReadScript() {
    const LuaScriptHelper script(scriptPath_);
    if (!script.LuaObject) throw std::runtime_error(scriptPath_ + " can't be read");
    for (const auto& [name, value] : TableOf(script.LuaObject->Get("events"))->GetData()) {
        try {
            if (name.GetType().kind != Kind::Text) throw std::runtime_error("An event has no name");
            const auto event = value.To<std::shared_ptr<LuaTable>>();
            // The right side is evaluated first, so an invalid duration or date leaves no empty
            // entry behind. Other events are still read.
            events_[name.To<std::string>()] = {ToDuration(event->Get(1).To<std::string>()),
                                               ToDates(*TableOf(event->Get(2)))};
        } catch (const std::exception& error) {
            log_.Error(error.what());
        }
    }
}

void GameEventsScheduler::Arm(size_t from) {
    const DateTime now = TheEnvironment().UtcNow();
    for (next_ = from; next_ < dates_.size(); next_++) {
        const TimeSpan remaining = TheEnvironment().ToUtc(dates_[next_].first) - now;
        if (remaining.ticks <= 0) continue;
        // Rounds down to whole seconds, but to at least 1: 90.7 becomes 90 and 0.4 becomes 1. The
        // timer can thus finish slightly early, so OnTimerFinish() goes on from the next index
        // instead of searching from 0 again.
        return timer_->Start(
            static_cast<int>(std::clamp<int64_t>(remaining.ticks / TimeSpan::TicksPerSecond, 1, INT32_MAX)));
    }
}

void GameEventsScheduler::OnTimerFinish() {
    // Copied before Arm() moves next_.
    const std::string name = dates_.at(next_).second;
    Arm(next_ + 1);
    OnEventBegins.Raise(name);
}

GameEventsScheduler::Run GameEventsScheduler::GetEventNearestTime(const std::string& eventName) const {
    const auto event = events_.find(eventName);
    if (event == events_.end()) {
        log_.Error("Game event '{}' doesn't exist!", eventName);
        return Run();
    }
    const auto& [duration, starts] = event->second;
    const DateTime now = TheEnvironment().Now();
    // Finds the first start whose run isn't over. With 2 days from May 1 and May 10, May 2 gives
    // the running one, May 5 gives May 10 as upcoming, and from May 12 on there is no start, only
    // the duration.
    for (const DateTime start : starts) {
        if (now < start) return {false, start, duration};
        if (now < start + duration) return {true, start, duration};
    }
    return {false, {}, duration};
}

void GameEventsScheduler::Describe() {
    Class<GameEventsScheduler> c("DeduzUrazod.GameEvents.GameEventsScheduler");
    c.constructor<std::string>();
    c.method("Initialize", &GameEventsScheduler::Initialize);
    c.method("GetEventNearestTime", +[](const GameEventsScheduler& calendar, const std::string& eventName,
                                        DateTime& start, TimeSpan& duration) {
        // For an unknown event, start and duration are overwritten too, with the defaults of Run.
        const Run run = calendar.GetEventNearestTime(eventName);
        start = run.start;
        duration = run.duration;
        return run.isOn;
    });
    c.field("OnEventBegins", &GameEventsScheduler::OnEventBegins);
}

}  // namespace Game::GameEvents
