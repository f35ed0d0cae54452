// Remote settings that arrive, arrive late, are damaged or don't arrive at all; and the two balances of the game.
#include "engine/database/data_access.h"
#include "engine/support/cloud_services.h"
#include "game/settings/balance_info_provider.h"
#include "game/settings/game_remote_config.h"
#include "game/settings/remote_config_json.h"
#include "game/settings/remote_models.h"
#include "platform/base/frame.h"
#include "platform/outside/kit.h"
#include "platform/types/describe.h"
#include "tests/game/board_only.h"
#include "tests/logged.h"

using namespace Game;

namespace {

// The defaults differ from the values that the test sends, so a value that falls back to its
// default is noticed.
struct BoosterSettings {
    int active = 1, startLevel = 10;
    static void Describe() {
        Class<BoosterSettings> c("Test.BoosterSettings");
        c.field("active", &BoosterSettings::active).json("active");
        c.field("startLevel", &BoosterSettings::startLevel).json("start_level");
    }
};

// Connects the real remote configuration to the simulated service and records its events as text.
struct Values : GameDatabase, MergeGames::GameScripts {
    std::shared_ptr<GameRemoteConfig> config;
    std::string recorded;
    // Owns the subscriptions. As the last member it is destroyed first, before the recorded text
    // that a subscription writes to.
    struct : Owner {
    } listener;

    Values() {
        DescribeTypes({BoosterSettings::Describe});
        OpenKits(folder.path, folder.path);
        Begin();
        Fetch();  // the service may still have another game's values
    }
    // Registers the initializator before the configuration is made. A test can call this again
    // after Container::Dispose() to start with a different environment.
    void Begin() {
        Container::Register<ICloudServicesInitializator>(Make<CloudServicesInitializator>());
        config = Make<GameRemoteConfig>(StartParameters());
        config->OnActivateNewConfig.Add(listener, [this] { recorded += "new "; });
        Container::Register<IGameRemoteConfig>(config);
    }
    // Returns the events until the fetch has ended.
    std::string Fetch() {
        recorded.clear();
        bool hasEnded = false;
        // The callback writes to a local variable, so it has to come before this method returns.
        // The loop gives it up to 1000 frames and ends even if no answer comes. "new true" means
        // that other values arrived, "true" that they were the same, "false" that the fetch
        // failed.
        config->FetchData([&](bool isDone) {
            recorded += isDone ? "true" : "false";
            hasEnded = true;
        }, 1);
        for (int i = 0; !hasEnded && i < 1000; i++) RunFrame(0.1);
        return recorded;
    }
    // Shows the model as one text: 120 [20 40] is the default, with the fill time before the
    // prices.
    std::string Energy() const {
        const auto energy = config->GetModel("energy", EnergyRemoteConfig::Default);
        return fmt::format("{} [{}]", energy.FillTime, fmt::join(energy.PriceList, " "));
    }
};

}  // namespace

TEST_CASE_FIXTURE(Values, "remote settings replace the game's own as a whole") {
    Fetch();  // the service outlives other tests, too
    CHECK(Energy() == "120 [20 40]");
    CHECK(Fetch() == "true");
    TheEnvironment().remote = {{"energy", R"({"fill_time":90})"}, {"balance_name", "b"}};
    // The service has new values, but they don't count before they are fetched.
    CHECK(Energy() == "120 [20 40]");
    CHECK(Fetch() == "new true");
    // The text contains no prices, so the list is empty. The default's 20 and 40 are not mixed in.
    CHECK(Energy() == "90 []");
    // The same values again are a success, but not a new configuration.
    CHECK(Fetch() == "true");

    const Errors errors;
    TheEnvironment().remote["energy"] = R"({"fill_time":"soon"})";
    CHECK(Fetch() == "new true");
    // The fetch succeeds, since it doesn't check the contents. Reading the model fails, and the
    // default is used as a whole.
    CHECK(Energy() == "120 [20 40]");
    CHECK(config->GetIntValue("energy") == 0);
    CHECK(config->GetStringValue("nothing").empty());
    // The name already has a value, which is an error, like the unreadable model, the text that is
    // no number and the unknown name before it.
    config->AddParameter("energy", "again");
    CHECK(errors.lines.size() == 4);
}

TEST_CASE_FIXTURE(Values, "a misspelled member is logged once") {
    TheEnvironment().remote = {{"energy", R"({"fill_time":90,"prise":[1]})"}};
    Fetch();
    const Errors errors;
    // The model is read twice, but the unknown member may be logged just once. The known one is
    // used all the same.
    for (int i = 0; i < 2; i++) CHECK(Energy() == "90 []");
    CHECK(fmt::format("{}", fmt::join(errors.lines, "\n")) ==
          "GameRemoteConfig: There is no remote value \"energy.prise\"");
}

TEST_CASE_FIXTURE(Values, "without a response nothing changes, and the caller is notified once") {
    const Errors errors;
    // Compared with the value after the failed fetch; "late" must not have become visible.
    const std::string before = config->GetStringValue("balance_name");  // the service outlives this test
    TheEnvironment().remote["balance_name"] = "late";
    SUBCASE("no network") { TheEnvironment().SetNetwork("none"); }
    SUBCASE("it comes too late") { TheEnvironment().answers["remote.Fetch"] = R"({"after":3600})"; }
    SUBCASE("the service fails") { TheEnvironment().answers["remote.Fetch"] = R"({"error":"Busy"})"; }
    // The availability is asked for by a new initializator, so the services are built again once
    // the faulty answer is in place.
    SUBCASE("the service's availability is unknown") {
        TheEnvironment().answers["cloud.Check"] = R"({"error":"Busy"})";
        Container::Dispose();
        Begin();
    }
    // The exact text shows that the callback came once and that no new configuration was
    // announced.
    CHECK(Fetch() == "false");
    CHECK(config->GetStringValue("balance_name") == before);
}

TEST_CASE_FIXTURE(Values, "a feature's settings keep values that a new text doesn't contain") {
    RemoteConfigJson<BoosterSettings> settings("test_booster");
    int changes = 0;
    settings.OnValueChanged.Add(listener, [&] { changes++; });
    // Returns both values and the number of change events so far.
    const auto set = [&](const char* text) {
        TheEnvironment().remote["test_booster"] = text;
        Fetch();
        return fmt::format("{} {} {}", settings->active, settings->startLevel, changes);
    };
    CHECK(set(R"({"active":0,"start_level":12})") == "0 12 1");
    // active stays 0 from the previous text and doesn't return to its default 1.
    CHECK(set(R"({"start_level":15})") == "0 15 2");
    // An unchanged text raises no event, so the count stays 2.
    CHECK(set(R"({"start_level":15})") == "0 15 2");
    const Errors errors;
    // An unreadable text leaves both values as they are, yet the event is raised, and one error is
    // logged.
    CHECK(set("{") == "0 15 3");
    CHECK(errors.lines.size() == 1);
}

TEST_CASE_FIXTURE(Values, "the balance only changes on request") {
    // The stored text is a list of numbers: 0 stands for balance a, 1 for b.
    const auto stored = [] { return DataAccess::GlobalValueGetAs<std::string>("balances"); };
    const auto balance = Make<BalanceInfoProvider>();
    CHECK(balance->BalanceVersion() > 0);
    CHECK(stored() == "[0]");
    int changes = 0;
    balance->OnBalanceChanged.Add(listener, [&](BalanceEntity) { changes++; });
    TheEnvironment().remote["balance_name"] = "B";
    Fetch();
    // Fetching alone changes nothing. The new name, whose case doesn't matter, takes effect with
    // the call below.
    CHECK(balance->GetBalanceNames() == "a");
    CHECK(balance->SetActualBalanceName(BalanceEntity::MergeGame));
    // The balance is already the requested one, so there is nothing to change and no second event.
    CHECK_FALSE(balance->SetActualBalanceName(BalanceEntity::MergeGame));
    CHECK(balance->GetBalanceName(BalanceEntity::MergeGame) == BalanceName::B);
    CHECK(changes == 1);
    CHECK(stored() == "[1]");

    CHECK(Make<BalanceInfoProvider>(BalanceName::A)->GetBalanceNames() == "b");  // the player keeps their balance
    // Without a stored balance the player counts as new.
    DataAccess::GlobalValueSet("balances", "");
    const auto kept = Make<BalanceInfoProvider>(BalanceName::A);  // a new player gets it, whatever the remote value is
    CHECK_FALSE(kept->SetActualBalanceName(BalanceEntity::MergeGame));
    CHECK(stored() == "[0]");

    const Errors errors;
    // Neither the remote name nor the stored text is usable, so the provider falls back to a.
    TheEnvironment().remote["balance_name"] = "c";
    Fetch();
    DataAccess::GlobalValueSet("balances", "{");
    CHECK(Make<BalanceInfoProvider>()->GetBalanceNames() == "a");
    CHECK(errors.lines.size() == 3);  // for both faults, for the wrong name twice
}

TEST_CASE_FIXTURE(Values, "a stored balance that doesn't exist is replaced") {
    // The list is readable, but no balance has the number 7. The replacement is stored too, so
    // that the next start finds a valid one.
    DataAccess::GlobalValueSet("balances", "[7]");
    CHECK(Make<BalanceInfoProvider>()->GetBalanceNames() == "a");
    CHECK(DataAccess::GlobalValueGetAs<std::string>("balances") == "[0]");
}
