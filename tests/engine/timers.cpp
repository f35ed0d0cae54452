/*
 * Runs the timer scheduler against a real game database under a controlled clock. Closing the game
 * ends the run, moves the clock, reopens the database and registers a new scheduler, so what a
 * test reads afterwards comes from the stored tables. Handlers append to one shared string and
 * logged errors go to one list; taking either empties it, so a check covers what happened since
 * the last one. The final case kills a running game again and again and compares what was granted
 * with what was stored.
 */
#include "engine/time/timers_scheduler.h"

#include "engine/application/descriptions.h"
#include "engine/core/container.h"
#include "engine/core/handlers_holder.h"
#include "engine/database/data_access.h"
#include "engine/time/event_scheduler.h"
#include "engine/time/stored_timer.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/objects/object.h"
#include "platform/outside/environment.h"
#include "platform/types/types.h"
#include "tests/database.h"
#include "tests/kills.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

using Lines = std::vector<std::string>;

// The scheduler with the real tables, and a clock that only advances on request.
struct Timers : GameDatabase {
    Errors errors;
    std::string calls;
    const std::shared_ptr<Owner> owner = Make<Owner>();  // of the handlers

    // The clock is switched to stepping before Begin, so no real time passes between the
    // scheduler's start and the first check.
    Timers() {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeTime});
        TheEnvironment().StepClock(true);
        Begin();
    }
    ~Timers() { End(); }
    void Begin() { Container::Register(MakeTimersScheduler()); }
    void End() {
        EndRun();
        FreeDestroyed();
    }
    // Time passes after the old run has ended and before the new one begins, so the new scheduler
    // has to work out missed finishes from the database. Timer pointers from before belong to the
    // old run; tests look timers up again with Get.
    void CloseFor(double seconds) {
        End();
        Pass(seconds);
        OpenDatabase();
        Begin();
    }
    static void Pass(double seconds) { TheEnvironment().Advance(TimeSpan::Seconds(seconds)); }
    // Runs a single frame however long the time is, so a long Play shows how one late frame
    // handles many missed periods.
    static void Play(double seconds) {
        Pass(seconds);
        RunFrame();
    }
    // Records each call as "name count ".
    void Handle(const std::string& name) {
        HandlersHolder::Instance().AddHandler(
            name, Action<int>(*owner, [this, name](int times) { calls += fmt::format("{} {} ", name, times); }));
    }
    std::string TakeCalls() { return std::exchange(calls, {}); }
    Lines TakeErrors() { return std::exchange(errors.lines, {}); }

    static std::shared_ptr<ITimersScheduler> All() { return Container::Get<ITimersScheduler>(); }
    static std::shared_ptr<IScheduledTimer> Get(const std::string& name) { return All()->GetTimer(name); }
    static double Remains(const std::string& name) { return Get(name)->GetTimeRemains().TotalSeconds(); }
};

}  // namespace

TEST_CASE_FIXTURE(Timers, "a repeating timer reports the periods missed while the game was closed once") {
    All()->GetOrCreateTimer("energy", "energy", 60, true);
    CloseFor(60 + 150.5);
    // 210.5 s have passed: 3 whole periods make 180 s, and the other 30.5 s leave 29.5 s of the
    // fourth. With no handler registered, the 3 finishes wait in the count.
    CHECK(Get("energy")->GetHandlerCallsCount("energy") == 3);
    CHECK(Remains("energy") == doctest::Approx(29.5));
    Handle("energy");
    // Registering a handler doesn't deliver the waiting calls; they come with the next finish.
    // 29.4 s stop 0.1 s short of it and the next 0.2 s cross it, so the handler gets 3 + 1 = 4.
    Play(29.4);
    CHECK(TakeCalls() == "");
    Play(0.2);
    CHECK(TakeCalls() == "energy 4 ");
    CHECK(Get("energy")->GetHandlerCallsCount("energy") == 0);
    CloseFor(1);
    CHECK(Get("energy")->GetHandlerCallsCount("energy") == 0);

    // A delay of exactly one period adds a call, a slightly shorter one doesn't.
    Handle("energy");
    Play(Remains("energy") + 60);
    Play(Remains("energy") + 59.9);
    CHECK(TakeCalls() == "energy 2 energy 1 ");
    CHECK(TakeErrors().empty());
}

TEST_CASE_FIXTURE(Timers, "named queries may return the columns of timers in any order") {
    const auto gift = All()->GetOrCreateTimer("gift", "gift", 60, true);
    Pass(90);
    // The replacements return the columns in another order, such as active first and name last, so
    // a reader that went by position would mix up the values. The {0} inside the second query is
    // part of a value here and is stored as text.
    for (const auto& [name, query] :
         {std::pair("TSGetTimers", "SELECT active, running, repeat, time_long, seconds, name FROM timers"),
          std::pair("TSGetHandlers", "SELECT calls, name FROM timer_handlers WHERE timer={0}")}) {
        REQUIRE(DataRequesterLocal::ExecuteQuery({"INSERT OR REPLACE INTO querys VALUES({0}, {1})", name, query}));
    }
    REQUIRE(QueriesHolder::Initialize());
    const auto stored = StoredTimer::ReadAll({});
    REQUIRE(stored.size() == 1);
    CHECK(stored[0]->Name() == "gift");
    CHECK(stored[0]->TotalSeconds() == 60);
    CHECK(stored[0]->FinishTime() == gift->FinishTime());
    CHECK(stored[0]->GetHandlerCallsCount("gift") == gift->GetHandlerCallsCount("gift"));
}

TEST_CASE_FIXTURE(Timers, "a new timer is stored together with its handler") {
    const int before = DataRequesterLocal::Connection().Commits();
    All()->GetOrCreateTimer("energy", "energy", 60, true);
    // One commit for both means that a crash can't leave a timer without its handler.
    CHECK(DataRequesterLocal::Connection().Commits() == before + 1);
}

TEST_CASE_FIXTURE(Timers, "a one-shot timer finishes once, and can be restarted") {
    Handle("gift");
    // A period of 0 is allowed here; the timer stays inactive until Start is given a length.
    const auto gift = All()->CreateTimer("gift", 0, false);
    gift->AddFinishHandler("gift");
    CHECK_FALSE(gift->IsActive());
    gift->Start(10);
    const DateTime finish = gift->FinishTime();
    Play(10);
    Play(100);
    CHECK(TakeCalls() == "gift 1 ");
    CHECK_FALSE(gift->IsActive());
    CHECK(gift->FinishTime() == finish);
    // Start without an argument reuses the 10 s, so 5 s of closed time leave 5. Stop is stored as
    // well: the 100 s after it add no finish.
    gift->Start();
    CloseFor(5);
    CHECK(Remains("gift") == doctest::Approx(5));
    Get("gift")->Stop();
    CloseFor(100);
    CHECK(Get("gift")->GetHandlerCallsCount("gift") == 0);
}

TEST_CASE_FIXTURE(Timers, "timers finish in chronological order, whatever their handlers do") {
    for (const char* name : {"a", "b", "c", "failing"}) All()->GetOrCreateTimer(name, name, 10);
    Get("b")->ChangeTime(9, true);
    Handle("a");
    Handle("b");
    HandlersHolder::Instance().AddHandler("failing", Action<int>([](int) { throw std::runtime_error("broken"); }));
    // This handler deletes its own timer while that timer is finishing, then a, which finished
    // just before, and creates a new c. The new one begins at 10 s with a length of 5 s, so after
    // 3 more seconds it is silent and has 2 s left.
    HandlersHolder::Instance().AddHandler("c", Action<int>(*owner, [this](int) {
        calls += "c ";
        All()->DeleteTimer("c");
        All()->DeleteTimer("a");
        All()->GetOrCreateTimer("c", "c", 5);
    }));
    Play(10);
    CHECK(TakeCalls() == "b 1 a 1 c ");
    CHECK(TakeErrors() == Lines{"Finish handler 'failing' of timer 'failing': broken"});
    Play(3);
    CHECK(TakeCalls() == "");
    CloseFor(0);
    CHECK(All()->AllTimers().size() == 3);
    CHECK(Remains("c") == doctest::Approx(2));
    // The call that threw isn't kept for another attempt.
    CHECK(Get("failing")->GetHandlerCallsCount("failing") == 0);
}

TEST_CASE_FIXTURE(Timers, "a handler may remove and add handlers of its own timer") {
    const auto timer = All()->GetOrCreateTimer("t", "first", 10, true);
    for (const char* name : {"second", "third"}) timer->AddFinishHandler(name);
    Handle("first");
    Handle("fourth");
    // Names are called from the last added to the first, as "fourth 1 first 1 " shows. So third
    // runs before the others and drops second ahead of its turn, while fourth, added during this
    // finish, has to wait for the next one.
    HandlersHolder::Instance().AddHandler("third", Action<int>(*owner, [&](int) {
        timer->RemoveFinishHandler("second");
        timer->RemoveFinishHandler("third");
        timer->AddFinishHandler("fourth");
    }));
    Play(10);
    CHECK(TakeCalls() == "first 1 ");
    Play(10);
    CHECK(TakeCalls() == "fourth 1 first 1 ");
    CHECK(TakeErrors().empty());
}

TEST_CASE_FIXTURE(Timers, "finishes without a handler are counted") {
    const auto timer = All()->CreateTimer("day", 10, true);
    CHECK(timer->GetAndResetDefaultHandlerCallsCount() == 0);
    // 35 s contain 3 finishes and leave 5 s; the 10 s while closed add a fourth and stop halfway
    // through the next period.
    Play(35);
    CloseFor(10);
    CHECK(Get("day")->GetAndResetDefaultHandlerCallsCount() == 4);
    CHECK(Get("day")->GetAndResetDefaultHandlerCallsCount() == 0);
    int finishes = 0;
    Get("day")->OnFinish().AddListener([&] { ++finishes; });
    // These 20 s contain two finishes, but they fall into one frame and raise the event once. With
    // a listener present they aren't added to the default count either.
    Play(20);
    CHECK(finishes == 1);
    CHECK(Get("day")->GetAndResetDefaultHandlerCallsCount() == 0);
    Get("day")->AddFinishHandler("late");
    CHECK(Get("day")->GetHandlerCallsCount("late") == 0);
    Play(10);
    CloseFor(0);
    CHECK(Get("day")->GetAndResetHandlerCallsCount("late") == 1);
    CHECK(TakeErrors().empty());
    // Once a named handler has been added, the default count no longer exists: asking for it gives
    // 0 and logs an error.
    CHECK(Get("day")->GetAndResetDefaultHandlerCallsCount() == 0);
    CHECK(TakeErrors() == Lines{"ScheduledTimer (day): Handler 'ScheduledTimerDefHandler' does not exist!"});
}

TEST_CASE_FIXTURE(Timers, "restarting a timer clears its counts permanently") {
    const auto timer = All()->GetOrCreateTimer("t", "t", 10);
    // No handler is registered, so this finish stays in the count until Start clears it. If the
    // clearing were not stored, the reopened timer would report 1 again.
    Play(10);
    timer->Start();
    CloseFor(1);
    CHECK(Get("t")->GetHandlerCallsCount("t") == 0);
}

TEST_CASE_FIXTURE(Timers, "the period can be changed immediately, or from the next one on") {
    const auto timer = All()->CreateTimer("t", 60, true);
    Play(40);
    // An immediate change keeps the 40 s already elapsed: 90 - 40 = 50. With 10 s the period would
    // be over already, so the remainder is held at 0.1 s instead of turning negative.
    timer->ChangeTime(90, true);
    CHECK(Remains("t") == doctest::Approx(50));
    timer->ChangeTime(10, true);
    CHECK(Remains("t") == doctest::Approx(0.1));
    timer->ChangeTime(70, false);
    CHECK(Remains("t") == doctest::Approx(0.1));
    Play(0.1);
    CHECK(Remains("t") == doctest::Approx(70));
    CloseFor(0);
    CHECK(Get("t")->TotalSeconds() == 70);
}

TEST_CASE_FIXTURE(Timers, "after the clock is set back, no timer takes longer than its period") {
    constexpr double months = 90 * 86400;
    All()->CreateTimer("energy", 120, true);
    All()->CreateTimer("day", 80'000, false);
    // doctest runs the test once per SUBCASE with a new fixture, so each run sets the clock back
    // in one way. After an hour, energy would otherwise have up to 120 + 3600 = 3720 s left.
    SUBCASE("by months while the game plays") { Play(-months); }
    SUBCASE("by months while it is closed") { CloseFor(-months); }
    SUBCASE("by an hour") { Play(-3600); }
    CHECK(Remains("energy") == doctest::Approx(120));
    CHECK(Remains("day") == doctest::Approx(80'000));
    CloseFor(0);
    CHECK(Remains("energy") == doctest::Approx(120));
}

TEST_CASE_FIXTURE(Timers, "setting the clock forward and back repeatedly grants each period only once") {
    constexpr int day = 86400;
    Handle("energy");
    Handle("gift");
    All()->GetOrCreateTimer("energy", "energy", 120, true);
    All()->GetOrCreateTimer("gift", "gift", day, true);
    Play(day);
    CHECK(TakeCalls() == "energy 720 gift 1 ");
    Play(-day);
    Play(600);
    CHECK(TakeCalls() == "energy 5 ");
    for (int i = 0; i < 3; i++) {
        // The first round ends 600 s beyond the latest time reached before, which is worth 600 /
        // 120 = 5 finishes of energy and none of gift. The later rounds reach the same time again
        // and bring nothing.
        Play(day);
        CHECK(TakeCalls() == (i == 0 ? "energy 5 " : ""));
        Play(-day);
    }
    Play(2 * day);  // only one of the two days is new
    CHECK(TakeCalls() == "energy 720 gift 1 ");

    for (int i = 0; i < 3; i++) {
        // The offsets add up to 0, so each round ends at the time it started from, and the second
        // and third rounds grant nothing. The leading 5 days give 5 * 720 = 3600 finishes of
        // energy.
        for (const int days : {5, -5, 1, -1, -2, 2, 1, 1, -2}) Play(days * day);
        CHECK(TakeCalls() == (i == 0 ? "energy 3600 gift 5 energy 720 gift 1 energy 720 gift 1 " : ""));
    }
}

TEST_CASE_FIXTURE(Timers, "a shorter next period doesn't affect the current one") {
    All()->CreateTimer("t", 86400, true)->ChangeTime(599, false);
    CloseFor(60);
    CHECK(Remains("t") == doctest::Approx(86340));
    Play(86340);
    CHECK(Remains("t") == doctest::Approx(599));
}

TEST_CASE_FIXTURE(Timers, "a damaged period of thousands of years doesn't block the start") {
    All()->CreateTimer("energy", 120, true);
    REQUIRE(DataRequesterLocal::Connection().Run("UPDATE timers SET seconds=2404444444444, time_long=1"));
    CloseFor(0);
    CHECK(Remains("energy") > 0);
}

TEST_CASE_FIXTURE(Timers, "the remaining time is reported at whole subtimer periods") {
    const auto timer = All()->CreateTimer("t", 86400, false);
    // Listening begins between two whole seconds, yet the reports come at 86399.0 and 86398.0:
    // they are counted back from the finish, not from the moment of listening.
    Pass(0.5);
    const auto listener = Make<Owner>();
    timer->SubtimerEvent().AddListener(
        {*listener, [this](TimeSpan left) { calls += fmt::format("{:.1f} ", left.TotalSeconds()); }});
    CHECK(timer->IsSubtimerActive());
    for (int i = 0; i < 16; ++i) Play(0.1);
    CHECK(TakeCalls() == "86399.0 86398.0 ");
    // The jump from 86397.9 to 86395.9 skips the reports at 86397 and 86396. Both follow with the
    // actual remaining time, and the third frame has none left to send.
    Play(2);
    RunFrame();
    RunFrame();
    CHECK(TakeCalls() == "86395.9 86395.9 ");  // missed events follow, one per frame
    Pass(-3600);
    for (int i = 0; i < 11; ++i) Play(0.1);
    CHECK(TakeCalls().starts_with("8999"));  // the clock was set back
    // Destroying the owner removes its listener, and with nobody listening the subtimer ends.
    Destroy(*listener);
    CHECK_FALSE(timer->IsSubtimerActive());
}

TEST_CASE_FIXTURE(Timers, "invalid calls log an error") {
    const auto timer = All()->CreateTimer("it's", 0, false);
    CHECK_FALSE(All()->CreateTimer("it's", 0, false));
    CHECK_FALSE(All()->CreateTimer("u", -1, false));
    // An existing timer is returned as it is: neither the 5 s nor the handler is taken over. That
    // is why Start without a length fails next, while the first AddFinishHandler("h") succeeds.
    CHECK(All()->GetOrCreateTimer("it's", "h", 5, true) == timer);
    timer->Start();
    timer->Start(5);
    timer->Start(5);
    timer->ChangeTime(0, false);
    timer->AddFinishHandler("h");
    timer->AddFinishHandler("h");
    timer->ChangeSubtimerPeriod(0);
    All()->DeleteTimer("it's");
    All()->DeleteTimer("it's");
    CHECK(TakeErrors() == Lines{"TimersScheduler: Event with name 'it's' already exists!",
                                "TimersScheduler: Argument out of range! (seconds=-1)",
                                "ScheduledTimer (it's): Argument 'seconds' must be setted!",
                                "ScheduledTimer (it's): Timer already started!",
                                "ScheduledTimer (it's): Argument out of range! (seconds=0)",
                                "ScheduledTimer (it's): Handler 'h' already added!",
                                "ScheduledTimer (it's): StartSubtimer(0) invalid argument!",
                                "TimersScheduler: Timer named 'it's' does not exist!"});
    CloseFor(0);
    CHECK(All()->AllTimers().empty());
    // A new timer doesn't inherit the handlers of a deleted one with the same name.
    CHECK(All()->GetOrCreateTimer("it's", "", 5, true)->GetHandlerCallsCount("h") == 0);
}

TEST_CASE_FIXTURE(Timers, "scripts can use timers as events") {
    DescribeTypes({&DescribeBase, &DescribeObjects, &DescribeCore, &DescribeTime});
    Object::Make("timers").Add<EventScheduler>();
    LuaState script("test");
    script.Run(R"(
        import("Game", "DeduzUrazod")
        local events = EventScheduler.Instance
        assert(events:GetEvent("gift") == nil)
        helper = EventTimerHelper(events:GetEvent("gift"))
        gift = events:GetOrAddEvent("gift", "gift", 10, false)
        calls = ""
        gift.OnFinish:AddListener(function() calls = calls .. "finished" end)
        helper:SetTimeEvent(gift)
        listener = function(left) calls = calls .. math.floor(left.TotalSeconds) .. " " end
        helper:AddListener(listener)
        EventTimerHelper(gift):AddListener(function() ticks = (ticks or 0) + 1 end)
    )",
               "test");
    // No script variable holds the last EventTimerHelper, so this checks that its listener keeps
    // ticking after garbage collection.
    script.CollectGarbage();
    // Three frames send one report each, although 10 s pass in all. The function listener is
    // removed before the third and so writes "2 1 ", while the other one counts 3 ticks.
    Play(8);
    Play(1);
    script.Run("helper:RemoveListener(listener)", "test");
    Play(1);
    CHECK(script.Run("return calls", "test")[0].To<std::string>() == "2 1 finished");
    CHECK(script.Get("ticks").To<int>() == 3);
    CHECK(Get("gift")->GetHandlerCallsCount("gift") == 1);
    // StartEvent clears the finish that was waiting, so the handler gets 1 and not 2. It runs
    // before the listeners of OnFinish, which append "finished".
    script.Run(R"(
        HandlersHolder.Instance:AddHandler("gift", function(times) calls = "times: " .. times end)
        EventScheduler.Instance:StartEvent("gift", 1)
    )",
               "test");
    Play(1);
    CHECK(script.Run("return calls", "test")[0].To<std::string>() == "times: 1finished");
    // The name is taken, so AddEvent returns an object that stands for no timer but still accepts
    // calls, and the script doesn't fail on nil.
    script.Run(R"(
        local refused = EventScheduler.Instance:AddEvent("gift", 5, false)
        refused.OnFinish:Add(print)
        refused:StartPeriodicEvent(5)
        assert(refused.Name == "" and not refused:IsActive() and refused:GetHandlerCallsCount("gift") == 0)

        calls = ""
        gift.OnFinish:Invoke()
        gift.OnFinish:RemoveAllListeners()
        gift.OnFinish:RemoveListener(print, true)  -- isn't there, which is no error
        gift.OnFinish:Invoke()
        assert(calls == "finished" and gift.OnFinish.IsEmpty)
    )",
               "test");
    CHECK(TakeErrors().size() == 1);
}

// The handler grants something. The grant and the timer's next finish time must be stored together or not at all.
TEST_CASE("killed while timers finish, the game grants each finish once") {
    Random random;
    Timers timers;
    // The first finish time is the zero point for counting: with a period of 1 s, each finish
    // moves the stored time on by one second.
    const int64_t begin = timers.All()->CreateTimer("t", 1, true)->FinishTime().ticks;
    timers.Get("t")->AddFinishHandler("t");
    timers.End();
    for (int i = 0; i < Kills(); ++i) {
        // The loop jumps from finish to finish and has no end of its own; KillDuring decides when
        // it stops.
        KillDuring(random, 60000, [&] {
            if (!DataRequesterLocal::Initialize(timers.file) || !QueriesHolder::Initialize()) return;
            HandlersHolder::Instance().AddHandler("t", Action<int>([](int times) {
                const int granted = DataAccess::GlobalValueGetAs<int>("granted");
                DataAccess::GlobalValueSet("granted", granted + times);
            }));
            timers.Begin();
            while (true) Timers::Play(Timers::Remains("t"));
        });
        REQUIRE(DataRequesterLocal::Initialize(timers.file));
        const auto finish = DataRequesterLocal::Connection().Read<int64_t>("SELECT time_long FROM timers");
        const auto waiting = DataRequesterLocal::Connection().Read<int64_t>("SELECT calls FROM timer_handlers");
        REQUIRE((finish && waiting));
        const int granted = DataAccess::GlobalValueGetAs<int>("granted");
        // If the stored finish time is 5 s after begin, granted and waiting calls must add up to
        // 5. A lost grant would give less, a repeated one more.
        CHECK(granted + **waiting == (**finish - begin) / TimeSpan::TicksPerSecond);
        TheEnvironment().Advance(DateTime{**finish} -
                                 TheEnvironment().UtcNow());  // the next round continues from there
        DataRequesterLocal::Destroy();
    }
    REQUIRE(DataRequesterLocal::Initialize(timers.file));
    MESSAGE(DataAccess::GlobalValueGetAs<int>("granted"), " finishes were granted");
    // The destructor of Timers calls End, so the database and a scheduler are brought back before
    // it runs.
    timers.Begin();
}
