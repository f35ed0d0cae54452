// The lifecycle of live events: how a run begins, what its end pays, when the next one comes, and what a restart of the
// game keeps.
#include "engine/database/data_access.h"
#include "engine/database/data_requester.h"
#include "engine/ui/components/badges.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/events/passes/game_event_golden_pass_info.h"
#include "game/events/piggy_bank/game_event_piggy_bank_info.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/moves.h"
#include "game/mining/event/game_event_merge_miner_info.h"
#include "game/orders/tasks.h"
#include "game/rewards/currency_helper.h"
#include "platform/lua/state.h"
#include "tests/game/events/played_event.h"
#include "tests/game/full_game_with_updates.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::GameEvents;

namespace {

using PlayedPig = PlayedEvent<GameEventPiggyBankInfo>;

// A pass whose run has already started. If the start fails, REQUIRE ends the test at once, since
// nothing after it would mean anything.
struct PlayedPass : PlayedEvent<GameEventGoldenPassInfo> {
    PlayedPass() : PlayedEvent("event_golden_pass") { REQUIRE(event->Start()); }
    // Looks the player up at each call, so tests can use it after a restart too.
    static int EnergyCap() { return Container::Get<IPlayerGame>()->EnergyHandler().EnergyCap(); }
};

}  // namespace

TEST_CASE("the piggy bank takes what fits, pays once, and returns after its pause") {
    // The second argument is added to the event's JSON settings, hence the comma at its beginning.
    PlayedPig play("piggy_bank", R"(,"limit1":50,"limit2":100)");
    auto& pig = *play.event;
    const int64_t diamonds = play.Has(CurrencyType::Diamonds);
    CHECK(pig.State() == EventState::Started);
    CHECK_FALSE(pig.AddValue(0));
    // The last argument, 95, is what the filled order puts into the piggy bank.
    const MergeGames::GameDaySubTask order("rabbit", 0, 0, true, false, std::make_shared<Reward>("task"), 95);
    static_cast<IGameEventInfo&>(pig).OnOrderFilled(order, {});
    CHECK(pig.Value() == 95);
    // Only 5 of the 10 fit below the second limit of 100. AddValue is true if at least a part
    // fits, and false once the bank is full.
    CHECK(pig.AddValue(10));
    CHECK_FALSE(pig.AddValue(1));
    CHECK(pig.Value() == 100);
    play.Sleep(100);  // the piggy bank has no time limit
    CHECK(pig.State() == EventState::Started);

    // The new limits arrive in the middle of the run. The payments below still bring 100 and then
    // 50, so a run keeps the limits it began with.
    TheEnvironment().remote["piggy_bank"] = R"({"active":1,"limit1":300,"limit2":400})";  // for the next run
    Container::Get<IGameRemoteConfig>()->FetchData({}, 0);
    play.Wait(0.5);
    CHECK(play.Pay("a", pig.Sku()));
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds + 100);
    CHECK(pig.IsCompletedLastTime());
    CHECK_FALSE(pig.AddValue(10));
    CHECK(play.Pay("b", pig.Sku()));  // reported late: it brings at least the first limit
    // The bank was already paid out, so the late payment brings the old first limit: 100 + 50.
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds + 150);
    Reward stored("piggy_bank");
    stored.AddCurrency(CurrencyType::Diamonds, 70);
    // The stored reward of 70 is paid instead of a limit: 150 + 70 = 220.
    CHECK(play.Pay("c", pig.Sku(), &stored));  // begun in a version that stored the reward
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds + 220);
    // The two sleeps enclose the end of the pause: it is still on after 0.9 and over after 1.1.
    play.Sleep(0.9);
    CHECK_FALSE(pig.IsAvailable());
    play.Sleep(0.2);
    CHECK(pig.IsAvailable());
}

TEST_CASE("keys lead from prize to prize, and each prize can be claimed once") {
    PlayedPass play;
    auto& pass = *play.event;
    const Errors errors;
    pass.AddKeys(30);  // the prizes cost 10, 12, 15
    // Reaching a prize uses up its keys: 30 - 10 - 12 leaves 8, too few for the third prize at 15.
    // So index 2 is the current prize and not yet reached.
    CHECK(pass.CurItemIndex() == 2);
    CHECK(pass.Keys() == 8);
    CHECK(Container::Get<IBadgeHandler>()->GetBadgeStatus("gp_new_item") == 1);
    const int64_t energy = play.Has(CurrencyType::Energy);
    CHECK(pass.ClaimItem(0, PassPrize::Free));
    CHECK(play.Has(CurrencyType::Energy) == energy + 10);
    // Four refusals for different reasons: already claimed, pass not bought, prize not reached, no
    // such prize. Each logs an error, and adding 0 keys logs the fifth.
    CHECK_FALSE(pass.ClaimItem(0, PassPrize::Free));
    CHECK_FALSE(pass.ClaimItem(0, PassPrize::Paid));
    CHECK_FALSE(pass.ClaimItem(2, PassPrize::Free));
    CHECK_FALSE(pass.ClaimItem(99, PassPrize::Free));
    pass.AddKeys(0);
    CHECK(errors.lines.size() == 5);
    // Far more keys than all prizes cost must end at the last prize and not run past it.
    pass.AddKeys(100000);
    CHECK(pass.IsAllReached());
}

TEST_CASE("each experience point also brings a key, in the same transaction") {
    const PlayedPass play;
    // Counts commits around the change. With a single commit, a crash can't store the experience
    // without the keys.
    const int before = DataRequesterLocal::Connection().Commits();
    CHECK(Container::Get<IPlayerGame>()->ModifyCurrency(CurrencyType::XpPoints, 3));
    // The first prize costs 10, so none of the 3 keys is used up yet.
    CHECK(play.event->Keys() == 3);
    CHECK(DataRequesterLocal::Connection().Commits() == before + 1);
}

TEST_CASE("the pass window scrolls to the first unclaimed prize") {
    PlayedPass play;
    auto& pass = *play.event;
    pass.AddKeys(500);
    // Paid for first, since the paid prizes claimed in the loop are refused without a bought pass.
    CHECK(play.Pay("a", pass.Sku()));
    for (int i = 0; i < 10; i++) CHECK((pass.ClaimItem(i, PassPrize::Free) && pass.ClaimItem(i, PassPrize::Paid)));
    pass.ResetHandledKeys();
    DataAccess::GlobalValueSet("gp_scroll_pos", -1);  // as after closing the window
    Open("WinGoldenPass", {&pass});
    play.Wait(0.5);
    // The first ten prizes are fully claimed, so a visible claim button shows that the window has
    // moved on to a later one.
    CHECK(app::FindVisible("claimBtn"));
}

TEST_CASE("a bought pass raises the energy cap and adds prizes; the end of the run grants unclaimed ones") {
    PlayedPass play;
    auto& pass = *play.event;
    // Exactly enough for the first two prizes, with no keys left over.
    pass.AddKeys(10 + 12);
    const int cap = play.EnergyCap();
    CHECK(play.Pay("a", pass.Sku()));
    CHECK(play.EnergyCap() == cap + 30);
    const int64_t energy = play.Has(CurrencyType::Energy), diamonds = play.Has(CurrencyType::Diamonds);
    CHECK(pass.ClaimItem(0, PassPrize::Paid));
    // The first paid prize is worth 40 energy.
    CHECK(play.Has(CurrencyType::Energy) == energy + 40);
    play.Sleep(3);
    CHECK(pass.State() == EventState::Inactive);
    // The end of the run grants what is left of both prizes: 10 energy from the first free prize,
    // and 10 diamonds.
    CHECK(play.Has(CurrencyType::Energy) == energy + 50);
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds + 10);
    // The higher cap belongs to the run and ends with it.
    CHECK(play.EnergyCap() == cap);
    const Errors errors;
    // With the run over, a reached prize can't be claimed any more. It was granted at the end, and
    // claiming it would pay twice.
    CHECK_FALSE(pass.ClaimItem(1, PassPrize::Free));
    CHECK(errors.lines.size() == 1);
}

TEST_CASE("a pass whose payment is reported after the run still brings that run's prizes") {
    PlayedPass play;
    play.event->AddKeys(10 + 12);
    play.Restart();
    play.Sleep(3);
    const int cap = play.EnergyCap();
    // Taken after the end of the run, when the free prizes have already been granted. The
    // differences below are therefore the paid prizes alone.
    const int64_t energy = play.Has(CurrencyType::Energy), diamonds = play.Has(CurrencyType::Diamonds);
    CHECK(play.Pay("a", play.event->Sku()));
    CHECK(play.Has(CurrencyType::Energy) == energy + 40);
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds + 10);
    // The cap stays, because the run that the payment was for is over.
    CHECK(play.EnergyCap() == cap);
}

TEST_CASE("a pass that would bring nothing when it is paid for is kept for the next run") {
    PlayedPass play;
    auto& pass = *play.event;
    const int cap = play.EnergyCap();
    play.Sleep(3);
    // No keys were added, so this payment has no prize to bring and is kept.
    CHECK(play.Pay("nobody has reached a prize", pass.Sku()));
    pass.Activate();
    // A second payment is kept as well, because the offered run hasn't started. Two are now
    // waiting.
    CHECK(play.Pay("the next run is only offered", pass.Sku()));
    Container::Get<MergeGames::IMergeGameResourceManager>()->SetEndlessMode(true);
    CHECK(pass.State() == EventState::Active);  // the pass doesn't need the story
    pass.Stop();
    // Each run that starts uses up one of the two waiting payments, so the third run is an unpaid
    // one. The cap must rise with each paid run and fall back after it.
    for (const bool isPaid : {true, true, false}) {  // even if none of these runs reaches a prize
        CHECK(play.EnergyCap() == cap);
        pass.Activate();
        CHECK(pass.Start());
        CHECK(pass.Paid() == isPaid);
        CHECK(play.EnergyCap() == cap + (isPaid ? 30 : 0));
        play.Sleep(3);
    }
}

TEST_CASE_FIXTURE(FullGameWithUpdates,
                  "a pass paid for twice brings all its prizes if its only run ends while the game is closed") {
    // The published change to a script marks the pass as Single, so that no later run could take
    // over a payment.
    server.Publish(1, {{"_scripts.zip", "game_events/events_manager.lua", "function extern_OnInit()",
                        "function extern_OnInit() this:GetEvent('event_golden_pass').Single = true"}});
    TheEnvironment().remote["event_golden_pass"] = R"({"active":1,"duration":0.125})";
    const auto diamonds = [] { return Container::Get<IPlayerGame>()->GetCurrencyValue(CurrencyType::Diamonds); };
    Start();
    REQUIRE(Await("cell_00"));
    int64_t expected = diamonds();
    {
        // The block releases the pass before the app is destroyed.
        const auto pass = Container::Get<IGameEventsManager>()->GetActiveEvent<GameEventGoldenPassInfo>();
        REQUIRE((pass && pass->Single && pass->Start()));
        for (const char* payment : {"a", "b"})
            CHECK(Container::Get<IDelivery>()->Deliver({payment, pass->Sku(), ""}, nullptr));
        // No keys were added, so not one prize has been reached. The two payments together still
        // bring the paid diamonds of all items, counted once.
        for (const auto& item : pass->Items()) expected += item.Paid.AmountOf(CurrencyType::Diamonds);
    }
    app.reset();
    // Four hours outlast the run, so the next start finds it over and has to settle the payments.
    TheEnvironment().Advance(TimeSpan::Hours(4));
    for (int i = 0; i < 2; i++) {  // once, however often the game starts
        Start();
        REQUIRE(Await("cell_00"));
        CHECK(diamonds() == expected);
    }
}

TEST_CASE("a script can give the player a pass, but not a second one for the next run") {
    PlayedPass play;
    auto& pass = *play.event;
    // With one prize reached, the first purchase brings something in this run and isn't kept for
    // the next.
    pass.AddKeys(10);
    LuaState lua("test");
    lua.Set("pass", play.event);
    lua.Run("pass:Purchase() pass:Purchase()", "test");
    CHECK(pass.Paid());
    play.Sleep(3);
    pass.Activate();
    CHECK(pass.Start());
    // Two payments would have covered two runs, as in the test above. A second purchase by a
    // script is dropped instead.
    CHECK_FALSE(pass.Paid());
}

TEST_CASE("event energy that is paid for between two runs of the mine is there in the next one") {
    // Set before the game is built, so that the product is known when its payment arrives.
    TheEnvironment().remote["event_energy"] = R"({"sku":"sparks.1_99","sku_amount":250})";
    PlayedEvent<GameEventMergeMinerInfo> play("event_merge_miner", R"(,"start_level":1)");
    // The run is only offered at this point. The payment must be stored, survive the restart and
    // be added when the run starts.
    CHECK(play.Pay("a", "sparks.1_99"));
    play.Restart();
    CHECK(play.event->Start());
    const int64_t full = play.event->Level()->Resources->EventEnergyMax;
    CHECK(play.Has(CurrencyType::EventEnergy) == full + 250);
    CHECK(play.Pay("b", "sparks.1_99"));
    // During a run the energy is added at once, even though this takes it further above the
    // maximum.
    CHECK(play.Has(CurrencyType::EventEnergy) == full + 500);
    Open("WinBuyEventEnergy");
    play.Wait(1);
    app::FindVisible("btnBuy")->Get<Button>()->Click();
    // The button in the window adds 100, which makes 250 + 250 + 100.
    CHECK(play.Has(CurrencyType::EventEnergy) == full + 600);

    // Plays a whole run and returns the energy it began with.
    const auto next = [&play] {
        play.event->Activate();
        CHECK(play.event->Start());
        const int64_t sparks = play.Has(CurrencyType::EventEnergy);
        play.Sleep(3.1);
        return sparks;
    };
    play.Sleep(3.1);
    // What was left of the 600 isn't carried over: the run begins with the plain maximum.
    CHECK(next() == full);
    CHECK(play.Pay("c", "sparks.1_99"));
    CHECK(next() == full + 250);
    // The payment between the runs counted for one run only.
    CHECK(next() == full);
}

// Older versions also kept what was paid for during a run, and what was left of it.
TEST_CASE("event energy that an older version has kept during a run of the mine isn't added to the next one") {
    PlayedEvent<GameEventMergeMinerInfo> play("event_merge_miner", R"(,"start_level":1)");
    CHECK(play.event->Start());
    const int64_t sparks = play.Has(CurrencyType::EventEnergy);
    // Puts the old field into the stored state while the run is on. The restart makes the game
    // read it.
    DataRequesterLocal::ExecuteQuery("UPDATE game_events SET data=json_set(data, '$.bought_energy', 250)");
    play.Restart();
    play.event->Stop();
    play.event->Activate();
    CHECK(play.event->Start());
    // The same as in the run before, without the 250.
    CHECK(play.Has(CurrencyType::EventEnergy) == sparks);
}

TEST_CASE("players who come rarely meet all events in turn") {
    // Both must be switched on before the game is built, as the order of the events is decided
    // from its start.
    const SwitchedOn parcels("event_rewards_marathon"), films("event_ads_marathon");
    FullGame game;
    std::string met;
    for (int day = 0; day < 4; day++) {
        for (const auto& event : Container::Get<IGameEventsManager>()->ActiveEvents()) met += event->Name() + " ";
        // Each day passes in two jumps of 12 hours, with a few frames after each for events to end
        // and begin.
        for (int half = 0; half < 2; half++) {
            TheEnvironment().Advance(TimeSpan::Hours(12));
            game.Wait(0.2);
        }
    }
    const std::string both = "event_rewards_marathon event_ads_marathon ";
    // One event was active on each of the four days, and the two took turns.
    CHECK(met == both + both);
}

TEST_CASE("after the closing window of an event, the next one begins in the same visit") {
    const SwitchedOn parcels("event_rewards_marathon");
    PlayedPass play;
    // Releases the event, so that nothing of the old game is held across the restart.
    play.event = nullptr;
    play.app->Restart();
    play.app->PlayFrame();
    // The clock jumps after a single frame, so the run ends while the game is starting and its
    // closing window opens in this visit.
    TheEnvironment().Advance(TimeSpan::Hours(24));
    play.Wait(2);
    const auto closing = Container::Get<IWindowsManager>()->GetWindow("WinGoldenPassFinished");
    REQUIRE(closing);
    // As long as the window is open, no other event may begin.
    CHECK(play.Events().ActiveEvents().empty());
    closing->Close();
    play.Wait(1);
    CHECK(play.Events().GetActiveEvent("event_rewards_marathon"));
}

TEST_CASE("an event's state is stored, and a run whose time is over ends at the next start") {
    const SwitchedOn on("event_golden_pass");
    FullGame game;
    const auto find = [] { return Container::Get<IGameEventsManager>()->GetEvent("event_golden_pass"); };
    {
        const auto pass = std::dynamic_pointer_cast<GameEventGoldenPassInfo>(find());
        // The fraction in the duration is there to show that it is dropped.
        CHECK(game.game.RunScript(R"(import("Game", "DeduzUrazod") import("Game", "System")
            Container.Get("Game.GameEvents.IGameEventsManager"):GetEvent("event_golden_pass").Duration =
                TimeSpan.FromSeconds(9999.9))"));
        CHECK(pass->Start());
        CHECK(pass->CurTime().TotalSeconds() == 9999);  // timers drop fractions
        CHECK(pass->IsAvailable());
        // The first prize takes 10 of the 15 keys, which gives the stored values below: 5 keys and
        // current index 1.
        pass->AddKeys(15);
        // The quotes show that custom content is escaped when stored and comes back unchanged
        // after the restart.
        pass->SetCustomContent("note", "\"quoted\"");
        CHECK(Container::Get<IDelivery>()->Deliver({"a", pass->Sku(), ""}, nullptr));
    }
    const auto stored = DataRequesterLocal::Connection().Read<std::string>(
        QueriesHolder::GetQuery("GameEventGetData", "event_golden_pass"));
    // Two checks, because the outer optional tells whether a row was read, and the inner one
    // whether its value is null.
    REQUIRE((stored && *stored));
    // Compares the text itself, so renaming or reordering the stored fields fails here. The state
    // 2 is that of a started run.
    CHECK((**stored).starts_with(
        R"({"_state":2,"_activateN":1,"_startN":1,"_finishN":0,"_new":true,"_ltCompleted":false)"));
    CHECK((**stored).ends_with(R"("_customData":{"note":"\"quoted\""}})"));
    CHECK((**stored).find(R"("keys":5,"hkeys":0,"cur_index":1,"handled_index":0,"paid":true)") != std::string::npos);

    game.app->Restart();
    game.app->PlayFrame();
    // 14400 seconds, more than the 9999 of the run.
    TheEnvironment().Advance(TimeSpan::Hours(4));
    {  // the record of claimed prizes is lost
        SqliteConnection connection;
        REQUIRE(connection.Open(game.folder.path / "data.db"));
        // Writes to the file over a second connection, behind the game's back. The game must still
        // end the run and reach the board.
        CHECK(connection.Run("UPDATE game_events SET data=json_set(data, '$.items_state', json('[]'))"));
    }
    game.Wait(5);
    REQUIRE(app::FindVisible("cell_00"));
    const auto pass = std::dynamic_pointer_cast<GameEventGoldenPassInfo>(find());
    CHECK(pass->State() == EventState::Inactive);
    // Progress and custom content outlive the end of the run.
    CHECK(pass->CurItemIndex() == 1);
    CHECK(pass->GetCustomContent("note") == "\"quoted\"");
    CHECK_FALSE(pass->IsCompletedLastTime());
    CHECK_FALSE(pass->IsAvailable());
}

TEST_CASE("a listener for the end of a run can't start the next one at once") {
    // Without a pause, only the ending itself can keep the event from being available.
    PlayedPig play("piggy_bank", R"(,"r_time":0)");
    // Begins as true, so the check fails too if the listener isn't called.
    bool wasAvailable = true;
    play.event->OnFinish.Add(*play.event, [&](IGameEventInfo&, bool) { wasAvailable = play.event->IsAvailable(); });
    play.event->Stop();
    CHECK_FALSE(wasAvailable);
    play.Wait(0.1);
    CHECK(play.event->IsAvailable());
}

TEST_CASE("an event that can't start stays offered, and later changes are stored") {
    // Refuses each start, which leaves the event in the state it had before.
    struct Unready final : GameEventInfo {
        GameEventType Type() const override { return {}; }
        bool OnStarting() override { return false; }
    };
    const FullGame game;
    LuaState lua("test");
    const auto event = Make<Unready>();
    REQUIRE(event->Initialize("unready", lua.Run("return {}", "")[0].To<std::shared_ptr<LuaTable>>()));
    event->Activate();
    CHECK_FALSE(event->Start());
    CHECK(event->State() == EventState::Active);
    // A refused start must not leave the database in a state in which later statements fail.
    CHECK(DataRequesterLocal::ExecuteQuery("DELETE FROM game_events"));
}

TEST_CASE("an event whose beginning couldn't be stored is only announced after the restart") {
    FullGame game;
    // Shared with the listener of the first game only; the manager made after the restart doesn't
    // know it.
    int announced = 0;  // before the restart
    Container::Get<IGameEventsManager>()->OnEventActivate.Add([&](IGameEventInfo&) { announced++; });
    const Errors errors;
    // A temporary trigger belongs to its connection. It makes each insert into the table fail
    // until that connection is closed, so after the restart the event can be stored.
    REQUIRE(DataRequesterLocal::Connection().RunScript(
        "CREATE TEMP TRIGGER full BEFORE INSERT ON game_events BEGIN SELECT RAISE(ABORT, 'the disk is full'); END"));
    const SwitchedOn pig("piggy_bank");
    Container::Get<IGameRemoteConfig>()->FetchData({}, 0);
    // Nothing here asks for a restart: the game restarts by itself within this time when storing
    // fails.
    game.Wait(5);
    CHECK_FALSE(errors.lines.empty());
    CHECK(announced == 0);
    // The event's name differs from its key in the remote settings, which is piggy_bank.
    CHECK(Container::Get<IGameEventsManager>()->GetActiveEvent("event_piggy_bank"));
}

TEST_CASE("each run of the mine has its own place, until all six have been played") {
    PlayedEvent<GameEventMergeMinerInfo> play("event_merge_miner", R"(,"start_level":1)");
    auto& mine = *play.event;
    std::string places;
    for (int run = 0; run < 6; run++) {
        // The first run is already offered by PlayedEvent.
        if (run > 0) mine.Activate();
        CHECK(mine.Start());
        CHECK(play.Has(CurrencyType::EventEnergy) == mine.Level()->Resources->EventEnergyMax);
        // The blocker removed below must be forgotten when the next run starts.
        CHECK(mine.RemovedBlockers().empty());
        mine.RemoveBlocker("fog");
        mine.AddKeys(1);
        // Joins the ending of the analytics name with the index of the place. The first run has no
        // ending and gives 0; _21 is the second run at place 1.
        places += mine.AnalyticsId().substr(mine.Name().size()) + fmt::format("{} ", mine.Level()->LocationIndex);
        play.Sleep(3.1);
        CHECK(mine.State() == EventState::Inactive);
        play.Sleep(3);
        // After the sixth run no place is left, so the event stays away even when its pause is
        // over.
        CHECK(mine.IsAvailable() == (run < 5));
    }
    CHECK(places == "0 _21 _32 _43 _54 _65 ");
}

TEST_CASE("bought event energy comes as it was offered, even if another product has replaced it") {
    TheEnvironment().remote["event_energy"] = R"({"sku":"sparks.1_99","sku_amount":250})";
    PlayedEvent<GameEventMergeMinerInfo> play("event_merge_miner", R"(,"start_level":1)");
    CHECK(play.event->Start());
    play.Wait(3);
    Open("WinBuyEventEnergy");
    TheEnvironment().remote["event_energy"] = R"({"sku":"more_sparks.4_99","sku_amount":100})";
    Container::Get<IGameRemoteConfig>()->FetchData({}, 0);
    // Offers are remembered side by side, each with its amount, and survive the restart.
    play.event->OfferEnergy("more_sparks.4_99", 100);  // the first payment may take days
    CHECK(play.event->OfferEnergy("more_sparks.5_99", 120));
    play.Restart();
    const int64_t before = play.Has(CurrencyType::EventEnergy);
    CHECK(play.Pay("a", "sparks.1_99"));
    // Each product brings the amount from its own offer: 250, then 100, then 120, in all 470.
    CHECK(play.Has(CurrencyType::EventEnergy) == before + 250);
    CHECK(play.Pay("b", "more_sparks.4_99"));
    CHECK(play.Has(CurrencyType::EventEnergy) == before + 350);
    CHECK(play.Pay("c", "more_sparks.5_99"));
    CHECK(play.Has(CurrencyType::EventEnergy) == before + 470);
}

// "lsl" is the place of the last run. Older versions only stored it when a run started, not when it was offered.
TEST_CASE("an offered run of the mine leads to the next place, whichever version stored it") {
    PlayedEvent<GameEventMergeMinerInfo> play("event_merge_miner", R"(,"start_level":1)");
    CHECK(play.event->Start());
    play.event->Stop();
    // The second run is offered but not started, the state in which versions differ.
    play.event->Activate();
    play.event = nullptr;
    // Sets the place back to that of the first run, as if the offer hadn't stored its own.
    DataRequesterLocal::ExecuteQuery("UPDATE game_events SET data=json_set(data, '$.lsl', 0)");
    play.app->Restart();
    play.Wait(5);
    const auto mine = play.Events().GetActiveEvent<GameEventMergeMinerInfo>();
    REQUIRE(mine);
    // Index 0 would repeat the first place, and 2 would skip one.
    CHECK(mine->Level()->LocationIndex == 1);
}

TEST_CASE("purchases for the mine after its last place pay out in the main game") {
    TheEnvironment().remote["event_energy"] = R"({"sku":"sparks.1_99","sku_amount":250})";
    PlayedEvent<GameEventMergeMinerInfo> play("event_merge_miner", R"(,"start_level":1)");
    auto& mine = *play.event;
    for (int run = 0; run < 6; run++) {
        if (run > 0) mine.Activate();
        CHECK(mine.Start());
        // The sixth and last run is left going for the purchases below.
        if (run < 5) play.Sleep(3.1);
    }
    const auto& energyOfMine = Container::Get<IPlayerGame>()->EventEnergyHandler();
    const int cap = energyOfMine.EnergyCap();
    const int64_t diamonds = play.Has(CurrencyType::Diamonds);
    CHECK(play.Pay("a", mine.Sku()));
    // The first payment is for the current run and raises its cap at once.
    CHECK(energyOfMine.EnergyCap() == cap + mine.EnergyCapBonus());
    CHECK(play.Pay("bought once more", mine.Sku()));
    // The second payment is kept and pays nothing as long as the run is on.
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds);
    play.Sleep(3.1);
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds + 110);  // by the second one: the first was for this run
    const int64_t energy = play.Has(CurrencyType::Energy);
    // With the run over and none to follow, this payment pays out at once, in diamonds and in
    // energy of the main game.
    CHECK(play.Pay("late", mine.Sku()));
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds + 2 * 110);
    CHECK(play.Has(CurrencyType::Energy) == energy + 360);
    CHECK(play.Pay("b", "sparks.1_99"));
    // Event energy is of no use without a mine, so the 250 arrive as ordinary energy.
    CHECK(play.Has(CurrencyType::Energy) == energy + 360 + 250);
}

TEST_CASE("endless mode ends the piggy bank without paying it out") {
    PlayedPig play("piggy_bank", R"(,"limit1":50,"limit2":100)");
    const int64_t diamonds = play.Has(CurrencyType::Diamonds);
    // Above the first limit of 50, so there is something that could be paid out.
    play.event->AddValue(80);
    const auto board = Container::Get<MergeGames::IMergeGameResourceManager>();
    board->SetEndlessMode(true);
    CHECK(DataAccess::GlobalValueGetAs<bool>("endless_mode"));
    CHECK(play.event->State() == EventState::Inactive);
    CHECK(play.Has(CurrencyType::Diamonds) == diamonds);
    play.Sleep(2);
    // The sleep is longer than the pause, so it is endless mode that keeps the event away.
    // Switching it off brings the event back at once.
    CHECK_FALSE(play.event->IsAvailable());
    board->SetEndlessMode(false);
    CHECK(play.event->IsAvailable());
}
