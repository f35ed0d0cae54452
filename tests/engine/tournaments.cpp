/*
 * Checks how tournament matches and scores are kept, how leaderboards are read, and how the
 * service talks to its server, whose replies come from a table of answers keyed by method and
 * path. Tests with a service start a request, run frames until its task is done and then compare
 * the requests that went out. Registration and session outlive a service object, so a second
 * service in the same test continues with what the first one left.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/services/tournaments/match.h"
#include "engine/services/tournaments/tournament_service.h"
#include "platform/base/frame.h"
#include "platform/objects/object.h"
#include "platform/outside/environment.h"
#include "tests/database.h"
#include "tests/logged.h"
#include "tests/tournament_answers.h"

using namespace DeduzUrazod;

TEST_CASE("waiting scores are merged as their tournament counts them") {
    // result is 1 if a score is ready, 0 if none waits and -1 if the rules are unknown, in which
    // case the waiting scores are dropped and one error is logged. Cumulative scores are added (5
    // + 7 + 1 = 13), individual ones are reduced to the highest or lowest. A single score needs no
    // rule, so MEDIAN with {3} succeeds.
    const struct {
        const char *scoreType, *winType;
        std::vector<int64_t> waiting, left;
        int result;
    } cases[] = {
        {"CUMULATIVE", "", {5, 7, 1}, {13}, 1},
        {"cumulative", "HIGHEST", {5, 7, 1}, {13}, 1},
        {"INDIVIDUAL", "highest", {3, 9, 9, 4}, {9}, 1},
        {"INDIVIDUAL", "LOWEST", {3, 9, 1, 1}, {1}, 1},
        {"INDIVIDUAL", "", {3, 9}, {}, -1},
        {"MEDIAN", "HIGHEST", {3, 9}, {}, -1},
        {"MEDIAN", "HIGHEST", {3}, {3}, 1},
        {"CUMULATIVE", "", {}, {}, 0},
    };
    for (const auto& c : cases) {
        Errors errors;
        Match match;
        match.ScoreType = c.scoreType;
        match.WinType = c.winType;
        for (const int64_t score : c.waiting) match.AddScoreToSubmit(score);
        CHECK(match.MergeScores() == c.result);
        CHECK(match.ScoresToSubmit == c.left);
        CHECK(errors.lines.size() == (c.result < 0 ? 1 : 0));
    }
}

TEST_CASE("a match is stored without zero values, and can be restored") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeServices});
    Match match;
    Tournament tournament("event", Json::Parse(R"({"tournamentId":"t1","dateEnd":1700000000000,"scoreType":"CUMULATIVE",
        "winType":"HIGHEST","prizeBundles":[{"imageUrl":"n_rwrd?gold=5","rankFrom":1,"rankTo":2}],"unknown":1})"));
    match.Initialize("m1", "", tournament, {{TournamentTypeAttribute, "event"}});
    match.AddScoreToSubmit(7);
    match.AddScoreToSubmit(3);
    match.AddScoreToSubmit(7);
    // One sent 7 removes one entry, the first, so {7, 3, 7} becomes {3, 7} and the second 7 still
    // waits.
    match.ScoreSent(7);
    CHECK(match.ScoresToSubmit == std::vector<int64_t>{3, 7});
    const std::string text = ToJson(match);
    CHECK(text == R"({"id":"m1","tid":"t1","dateEnd":1700000000000,"scoreType":"CUMULATIVE","winType":"HIGHEST",)"
                  R"("canEnter":true,"attributes":{"event_type":"event"},"scoresToSubmit":[3,7],"lastScore":7,)"
                  R"("prizes":[{"imageUrl":"n_rwrd?gold=5","rankFrom":1,"rankTo":2}]})");
    auto read = FromJson<Match>(text);
    CHECK(ToJson(read) == text);
    // Local can't be switched on from JSON: the key has no effect.
    FillFromJson(read, R"({"local":true})");
    CHECK_FALSE(read.Local());
}

TEST_CASE("the last row marked as the current player's is used") {
    const Leaderboard table(Json::Parse(R"({"leaderboard":[{"externalPlayerId":"a","rank":1,"score":9},
        {"externalPlayerId":"b","rank":2,"isCurrentPlayer":true},{"externalPlayerId":"c","rank":2,"isCurrentPlayer":true}]})"));
    CHECK(table.Items.size() == 3);
    CHECK(table.CurrentPlayer->PlayerId == "c");
    CHECK(Leaderboard(Json()).Items.empty());
}

namespace {

struct Service : GameDatabase, TournamentAnswers {
    Service() { DescribeTypes({DescribeBase, DescribeObjects, DescribeServices}); }
    // Tasks progress in frames, so up to 60 are run before the result is read; a task that hangs
    // fails the test instead of blocking it.
    static ServiceResponse ResultOf(const Task<ServiceResponse>& task) {
        for (int i = 0; i < 60 && !task.IsDone(); ++i) RunFrame();
        REQUIRE(task.IsDone());
        return task.Result();
    }
    static std::string HeaderOf(const http::Request& request, std::string_view name) {
        for (const auto& [header, value] : request.headers)
            if (header == name) return value;
        return "none";
    }
};

}  // namespace

TEST_CASE_FIXTURE(Service, "the first request registers the player with the tournament service, once") {
    answers["GET /matches/a%26b/leaderboard"] = [] { return Reply("{}"); };
    {
        const auto service = Make<TournamentService>("Ann");
        // Both requests are made before a frame runs. They share one registration and one
        // authorization, and the & in the match id is sent as %26.
        const auto first = service->GetLeaderboard("a&b", {}, {}), second = service->GetLeaderboard("a&b", 3, 1);
        CHECK(ResultOf(first).IsSuccess());
        CHECK(ResultOf(second).IsSuccess());
        CHECK(HeaderOf(requests[0], "X-Api-Key") == "game");
        CHECK(HeaderOf(requests[1], "Session-Id") == "none");
        CHECK(HeaderOf(requests[2], "Session-Id") == "s1");
        CHECK(requests[0].body.empty());
        CHECK(requests[1].body ==
              R"({"appBuildType":"release","deviceOSType":"android","playerName":"Ann","playerToken":"token"})");
        CHECK(Paths() == std::vector<std::string>{"POST /players/register", "POST /players/auth",
                                                  "GET /matches/a%26b/leaderboard?limit=100",
                                                  "GET /matches/a%26b/leaderboard?limit=3&currentPlayerNeighbors=1"});
    }
    // The next run reuses all of this, until eight hours before the session expires.
    const auto service = Make<TournamentService>("Somebody");
    CHECK(ResultOf(service->GetLeaderboard("a&b", {}, {})).IsSuccess());
    CHECK(Paths().size() == 1);
    // 17 hours bring the session into its last eight hours, so a new one is requested, while the
    // registration is kept.
    TheEnvironment().Advance(TimeSpan::Hours(17));
    CHECK(ResultOf(service->GetLeaderboard("a&b", {}, {})).IsSuccess());
    CHECK(Paths().front() == "POST /players/auth");
    // This service was made with "Somebody", but the name registered in the first run is "Ann", so
    // there is nothing to send.
    CHECK(ResultOf(service->UpdatePlayer("Ann")).IsSuccess());  // the name is unchanged
    CHECK_FALSE(ResultOf(service->UpdatePlayer("")).IsSuccess());
    CHECK(Paths().empty());

    answers["PUT /matches/m/score"] = [] { return Reply("{}"); };
    CHECK(ResultOf(service->SubmitScore("m", 5, {{"gold", 3}, {"silver", 0}})).IsSuccess());
    CHECK(requests.back().body == R"({"score":5,"stats":[{"name":"gold","value":3},{"name":"silver","value":0}]})");
}

TEST_CASE_FIXTURE(Service, "an expired tournament session is renewed, and one of another game is refused") {
    bool isOver = true;
    answers["GET /matches/1"] = [&] {
        // The first request is answered with 401 and later ones with success, so GetMatchDetails
        // has to get a second session and repeat the request by itself.
        return std::exchange(isOver, false) ? Reply(R"({"errorCode":2,"message":"over"})", 401) : Reply("{}");
    };
    answers["GET /matches/2"] = [] { return Reply(R"({"errorCode":222,"message":"closed"})", 400); };
    answers["GET /matches/3"] = [] { return Reply(R"({"errorCode":5,"message":"broken"})", 500); };
    const auto service = Make<TournamentService>("Ann");
    Errors errors;
    CHECK(ResultOf(service->GetMatchDetails("1", {})).IsSuccess());
    CHECK(sessions == 2);
    // Code 222 reaches the caller without a log entry, whereas the 500 answer below is logged as
    // an error.
    CHECK(ResultOf(service->GetMatchDetails("2", {})).errorCode == 222);
    CHECK(errors.lines.empty());
    CHECK(ResultOf(service->GetMatchDetails("3", {})).result == RequestResult::ApiError);
    CHECK(errors.lines == std::vector<std::string>{"GameOnApi: [GET] /v1/matches/3 - [5] broken"});

    // What is stored belongs to the former key. A service made with another key refuses the
    // request before anything is sent.
    TheEnvironment().keys["tournaments"] = "another game";
    const auto other = Make<TournamentService>("Ann");
    requests.clear();
    CHECK(ResultOf(other->GetMatchDetails("1", {})).result == RequestResult::ApiError);
    CHECK(requests.empty());
}
