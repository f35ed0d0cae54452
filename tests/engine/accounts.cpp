/*
 * These tests check how a device registers a player, keeps its password and token, and posts
 * leaderboard scores. Backend opens the kits and the peer on the temporary folder, so it has to
 * exist before a TestDevice. A device or service starts a task, ResultOf runs frames until it
 * ends, and RequestCount then shows how many requests it took. State stays in files and the
 * database, so a second device with the same name plays a restart.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/services/account/leaderboard.h"
#include "platform/base/frame.h"
#include "platform/files/files.h"
#include "platform/kits/peer/peer.h"
#include "platform/objects/object.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/preferences/preferences.h"
#include "tests/database.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

// Several devices that share one backend.
struct Backend : GameDatabase {
    Backend() {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeServices});
        OpenKits(folder.path, folder.path);
        peer::Open();
        TheEnvironment().StepClock(true);
    }
    // Counts matches of a substring in the request log; a log that can't be read counts as zero.
    // Longer paths match too, so a caller that means one exact path includes its closing quote.
    int RequestCount(const std::string& call) const {
        const std::string all = files::Read(folder.path / "outside.jsonl").value_or("");
        int count = 0;
        for (size_t at = all.find(call); at != all.npos; at = all.find(call, at + 1)) ++count;
        return count;
    }
};

struct TestDevice {
    TestDevice(const Backend& backend, const std::string& name, const std::string& player)
        : preferences(backend.folder.path / (name + ".json")),
          account(Make<AuthService>("game", player, preferences, backend.folder.path / (name + ".key"), "key")) {}
    // Declared before account because members are initialized in this order and the service is
    // built with the preferences.
    Preferences preferences;
    std::shared_ptr<AuthService> account;
};

// Steps of 0.1 seconds give a task about 300 frames by default. If it is still open then, the test
// stops before Result is read.
template <class T>
T ResultOf(const Task<T>& task, double seconds = 30) {
    for (double passed = 0; passed < seconds && !task.IsDone(); passed += 0.1) RunFrame(0.1);
    REQUIRE(task.IsDone());
    return task.Result();
}

}  // namespace

TEST_CASE("a player is registered once, even if the response is lost, and nobody else can use the id") {
    Backend backend;
    // Answers are used in turn: the first registration gets the delayed one and ends in a network
    // error, the second gets null and goes through.
    TheEnvironment().answers["peer.POST /user/register"] = R"([{"after": 60}, null])";
    {
        TestDevice device(backend, "old", "ann");
        // Both calls start before either is awaited. Both get the error although one request went
        // out, so the second call shares the first one's.
        const Task<RequestResult> tries[] = {device.account->TryRegister(), device.account->TryRegister()};
        for (const auto& one : tries) CHECK(ResultOf(one) == RequestResult::NetworkError);
        CHECK(!device.account->IsRegistered());
        CHECK(backend.RequestCount("/user/register") == 1);
    }
    TestDevice device(backend, "old", "ann");
    CHECK(ResultOf(device.account->TryRegister()) == RequestResult::Success);
    CHECK(device.account->IsRegistered());
    CHECK(TestDevice(backend, "old", "ann").account->IsRegistered());
    CHECK(!TestDevice(backend, "old", "bob").account->IsRegistered());

    Errors errors;
    // This device has files of its own and so not the password of ann. After the refusal it asks
    // for a token with the password it has, and that fails too.
    TestDevice thief(backend, "other", "ann");
    CHECK(ResultOf(thief.account->TryRegister()) == RequestResult::ApiError);
    CHECK(errors.lines == std::vector<std::string>{"AuthService: [POST] /prod/user/register - the name is taken",
                                                   "AuthService: [POST] /prod/user/token - wrong name or password"});

    const std::filesystem::path key = backend.folder.path / "old.key";
    CHECK_FALSE(AuthService::HasLostSecrets(device.preferences, key));
    std::filesystem::remove(key);
    CHECK(AuthService::HasLostSecrets(device.preferences, key));
}

TEST_CASE("a key that can't be read for the moment is used again by the next start") {
    Backend backend;
    const std::filesystem::path key = backend.folder.path / "old.key", aside = backend.folder.path / "aside";
    CHECK(ResultOf(TestDevice(backend, "old", "ann").account->TryRegister()) == RequestResult::Success);
    std::filesystem::rename(key, aside);
    // A folder in the key's place exists but can't be read as a file. Secrets count as lost only
    // when nothing is at that path.
    std::filesystem::create_directory(key);
    {
        Preferences preferences(backend.folder.path / "old.json");
        CHECK_FALSE(AuthService::HasLostSecrets(preferences, key));
        TestDevice device(backend, "old", "ann");
        // The key is back before the request, but this device started without it and fails. It
        // must leave the stored data alone, or the start below would not find the account.
        std::filesystem::remove(key);
        std::filesystem::rename(aside, key);
        CHECK(ResultOf(device.account->TryRegister()) == RequestResult::ApiError);
    }
    CHECK(TestDevice(backend, "old", "ann").account->IsRegistered());
}

TEST_CASE("an expired token is renewed automatically") {
    Backend backend;
    TestDevice device(backend, "old", "ann");
    const auto boards = Make<LeaderboardService>(device.account, "ann", device.preferences);
    CHECK(ResultOf(boards->GetPlayerInfo()));
    const std::string old = device.account->AuthToken();
    TheEnvironment().Advance(TimeSpan::Days(2));
    CHECK(ResultOf(boards->GetPlayerInfo()));
    CHECK(device.account->AuthToken() != old);
    // The only token request is the renewal: the first GetPlayerInfo registered the player, and
    // that already brought a token.
    CHECK(backend.RequestCount("/user/token") == 1);
}

TEST_CASE("an account that an earlier version has registered keeps its password, even if the token is lost") {
    Backend backend;
    peer::Write("accounts", Json::Object{{"ann", Json::Object{{"pass", peer::HashOf("fAsXCkg=")}}}});
    Preferences(backend.folder.path / "old.json").SetText("_@AuthService@_", R"({"ann":{"jwt":"expired"}})");
    for (int start = 1; start <= 4; ++start) {
        // remove returns false for a missing file, so this also proves that the earlier starts
        // left a key. Without it, start 3 appears unregistered, yet must arrive at the password
        // that the peer knows; start 4 is registered again.
        if (start == 3) REQUIRE(std::filesystem::remove(backend.folder.path / "old.key"));
        TestDevice device(backend, "old", "ann");
        CHECK(device.account->IsRegistered() == (start != 3));
        CHECK(ResultOf(device.account->TryRegister()) == RequestResult::Success);
        CHECK(ResultOf(device.account->GenerateToken()));
    }
}

TEST_CASE("a player whose account the server has lost is registered again under the same id") {
    Backend backend;
    TestDevice device(backend, "old", "ann");
    const auto boards = Make<LeaderboardService>(device.account, "ann", device.preferences);
    CHECK(ResultOf(boards->GetPlayerInfo()));
    // Without both files the peer knows neither the name nor the token that the device still
    // holds. The next request has to register again on its own, which makes two registrations in
    // all.
    for (const char* lost : {"accounts.json", "tokens.json"})
        REQUIRE(std::filesystem::remove(backend.folder.path / "peer" / lost));
    CHECK(ResultOf(boards->GetPlayerInfo()));
    CHECK(backend.RequestCount("/user/register") == 2);
}

TEST_CASE("the latest score of each leaderboard waits for a network, even across a restart") {
    Backend backend;
    TestDevice device(backend, "old", "ann");
    TheEnvironment().SetNetwork("none");
    {
        const auto boards = Make<LeaderboardService>(device.account, "ann", device.preferences);
        boards->SchedulePostScore("week", 100);
        boards->SchedulePostScore("week", 1500);
        boards->SchedulePostAttributes("hat");
        CHECK(!ResultOf(boards->WaitScoreSubmittion()));
    }
    // Of 100 and 1500 only the later score is kept. It is in the preferences before the next
    // service starts, together with the mark for attributes still to be sent.
    CHECK(device.preferences.GetText("leaderboard_data_json") ==
          R"({"attributes":"hat","attr_sent_flag":1,"requests":{"week":1500.0}})");
    TheEnvironment().SetNetwork("local");
    const auto boards = Make<LeaderboardService>(device.account, "ann", device.preferences);
    CHECK(ResultOf(boards->WaitScoreSubmittion()));
    CHECK(device.preferences.GetText("leaderboard_data_json") == R"({"reg_id":1,"attributes":"hat"})");
    CHECK(backend.RequestCount("/leaderboard/score") == 1);

    CHECK(ResultOf(boards->UpdatePlayer("Ann")));
    CHECK(ResultOf(boards->UpdatePlayer("Ann")));
    CHECK(backend.RequestCount("PUT /leaderboard/player\"") == 1);
    const auto records = ResultOf(boards->GetLeaderboard("week", 10, false));
    REQUIRE(records);
    REQUIRE(records->size() == 1);
    CHECK(records->front()->Name == "Ann");
    CHECK(records->front()->Score == 1500);
    CHECK(records->front()->IsPlayer);

    // Without the preferences, the player's registration id is still in the database.
    device.preferences.Delete("leaderboard_data_json");
    CHECK(ResultOf(Make<LeaderboardService>(device.account, "ann", device.preferences)->GetPlayerInfo())->Name ==
          "Ann");
    CHECK(backend.RequestCount("POST /leaderboard/player\"") == 1);

    // Another account on the same database gets an id of its own.
    TestDevice other(backend, "other", "bob");
    CHECK(ResultOf(Make<LeaderboardService>(other.account, "bob", other.preferences)->GetPlayerInfo())->Id == "bob");
}
