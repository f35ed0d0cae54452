// Events that grant one reward after the other: each is granted once, whatever requests it, even if its payment arrives
// late.
#include "engine/database/data_requester.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/events/collect_rewards/game_event_collect_rewards_info.h"
#include "game/events/marathons/game_event_ads_marathon_info.h"
#include "game/events/marathons/game_event_rewards_marathon_info.h"
#include "game/events/piggy_bank/game_event_piggy_bank_info.h"
#include "game/hud/rewards_panel.h"
#include "game/merge_board/items/db_access.h"
#include "game/mining/event/game_event_merge_miner_info.h"
#include "platform/app/step_player.h"
#include "platform/kits/ads.h"
#include "platform/lua/state.h"
#include "tests/game/events/played_event.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::GameEvents;

// Drives reward events inside a running game and judges them by their state, their item index and
// the change in currency balances. Most cases start one event through PlayedEvent, then claim
// items, pay for products or let time pass; the Harvest Days cases set the remote configuration
// first and then build a FullGame that reads it. Balances are read before an action and compared
// as differences, so the starting amounts don't matter. An Errors object has to be created before
// the steps whose error lines it is to count.
TEST_CASE("parcels are opened in order, and a paid one is granted even if its payment arrives late") {
    PlayedEvent<GameEventRewardsMarathonInfo> play("event_rewards_marathon");
    auto& event = *play.event;
    const Errors errors;
    const int64_t energy = play.Has(CurrencyType::Energy), diamonds = play.Has(CurrencyType::Diamonds);
    CHECK(event.ClaimItem(0));
    CHECK_FALSE(event.ClaimItem(0));
    CHECK(play.Has(CurrencyType::Energy) == energy + 10);
    CHECK_FALSE(event.IsAvailable());  // since it is running
    CHECK(event.ClaimItem(1));
    CHECK(play.Pay("a", "parcels_1.0_99", &event.Rewards()[2]));  // stored by an earlier version: granted once
    // Both calls for "a" return true, so only the state after them shows that the parcel was
    // granted once: the index is 3 because items 0, 1 and 2 are taken.
    CHECK(play.Pay("a", "parcels_1.0_99"));
    CHECK(event.CurItemIndex() == 3);
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds + 40);
    CHECK(play.Pay("b", "parcels_3.4_99"));  // from another run
    CHECK(event.CurItemIndex() == 3);

    play.Sleep(3);
    CHECK(event.State() == EventState::Inactive);
    CHECK_FALSE(event.ClaimItem(3));
    CHECK(play.Pay("c", "parcels_2.1_99"));
    // The claim of item 3 was refused, so the 320 diamonds beyond the first 40 come from payments
    // "b" and "c". Both are paid out although neither was the current parcel of a running event.
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds + 40 + 220 + 100);
    CHECK(errors.lines.size() == 2);
    // The first sleep is long enough to end the run but not to reach the next one, so the event is
    // neither running nor available here.
    CHECK_FALSE(event.IsAvailable());
    play.Sleep(3);  // the cadence since its start has passed
    CHECK(event.IsAvailable());
}

TEST_CASE("the last parcel ends its event as completed") {
    PlayedEvent<GameEventRewardsMarathonInfo> play("event_rewards_marathon");
    // The paid parcels are claimed here too: ClaimItem asks for no payment itself.
    for (int i = 0; i < std::ssize(play.event->Rewards()); i++) CHECK(play.event->ClaimItem(i));
    play.event->Complete();  // as scripts do
    CHECK(play.event->State() == EventState::Inactive);
    CHECK(play.event->IsCompletedLastTime());
    CHECK(play.event->CompletionNumber() == 1);
    // A completed run has to wait for the cadence as well before the event can be started again.
    play.Sleep(6.1);
    CHECK(play.event->IsAvailable());
}

TEST_CASE("closing the window while the last parcel opens closes it only once") {
    PlayedEvent<GameEventRewardsMarathonInfo> play("event_rewards_marathon");
    const Errors errors;
    // Stops one short of the end, so that the last parcel is left for the window's own button.
    for (int i = 0; i + 1 < std::ssize(play.event->Rewards()); i++) CHECK(play.event->ClaimItem(i));
    play.event->OnMainButtonClickAction();
    play.Wait(2);
    app::StepPlayer player(*play.app);
    player.Play({0, "tap", "btnClaim"});
    // Has to be short enough for the back key to arrive while the parcel is still opening.
    // Otherwise the two requests to close the window wouldn't overlap.
    play.Wait(0.4);
    player.Play({0, "key", "back"});
    play.Wait(1);
    CHECK(play.event->IsCompletedLastTime());
    CHECK(errors.lines.empty());
}

TEST_CASE("a run that has claimed more rewards than a new version offers is completed") {
    PlayedEvent<GameEventAdsMarathonInfo> play("event_ads_marathon");
    // Lets go of the event that belongs to the game before the restart; the one to check is
    // fetched from the new manager afterwards.
    play.event = nullptr;
    // Changes only the index inside the saved JSON and leaves the rest of the run as it was. The
    // statement has no WHERE, so it applies to each saved event.
    DataRequesterLocal::ExecuteQuery("UPDATE game_events SET data=json_set(data, '$.c_index', 99)");
    play.app->Restart();
    play.Wait(5);
    const auto event = play.Events().GetEvent<GameEventAdsMarathonInfo>();
    CHECK(event->State() == EventState::Inactive);
    CHECK(event->IsCompletedLastTime());
}

TEST_CASE("a rewarded ad pays even without a window, and the event waits until it is over") {
    PlayedEvent<GameEventAdsMarathonInfo> play("event_ads_marathon");
    auto& event = *play.event;
    TheEnvironment().answers["ads.Show"] = R"({"after":2})";
    // Polls until a rewarded ad is ready, but gives up after 300 waits of 0.2, so a missing ad
    // fails the checks below instead of hanging the test.
    for (int i = 0; !ads::IsReady(ads::Kind::Rewarded) && i < 300; i++) play.Wait(0.2);
    const int64_t energy = play.Has(CurrencyType::Energy);
    std::string received;
    // Appends instead of setting a flag, so a second report would make the text differ from "given
    // ".
    event.OnAdEnded.Add(event, [&](bool isGiven) { received += isGiven ? "given " : "nothing "; });
    event.WatchAd();
    CHECK(event.IsAdShowing());
    // Outlasts the event while the ad is still showing. The loop below checks that the event stays
    // Started until the ad has reported its result.
    TheEnvironment().Advance(TimeSpan::Hours(3));
    for (int i = 0; received.empty() && i < 100; i++) {
        CHECK(event.State() == EventState::Started);
        play.Wait(0.2);
    }
    CHECK(received == "given ");
    // A lower bound, since energy may also come from elsewhere during the three hours.
    CHECK(play.Has(CurrencyType::Energy) >= energy + 10);
    CHECK(event.State() == EventState::Inactive);
    // The run ended because its time was over, with rewards left, which doesn't count as
    // completing it.
    CHECK_FALSE(event.IsCompletedLastTime());
}

TEST_CASE("buying all rewards of Film Night grants the remaining ones") {
    PlayedEvent<GameEventAdsMarathonInfo> play("event_ads_marathon");
    // Leaves the rewards from index 5 on, which together are worth the 3 diamonds and 10 energy
    // checked below.
    for (int i = 0; i < 5; i++) CHECK(play.event->ClaimItem(i));
    const int64_t diamonds = play.Has(CurrencyType::Diamonds), energy = play.Has(CurrencyType::Energy);
    CHECK(play.Pay("a", play.event->Sku()));
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds + 3);
    CHECK(play.Has(CurrencyType::Energy) == energy + 10);
    CHECK(play.event->IsCompletedLastTime());
    CHECK(play.Pay("too late for the remaining ones", play.event->Sku()));  // so it brings all of them
    // The first payment brought 10 energy, so a total above 20 means that this one brought more
    // than the remaining rewards did.
    CHECK(play.Has(CurrencyType::Energy) > energy + 20);
}

TEST_CASE("an event whose script names no product exists, but sells nothing") {
    FullGame game;
    LuaState lua("test");
    lua.Run("entry = {}", "test");
    const auto event = std::make_shared<GameEventPiggyBankInfo>();
    // The script of this other event has no SKU.
    CHECK(event->Initialize("event_collect_rewards", lua.Get("entry").To<std::shared_ptr<LuaTable>>()));
    CHECK(event->Sku().empty());
    // Initializing an event without a product must not register it as the owner of one.
    CHECK_FALSE(Container::Get<IDelivery>()->HasOwner(""));
}

TEST_CASE("Harvest Days are open on their days of the week") {
    const struct {
        // Counts from Monday as 1 to Sunday as 7: 12 May 2024 in the last row is a Sunday.
        int day;
        const char* time;
        float days;
        const char* now;
        // Hours until closing, or 0 while closed, which includes the closing moment itself. A run
        // that reaches into the next week counts as closed from Monday 0:00: one from Friday 6:00
        // for 3 days has 7 hours left on Sunday at 23:00, but 0 an hour later.
        double left;
    } cases[] = {
        {1, "0:00", 3, "2024-05-06T00:00:00Z", 72},  // a Monday
        {1, "0:00", 3, "2024-05-08T18:00:00Z", 6},  {1, "0:00", 3, "2024-05-09T00:00:00Z", 0},
        {5, "6:00", 3, "2024-05-10T05:59:59Z", 0},  {5, "6:00", 3, "2024-05-10T06:00:00Z", 72},
        {5, "6:00", 3, "2024-05-12T23:00:00Z", 7},  {5, "6:00", 3, "2024-05-13T00:00:00Z", 0},
        {7, "0:00", 1, "2024-05-12T12:00:00Z", 12},
    };
    for (const auto& [day, time, days, now, left] : cases) {
        CAPTURE(now);
        CollectRewardsSettings settings;
        settings.startDay = day;
        settings.startTime = time;
        settings.Duration = days;
        DateTime moment;
        REQUIRE(DateTime::TryParse(now, moment));
        CHECK(settings.UntilClosing(moment).TotalSeconds() / 3600 == left);
    }
}

TEST_CASE("points fill Harvest Days, and each prize is granted when it is reached") {
    // Has to be set before the game is built. Seven days keep the event open on whichever weekday
    // the test runs.
    TheEnvironment().remote["event_collect_rewards"] = R"({"active":1,"duration":7})";
    {
        FullGame game;
        const auto event = Container::Get<IGameEventsManager>()->GetActiveEvent<GameEventCollectRewardsInfo>();
        REQUIRE(event);
        CHECK(event->IsAvailable());  // as long as it is open
        const auto waiting = [] { return Container::Get<MergeGames::IDbAccess>()->GetItemsCountInStack(); };
        event->AddValue(35);
        CHECK(waiting() == 0);
        event->AddValue(250);  // the prizes cost 40, 60, 90 and 130
        // 35 + 250 = 285 points pay for the prizes at 40, 60 and 90, which leaves 95. That is less
        // than the 130 of the fourth prize, so the index stops at 3.
        CHECK(event->CurItemIndex() == 3);
        CHECK(event->Value() == 95);
        // Three prizes put four items into the stack, so the number of items isn't the number of
        // prizes.
        CHECK(waiting() == 4);
        // Whole prizes reached plus the share of the current one, about 3.73.
        CHECK(event->GetAbsoluteProgress() == doctest::Approx(3 + 95 / 130.));
        LuaState lua("test");
        // Scripts see the same state and count Items from 0 as well: index 3 is the prize that
        // costs 130, and parcel 2 is the paid one.
        lua.Run(R"(
            import("Game", "DeduzUrazod")
            local events = Container.Get "Game.GameEvents.IGameEventsManager"
            local event, parcels = events:GetEvent "event_collect_rewards", events:GetEvent("event_rewards_marathon").Items
            local points, cost = event:GetLocalProgress()
            assert(points == 95 and cost == 130 and event.Items[event.CurItemIndex].cost == 130)
            assert(parcels[2].sku == "parcels_1.0_99" and not parcels[3].sku and not parcels[3].reward.IsEmpty)
            assert(Container.Get("Game.GameTasks.IDailyTasksHandler").Timer.Name == "DailyTasks"))",
                "test");
        const Errors errors;
        // Adding nothing is reported as an error.
        event->AddValue(0);
        CHECK(errors.lines.size() == 1);
        event->AddValue(10000);
        CHECK(event->IsCompletedLastTime());
        // After the last prize there is no next cost to show, so the progress stays full instead
        // of starting again at 0.
        const auto [current, total] = event->GetLocalProgress();
        CHECK(current == total);

        const auto active = [] {
            return Container::Get<IGameEventsManager>()->GetActiveEvents(GameEventType::GrindInMainGame).size();
        };
        // Checks that no run is active before it moves the clock, so each call also verifies the
        // result of the one before it. The finish window is taken out of the queue so that it no
        // longer waits when the next run is due.
        const auto pass = [&](int hours) {
            CHECK(active() == 0);
            Container::Get<IWindowsManager>()->RemoveWindowFromQueue("WinCollectRewardsEventFinish");
            TheEnvironment().Advance(TimeSpan::Hours(hours));
            game.Wait(0.2);
        };
        pass(95);  // the event's CoolDown is 96
        // 95 hours are less than the cooldown of 96, but 95 + 3 = 98 are enough.
        pass(3);
        CHECK(active() == 1);
        event->AddValue(10000);
        // The last run now lies in the future. If the cooldown were simply counted from it, the
        // player would have to wait for about 200 hours more.
        pass(-200);  // when the clock was set back, the last run counts as long ago
        CHECK(active() == 1);
    }
}

TEST_CASE("Harvest Days can end while their card shows a reached prize") {
    TheEnvironment().remote["event_collect_rewards"] = R"({"active":1,"duration":7})";
    FullGame game;
    const auto event = Container::Get<IGameEventsManager>()->GetActiveEvent<GameEventCollectRewardsInfo>();
    // Leaves a tenth of a second of the run, so it ends during the wait below, while the card
    // still shows the prize.
    TheEnvironment().Advance(event->CurTime() - TimeSpan::Seconds(0.1));
    game.app->PlayFrame();
    // Enough for the first prize, which costs 40.
    event->AddValue(45);
    game.Wait(1);
    CHECK(event->State() == EventState::Inactive);
}

// Checks that no reward covers another one of its step, and that all of them fit on the step's plate.
static void CheckPlates(const Object& shown) {
    size_t maxRewards = 0;
    for (const Game::UI::RewardsPanel* panel : shown.GetAllInChildren<Game::UI::RewardsPanel>()) {
        const auto& rewards = panel->Objects();
        maxRewards = std::max(maxRewards, rewards.size());
        float left = 0, right = 0;
        for (size_t i = 0; i < rewards.size(); i++) {
            // Measured in the space of the plate's parent, so that the icons of one plate can be
            // compared with each other.
            const Rect icon = rewards[i]->Icon()->RectangleIn(*panel->Host().Parent());
            if (i == 0) left = icon.x;
            // The tolerance allows for rounding where icons touch. The check relies on the rewards
            // being listed from left to right.
            if (i > 0) CHECK(icon.x > right - 0.1f);
            right = icon.x + icon.width;
        }
        CHECK(right - left <= panel->Host().Size().x);
    }
    // Without a panel that holds at least two rewards, the check for overlaps would never have
    // run.
    CHECK(maxRewards > 1);
}

TEST_CASE("several rewards for one step of Harvest Days lie side by side") {
    TheEnvironment().remote["event_collect_rewards"] = R"({"active":1,"duration":7})";
    FullGame game;
    const auto event = Container::Get<IGameEventsManager>()->GetActiveEvent<GameEventCollectRewardsInfo>();
    event->AddValue(1420);  // the next reward is the ninth of ten
    event->OnMainButtonClickAction();
    game.Wait(3);
    CheckPlates(*app::FindVisible("WinCollectRewardsEvent"));
    CheckPlates(*app::FindVisible("weekCard"));
}

TEST_CASE("the rewards of each step in the mine fit on their plate") {
    PlayedEvent<GameEventMergeMinerInfo> play("event_merge_miner", R"(,"start_level":1)");
    for (int place = 0; place < 6; place++) {
        CAPTURE(place);
        // The first round uses the event as PlayedEvent set it up. Later rounds have to activate
        // it again, after the sleep at the end of the loop has ended the previous run.
        if (place > 0) play.event->Activate();
        REQUIRE(play.event->Start());
        const auto window = Open("WinMergeMiner", {Value(play.event)});
        play.Wait(1);
        REQUIRE(window);
        CheckPlates(window->Host());
        play.Sleep(6.1);
    }
}
