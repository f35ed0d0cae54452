// Points of a tournament on their way to the service, gifts at waypoints, and prizes by rank.
#include "game/tournaments/tournaments.h"

#include "engine/database/data_access.h"
#include "game/settings/game_remote_config.h"
#include "game/tournaments/gift_track.h"
#include "game/tournaments/rank_prizes.h"
#include "platform/digests/digests.h"
#include "tests/game/player_services.h"
#include "tests/logged.h"
#include "tests/tournament_answers.h"

using namespace Game;

namespace {

constexpr const char* type = "event_endgame_tournament";  // against real players

// Runs a real manager against prepared answers. The match is already stored when the manager is
// created, so the tests begin after joining.
struct Contest : BoardAndPlayer, TournamentAnswers {
    std::shared_ptr<ITournamentManager> manager;

    Contest() {
        Container::Register<IGameOnManager>(Make<TournamentService>("Ann"));
        answers["POST /matches/m/enter"] = [] { return Reply(R"({"matchId":"m"})"); };
        answers["PUT /matches/m/score"] = [] { return Reply("{}"); };
        Begin("CUMULATIVE");
    }
    ~Contest() override { manager = nullptr; }
    // Writes the match under the key for its event type and then replaces the manager, since a new
    // one takes the match from storage.
    void Begin(const std::string& scoreType) {
        const Json match = Json::Object{{"id", "m"},
                                        {"scoreType", scoreType},
                                        {"winType", "HIGHEST"},
                                        {"canEnter", true},
                                        {"attributes", Json::Object{{"event_type", type}}}};
        DataAccess::GlobalValueSet("tournament_" + std::string(type), match.ToText());
        Restart();
    }
    // Acts like a restart of the game: whatever the old manager hadn't stored is gone.
    void Restart() { manager = Make<TournamentManager>(); }
    // Fetched anew for each use, because a match from before a restart belongs to the old manager.
    ITournamentManager::MatchPtr Match() const { return manager->GetMatch(type); }
    using Answer = Result<bool>;
    // Plays frames until the task is done, at most 100, so a task that hangs fails the test
    // instead of blocking it.
    Answer End(const Task<Answer>& task) {
        for (int i = 0; i < 100 && !task.IsDone(); i++) RunFrame();
        REQUIRE(task.IsDone());
        return task.Result();
    }
    // Returns the scores that have arrived since the last call.
    std::string Sent() {
        std::string sent;
        // Takes the requests and leaves an empty list. The bodies are joined without a separator,
        // so one comparison checks the number, the order and the content of the scores.
        for (const auto& request : std::exchange(requests, {}))
            if (request.method == "PUT") sent += request.body;
        return sent;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Contest, "points are submitted once and in order, later if there is no network") {
    // Both tasks start before a frame runs, so the second has to wait for the first. They stay two
    // requests, and LastScore is 7, the last one, not the sum of 12.
    const auto first = manager->SubmitScore(Match(), 5), second = manager->SubmitScore(Match(), 7);
    CHECK(End(first).Success());
    CHECK(End(second).Success());
    CHECK(Sent() == R"({"score":5}{"score":7})");
    CHECK(Match()->ScoresToSubmit.empty());
    CHECK(Match()->LastScore == 7);

    // While a score waits for its turn, it may be sent together with all others.
    answers["POST /matches/m/enter"] = [] { return Reply("", 500); };
    // Entering the match fails, so this point stays in the queue for the next attempt.
    CHECK_FALSE(End(manager->SubmitScore(Match(), 1)).Success());
    answers["POST /matches/m/enter"] = [] { return Reply(R"({"matchId":"m"})"); };
    // The 2 is added after the first call for all scores has begun, so it goes out separately. The
    // second call for all finds nothing more to send, yet it must succeed.
    const auto all = manager->SubmitAllScores(Match()), late = manager->SubmitScore(Match(), 2);
    const auto more = manager->SubmitAllScores(Match());
    CHECK(End(all).Success());
    CHECK(End(late).Success());
    CHECK(End(more).Success());
    CHECK(Sent() == R"({"score":1}{"score":2})");

    // 5 and 6 fail offline but are stored. After the restart they leave as a single 11, and the
    // repeated call sends nothing.
    TheEnvironment().SetNetwork("none");
    CHECK(End(manager->SubmitScore(Match(), 5)).RequestResult == RequestResult::NetworkError);
    CHECK(End(manager->SubmitScore(Match(), 6)).RequestResult == RequestResult::NetworkError);
    TheEnvironment().SetNetwork("local");
    Restart();
    CHECK(End(manager->SubmitAllScores(Match())).Success());
    CHECK(End(manager->SubmitAllScores(Match())).Success());
    CHECK(Sent() == R"({"score":11})");
}

TEST_CASE_FIXTURE(Contest, "points count once if the response was lost") {
    int sum = 0;  // on the leaderboard
    answers["GET /matches/m/leaderboard"] = [&] {
        return Reply(fmt::format(R"({{"currentPlayer":{{"rank":1,"score":{}}}}})", sum));
    };
    // Prepares the answer to the next score: whether the service counts the points and which
    // status it returns are independent. Points that count with status 504 are a lost response.
    const auto count = [&](int points, bool arrives, int status) {
        answers["PUT /matches/m/score"] = [&sum, points, arrives, status] {
            if (arrives) sum += points;
            return Reply("{}", status);
        };
    };
    count(30, true, 200);
    CHECK(End(manager->SubmitScore(Match(), 30)).Success());
    // The sum starts at 30. If the 5 arrived, it is 35, and only the waiting 7 is sent, which
    // makes 42. In the second pass the 5 is lost, the sum stays at 42, and 5 + 7 = 12 is sent,
    // which makes 54.
    for (const bool arrives : {true, false}) {
        CAPTURE(arrives);
        count(5, arrives, 504);
        CHECK_FALSE(End(manager->SubmitScore(Match(), 5)).Success());
        Restart();  // with more points that wait
        CHECK(manager->AddScoreToSubmit(Match(), 7));
        Restart();
        Sent();
        // The leaderboard fails for now, and its working answer is kept for later. It alone tells
        // whether the 5 arrived, so nothing may be sent before it can be read.
        const auto table = std::exchange(answers["GET /matches/m/leaderboard"], [] { return Reply("", 500); });
        CHECK_FALSE(End(manager->SubmitAllScores(Match())).Success());
        CHECK(Sent().empty());  // whether the first points arrived isn't known yet
        answers["GET /matches/m/leaderboard"] = table;
        count(arrives ? 7 : 12, true, 200);
        CHECK(End(manager->SubmitAllScores(Match())).Success());
        CHECK(Sent() == (arrives ? R"({"score":7})" : R"({"score":12})"));
    }
    CHECK(sum == 30 + 2 * 12);
    CHECK(Match()->ScoresToSubmit.empty());
}

TEST_CASE_FIXTURE(Contest, "small scores wait for more, and a closed match accepts none") {
    TheRemoteValues().Set("eg_tournament", R"({"score_limit":10})");
    // With a limit of 10, 3 waits in both matches. Cumulative scores then add up to 11 and are
    // sent. Individual scores aren't added: the 8 replaces the 3 and is still too small.
    const struct {
        const char *scoreType, *sent;
        std::vector<int64_t> left;
    } cases[] = {{"CUMULATIVE", R"({"score":11})", {}}, {"INDIVIDUAL", "", {8}}};
    for (const auto& c : cases) {
        Begin(c.scoreType);
        CHECK(End(manager->SubmitScore(Match(), 3)).Success());
        CHECK(Sent().empty());
        CHECK(End(manager->SubmitScore(Match(), 8)).Success());
        CHECK(Sent() == c.sent);
        CHECK(Match()->ScoresToSubmit == c.left);
    }
    // Once the service has called the match closed, this is remembered across a restart. The 50 is
    // refused and doesn't join the 8 in the queue.
    answers["POST /matches/m/enter"] = [] { return Reply(R"({"errorCode":222,"message":"closed"})", 400); };
    CHECK(End(manager->SubmitAllScores(Match())).ApiErrorCode == ApiErrorCode::EnterTournamentError);
    Restart();
    CHECK_FALSE(End(manager->SubmitScore(Match(), 50)).Success());
    CHECK(Match()->ScoresToSubmit == std::vector<int64_t>{8});

    // Finishing removes the match from storage as well, so a new manager doesn't find it again.
    manager->FinishMatch(Match());
    CHECK_FALSE(manager->HasMatch(type));
    Restart();
    CHECK_FALSE(manager->HasMatch(type));
}

TEST_CASE_FIXTURE(Contest, "of several open tournaments, the first to begin is found") {
    // c3 begins first but can't be entered, so it is passed over. The other two begin together,
    // and a1 is taken although b2 is listed before it.
    answers["GET /tournaments"] = [] {
        return Reply(R"({"tournaments":[{"tournamentId":"b2","dateStart":200,"canEnter":true},
            {"tournamentId":"c3","dateStart":100},{"tournamentId":"a1","dateStart":200,"canEnter":true}]})");
    };
    const auto find = [&] {
        const auto task = manager->FindTournamentToParticipateIn(type);
        for (int i = 0; i < 100 && !task.IsDone(); i++) RunFrame();
        return task.Result();
    };
    CHECK(find().Content->Id == "a1");
    CHECK(Paths().back() ==
          "GET /tournaments?filterBy=live&period=all&playerAttributes=%7B%22event_type%22:"
          "%22event_endgame_tournament%22%7D&participantType=INDIVIDUAL");
    // An empty answer means that there is no tournament, which is a success without content. A
    // date that can't be read makes the search fail.
    answers["GET /tournaments"] = [] { return Reply("", 204); };
    CHECK(find().Success());
    CHECK_FALSE(find().Content);
    answers["GET /tournaments"] = [] { return Reply(R"({"tournaments":[{"canEnter":true,"dateStart":"soon"}]})"); };
    CHECK_FALSE(find().Success());
}

TEST_CASE_FIXTURE(BoardAndPlayer, "gifts at waypoints are reached one after the other, and granted once") {
    GiftTrack gifts;
    // The entry with the empty gift is dropped along with its 3 points, so three gifts remain at
    // 10, 10 and 20. The first 30 points reach two of them and leave 10 of 20 for the third.
    const std::string plays =
        R"([{"p":10,"r":"gold = 1"},{"p":3,"r":""},{"p":10,"r":"gold = 2"},{"p":20,"r":"gold = 4"}])";
    gifts.SetWaypoints(ReadWaypoints(digests::Base64(plays)));
    REQUIRE(gifts.Count() == 3);
    gifts.Add(30);
    CHECK(gifts.Reach() == 2);
    CHECK(gifts.GetWaypointProgress().value == 10);
    CHECK(gifts.GetWaypointProgress().target == 20);
    CHECK(gifts.Take(0)->ToString().ends_with("Gold = 1"));
    CHECK_FALSE(gifts.Take(0));
    CHECK_FALSE(gifts.Take(2));  // not reached
    // With 10 left over, 100 more reach the last gift. The progress then stays full, however many
    // points follow.
    gifts.Add(100);
    CHECK(gifts.Reach() == 1);
    CHECK(gifts.GetWaypointProgress().Fraction() == 1);

    GiftTrack stored;
    FillFromJson(stored, ToJson(gifts));
    // 130 points less the 40 for the three gifts leave 90. The waypoints aren't stored with the
    // progress, so they must be set again after loading.
    CHECK(ToJson(stored) == R"({"ci":3,"cv":90,"hi":0,"hv":0})");
    stored.SetWaypoints(gifts.WaypointsData());
    // The first gift was taken before storing, so only 2 + 4 = 6 gold is left to grant.
    CHECK(stored.TakeAll()->ToString().ends_with("Gold = 6"));
    CHECK_FALSE(stored.TakeAll());
    CHECK(GiftTrack().GetWaypointProgress().target == 0);

    const Errors errors;
    // One unreadable gift discards the whole list, including the valid entry before it. Each of
    // these texts logs one error, and so does the invalid Base64 below; blank text and an empty
    // list log none.
    for (const char* wrong : {R"([{"p":1,"r":"gold = 1"},{"p":1,"r":"gold = os"}])", "{}", "no JSON"})
        CHECK(ReadWaypoints(digests::Base64(wrong)).empty());
    CHECK(ReadWaypoints("*").empty());
    CHECK(errors.lines.size() == 4);
    CHECK(ReadWaypoints(" \n").empty());
    CHECK(ReadWaypoints(digests::Base64("[]")).empty());
    CHECK(errors.lines.size() == 4);
}

TEST_CASE_FIXTURE(BoardAndPlayer, "each rank gets the prize of its range, without gaps") {
    // Gives one character for each rank from 0 to 11: the amount of gold, or a dash if there is no
    // prize.
    const auto prizes = [](std::vector<PrizeBundle> bundles) {
        Match match;
        match.Prizes = std::move(bundles);
        const RankPrizes<Reward> known(match, "contest", &RewardOf);
        std::string text;
        for (int rank = 0; rank <= 11; rank++) {
            const auto reward = known.GetReward(rank);
            text += reward ? fmt::format("{}", reward->Items()[0]->ForAnalytics().second) : "-";
        }
        return text;
    };
    const std::string one = "n_rwrd?gold=1", two = "n_rwrd?gold=2";
    const Errors errors;
    // The ranges are given in reverse order and still apply correctly. Rank 0 and ranks after the
    // last range get nothing.
    CHECK(prizes({{two, 4, 10}, {one, 1, 3}}) == "-1112222222-");
    CHECK(prizes({}) == "------------");
    CHECK(errors.lines.empty());
    // A first range that begins at 2 is extended to rank 1. In the next case, the gap at 4 and 5
    // goes to the range after it, and where ranges overlap, the better ranks' prize keeps 3 to 5.
    // Each of the three lists logs one error.
    CHECK(prizes({{one, 2, 5}}) == "-11111------");
    CHECK(prizes({{one, 1, 3}, {two, 6, 8}}) == "-11122222---");
    CHECK(prizes({{one, 1, 5}, {two, 3, 9}}) == "-111112222--");
    CHECK(errors.lines.size() == 3);
    // A prize that can't be read leaves its ranks empty instead of passing them to the next range.
    // The upper end may be the largest int without overflowing.
    CHECK(prizes({{"n_gift?gold=1", 1, 3}, {two, 4, INT32_MAX}}) == "----22222222");
    CHECK(errors.lines.back().ends_with("Expected Reward type of deeplink"));

    // The type of box must be present and known, otherwise there is no box.
    CHECK(LootBoxOf("n_rwrd?gold=5&lootboxtype=Reward1", "contest")->Type() == LootBoxType::Reward1);
    CHECK_FALSE(LootBoxOf("n_rwrd?gold=5", "contest"));
    CHECK_FALSE(LootBoxOf("n_rwrd?gold=5&lootboxtype=big", "contest"));
}
