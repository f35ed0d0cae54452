#include <doctest/doctest.h>

#include "engine/services/tournaments/match.h"
#include "platform/types/json.h"
#include "tests/heard.h"

namespace DeduzUrazod {
void DescribeServices();
}

using namespace DeduzUrazod;

TEST_CASE("scores that wait become one, as their tournament counts") {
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
        match.ScoreType = c.scoreType, match.WinType = c.winType;
        for (const int64_t score : c.waiting) match.AddScoreToSubmit(score);
        CHECK(match.MergeScores() == c.result);
        CHECK(match.ScoresToSubmit == c.left);
        CHECK(errors.lines.size() == (c.result < 0 ? 1 : 0));
    }
}

TEST_CASE("a match is stored without what is zero, and filled again") {
    DescribeTypes({DescribeBase, DescribeServices});
    Match match;
    Tournament tournament("event", Json::Parse(R"({"tournamentId":"t1","dateEnd":1700000000000,"scoreType":"CUMULATIVE",
        "winType":"HIGHEST","prizeBundles":[{"imageUrl":"n_rwrd?gold=5","rankFrom":1,"rankTo":2}],"unknown":1})"));
    match.Initialize("m1", "", tournament, {{TournamentTypeAttribute, "event"}});
    match.AddScoreToSubmit(7);
    match.AddScoreToSubmit(3);
    match.AddScoreToSubmit(7);
    match.ScoreSent(7);
    CHECK(match.ScoresToSubmit == std::vector<int64_t>{3, 7});
    const std::string text = ToJson(match);
    CHECK(text == R"({"id":"m1","tid":"t1","dateEnd":1700000000000,"scoreType":"CUMULATIVE","winType":"HIGHEST",)"
                  R"("canEnter":true,"attributes":{"event_type":"event"},"scoresToSubmit":[3,7],"lastScore":7,)"
                  R"("prizes":[{"imageUrl":"n_rwrd?gold=5","rankFrom":1,"rankTo":2}]})");
    auto read = FromJson<Match>(text);
    CHECK(ToJson(read) == text);
    FillFromJson(read, R"({"local":true})");
    CHECK_FALSE(read.Local());
}

TEST_CASE("a table knows its reader by the last row that claims to be his") {
    const Leaderboard table(Json::Parse(R"({"leaderboard":[{"externalPlayerId":"a","rank":1,"score":9},
        {"externalPlayerId":"b","rank":2,"isCurrentPlayer":true},{"externalPlayerId":"c","rank":2,"isCurrentPlayer":true}]})"));
    CHECK(table.Items.size() == 3);
    CHECK(table.CurrentPlayer->PlayerId == "c");
    CHECK(Leaderboard(Json()).Items.empty());
}
