// Gardens and trophies: what gold pays for, and in which order they come.
#include "game/decor/decor_locations_manager.h"

#include "engine/database/data_access.h"
#include "platform/lua/state.h"
#include "tests/game/player_services.h"
#include "tests/logged.h"

using namespace Game;

namespace {

// Holds the manager directly, so a test calls it without the container. Code that looks it up
// there, such as the script below, needs the test to register it first. doctest builds a new
// fixture for each test case.
struct Gardens : BoardAndPlayer {
    std::shared_ptr<DecorLocationsManager> decor = Make<DecorLocationsManager>();

    // Make runs before the assignment, so the new manager is made while the old one still exists.
    // Progress has to come from the stored values, not from the old object.
    void Restart() { decor = Make<DecorLocationsManager>(); }
    // Returns "COUNT CHEAPEST": the number of stages that this gold pays for, and the cheapest one.
    std::string WithGold(int gold) {
        // Passes the difference, since ModifyCurrency adds: with 65 gold held, a request for 324
        // adds 259, and a smaller request takes gold away. So the calls in a test don't add up.
        ThePlayer().ModifyCurrency(CurrencyType::Gold, gold - Has(CurrencyType::Gold));
        int stage = 0;
        // The stage is returned through the reference. It begins as 0, so an answer of -1 shows
        // that it is written even if nothing can be paid for.
        const int count = decor->GetStagesToComplete(stage);
        return fmt::format("{} {}", count, stage);
    }
};

}  // namespace

TEST_CASE_FIXTURE(Gardens, "gold pays for the cheapest stages first, and for the next group when one is done") {
    CHECK(WithGold(0) == "0 -1");
    CHECK(WithGold(64) == "0 -1");
    CHECK(WithGold(65) == "1 0");
    // One gold short of the third price: 65 + 110 is 175, and 324 leaves 149 of the 150 needed.
    // The prices are summed from the cheapest up, not compared with the balance one by one.
    CHECK(WithGold(65 + 110 + 149) == "2 0");
    // The first group has four stages, so the fifth price is counted from the next group once the
    // gold covers the whole first one.
    CHECK(WithGold(65 + 110 + 150 + 200 + 240) == "5 0");
    CHECK(WithGold(100'000) == "8 0");
    decor->CompleteStage(0);
    decor->CompleteStage(2);
    // Stages 0 and 2 no longer count, which leaves stage 1 as the cheapest, and 110 is exactly its
    // price.
    CHECK(WithGold(110) == "1 1");
    int group = 0, first = 0;
    CHECK(decor->TryGetCurrentLocationStageGroupIndex(group, first));
    // Stage 3 comes before stage 1: the group is finished when its four stages are, in whatever
    // order. The next one then begins at index 4.
    decor->CompleteStage(3);
    decor->CompleteStage(1);
    CHECK(decor->TryGetCurrentLocationStageGroupIndex(group, first));
    CHECK(group == 1);
    CHECK(first == 4);
}

TEST_CASE_FIXTURE(Gardens, "a stage may be free and without a reward, and one that can't be paid costs nothing") {
    Container::Register<IDecorLocationsManager>(decor);
    const Errors errors;
    // Ten less than the 110 that stage 1 costs, so the first attempt has to fail and leave no
    // completed stage behind.
    WithGold(100);
    CHECK_FALSE(RestoreStage(1));
    CHECK(decor->CompletedStages().empty());
    *decor->CurrentLocation()->Parts[1] = {};
    // The part has just been reset to its defaults, without price or reward. The same 100 gold is
    // now enough, and is still there afterwards.
    CHECK(RestoreStage(1));
    CHECK(decor->CompletedStages() == std::vector{1});
    CHECK(Has(CurrencyType::Gold) == 100);
    CHECK(errors.lines.empty());
}

TEST_CASE_FIXTURE(Gardens, "a restart keeps the stages that were restored, and no others") {
    struct : Owner {
        int stages = 0;
    } listener;
    decor->OnStageCompleted.Add(listener, [&] { listener.stages++; });
    // Stage 2 comes twice. The second time neither notifies the listener nor extends the list,
    // which keeps the order of completion.
    for (const int stage : {0, 2, 1, 2}) decor->CompleteStage(stage);
    CHECK(listener.stages == 3);
    CHECK(DataAccess::GlobalValueGetAs<std::string>("decor_location_stages") == "[0,2,1]");
    const Errors errors;
    decor->CompleteStage(99);
    Restart();
    CHECK(decor->CompletedStages() == std::vector{0, 2, 1});
    // A garden has the stages 0 to 7 here. The repeated 1 is dropped, -4 and 99 are out of range,
    // and 7 is the last valid index, so 1 and 7 remain.
    DataAccess::GlobalValueSet("decor_location_stages", "[1,1,-4,7,99]");
    Restart();
    CHECK(decor->CompletedStages() == std::vector{1, 7});
    // The list breaks off after a valid 1, but nothing of it is used: unreadable text counts as no
    // stages at all.
    DataAccess::GlobalValueSet("decor_location_stages", "[1,");
    Restart();
    CHECK(decor->CompletedStages().empty());
    CHECK(errors.lines.size() == 2);
}

TEST_CASE_FIXTURE(Gardens, "after the last garden come the trophies") {
    std::string recorded, expected;
    struct : Owner {
    } listener;
    decor->OnLastDecorCompleted.Add(listener, [&] { recorded += "last "; });
    decor->OnLocationChanged.Add(listener, [&] { recorded += "next "; });
    // Reading the events also clears them, so the checks below see just what NextLocation reports.
    Analytics();
    const int gardens = static_cast<int>(decor->Locations().size());
    for (int garden = 0; garden < gardens; garden++) {
        CHECK_FALSE(decor->CurrentTrophyLocation());
        // Completing the last stage doesn't move on to the next garden: the loop condition still
        // reads the same location, and NextLocation is a separate step.
        for (int stage = 0; stage < std::ssize(decor->CurrentLocation()->Parts); stage++) decor->CompleteStage(stage);
        CHECK(decor->IsCurrentLocationFinished());
        Analytics();
        decor->NextLocation();
        // After the last garden both events are raised, and OnLastDecorCompleted has to come
        // before OnLocationChanged.
        expected += garden + 1 < gardens ? "next " : "last next ";
        // The additional milestone event comes with the odd indices, as mst_decor1 for garden 1,
        // and garden 0 has none.
        CHECK(Analytics() == (garden % 2 ? fmt::format("decor_completed; mst_decor{}; decor_started; ", garden)
                                         : "decor_completed; decor_started; "));
    }
    CHECK(recorded == expected);
    CHECK(decor->AllDecorsCompletedFlag());
    CHECK(WithGold(5000) == "0 -1");

    const auto house = decor->CurrentTrophyLocation();
    REQUIRE(house);
    CHECK(decor->GetLocationByIndex(-1) == house);
    // Two more than the location has room for: the count of received items stops at 5.
    for (int i = 0; i < 7; i++) ThePlayer().AddTrophyItem(1);
    CHECK(decor->GetReceivedTrophyItems(*house) == 5);
    // Shown items are counted apart from received ones. After the restart one of the five is still
    // marked as shown.
    decor->TrophyItemShown(*house);
    Restart();
    CHECK(decor->GetReceivedTrophyItemsShown(*house) == 1);
    CHECK(decor->AllDecorsCompletedFlag());
}

TEST_CASE_FIXTURE(Gardens,
                  "a finished garden is reported with its own number, although the next one has begun by then") {
    struct Progress : IAnalyticsProvider {
        std::string text;
        void Send(const AnalyticsEvent& event) override {
            text +=
                fmt::format("{} {} {}; ", event.Name(), event.Metric("decor_scene"), event.Metric("decor_waypoint"));
        }
    };
    const auto analytics = std::make_shared<Progress>();
    Container::Get<IAnalyticsManager>()->Register(analytics);
    for (int stage = 0; stage < std::ssize(decor->CurrentLocation()->Parts); stage++) decor->CompleteStage(stage);
    // Drops what the completed stages have reported, so that the text holds the events of
    // NextLocation alone.
    analytics->text.clear();
    // The outer unit of work is still open when NextLocation returns, so the manager is at garden
    // 1 before the commit. An event that looked up the current garden that late would report 1
    // instead of 0 for the finished one.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    decor->NextLocation();
    CHECK(work.Commit());
    CHECK(analytics->text == "decor_completed 0 100; decor_started 1 0; ");
}

TEST_CASE_FIXTURE(Gardens, "scripts can read the whole state of the gardens") {
    Container::Register<IDecorLocationsManager>(decor);
    // 200 gold covers 65 + 110 but not the 150 after them, hence the count of 2 that the script
    // expects.
    ThePlayer().ModifyCurrency(CurrencyType::Gold, 200 - Has(CurrencyType::Gold));
    LuaState lua("test");
    // Reference parameters of the C++ methods become additional results in Lua:
    // GetStagesToComplete is called without arguments and returns the count and the stage. Lists
    // keep their indices from 0, so Parts[1] is the second part. A failed assert keeps the script
    // from reaching its return.
    const auto answers = lua.Run(R"(
        import("Game", "DeduzUrazod") import("Game", "Game")
        local gardens, recorded = Container.Get("Game.IDecorLocationsManager"), 0
        gardens.OnStageCompleted:Add(function() recorded = recorded + 1 end)
        local now = gardens.CurrentLocation
        assert(now.Index == 0 and now.ResId == "cottage" and now.Reward and now.Groups[0] == 4)
        assert(now.Parts.Count == 8 and now.Parts[1].UnlockGoldPrice == 110 and now.Parts[1].UnlockRewardXp == 11)
        local count, cheapest = gardens:GetStagesToComplete()
        assert(count == 2 and cheapest == 0)
        gardens:CompleteStage(cheapest)
        assert(recorded == 1 and gardens.CompletedStages.Count == 1 and gardens.CompletedStages:Contains(0))
        for stage in each(gardens.CompletedStages) do assert(stage == 0) end
        local isOpen, group, first = gardens:TryGetCurrentLocationStageGroupIndex()
        assert(isOpen and group == 0 and first == 0)
        assert(not gardens:CanPlayerGetEmitterBoxFromDecor() and not gardens:IsCurrentLocationFinished())
        local last = gardens.AllLocations[gardens.AllLocations.Count - 1]
        assert(last.ItemsCount == 5 and gardens:GetLocationByIndex(last.Index).ResId == "trophies")
        assert(gardens:GetReceivedTrophyItems(last) == 0 and gardens.CurrentTrophyLocation == nil)
        gardens.RestoreStage = 3
        return gardens.RestoreStage)",
                                 "test");
    CHECK(answers.at(0).To<int>() == 3);
}

TEST_CASE_FIXTURE(Gardens, "experience progresses from point to point, and stays at the last one") {
    LuaState lua("test");
    // Each point states the experience needed after the one before it, not a total. With 30, the
    // first point takes 10 and leaves 20 of the 40 for the second, a share of 0.50.
    const auto answers = lua.Run(R"(
        import("Game", "Game")
        local points, text = StagePoints(), ""
        points:Add(10, "gold=5") points:Add(40, "diamonds=1")
        for _, xp in ipairs{ 0, 9, 10, 30, 50, 70 } do
            local point, share, has, wants = points:GetProgress(xp)
            text = text .. string.format("%d %.2f %d/%d; ", point, share, has, wants)
        end
        return text .. points.TotalXp .. points[1] .. tostring(points[2]))",
                                 "test");
    // 70 is more than the total of 50, but the progress stays at 40/40. Index 1 is the second
    // reward, and index 2, past the end, gives nil.
    CHECK(answers.at(0).To<std::string>() ==
          "0 0.00 0/10; 0 0.90 9/10; 1 0.00 0/40; 1 0.50 20/40; 2 1.00 40/40; 2 1.00 40/40; 50diamonds=1nil");
}
