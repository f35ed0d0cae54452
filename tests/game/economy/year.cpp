// A year of visits in fast motion, in a time zone with daylight saving time.
#include "game/economy/every_day_event.h"
#include "game/tasks/daily_tasks.h"
#include "platform/base/frame.h"
#include "tests/game/player_services.h"

using namespace Game;

namespace {

// The zone must have daylight saving time, because only there does a local day last 23 or 25 hours
// at times. The destructor removes TZ altogether instead of putting back a former value.
struct SummerTime {
    SummerTime() {
        setenv("TZ", "Europe/Berlin", 1);
        tzset();
        TheEnvironment().StepClock(true);
    }
    ~SummerTime() {
        unsetenv("TZ");
        tzset();
    }
};

// Bases are built in this order, so the zone and the clock are set before the board and the player
// exist, and are undone after these are gone.
struct Year : SummerTime, BoardAndPlayer {
    void Pass(double seconds) {
        TheEnvironment().Advance(TimeSpan::Seconds(seconds));
        RunFrame();
    }
};

// The energy that the player should have.
struct Expected {
    int energy, cap;
    int64_t due = 0;  // when the next point comes
    void Pass(int64_t now) {
        // With energy 148 of 150, due 1000 and now 1250, the points of 1000 and 1120 are added.
        // The loop stops at the cap and leaves due at 1240, which means nothing until Change sets
        // it anew.
        for (; energy < cap && due <= now; due += 120) energy++;
    }
    void Change(int by, int64_t now) {
        // The countdown begins when energy leaves the cap, so this must look at the energy before
        // the change. Below the cap, a countdown that is already running goes on.
        if (energy >= cap) due = now + 120;
        energy += by;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Year, "over a year of visits, energy is never lost or gained, and each day begins once") {
    const uint64_t seed = 1;
    CAPTURE(seed);
    Random random(seed);
    const auto now = [] { return TheEnvironment().UtcNow().UnixSeconds(); };
    Expected expected{150, 150};
    int64_t diamonds = Has(CurrencyType::Diamonds);
    struct : Owner {
        std::map<int64_t, int> days;  // how often each was reported
    } listener;
    std::set<int64_t> played;
    for (const int64_t end = now() + 365 * 86400; now() < end;) {
        // Each visit makes a new object on the same preferences, so a day that was reported in an
        // earlier visit must be remembered there.
        EveryDayEvent day(*preferences);
        day.AddListener("test", {listener, [&] { listener.days[TheEnvironment().Now().Date().ticks]++; }});
        for (int i = random.Range(1, 40); i > 0; i--) {
            Pass(random.Range(0, 400));
            played.insert(TheEnvironment().Now().Date().ticks);
            expected.Pass(now());
            REQUIRE(ThePlayer().EnergyHandler().Energy() == expected.energy);
            const int change = random.Range(0, 10) == 0 ? random.Range(1, 60) : -random.Range(1, 25);
            // The player may refuse a change, such as spending more than there is. The model then
            // stays as it was.
            if (ThePlayer().ModifyCurrency(CurrencyType::Energy, change)) expected.Change(change, now());
            const int price = random.Range(-3, 4);
            if (ThePlayer().ModifyCurrency(CurrencyType::Diamonds, price)) diamonds += price;
            REQUIRE(diamonds >= 0);
        }
        // The pause can last almost 28 hours, so a whole date may pass without a visit. That is
        // why only the dates in played are checked below.
        CloseFor(random.Range(1, 100'000));
        expected.Pass(now());
        REQUIRE(Has(CurrencyType::Energy) == expected.energy);
        REQUIRE(Has(CurrencyType::Diamonds) == diamonds);
    }
    CHECK(played.size() > 200);
    for (const int64_t day : played) {
        CAPTURE(DateTime{day}.ToText());
        // The index operator yields 0 for a date that was not reported, so a missed day fails here
        // just like a repeated one.
        CHECK(listener.days[day] == 1);
    }
}

TEST_CASE_FIXTURE(Year, "each day of tasks begins at the same local time") {
    using namespace GameTasks;
    Container::Register<IGameTasksManager>(Make<GameTasksManager>());
    const auto today = Make<DailyTasksHandler>();
    today->Initialize();
    TheRemoteValues().Set("daily_tasks", R"({"active":1,"start_time":"12:00"})");
    for (int day = 0; day < 365; day++) {
        // One second past the end of each day crosses exactly one boundary. If days were a fixed
        // 24 hours long, the hour would be 11 or 13 after a change of the clocks.
        Pass(today->Timer().GetTimeRemains().TotalSeconds() + 1);
        CHECK(TheEnvironment().Now().Split().hour == 12);
    }
}
