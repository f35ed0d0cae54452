// Tournaments as live events in the running game: when they end, and that each end pays once.
#include "engine/database/data_access.h"
#include "engine/database/data_requester.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/moves.h"
#include "game/merge_screen/merge_game_scene.h"
#include "game/orders/tasks.h"
#include "game/tournaments/tournament_kinds.h"
#include "game/tournaments/tournament_windows.h"
#include "platform/kits/peer/peer.h"
#include "platform/lua/state.h"
#include "tests/game/events/played_event.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::GameEvents;

namespace {

// With the service inside the program, halfway through a tournament of both kinds.
struct Fair {
    // The remote values are set before a game exists, since they switch both tournaments on. The
    // clock first goes back to midnight of the current day, then forward in whole hours until
    // Wednesday begins, so each test starts at the same point of the week.
    Fair() {
        peer::Open();
        TheEnvironment().remote = {{"event_merge_tournament", R"({"active":1,"start_level":1})"},
                                   {"eg_tournament", R"({"active":1})"}};
        TheEnvironment().StepClock(true);
        // At a full hour, since the search for events every ten minutes could fall into the seconds after the end.
        TheEnvironment().Advance(TheEnvironment().UtcNow().Date() - TheEnvironment().UtcNow());
        while (!IsWednesdayMidnight()) TheEnvironment().Advance(TimeSpan::Hours(1));
    }
    // True during the whole first hour of a Wednesday, as minutes aren't compared. The constructor
    // still stops right at midnight, because it moves from one midnight in whole hours.
    static bool IsWednesdayMidnight() {
        const auto now = TheEnvironment().UtcNow().Split();
        return now.dayOfWeek == 3 && now.hour == 0;
    }
};

// The order of the bases matters: Fair prepares the service, the remote values and the clock
// before FullGame starts the game. The show is looked up after both.
struct Contests : Fair, FullGame {
    std::shared_ptr<GameEventMergeTournamentInfo> show = Find();

    Contests() { Wait(1); }
    // Looks the event up anew at each call, since a restart replaces it. The result is null if the
    // event is of another type.
    static std::shared_ptr<GameEventMergeTournamentInfo> Find() {
        return std::dynamic_pointer_cast<GameEventMergeTournamentInfo>(
            Container::Get<IGameEventsManager>()->GetEvent("event_merge_tournament"));
    }
    static IWindowsManager& Windows() { return *Container::Get<IWindowsManager>(); }
    static void SetEndless(bool is) { Container::Get<MergeGames::IMergeGameResourceManager>()->SetEndlessMode(is); }
    // Takes an active event into a match. It posts as many points as joining asks for in total, on
    // top of those already there, and they count later: the test with orders has 10, gets 30 here
    // and 5 afterwards, and finds 45. Join runs in the background, so its result is read only
    // after a wait.
    void Enter(TournamentEvent& event) {
        REQUIRE(event.State() == EventState::Active);
        event.PostScore(event.GetCurJoinProgress().second);
        const auto joining = event.Join();
        Wait(0.3);
        REQUIRE(joining.Result() == SearchTournamentState::Success);
        REQUIRE(event.State() == EventState::Started);
    }
    // Returns the number of result windows that are open or queued.
    static int Results() { return static_cast<int>(Container::Get<MergeGames::IDbAccess>()->GetWindows().size()); }
};

}  // namespace

TEST_CASE("a tournament begins although another event has just begun") {
    // Fair is used without Contests here, because the second event must be among the remote values
    // before the game starts.
    const Fair fair;
    TheEnvironment().remote["event_golden_pass"] = R"({"active":1})";
    FullGame game;
    game.Wait(1);
    CHECK(Container::Get<IGameEventsManager>()->ActiveEvents().size() == 2);
}

TEST_CASE("players who return after a tournament has ended are invited to the next one") {
    for (const bool hasEntered : {false, true}) {
        CAPTURE(hasEntered);
        Contests game;
        if (hasEntered) game.Enter(*game.show);
        // Released so that the old event doesn't outlive the game it belongs to. Find() gets its
        // successor below.
        game.show = nullptr;
        game.app->Restart();
        game.app->PlayFrame();
        // The restarted game has played a single frame when three days pass at once, so the end of
        // the tournament falls into its start.
        TheEnvironment().Advance(TimeSpan::Days(3));
        game.Wait(5);
        if (hasEntered) TheEnvironment().Advance(TimeSpan::Minutes(10));  // the next search comes after its end
        game.Wait(5);
        // Active and not Started: the player is invited to a tournament but hasn't joined it.
        CHECK(Contests::Find()->State() == EventState::Active);
    }
}

TEST_CASE_FIXTURE(Contests, "a tournament ends only once when the board's mode changes repeatedly") {
    Enter(*show);
    show->PostScore(20);
    // No frame passes between these changes and the click, so work begun by the first change may
    // still be running when the next ones arrive. However they overlap, one result window and one
    // completion must come out, and no match may be left.
    SetEndless(true);
    SetEndless(false);
    SetEndless(true);
    show->OnMainButtonClickAction();
    Wait(3);
    CHECK(show->State() == EventState::Inactive);
    CHECK(Results() == 1);
    CHECK_FALSE(Container::Get<ITournamentManager>()->HasMatch(show->Name()));
    CHECK(show->CompletionNumber() == 1);
}

TEST_CASE_FIXTURE(Contests, "the end of the Flower Show is stored together with the points that it takes from items") {
    auto& connection = DataRequesterLocal::Connection();
    // One existing item and one new item get points, which makes the two that the first count
    // finds.
    REQUIRE(connection.Run("UPDATE merge_game_items SET data='{\"mtr\":5}' WHERE type=0 AND tag=36"));
    REQUIRE(connection.Run("INSERT INTO merge_game_items(type, tag, data) VALUES(3, 99, '{\"mtr\":5}')"));  // inventory
    // Written by the handler, so it keeps the count from the moment of the event. If the points
    // were taken from the items only after that, the last check would find 2 instead of 0.
    std::optional<int> marked;
    const auto count = [&] {
        marked = *connection.Read<int>("SELECT count(*) FROM merge_game_items WHERE data LIKE '%mtr%'");
    };
    count();
    CHECK(marked == 2);
    show->TimerFinishEvent.Add(*show, count);  // raised right after the commit
    show->Stop();
    CHECK(marked == 0);
}

TEST_CASE_FIXTURE(Contests, "joining while the run ends leaves no match behind") {
    show->PostScore(60);
    const auto joining = show->Join();
    // Stop comes before the test lets a frame pass, so the answer to Join meets a run that is
    // already over. Joining must then report this and keep no match.
    show->Stop();
    Wait(0.5);
    CHECK(joining.Result() == SearchTournamentState::TournamentFinished);
    CHECK(show->State() == EventState::Inactive);
    CHECK_FALSE(Container::Get<ITournamentManager>()->HasMatch(show->Name()));
    // A player who was never in the tournament gets no result window.
    CHECK(Results() == 0);
}

TEST_CASE_FIXTURE(Contests, "a table that is still loading when the run ends closes quietly") {
    DataAccess::GlobalValueSet("player_name", "Ann");  // or the player would be asked for it first
    Enter(*show);
    // The server time takes a second to arrive, but the test waits only half of one, so the table
    // is still loading when the run stops. The two seconds afterwards let the late answer come in
    // with the window already gone.
    TheEnvironment().answers["peer.HEAD /time"] = R"({"after": 1})";
    show->OnMainButtonClickAction();
    const auto asking = show->MakeRequests();
    Wait(0.5);
    REQUIRE(app::FindVisible("WinMergeTournamentScore"));
    REQUIRE(!asking.IsDone());
    const Errors errors;
    show->Stop();
    Wait(2);
    // The unfinished request ends as cancelled, so reading its result throws. Nothing may be
    // logged as an error for it.
    CHECK_THROWS_AS(asking.Result(), Cancelled);
    CHECK_FALSE(app::FindVisible("WinMergeTournamentScore"));
    CHECK(errors.lines == std::vector<std::string>());
}

TEST_CASE_FIXTURE(Contests, "a table shows players below others with their rank, and not at all below its last row") {
    DataAccess::GlobalValueSet("player_name", "Ann");
    Enter(*show);
    while (show->Gifts().HasGift()) show->HandleWaypointReward(show->Gifts().HandledWaypointIndex() + 1);
    // With rank 1, the player shares the rank with two others in the list. Rank 4 is below the
    // last of the three rows. The repeated 1 opens the window again with an unchanged table.
    for (const int rank : {1, 1, 4}) {
        CAPTURE(rank);
        const TournamentView::Request request = [rank](const TournamentView::Response& respond) {
            Leaderboard board;
            for (const char* id : {"own", "bob", "cat"}) {
                LeaderboardItem item;
                item.PlayerId = item.PlayerName = id;
                item.Rank = 1;
                board.Items.push_back(item);
            }
            // Copied before the id in the list changes, so the player remains "own". With rank 4,
            // the list then holds ann, bob and cat, and the player comes only as the separate
            // item.
            LeaderboardItem own = board.Items[0];
            own.Rank = rank;
            if (rank > 1) board.Items[0].PlayerId = "ann";
            respond(SearchTournamentState::Success, std::make_shared<Leaderboard>(board),
                    std::make_shared<LeaderboardItem>(own));
        };
        const Ref<WindowAbstract> window = Open<WinMergeTournamentScore>(show.get(), request, nullptr);
        std::vector<float> heights;  // of the player's row, which doesn't move while its rank stays the same
        // 150 steps of 0.02 seconds watch the row for three seconds, so a row that drifts or jumps
        // shows up as a spread of its heights.
        for (int frame = 0; frame < 150; frame++) {
            Wait(0.02);
            if (const Object* row = app::FindVisible("ownRow")) heights.push_back(row->LocalPosition().y);
        }
        // If the row was never visible, there are no heights, and the maximum of an empty range is
        // undefined.
        if (!heights.empty()) CHECK(std::ranges::max(heights) - std::ranges::min(heights) < 1);
        const Object* own = app::FindVisible("ownRow");
        CHECK((own != nullptr) == (rank == 1));
        // Rows without active content are skipped. A larger y is higher up, so the others with
        // rank 1 must all stand above the player.
        for (const Object* row : window->Host().Find("rows")->Children())
            if (own && row->Find("content")->IsActive()) CHECK(row->WorldPosition().y > own->WorldPosition().y);
        window->Close();
        Wait(1);
    }
}

TEST_CASE_FIXTURE(Contests, "against real players, points wait for the network, and an outage costs no prize") {
    SetEndless(true);
    LuaState lua("test");
    // This event is made here and not fetched from the manager, so the test takes the steps before
    // joining itself: catch up, look for a tournament, wait for the answer, then activate, as
    // Enter requires an active event.
    const auto contest = Make<GameEventEndgameTournamentInfo>();
    REQUIRE(contest->Initialize("event_endgame_tournament",
                                lua.Run("return {}", "test")[0].To<std::shared_ptr<LuaTable>>()));
    contest->CatchUp();
    contest->LookForTournament();
    Wait(0.3);
    REQUIRE(contest->IsAvailable());
    contest->Activate();
    Enter(*contest);
    const auto asking = contest->MakeRequests();
    Wait(0.5);
    const TournamentTable table = asking.Result();
    CHECK(table.leaderboard.Items.size() == 20);
    CHECK(table.player->Score == 30);

    // The million points are posted offline. They must be kept until the network returns and then
    // add to the 30 from joining, which makes 1,000,030 and rank 1.
    TheEnvironment().SetNetwork("none");
    contest->PostScore(1'000'000);
    Wait(0.3);
    const auto lost = contest->MakeRequests();
    Wait(0.3);
    CHECK(lost.Result().state == SearchTournamentState::NetworkError);
    TheEnvironment().SetNetwork("local");
    const auto askingAgain = contest->MakeRequests();
    Wait(0.5);
    const TournamentTable found = askingAgain.Result();
    CHECK(found.player->Score == 1'000'030);
    CHECK(found.player->Rank == 1);

    // The tournament ends during the outage. The event must stay started, since closing it without
    // the final ranks would cost the prize.
    TheEnvironment().SetNetwork("none");
    TheEnvironment().Advance(TimeSpan::Hours(48));
    Wait(1);
    CHECK(contest->State() == EventState::Started);
    // The network is back, but the service answers with errors, which must not be taken for a
    // result either.
    TheEnvironment().answers["peer.GET /matches/"] = R"([{"code": 500}, null, {"code": 500}])";
    TheEnvironment().SetNetwork("local");
    Wait(3);
    CHECK(contest->State() == EventState::Started);
    // From here the service gives its own answers again, and the next search completes the end.
    TheEnvironment().answers.clear();
    contest->LookForTournament();  // as happens every ten minutes
    Wait(1);
    CHECK(contest->State() == EventState::Inactive);
    CHECK(Results() == 1);
}

TEST_CASE_FIXTURE(Contests, "against bots, the prize comes even if the service never answers again, but only once") {
    Enter(*show);
    TheEnvironment().answers["peer.GET /matches/"] = R"({"code": 404})";
    const Errors errors;
    const TimeSpan left = show->Duration();
    // One hour after the end, the event still waits for the service. A day later, 25 hours after
    // the end, it settles the result without it.
    TheEnvironment().Advance(left + TimeSpan::Hours(1));
    Wait(3);
    CHECK(show->State() == EventState::Started);
    TheEnvironment().Advance(TimeSpan::Days(1));
    Wait(3);
    CHECK(Results() == 1);
    REQUIRE(show->State() == EventState::Inactive);

    // The clock was wrong, and is corrected while the tournament is still open.
    TheEnvironment().answers.clear();
    // The clock stood 25 hours after the end, so going back by the whole run and 22 hours leads to
    // about 3 hours after joining. The same tournament is open again and could be found a second
    // time.
    TheEnvironment().Advance(TimeSpan() - left - TimeSpan::Hours(22));
    Windows().RemoveWindowFromQueue("WinMergeTournamentFinish");
    Windows().DestroyAllWindows();
    show->LookForTournament();
    Wait(3);
    // The completed tournament must not start again, so there is no second prize, and points
    // posted now are refused with an error.
    CHECK(show->State() == EventState::Inactive);
    show->PostScore(1);
    CHECK(errors.lines.back() == "GameEventMergeTournament: Event not active!");
}

TEST_CASE_FIXTURE(Contests, "bots play until the end of a tournament, even if the device's clock is behind") {
    TheEnvironment().Advance(TimeSpan::Hours(-22));  // by the device's clock, it has only just begun
    Wait(1);
    Enter(*show);
    // The service closes the match although the device's clock leaves nearly the whole run. The
    // service decides, so asking for the table ends the run and brings the result.
    TheEnvironment().answers["peer.GET /matches/"] = R"({"canEnter": false})";
    const auto asking = show->MakeRequests();
    Wait(1);
    REQUIRE(Results() == 1);
    const Json result = Json::Parse(Container::Get<MergeGames::IDbAccess>()->GetWindows()[0].Model);
    CHECK(result["r"].To<int>() > 10);
}

TEST_CASE_FIXTURE(Contests, "a run lasts until the end of the tournament that was entered") {
    // The search comes first because the prepared answers need the id and the end of a real
    // tournament. They move the end by 3,600,000 milliseconds, so the tournament that is joined
    // ends one hour later than the one found before.
    const auto searching = Container::Get<ITournamentManager>()->FindTournamentToParticipateIn(show->Name());
    Wait(0.3);
    const Tournament found = searching.Result().Content.value();
    const TimeSpan before = show->Duration();
    TheEnvironment().answers["peer.GET /tournaments"] =
        fmt::format(R"({{"tournaments": [{{"tournamentId": "{}", "dateEnd": {}, "canEnter": true}}]}})", found.Id,
                    found.DateEnd + 3'600'000);
    TheEnvironment().answers["peer.POST /tournaments/"] = fmt::format(R"({{"matchId": "{}"}})", found.Id);
    Enter(*show);
    CHECK_FALSE(app::FindVisible("showCard/body/card/progressSlider"));  // there are no gifts to reach
    CHECK_FALSE(Windows().IsWindowInQueue("WinMergeTournamentJoin"));
    // The hour that was added, less a minute for the time that the waits take.
    CHECK(show->Duration() > before + TimeSpan::Minutes(59));
    const auto asking = show->MakeRequests();
    Wait(0.5);
    CHECK(asking.Result().state == SearchTournamentState::Success);
    // Loading the table must not bring the earlier end back.
    CHECK(show->Duration() > before + TimeSpan::Minutes(59));

    show->PostScore(20);
    Wait(0.3);
    show = nullptr;
    app->Restart();
    Wait(3);
    show = Find();
    CHECK(show->State() == EventState::Started);
    // The later end must also survive the restart. Another minute is allowed for the waits.
    CHECK(show->Duration() > before + TimeSpan::Minutes(58));
    const auto askingAgain = show->MakeRequests();
    Wait(0.5);
    CHECK(askingAgain.Result().player->Score == asking.Result().player->Score + 20);
}

// The time request is still open when the game is destroyed. The optional lets the test end the
// game early, while the service and the error log still exist.
TEST_CASE_FIXTURE(Fair, "the game can exit while a tournament requests the server time") {
    TheEnvironment().answers["peer.HEAD /time"] = R"({"after": 3600})";
    std::optional<FullGame> game(std::in_place);
    const Errors errors;
    game->Wait(1);
    game.reset();
    CHECK(errors.lines == std::vector<std::string>());
}

TEST_CASE_FIXTURE(Contests, "after story and gardens, orders bring points against bots") {
    DataAccess::GlobalValueSet("player_name", "Ann");
    show->Stop();
    SetEndless(true);
    Wait(0.5);
    const auto sheaf = std::dynamic_pointer_cast<TournamentEvent>(
        Container::Get<IGameEventsManager>()->GetEvent("event_endgame_tournament_b"));
    REQUIRE(sheaf->IsAvailable());
    sheaf->Activate();
    const auto give = [](int points) {
        RewardItemGameEventCurrency(GameEventType::EndgameTournament, points).Give("order");
    };
    Container::Get<IGameEventsManager>()->OnEventActivate.Raise(*sheaf);
    give(10);
    CHECK(sheaf->GetCurJoinProgress().first == 10);
    Wait(1);  // no guest brings these points, so the card shows them at once
    CHECK(app::FindVisible("harvestCard/body/card/progressSlider/infoText")->Get<Text>()->GetText() == "10 of 30");
    const auto reward = std::make_shared<Reward>("order");
    // Both passes share one reward, and the second adds a point to it. Only then does the display
    // wait for the guest. This call doesn't change the score, which is 10 + 30 + 5 = 45 below.
    for (const bool hasPoints : {false, true}) {
        if (hasPoints) reward->AddItem(std::make_shared<RewardItemGameEventCurrency>(sheaf->Type(), 1));
        sheaf->OnOrderFilled(MergeGames::GameDaySubTask("rabbit", 0, 0, true, false, reward, 7), {});
        CHECK(sheaf->IsDisplayPending() == hasPoints);
        sheaf->OnGuestPays({});
    }
    Enter(*sheaf);
    Windows().DestroyAllWindows();  // the invitation
    Wait(1);
    CHECK(Windows().GetWindow("WinEndgameTournamentScore"));
    Windows().DestroyAllWindows();
    give(5);
    // Ten hours give the bots time to play before the table is requested.
    TheEnvironment().Advance(TimeSpan::Hours(10));
    const auto asking = sheaf->MakeRequests();
    Wait(0.5);
    const TournamentTable table = asking.Result();
    REQUIRE(table.state == SearchTournamentState::Success);
    CHECK(table.player->Score == 45);
    CHECK(table.leaderboard.Items.size() > 10);

    // The card has disappeared, so an order's points fly to the button that has replaced it.
    auto& scene = dynamic_cast<MergeGames::MergeGameScene&>(*Container::Get<IScenesManager>()->CurSceneObject());
    std::vector<std::shared_ptr<MergeGames::BaseTask>> orders;
    Container::Get<MergeGames::IMergeGameResourceManager>()->GetTasks(orders);
    // Everything the first endless order asks for is put on the board, one item at a time, so that
    // the order can be completed with its button.
    const auto order = std::ranges::find(orders, MergeGames::TaskType::Endless, &MergeGames::BaseTask::Type);
    for (const auto& item : (*order)->Items) {
        Container::Get<MergeGames::IDbAccess>()->PushItemToStack(item->Key, 1);
        scene.TakeFromStack(scene.Host());
    }
    Wait(1);
    app::FindVisible("btnComplete")->Get<Button>()->Click();
    const Object& icon = *app::FindVisible("btnEndgameTournament/icon");
    // The icon grows only for a moment when points arrive, so the largest scale within 2.4 seconds
    // is checked and not the last one.
    float largest = 0;
    for (int frame = 0; frame < 240; frame++) {
        Wait(0.01);
        largest = std::max(largest, icon.Scale().x);
    }
    CHECK(largest > 1.1f);

    SetEndless(false);  // an update has brought a new garden
    Wait(1);
    // Leaving endless mode ends this tournament too, and the player still gets one result.
    CHECK(sheaf->State() == EventState::Inactive);
    CHECK(Results() == 1);
}
