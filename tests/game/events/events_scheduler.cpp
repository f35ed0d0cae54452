// The calendar of events that begin on the same days for all players.
#include "game/events/game_events_scheduler.h"

#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "tests/game/board_only.h"
#include "tests/logged.h"

using namespace Game;

namespace {

struct Calendar : GameDatabase {
    DateTime begin;

    Calendar() {
        DescribeProgram();
        TheEnvironment().StepClock(true);
        // Going through whole seconds drops the fraction, so that differences from begin come out
        // as whole minutes.
        begin = DateTime::FromUnix(TheEnvironment().Now().UnixSeconds());
        Container::Register(MakeTimersScheduler());
    }
    std::string In(int minutes) const { return (begin + TimeSpan::Minutes(minutes)).ToText(); }
    static void Play(int minutes) {
        TheEnvironment().Advance(TimeSpan::Minutes(minutes));
        RunFrame();
    }
};

}  // namespace

TEST_CASE_FIXTURE(Calendar, "a calendar gives the current or next run, and reports each start") {
    const Errors errors;
    // The starts of picnic are deliberately out of order. A duration may have days before the
    // point: 1.12:30 is 36.5 hours. The entry never is valid but has no starts, while wrong and
    // lost are faulty and cause the two errors expected after Initialize.
    const std::string script = fmt::format(
        R"(events = {{ picnic = {{ "1:00:00", {{ "{}", "{}" }} }}, fair = {{ "1.12:30", {{ "{}" }} }},
                       never = {{ "2", {{}} }}, wrong = {{ "soon", {{}} }}, lost = {{ "2" }} }})",
        In(240), In(30), In(120));
    Container::Register<ILuaFileSystem>(std::make_shared<ZipLuaScriptsFileSystem>(
        std::shared_ptr<const IScriptsArchive>(new ScriptsInMemory{{"calendar.lua", script}})));
    GameEvents::GameEventsScheduler calendar("calendar.lua");
    std::string recorded;
    calendar.OnEventBegins.Add(calendar, [&](const std::string& name) { recorded += name + " "; });
    calendar.Initialize();
    CHECK(errors.lines.size() == 2);

    // Moves the clock on, then gives whether a run is on and the minute at which it starts, or 0
    // if there is none.
    const auto picnic = [&](int minutes) {
        Play(minutes);
        const auto run = calendar.GetEventNearestTime("picnic");
        return fmt::format("{} {}", run.isOn, run.start.ticks ? (run.start - begin).TotalSeconds() / 60 : 0);
    };
    // The calls add up to minutes 0, 40, 100, 150, 245 and 305. A picnic lasts an hour, so its
    // runs cover 30 to 90 and 240 to 300. After the second one nothing is left.
    CHECK(picnic(0) == "false 30");
    CHECK(picnic(40) == "true 30");
    CHECK(picnic(60) == "false 240");
    CHECK(picnic(50) == "false 240");
    CHECK(picnic(95) == "true 240");
    CHECK(picnic(60) == "false 0");
    // In order of time: picnic at 30, fair at 120, picnic at 240.
    CHECK(recorded == "picnic fair picnic ");
    CHECK(calendar.GetEventNearestTime("fair").duration == TimeSpan::Minutes(36 * 60 + 30));
    CHECK(calendar.GetEventNearestTime("never").start == DateTime());
    CHECK(calendar.GetEventNearestTime("nobody").duration == TimeSpan());
    // The queries since Initialize have added one error.
    CHECK(errors.lines.size() == 3);

    // A script can make its own scheduler and gets the run as three results. The clock is at
    // minute 305, and the fair, which began at 120, is still on.
    LuaState lua("test");
    lua.Run(R"(import("Game", "DeduzUrazod.GameEvents") own = GameEventsScheduler("calendar.lua") own:Initialize()
               isOn, start, duration = own:GetEventNearestTime "fair"
               assert(isOn and duration.TotalSeconds == 36.5 * 3600))",
            "test");
}
