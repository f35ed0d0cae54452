// The player's balances: how they begin, and how they are loaded, earned and spent.
#include "engine/database/data_access.h"
#include "engine/scripting/lua_app_config.h"
#include "engine/ui/windows/window_stack.h"
#include "game/ads/ad_analytics.h"
#include "game/ads/ads.h"
#include "game/economy/energy_boost_handler.h"
#include "game/economy/every_day_event.h"
#include "game/economy/levels.h"
#include "game/economy/ltv_helper.h"
#include "game/rewards/reward.h"
#include "platform/base/frame.h"
#include "tests/game/player_services.h"
#include "tests/kills.h"
#include "tests/logged.h"

using namespace Game;

namespace {

// The real content, with a clock that only moves on request.
struct Stepped {
    // As the first base of Fixture, this runs before BoardAndPlayer, so the clock already stands
    // still when the player is made.
    Stepped() { TheEnvironment().StepClock(true); }
};
struct Fixture : Stepped, BoardAndPlayer {
    // Advances the clock in one jump and then runs a single frame, in which timers have to catch
    // up with the whole time. Passing 0 just runs a frame.
    static void Pass(double seconds) {
        TheEnvironment().Advance(TimeSpan::Seconds(seconds));
        RunFrame();
    }
    int Energy() const { return ThePlayer().EnergyHandler().Energy(); }
};

}  // namespace

TEST_CASE_FIXTURE(Fixture, "a currency can have rules of its own") {
    // Shows the parts of a handler one by one: a change that is forbidden, one that is altered,
    // and one that is cancelled. It has its name from ModifyValue, which adds the change a second
    // time.
    struct Doubled final : ICurrencyHandler {
        std::function<void(int64_t)> setValue;
        int64_t stored = 0;
        // The setter arrives when the handler is registered, so setValue can't be called before
        // that.
        void Initialize(std::function<int64_t()>, std::function<void(int64_t)> set) override { setValue = set; }
        bool IsModificationForbidden(int64_t delta) const override { return delta == -1; }
        bool HasCustomModifier() const override { return true; }
        bool ModifyValue(int64_t modifier, int64_t& result) override {
            // The result comes in with the change already applied: from 50, a change of 5 arrives
            // as 55 and leaves as 60.
            result += modifier;
            // False cancels the change, although the result has been altered by then: the attempt
            // with 100 leaves the balance at 60.
            return modifier < 100;
        }
        void CurrencyChanged(int64_t value) override { stored = value; }
    };
    const auto rules = std::make_shared<Doubled>();
    const auto handlers = Container::Get<ICurrencyHandlers>();
    handlers->SetCustomCurrencyHandler(CurrencyType::Gold, rules);
    CHECK(handlers->GetCustomCurrencyHandler(CurrencyType::Gold) == rules);
    // A currency takes one handler, and even the same one can't be registered twice.
    CHECK_THROWS_AS(handlers->SetCustomCurrencyHandler(CurrencyType::Gold, rules), std::invalid_argument);
    rules->setValue(50);
    CHECK(ThePlayer().ModifyCurrency(CurrencyType::Gold, 5));
    // A forbidden change isn't a failure: the call returns true and the balance stays as it is.
    CHECK(ThePlayer().ModifyCurrency(CurrencyType::Gold, -1));
    CHECK_FALSE(ThePlayer().ModifyCurrency(CurrencyType::Gold, 100));
    CHECK(Has(CurrencyType::Gold) == 60);
    CHECK(rules->stored == 60);

    const Errors errors;
    // Asking for a handler that was never set gives null and logs an error, but doesn't throw.
    CHECK_FALSE(handlers->GetCustomCurrencyHandler(CurrencyType::Diamonds));
    CHECK(errors.lines.size() == 1);
}

TEST_CASE("experience becomes levels") {
    // Each number is what that level takes by itself, so all three together take 60 points.
    const std::vector<int> thresholds{10, 20, 30};
    // In progress, the whole part counts finished levels and the fraction is the share of the
    // current one. From 0, 35 points fill the levels of 10 and 20 and leave 5 of 30, hence 2 + 5 /
    // 30. For 0.25, 2.5 of 10 points become 2, and one more makes 3, or 0.3. The score is the sum
    // of all points: 1.5 is 10 + 10.
    struct {
        double progress;
        int64_t experience;
        double becomes;
        int64_t score;
    } const cases[] = {
        {0, 10, 1, 10},  // exactly a level
        {0, 35, 2 + 5 / 30., 35},
        {2.5, 100, 3, 60},  // points beyond the last level are lost
        {3, 5, 3, 60},
        {0.25, 1, 0.3, 3},  // half a point is rounded to even: 2
        {1.5, 0, 1.5, 20},
    };
    for (const auto& [progress, experience, becomes, score] : cases) {
        CAPTURE(progress);
        Levels levels(thresholds, progress);
        levels.Add(experience);
        CHECK(levels.Progress() == doctest::Approx(becomes));
        CHECK(levels.Score() == score);
    }
    CHECK(Levels({}, 2.5).Progress() == 2.5);  // the script with the thresholds has failed
    const Errors errors;
    // A level of 0 points can't be divided into shares. The broken list is refused as a whole:
    // progress stays at 0.5, although the first level alone could have been filled.
    Levels broken({10, 0}, 0.5);
    broken.Add(10);
    CHECK(broken.Progress() == 0.5);
    Levels().Add(5);
    CHECK(errors.lines.size() == 2);
}

TEST_CASE_FIXTURE(Fixture, "players keep their level if the script with the levels fails, or lists fewer") {
    ThePlayer().ModifyCurrency(CurrencyType::XpPoints, 100);
    // The first script raises an error, the second succeeds but lists a single level, fewer than
    // the player has reached.
    for (const char* levels : {"error 'damaged'", "list:Add(10) return true"}) {
        CAPTURE(levels);
        LuaAppConfig::Helper().LuaObject->Run(fmt::format("function extern_FillPlayerLevels(list) {} end", levels),
                                              "test");
        // Makes the running game read the levels again, now through the replaced function.
        // CloseFor then repeats it for a player loaded from the database.
        Container::Get<IBalanceInfoProvider>()->OnBalanceChanged.Raise(BalanceEntity::MergeGame);
        CHECK(ThePlayer().XpPointsHandler().Level() == 4);
        // Experience earned while the list is damaged mustn't lower the level either.
        ThePlayer().ModifyCurrency(CurrencyType::XpPoints, 1);
        CloseFor(0);
        CHECK(ThePlayer().XpPointsHandler().Level() == 4);
    }
}

TEST_CASE_FIXTURE(Fixture, "the first start creates a player, and the second loads everything unchanged") {
    CHECK(Has(CurrencyType::Energy) == 150);
    CHECK(Has(CurrencyType::Diamonds) == 20);
    CHECK(Has(CurrencyType::Gold) == 0);
    // The balance of 0 is stored as well, and as a 64-bit number. The type matters: a test below
    // stores an int here, and it isn't accepted.
    CHECK(DataAccess::GlobalValueGet("gold").Is<int64_t>());
    CHECK(Analytics() == "app_started new_install; new_level; ");
    ThePlayer().ModifyCurrency(CurrencyType::Diamonds, -20);
    ThePlayer().ModifyCurrency(CurrencyType::XpPoints, 12);
    ThePlayer().EventEnergyHandler().SetAdditionalCapacity(30);
    ThePlayer().SetName("Ann");
    ThePlayer().SetDayTask(3);
    ThePlayer().SetBoxDayTask(2);
    ThePlayer().AddTrophyItem(1);
    ThePlayer().AddTrophyItem(3);
    ThePlayer().AddTrophyItem(1);
    const std::string id = ThePlayer().Id();
    CHECK(id.size() == 36);
    // Set after the player was created, so the next start must ignore it: the diamonds are still 0
    // then, not 500.
    preferences->SetInt("player_initial_diamonds", 500);  // only a new player gets them

    CloseFor(60);
    // The events since the last reading. The second start reports app_load where the first
    // reported new_install.
    CHECK(Analytics() == "new_level; player_name_changed; app_started app_load; ");
    CHECK(Has(CurrencyType::Diamonds) == 0);
    CHECK(ThePlayer().XpPointsHandler().Level() == 2);
    CHECK(ThePlayer().XpPointsHandler().CurLevelValue() == doctest::Approx(0.1));
    CHECK(ThePlayer().EventEnergyHandler().EnergyCap() == 31);
    CHECK(ThePlayer().Name() == "Ann");
    CHECK(ThePlayer().DayTask() == 3);
    CHECK(ThePlayer().BoxDayTask() == 2);
    CHECK(ThePlayer().TotalTrophyCount() == 3);
    // Trophies are stored as a count for each kind: 1, 3 and 1 become two of the first and one of
    // the third, three in total.
    CHECK(DataAccess::GlobalValueGetAs<std::string>("trophies") == R"({"1":2,"3":1})");
    CHECK(ThePlayer().Id() == id);
}

TEST_CASE_FIXTURE(Fixture, "a reset game keeps the diamonds that were paid for") {
    // Without these two values the next start finds no earlier player and no balance, as after a
    // reset.
    for (const char* key : {"app_install_date", "diamonds"}) {
        REQUIRE(DataRequesterLocal::ExecuteQuery(db::Query("DELETE FROM g_values WHERE name={0}", key)));
    }
    // The preferences are kept apart from the database, so this amount is still there when the
    // values are gone.
    preferences->SetInt("player_initial_diamonds", 500);
    CloseFor(0);
    CHECK(Has(CurrencyType::Diamonds) == 500);
    // The amount is removed once it has been granted, or another reset would grant it again.
    CHECK_FALSE(preferences->Has("player_initial_diamonds"));
}

TEST_CASE_FIXTURE(Fixture, "damaged values don't keep the game from starting, and unreadable ones aren't overwritten") {
    // Three kinds of damage: JSON that breaks off, a number of the wrong type, and text where a
    // number should be. Each is reported once during the start.
    DataAccess::GlobalValueSet("trophies", "{\"1\":");
    DataAccess::GlobalValueSet("gold", 7);  // of another type
    REQUIRE(DataRequesterLocal::ExecuteQuery("UPDATE g_values SET value='16x5' WHERE name='diamonds'"));
    {
        // The inner scope limits the count to the errors of this one start.
        const Errors errors;
        CloseFor(0);
        CHECK(errors.lines.size() == 3);
    }
    // The unreadable text is kept under another name, since the value itself is replaced by a new
    // one.
    CHECK(DataAccess::GlobalValueGetAs<std::string>("diamonds.damaged") == "16x5");
    CHECK(ThePlayer().TotalTrophyCount() == 0);
    CHECK(DataAccess::GlobalValueGetAs<std::string>("trophies.damaged") == "{\"1\":");
    CHECK(Has(CurrencyType::Gold) == 0);
    // Gold of the wrong type counts as 0, but its stored value stays untouched.
    CHECK(DataAccess::GlobalValueGetAs<int>("gold") == 7);

    // Without the table nothing can be read at all. That must not look like a first start, so the
    // constructor throws instead of creating a player.
    REQUIRE(DataRequesterLocal::ExecuteQuery("ALTER TABLE g_values RENAME TO lost"));
    const Errors errors;
    CHECK_THROWS(PlayerGame(*preferences));
    REQUIRE(DataRequesterLocal::ExecuteQuery("ALTER TABLE lost RENAME TO g_values"));
    // 20 is what a new player begins with: it replaced the damaged balance above, and the failed
    // start hasn't changed it.
    CHECK(DataAccess::GlobalValueGetAs<int64_t>("diamonds") == 20);
}

TEST_CASE_FIXTURE(Fixture, "listeners are notified of a currency once per action, after the commit") {
    struct : Owner {
        std::string received;
    } listener;
    ThePlayer().OnCurrencyChanged.Add(listener, [&](CurrencyType currency, int64_t before, int64_t now) {
        listener.received += fmt::format("{} {}->{}; ", CurrencyKey(currency), before, now);
        // Thrown after the text was added, so the checks see that the listener ran and that its
        // exception neither reaches the caller nor undoes the change.
        throw std::runtime_error("a fault of the listener's own");
    });
    ThePlayer().XpPointsHandler().OnLevelChanged.Add(
        listener, [&](int level) { listener.received += fmt::format("level {}; ", level); });
    const Errors errors;
    CHECK(ThePlayer().ModifyCurrency(CurrencyType::Gold, 30));
    // 50 is more than the 30 there are. The refused change leaves no trace, and the listener isn't
    // called.
    CHECK_FALSE(ThePlayer().ModifyCurrency(CurrencyType::Gold, -50));
    CHECK(listener.received == "gold 0->30; ");
    listener.received.clear();
    {
        // The three changes become part of this outer unit, so their notifications wait for its
        // commit. If it were rolled back, listeners would otherwise have heard of balances that
        // don't exist.
        db::UnitOfWork work(DataRequesterLocal::Connection());
        CHECK(ThePlayer().ModifyCurrency(CurrencyType::Gold, -30));
        CHECK(ThePlayer().ModifyCurrency(CurrencyType::Gold, 5));
        CHECK(ThePlayer().ModifyCurrency(CurrencyType::XpPoints, 40));
        CHECK(listener.received.empty());
        CHECK(work.Commit());
    }
    // Gold went from 30 to 0 and then to 5, but is reported once, from 30 to 5. Each level is
    // reported by itself, before the experience that led to it.
    CHECK(listener.received.starts_with("gold 30->5; level 2; level 3; xp_points 0->"));
    CHECK(Has(CurrencyType::Gold) == 5);
    CHECK(errors.lines.size() == 3);  // one for each of the listener's exceptions
    // Taking experience away returns true and changes nothing.
    CHECK(ThePlayer().ModifyCurrency(CurrencyType::XpPoints, -5));
    CHECK(ThePlayer().XpPointsHandler().Score() == 40);
}

TEST_CASE_FIXTURE(Fixture, "energy refills, even while the game is closed") {
    CHECK_FALSE(ThePlayer().EnergyHandler().EnergyTimer()->IsActive());
    ThePlayer().ModifyCurrency(CurrencyType::Energy, -140);
    // One unit takes 120 seconds: 119 give nothing, and the next one completes it.
    Pass(119);
    CHECK(Energy() == 10);
    Pass(1);
    CHECK(Energy() == 11);
    Pass(60);
    // With the 60 seconds before, 3660 have passed: 30 units and 60 seconds left over. These
    // survive the restart, so the next unit needs just 60 more.
    CloseFor(3600);
    CHECK(Energy() == 41);
    Pass(59);
    CHECK(Energy() == 41);
    Pass(1);
    CHECK(Energy() == 42);
    // A day would give 720 units, but refilling stops at 150.
    CloseFor(86400);
    CHECK(Energy() == 150);
    CHECK_FALSE(ThePlayer().EnergyHandler().EnergyTimer()->IsActive());
    // Other sources may exceed the limit. 200 less 1 is still above it, so there is nothing to
    // refill and the timer stays off.
    ThePlayer().ModifyCurrency(CurrencyType::Energy, 50);
    ThePlayer().ModifyCurrency(CurrencyType::Energy, -1);
    CHECK_FALSE(ThePlayer().EnergyHandler().EnergyTimer()->IsActive());
}

TEST_CASE_FIXTURE(Fixture, "infinite energy costs nothing, and refilling continues after it") {
    auto& energy = ThePlayer().EnergyHandler();
    ThePlayer().ModifyCurrency(CurrencyType::Energy, -100);
    energy.AddInfiniteEnergyTime(300);
    // A second grant is added to the first, so energy is free for 600 seconds, not 300.
    energy.AddInfiniteEnergyTime(300);
    Pass(599);
    CHECK(energy.InfiniteEnergy());
    CHECK(ThePlayer().ModifyCurrency(CurrencyType::Energy, -40));
    // Neither the 40 were taken nor has anything been refilled in the 599 seconds.
    CHECK(Energy() == 50);
    CHECK_FALSE(ThePlayer().ModifyCurrency(CurrencyType::Diamonds, -1000));  // only energy is free
    // doctest runs the test case from its beginning for each subcase, so each one starts with a
    // second of infinite energy left.
    SUBCASE("played on") {
        Pass(1);
        CHECK_FALSE(energy.InfiniteEnergy());
        // Refilling begins anew when the infinite time ends: 119 seconds aren't enough, the 120th
        // gives a unit.
        Pass(119);
        CHECK(Energy() == 50);
        Pass(1);
        CHECK(Energy() == 51);
    }
    SUBCASE("closed") {
        // The first second still belongs to the infinite time. The other 1000 give 8 units and
        // leave 40 seconds, to which the 120 below are added: 160 make one more unit.
        CloseFor(1001);
        CHECK(Energy() == 58);
        Pass(120);
        CHECK(Energy() == 59);
    }
    SUBCASE("a wrong time") {
        const Errors errors;
        energy.AddInfiniteEnergyTime(0);
        CHECK(errors.lines.size() == 1);
    }
}

TEST_CASE_FIXTURE(Fixture, "a price is only taken if the action that it pays for succeeds") {
    Analytics();
    // The action does nothing but return whether it succeeded, which decides whether the price is
    // kept.
    const auto pay = [](CurrencyType currency, int64_t price, bool works, const char* source = "box_unlock") {
        return Currencies().Pay(currency, price, source, Func<bool>([works] { return works; }), false);
    };
    CHECK(pay(CurrencyType::Diamonds, 5, true));
    CHECK(pay(CurrencyType::Diamonds, 1, true, ""));
    CHECK_FALSE(pay(CurrencyType::Diamonds, 5, false));
    CHECK_FALSE(pay(CurrencyType::Diamonds, 15, true));
    // A negative price is refused, or paying it would add diamonds. With the two successful
    // payments, 20 - 5 - 1 leaves 14.
    CHECK_FALSE(pay(CurrencyType::Diamonds, -5, true));
    CHECK(Has(CurrencyType::Diamonds) == 14);
    CHECK(Analytics() == "currency_spent diamonds box_unlock 5; ");
    // A price that wasn't taken isn't refunded.
    ThePlayer().EnergyHandler().AddInfiniteEnergyTime(60);
    // Energy is free at this time, so the failed action has taken nothing. Giving the price back
    // would raise the balance to 151.
    CHECK_FALSE(pay(CurrencyType::Energy, 1, false));
    CHECK(Has(CurrencyType::Energy) == 150);

    Reward twice("prize");
    // Two entries of 10 diamonds in one price. The 14 that are left would cover either, but not
    // both, so the withdrawal has to fail before the first is taken.
    FillFromJson(twice, R"({"_items":[{"ItemType":1,"value":{"Currency":3,"Value":10}},)"
                        R"({"ItemType":1,"value":{"Currency":3,"Value":10}}]})");
    CHECK_FALSE(Currencies().WithdrawCurrency(twice, "test"));
    CHECK(Has(CurrencyType::Diamonds) == 14);
}

TEST_CASE_FIXTURE(Fixture, "a reward is granted as a whole") {
    Analytics();
    Reward reward("order");
    reward.AddCurrency(CurrencyType::Gold, 10);
    reward.AddMergeGameItem("bM1", 1);
    // The 2 says which trophy it is and not how many, so the total grows by one.
    reward.AddTrophy(2);
    reward.AddInfiniteEnergy(60);
    const Errors errors;
    bool isDone = false;
    Currencies().Reward(reward, [&] { isDone = true; });
    // The callback runs although one part of the reward was reported as an error, and the other
    // parts are granted.
    CHECK(isDone);
    CHECK(errors.lines.size() == 1);  // infinite energy must be granted by the caller
    CHECK(Has(CurrencyType::Gold) == 10);
    CHECK(ThePlayer().DayTask() == 1);
    CHECK(ThePlayer().TotalTrophyCount() == 1);
    CHECK(rows->GetItemsCountInStack() == 1);
    CHECK(resources.PropsStorage()->CheckItemProperties("bM1", MergeGames::ItemProperties::CanShowInCollections));
    CHECK(Analytics() == "currency_added gold order 10; mg_item_added bM1 1; ");
}

TEST_CASE_FIXTURE(Fixture, "every level up to the last one of the simulation has a valid reward") {
    // Players begin at level 1, so there is no reward for reaching it.
    CHECK_FALSE(LevelReward(1));
    for (int level = 2; level <= 60; level++) CHECK(LevelReward(level));
}

TEST_CASE_FIXTURE(Fixture, "ads are reported to analytics, and their revenue to one service only") {
    struct Revenue : IAnalyticsProvider {
        double sum = 0;
        // Adds the first metric of each event. An event without metrics would throw here, so this
        // provider must only get those that carry revenue.
        void Send(const AnalyticsEvent& event) override { sum += event.Metrics().at(0).second; }
    };
    const auto revenue = std::make_shared<Revenue>();
    AdEvents ads;
    // The revenue provider is handed over separately, and the events read through Analytics
    // contain no revenue.
    SubscribeToAdManagerEvents(ads, *preferences, revenue);
    Analytics();
    ads.OnBeforeAdShow.Raise("bubble", AdType::RewardedVideo);
    ads.OnRewardedVideoFailed.Raise("bubble", {509, "no fill"}, {});
    CHECK(Analytics() == "ad_rewarded_requested; ad_rewarded_error; ");
    const ads::Info seen{.adNetwork = "somebody", .revenue = 0.25};
    // Four times 0.25 is exactly 1 in binary, so the sum can be compared without a tolerance. The
    // next video is the fifth, which adds the milestone mst_ads5.
    for (int i = 0; i < 4; i++) ads.OnRewardedVideoReward.Raise("bubble", {}, seen);
    CHECK(revenue->sum == 1);
    Analytics();
    ads.OnRewardedVideoReward.Raise("bubble", {}, seen);
    CHECK(Analytics() == "ad_rewarded_completed; mst_ads5; ");
}

TEST_CASE_FIXTURE(Fixture, "the energy boost is available from level 10, and its setting is kept") {
    struct : Owner {
        std::string received;
    } listener;
    const std::shared_ptr<IWindowsManager> windows = Make<WindowsManager>();
    // Registered before the handler is made, because reaching the level puts a help window into
    // this queue.
    Container::Register(windows);
    const auto boost = Make<EnergyBoostHandler>();
    boost->OnChangeAvailability.Add(listener, [&](bool is) { listener.received += is ? "there " : "gone "; });
    boost->OnChangeActivity.Add(listener, [&](bool is) { listener.received += is ? "on " : "off "; });
    // Below level 10 the setting is stored, but nobody is notified, since the boost can't be
    // active yet.
    boost->SetBoostEnabled(true);
    CHECK(listener.received.empty());
    CHECK(DataAccess::GlobalValueGetAs<std::string>("energy_booster") == R"({"b":1})");
    CHECK_FALSE(windows->IsWindowInQueue("WinEnergyBoostHelp"));
    while (ThePlayer().XpPointsHandler().Level() < 10) ThePlayer().ModifyCurrency(CurrencyType::XpPoints, 50);
    CHECK(windows->IsWindowInQueue("WinEnergyBoostHelp"));
    // The setting was already on, so this repeats it without a notification. Only switching it off
    // is reported.
    boost->SetBoostEnabled(true);
    boost->SetBoostEnabled(false);
    boost->TutorialShown();
    CHECK(listener.received == "there off ");
    // The entry for the setting is left out when it is off, and the one for the tutorial is added.
    CHECK(DataAccess::GlobalValueGetAs<std::string>("energy_booster") == R"({"t":1})");
    // A new handler finds the level already reached and is available at once, without a level
    // change.
    CHECK(Make<EnergyBoostHandler>()->IsAvailable());
}

TEST_CASE_FIXTURE(Fixture, "each day is reported once to every listener, even if one of them fails") {
    struct : Owner {
        std::string received;
    } listener;
    // Stands for a start of the game: a new object with the same listeners, which can know about
    // earlier days only from what was stored.
    const auto begin = [&] {
        auto day = Make<EveryDayEvent>(*preferences);
        day->AddListener("Orders", {listener, [&] { listener.received += "orders "; }});
        // The names differ only in case and count as the same listener, so the second one is never
        // called.
        day->AddListener("ORDERS", {listener, [&] { listener.received += "again "; }});
        day->AddListener("broken", {listener, [&] {
            listener.received += "broken ";
            throw std::runtime_error("a fault of its own");
        }});
        day->AddListener("Shop", {listener, [&] { listener.received += "shop "; }});
        return day;
    };
    const auto pass = [&](double seconds) {
        // Returns what was received during this time and empties it for the next call.
        Pass(seconds);
        return std::exchange(listener.received, {});
    };
    // From 15 o'clock, (36 - 15) % 24 gives 21 hours, and from 9 o'clock 3. Minutes are kept, so
    // it is some time after twelve.
    Pass((36 - TheEnvironment().Now().Split().hour) % 24 * 3600);  // to noon, so that the day doesn't end by itself
    const Errors errors;
    const DateTime now = TheEnvironment().Now();
    // The rest of the day plus nine hours. At 12:20, 44400 seconds have passed, so 42000 + 32400
    // lead to 9:00 of the next day.
    Pass(24 * 3600 - (now - now.Date()).TotalSeconds() + 9 * 3600);  // nine in the morning
    auto day = begin();
    CHECK(pass(0) == "orders broken shop ");
    // The listener that failed isn't called again during the same run.
    CHECK(pass(3600) == "");
    day = begin();  // the next start on the same day
    // The others are stored as done for this day. The one that threw isn't, so it gets another
    // attempt at the next start.
    CHECK(pass(0) == "broken ");
    CHECK(pass(24 * 3600) == "orders broken shop ");
}

TEST_CASE_FIXTURE(Fixture, "purchases are counted, and their known prices add up") {
    LtvHelper value;
    const Errors errors;
    // Returns the number of purchases including this one. A product without a known price is
    // counted, but adds nothing to the value.
    CHECK(value.TrackRevenue("unknown") == 1);
    CHECK(value.LifetimeValue() == 0);
    // A second object reads the same list, so the purchase was stored and not just kept in memory.
    CHECK(LtvHelper().PurchasedProducts() == std::vector<std::string>{"unknown"});
    CHECK(errors.lines.size() >= 1);
}

TEST_CASE_FIXTURE(Fixture, "killed at any moment of the first start, a player is stored completely or not at all") {
    // The fixture has already created a player, so its game is ended and the database opened by
    // itself, to be emptied.
    End();
    OpenDatabase();
    // Each round has to begin with an empty table and a closed database, since begin opens it
    // again.
    const auto forget = [] {
        REQUIRE(DataRequesterLocal::ExecuteQuery("DELETE FROM g_values"));
        DataRequesterLocal::Destroy();
    };
    forget();
    // Provides what PlayerGame needs, in the order in which it is needed: the database first, then
    // scripts, services and timers.
    const auto begin = [&] {
        REQUIRE(DataRequesterLocal::Initialize(file));
        MergeGames::GameScripts::Register();
        StubServices::Register();
        Container::Register(MakeTimersScheduler());
    };
    Random random(3);
    int whole = 0;
    for (int round = 0; round < Kills(); round++) {
        KillDuring(random, 60'000, [&] {
            begin();
            Make<PlayerGame>(*preferences);
        });
        // Opened again to see what the killed start has left. This only counts rows and makes no
        // player, which would fill an empty table.
        REQUIRE(DataRequesterLocal::Initialize(file));
        const auto count = DataRequesterLocal::Connection().Read<int>("SELECT count(*) FROM g_values");
        // A complete first start stores 7 values. Any number between 0 and 7 would be a player
        // stored in part, whom the next start couldn't take for a new one.
        CHECK((**count == 0 || **count == 7));
        whole += **count == 7;
        forget();
    }
    MESSAGE(whole, " players were stored");
    // The last round has closed the database. It is opened again, with the services, before the
    // fixture is destroyed.
    begin();
}
