/*
 * Checks a counter that adds up points, reports when they pass a limit until the notification is
 * confirmed, can be stored as JSON, and refuses points once they have been sent.
 */
#include "game/tournaments/send_score_helper.h"

#include <doctest/doctest.h>

#include "game/startup/registration.h"
#include "platform/types/json.h"
#include "tests/logged.h"

using namespace pond;

TEST_CASE("points that reach the limit are reported until the player has been notified") {
    DescribeProgram();
    Game::SendScoreHelper score(100);
    CHECK(ToJson(score) == R"({"Score":0,"LimitNotified":false})");
    // With a limit of 100, 60 isn't reported, but 110 and 111 are. After the confirmation, 112
    // isn't.
    CHECK_FALSE(score.AddScore(60));
    CHECK(score.AddScore(50));
    CHECK(score.AddScore(1));
    score.LimitNotificationReceived();
    CHECK_FALSE(score.AddScore(1));
    Game::SendScoreHelper stored(100);
    FillFromJson(stored, ToJson(score));
    CHECK(stored.Score() == 112);
    score.ScoreSent();
    CHECK(ToJson(score) == R"({"Score":null,"LimitNotified":true})");
    struct Doubling : Game::SendScoreHelper {
        using SendScoreHelper::SendScoreHelper;
        // 10 points become 20, which the replaced check accepts although the limit is 100.
        int64_t CalcScore(int64_t earned) const override { return SendScoreHelper::CalcScore(2 * earned); }
        bool CheckLimit() const override { return Score() == 20; }
    } doubling(100);
    CHECK(doubling.AddScore(10));
    Errors errors;
    CHECK_FALSE(score.AddScore(5));
    CHECK(errors.lines == std::vector<std::string>{"SendScoreHelper: Scores already sent!"});
}
