// Play time: what counts, what doesn't, and what is reported to analytics once a week.
#include "engine/database/data_access.h"
#include "engine/time/session_manager.h"
#include "game/analytics/player_activity_inspector.h"
#include "tests/game/player_services.h"
#include "tests/game/running_app.h"
#include "tests/logged.h"

using namespace Game;

namespace {

// Plays several runs of the game in one test. The reports live as long as the test, while each run
// gets a new app and a new inspector.
struct Played : BoardAndPlayer {
    // Writes each activity event as its first attribute and three of its metrics, such as "common
    // play_time=600 total_items=0 entity_value=0; ". Other events are ignored.
    struct Reports : IAnalyticsProvider {
        std::string text;
        void Send(const AnalyticsEvent& event) override {
            if (event.Name() != "player_activity_info") return;
            text += event.Attributes()[0].second;
            for (const auto& [name, value] : event.Metrics())
                if (name == "play_time" || name == "total_items" || name == "entity_value")
                    text += fmt::format(" {}={}", name, value);
            text += "; ";
        }
    };
    std::shared_ptr<Reports> reports = std::make_shared<Reports>();
    std::shared_ptr<RunningApp> app;
    std::shared_ptr<PlayerActivityInspector> activity;

    Played() {
        TheEnvironment().StepClock(true);
        BeginRun();
    }
    ~Played() { activity = nullptr; }
    // The inspector comes last, because it can send a report that fell due while the game was
    // closed, and the receiver must be registered by then.
    void BeginRun() {
        Container::Get<IAnalyticsManager>()->Register(reports);
        app = std::make_shared<RunningApp>();
        Container::Register<IAppMain>(app);
        activity = Make<PlayerActivityInspector>();
    }
    void Restart(TimeSpan closed) {
        // The old inspector goes before the clock moves, so it can't take part in the time when
        // the game is closed.
        activity = nullptr;
        CloseFor(closed.TotalSeconds());
        BeginRun();
    }
    // The focus is lost again at the end, so time that a test advances outside Play passes in the
    // background.
    void Play(int minutes) {
        app->focus.Invoke(true);
        TheEnvironment().Advance(TimeSpan::Minutes(minutes));
        app->focus.Invoke(false);
    }
    double Minutes() const { return activity->TotalPlayTime().TotalSeconds() / 60; }
};

}  // namespace

TEST_CASE_FIXTURE(Played, "only time with the game in the foreground counts as played") {
    Play(10);
    TheEnvironment().Advance(TimeSpan::Hours(2));
    Play(5);
    CHECK(Minutes() == 15);
    Restart(TimeSpan::Days(1));
    CHECK(Minutes() == 15);
    Play(1);
    CHECK(Minutes() == 16);
}

TEST_CASE_FIXTURE(Played, "after the clock was set back, nothing counts until it has caught up, which is logged") {
    const Errors errors;
    Play(10);
    TheEnvironment().Advance(TimeSpan::Minutes(-60));
    Play(30);
    Play(40);  // ten of them after the old time
    // The clock reached 10 and went back to -50. The next 30 minutes end at -20 and count for
    // nothing; the following 40 end at 20, of which those after 10 count: 10 + 10 = 20.
    CHECK(Minutes() == 20);
    CHECK(errors.lines.size() == 1);
    TheEnvironment().Advance(TimeSpan::Days(7));
    RunFrame();
    // The 20 minutes in seconds.
    CHECK(reports->text == "common play_time=1200 total_items=0 entity_value=1; ");
}

TEST_CASE_FIXTURE(Played, "a custom counter tracks play time, items and diamonds, even across a restart") {
    const auto picnic = activity->GetInspector("picnic", true);
    ThePlayer().ModifyCurrency(CurrencyType::Diamonds, 100);
    // Only this payment counts as spent, not the 100 received.
    ThePlayer().ModifyCurrency(CurrencyType::Diamonds, -30);
    activity->ReportTaskComplete({{1}, {3}, {4}});
    activity->ReportTaskComplete({{2, 2}, {1}});
    Play(3);
    CHECK(activity->TotalItems() == 18);
    CHECK(activity->SessionItems() == 18);
    Restart(TimeSpan::Hours(1));
    const auto same = activity->GetInspector("picnic", false);
    REQUIRE(same);
    CHECK(same->SpentDiamonds() == 30);
    // Seconds per item: 3 minutes are 180 seconds, and 180 / 18 = 10.
    CHECK(same->GetItemsRate() == 10);

    const Errors errors;
    // The name is already in use, so no second inspector is created.
    CHECK_FALSE(activity->CreateInspector("picnic"));
    // Holds the transaction open, so that the report can be seen to wait for the commit.
    db::UnitOfWork end(DataRequesterLocal::Connection());
    same->SendAnalytics();
    activity->ReleaseInspector(same);
    CHECK(reports->text.empty());  // until everything is stored
    CHECK(end.Commit());
    CHECK(reports->text == "picnic play_time=180 total_items=18; ");
    CHECK_FALSE(activity->GetInspector("picnic", false));
    CHECK(errors.lines.size() == 2);
}

TEST_CASE_FIXTURE(Played, "several weeks away from the game make one report") {
    Play(10);
    Restart(TimeSpan::Days(22));
    // Sent during the restart, without a frame. 22 days contain three whole weeks, yet there is
    // one report with the 600 seconds played, and the count begins again at zero.
    CHECK(reports->text == "common play_time=600 total_items=0 entity_value=0; ");
    CHECK(Minutes() == 0);
}
