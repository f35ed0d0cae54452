// The accounts of a running game, with simulated services.
#include <doctest/doctest.h>

#include "engine/core/container.h"
#include "engine/core/run_end.h"
#include "engine/extras/network/cloud_storage.h"
#include "engine/services/sign_in/facebook.h"
#include "engine/services/sign_in/game_center.h"
#include "engine/services/sign_in/java/java_bridge.h"
#include "engine/services/sign_in/player_properties.h"
#include "engine/services/sign_in/tracking_consent.h"
#include "engine/services/sign_in/user_picture.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/kits/peer/peer.h"
#include "platform/outside/kit.h"
#include "tests/game/full_game.h"
#include "tests/logged.h"

using namespace DeduzUrazod;
using namespace DeduzUrazod::CloudStorage;

TEST_CASE("logging in to the social network always finishes, and never leaves a player half signed in") {
    FullGame game;
    const auto facebook = Container::Get<IFacebook>();
    // signIn and get hold the raw JSON that the simulated service gives to the two requests of a
    // log-in: first the sign-in, then the profile.
    struct Case {
        std::string signIn, get;
        AuthResult result;
    };
    // The order matters, as all cases share one Facebook object. The third gets the user ID "7"
    // but no profile and must end with no user ID at all. The fifth fails in the same way, yet
    // succeeds because the fourth has signed the player in.
    const Case cases[] = {{R"("")", "null", AuthResult::Cancel},
                          {R"({"error": "refused"})", "null", AuthResult::Error},
                          {R"("7")", R"({"error": "no profile"})", AuthResult::Error},
                          {R"("7")", R"({"name": "Ann"})", AuthResult::Success},
                          {R"("7")", R"({"error": "no profile"})", AuthResult::Success}};  // signed in already
    for (const Case& each : cases) {
        // Assigning the whole map, rather than single entries, drops the answers of the previous
        // case.
        TheEnvironment().answers = {{"social.SignIn", each.signIn}, {"social.Get", each.get}};
        const Task<AuthResult> logIn = facebook->Login({});
        game.Wait(0.2);
        REQUIRE(logIn.IsDone());
        CHECK(logIn.Result() == each.result);
        CHECK(facebook->IsLoggedIn() == (each.result == AuthResult::Success));
        CHECK(facebook->UserId() == (each.result == AuthResult::Success ? "7" : ""));
    }
    // This name comes from the fourth case: the failed request of the fifth must not have wiped
    // the profile.
    CHECK(facebook->GetProfile().name == "Ann");

    // A second object on the same preferences stands for the next start of the game. No answer to
    // a sign-in is prepared, only a profile with another name, so the check shows that the log-in
    // was remembered and the profile was fetched afresh.
    TheEnvironment().answers = {{"social.Get", R"({"name": "Ann of the garden"})"}};
    const auto next = Make<Facebook>(app::TheApp().GetPreferences(), true);
    game.Wait(0.2);
    CHECK(next->GetProfile().name == "Ann of the garden");
    facebook->LogOut();
    CHECK(!facebook->IsLoggedIn());
}

TEST_CASE("a cancelled sign-in to the game service doesn't undo one that succeeded meanwhile") {
    TheEnvironment().SetNetwork("none");  // the game would sign in at its start
    FullGame game;
    // The first request succeeds at once, while the second is cancelled five frames later, when
    // the player is already signed in. The answers are set after the game has started, so that its
    // start can't use them up.
    TheEnvironment().answers["game_services.SignIn"] = R"(["Success", {"frames": 5, "answer": "Canceled"}])";
    const auto account = Container::Get<IGooglePlayGamesAuth>();
    CHECK_FALSE(account->IsLoggedIn());
    // Both log-ins begin before a frame passes, so the second is already under way when the first
    // succeeds.
    for (int i = 0; i < 2; ++i) account->Login({}).RunDetached();
    game.Wait(3);
    CHECK(account->IsLoggedIn());
    CHECK(account->Login({}).Result() == AuthResult::Success);  // at once, since the player is signed in
}

TEST_CASE("if the game service fails at the start, the player reads that nobody answers") {
    // This has to be set before FullGame is created, because the game signs in while it starts.
    TheEnvironment().answers["game_services.SignIn"] = R"("InternalError")";
    FullGame game;
    game.Wait(3);
    CHECK(Container::Get<IWindowsManager>()->GetWindow("Win1BtnDlg"));
}

TEST_CASE("the player's picture is downloaded once, and is available offline") {
    FullGame game;
    const std::string picture = *files::Read(PONDRA_SOURCE "/tests/platform/pictures/flower.png");
    int downloads = 0;
    Owner server;
    // The bad address also answers with status 200, so only the content shows that it is no
    // picture. Counting here, in the peer, tells a download from a picture that was kept.
    const auto answer = [&](const http::Request& request) {
        ++downloads;
        return http::Response{.status = 200, .body = request.url.ends_with("bad") ? "no picture" : picture};
    };
    http::SetPeer([&](const http::Request& request) {
        Promise<http::Response> given;
        // The promise is resolved before it is waited for, so the response is there immediately.
        given.Resolve(answer(request));
        return given.Wait();
    });
    // Makes a new FacebookPicture for each question, so a picture that appears without a download
    // must have been kept outside the object, as after a restart of the game.
    const auto ask = [&](const std::string& data, int size) {
        TheEnvironment().answers["social.Get"] = R"({"picture":{"data":)" + data + "}}";
        const auto found = Make<FacebookPicture>(app::TheApp().GetPreferences());
        found->SetPreferedSize(size, size);
        found->RequestPicture("");
        game.Wait(0.2);
        return found->Sprite() != nullptr;
    };
    const std::string own = R"({"cache_key":"k","url":"peer:own"})";
    // A silhouette is the placeholder of a player without a picture. It must not be downloaded:
    // the two downloads counted below are the bad picture and the first real one.
    CHECK(!ask(R"({"is_silhouette":true,"cache_key":"k","url":"peer:own"})", 50));
    CHECK(!ask(R"({"cache_key":"x","url":"peer:bad"})", 50));
    CHECK(ask(own, 50));
    CHECK(downloads == 2);
    CHECK(ask(own, 50));
    CHECK(downloads == 2);
    // The cache key is the same, but another size was asked for, so the kept picture doesn't count
    // and a third download follows.
    CHECK(ask(own, 60));
    CHECK(downloads == 3);
    TheEnvironment().SetNetwork("none");
    CHECK(ask(own, 60));
    // The picture of size 60 has replaced the one of size 50, so offline only the later size can
    // be shown.
    CHECK(!ask(own, 50));
    // The peer refers to local variables of this test, so it has to be removed before they go out
    // of scope.
    http::SetPeer({});
}

TEST_CASE("the player's location is requested until it is known") {
    FullGame game;
    peer::Open();
    // The first response arrives with code 200 but carries no location, which must leave the
    // country code empty rather than end the attempts.
    TheEnvironment().answers["peer.GET /json/"] = R"([{"code": 200, "answer": "null"}, null])";
    const auto provider = Make<PlayerPropertiesProvider>();
    CHECK(provider->ToDictionary().empty());
    // The three fetches give nothing, then the country, then the same country again: once known,
    // it stays.
    for (const char* expected : {"", "PT", "PT"}) {
        provider->FetchLocation().RunDetached();
        game.Wait(0.1);
        CHECK(provider->CountryCode() == expected);
    }
    CHECK(provider->ToDictionary().size() == 3);
}

TEST_CASE("the player is asked once whether they may be tracked, where the system requires it") {
    FullGame game;
    using Consent = AppTrackingTransparencyHandler;
    Object& object = Object::Make("consent");
    auto& consent = object.Add<Consent>();
    std::string asked;
    // Returns the status after the request and adds to asked what the callback was told. The
    // callback runs within the wait, so the words stand in the order of the requests.
    const auto request = [&] {
        consent.TryCreateAndRequest(Action<bool>([&](bool isAsked) { asked += isAsked ? "yes " : "no "; }));
        game.Wait(0.1);
        return Consent::AuthorizationStatus();
    };
    // No answers are prepared yet, so the status stays open, and the real question can still be
    // asked afterwards.
    CHECK(request() == "NotDetermined");
    TheEnvironment().answers = {{"tracking_consent.GetStatus", R"(["NotDetermined", "Authorized", "Denied"])"},
                                {"tracking_consent.Request", R"("Authorized")"},
                                {"tracking_consent.GetAdvertisingId", R"("id")"}};
    // Logging starts after the first request, so the count below covers the three later ones.
    const Logged log;
    for (int i = 0; i < 2; i++) {
        CHECK(request() == "Authorized");
        CHECK(Consent::IsAuthorized());
    }
    CHECK(request() == "Denied");
    // One word for each of the four requests: "no" while the system had no answer, "yes" when the
    // player was really asked, then "no" twice because the decision had been made.
    CHECK(asked == "no yes no no ");
    CHECK(std::ranges::count(log.lines, "AppTrackingTransparencyHandler: IDFA: id") == 3);
    Destroy(object);
}

TEST_CASE("a result from Java can be read even without its linked object") {
    using QuorvanVorta::Android::Result;
    // The second argument says whether a linked object is required. With true, a hash code of -1
    // is an error with code 10; with false, even an empty object is a good result.
    const Result good = Result::FromJson(R"({"m_linkedObject":{"m_HashCode":7}})", true);
    CHECK(!good.HasError());
    CHECK(good.linkedObject == 7);
    CHECK(Result::FromJson(R"({"m_linkedObject":{"m_HashCode":-1}})", true).code == 10);
    CHECK(!Result::FromJson("{}", false).HasError());
    // The code is put before the message, unless the message already starts with it.
    CHECK(Result{12501, "no"}.FullMessage() == "12501::no");
    CHECK(Result{12501, "12501: no"}.FullMessage() == "12501: no");
    // An empty m_error object is present but must not count as an error.
    const Result filled = Result::FromJson(
        R"({"m_error":{},"m_requestId":"r","m_stringData":"s","m_Data":"d","m_ObjectJSON":"{\"a\":1}"})", false);
    CHECK(!filled.HasError());
    // Joining the four fields checks them at once: "r", "s", "d" and the object's JSON, whose
    // inner quotes have lost their escapes.
    CHECK(filled.requestId + filled.stringData + filled.data + filled.objectJson == R"(rsd{"a":1})");
}

TEST_CASE("a Java method can return a result and call back several times") {
    using namespace QuorvanVorta::Android;
    FullGame game;
    std::vector<std::string> answers;
    const Action<std::string> onResult([&](const std::string& json) { answers.push_back(json); });
    JavaRequestBuilder request("com.example.Clients", "GetClient");
    // The same action is registered twice, with a null argument in between, so two answers are
    // expected from a single call.
    const Json client = request.AddArgument(7).AddCallback(onResult).AddArgument(Json()).AddCallback(onResult).Invoke();
    CHECK(client.AsText());
    // The callbacks must not run inside Invoke, but only in later frames, after the caller has
    // received the client.
    CHECK(answers.empty());
    game.Wait(0.2);
    // Stops the test on any other number, since the first answer is read by its index.
    REQUIRE(answers.size() == 2);
    CHECK(!Result::FromJson(answers[0], false).HasError());
}

TEST_CASE("only better scores and achievements count, and each call reports its result") {
    using Game = GameCenter;
    DescribeProgram();
    Owner listener;
    std::vector<std::pair<Game::Result, int64_t>> results;
    Game::OnScoreSubmitted().AddListener(
        {listener, [&](Game::Result result, const std::string&, int64_t best) { results.emplace_back(result, best); }});
    Game::RegisterLeaderboard("early");
    Game::Initialize();
    // A leaderboard can be registered before Initialize. Without a score it reports -1.
    CHECK(Game::GetScore("early") == -1);
    Game::RegisterLeaderboard("week");
    // 80 is the first score, 50 is worse and is cancelled with the best score 80, and 120 is
    // better. By the check below, only the cancelled score and the unknown leaderboard have been
    // reported; the accepted scores have not.
    for (const int score : {80, 50, 120}) Game::ReportScore(score, "week");
    Game::ReportScore(1, "nowhere");
    CHECK(results ==
          std::vector<std::pair<Game::Result, int64_t>>{{Game::Result::Cancel, 80}, {Game::Result::Fail, -1}});
    CHECK(Game::GetScore("week") == 120);
    // Progress is kept between 0 and 100, so 130 becomes 100 and -5 becomes 0. An unknown
    // achievement gives -1.
    Game::RegisterAchievement("grower", "Grower", "", 130);
    Game::RegisterAchievement("guest", "Guest", "", -5);
    CHECK(Game::GetAchievementProgress("grower") == 100);
    CHECK(Game::GetAchievementProgress("guest") == 0);
    CHECK(Game::GetAchievementProgress("nobody") == -1);

    std::vector<Game::Result> ends;
    Game::OnLeaderboardsReset().AddListener({listener, [&](Game::Result result) { ends.push_back(result); }});
    // Resets once with the object, once after it was destroyed and once after it was initialised
    // again. By the end exactly two results have arrived, both failures.
    Game::ResetLeaderboards();
    Game::DestroyObject();
    Game::ResetLeaderboards();
    Game::Initialize();
    Game::ResetLeaderboards();
    CHECK(ends == std::vector{Game::Result::Fail, Game::Result::Fail});
    EndRun();
}

namespace {

// One object serves all the interfaces that the upload and download tasks use, so the hash that
// UpdateAsset stores is the one that GetAssetHash returns afterwards.
struct Storage : Owner, ICloudStorage, ICloudTaskHelper, IAssetsRepository {
    std::map<std::string, CloudObject> objects;
    std::string hash, user;
    bool works = true;

    Task<std::optional<CloudObject>> GetObject(std::string remotePath, int) override {
        const auto found = objects.find(remotePath);
        co_return found == objects.end() ? std::nullopt : std::optional(found->second);
    }
    Task<bool> PostObject(std::filesystem::path file, std::string remotePath, int timeout) override {
        CHECK(timeout == 30);
        // Throws before anything is stored, so a failed upload leaves no object behind.
        if (!works) throw std::runtime_error("The storage is full");
        // Only the content is filled in. The hash of the object stays empty until the test sets
        // it.
        objects[remotePath].content = *files::Read(file);
        co_return true;
    }
    Task<std::vector<std::string>> ListObjects(std::string, int) override { co_return {}; }
    Task<std::vector<std::string>> ListFolders(std::string, int) override { co_return {}; }
    Task<bool> DeleteObjects(std::vector<std::string>, int) override { co_return false; }
    std::string Platform() const override { return "test"; }
    std::string BuildIdHash(const std::string& component) override { return component; }
    std::string BuildIdHash(const std::string& userId, const std::string& component) override {
        return userId + component;
    }
    std::string BuildPath(const std::string& filename) override { return "files/" + filename; }
    std::string GetAssetHash(const std::string&) override { return hash; }
    Task<bool> UpdateAsset(std::string, std::string newHash, AuthData authData, int) override {
        hash = newHash;
        // AuthData must contain a text named "user", as the result is dereferenced without a
        // check.
        user = *authData["user"].AsText();
        co_return true;
    }
    Task<bool> UpdateBackup(std::string, std::string, int) override { co_return false; }
};

}  // namespace

TEST_CASE("files are uploaded one after the other, and stay on the device until they have arrived") {
    FullGame game;
    const auto storage = Make<Storage>();
    // The storage is registered before the manager and the tasks are made, so that they find this
    // one whenever they look it up.
    Container::Register<ICloudStorage>(storage);
    Container::Register<ICloudTaskHelper>(storage);
    Container::Register<IAssetsRepository>(storage);
    const std::filesystem::path file = game.folder.path / "diary";
    REQUIRE(files::Write(file, "dear diary"));
    const auto manager = Make<CloudStorageManager>();
    std::vector<std::pair<bool, CloudTaskState>> ends;
    // Lives outside the lambda because the callback reads the state of the task while the task is
    // still ending.
    std::shared_ptr<FileUploadTask> task;
    // Uploads the file as a new task and returns its state. The callback notes the state at the
    // moment it is called, so the state must be final by then.
    const auto upload = [&] {
        task = Make<FileUploadTask>("diary", file, AuthData{{"user", "Ann"}},
                                    Action<bool>([&](bool isThere) { ends.emplace_back(isThere, task->State); }), 30,
                                    true);
        manager->AddTasks({task});
        game.Wait(0.2);
        return task->State;
    };
    storage->works = false;
    upload();
    CHECK(std::filesystem::exists(file));
    storage->works = true;
    upload();
    CHECK(!std::filesystem::exists(file));
    CHECK(storage->user == "Ann");
    // A task without its file isn't started: it keeps its first state and its callback isn't
    // called, which is why ends still has two entries.
    CHECK(upload() == CloudTaskState::Initialized);  // the file is missing now
    CHECK((ends[0] == std::pair(false, CloudTaskState::Failed) && ends[1] == std::pair(true, CloudTaskState::Success)));
    CHECK(ends.size() == 2);

    // A value that no download gives, so that a callback that was not called would be noticed.
    std::string downloaded = "nothing";
    const auto download = [&](const std::string& expected) {
        manager->AddTasks({Make<FileDownloadTask>(
            "files/diary.new", Action<std::filesystem::path>([&](const std::filesystem::path& found) {
            downloaded = found.empty() ? "" : *files::Read(found);
        }),
            expected, 30)});
        game.Wait(0.2);
        return downloaded;
    };
    // The upload has stored the content, but the object still has no hash to match the recorded
    // one, so the download is refused with an empty path.
    CHECK(download("") == "");
    // Gives the object the hash that UpdateAsset recorded. Now the same download succeeds, while
    // one that expects another hash is still refused.
    storage->objects["files/diary.new"].hash = storage->hash;
    CHECK(download("") == "dear diary");
    CHECK(download("another") == "");
    manager->Dispose();
    CHECK(download("") == "");  // "" is still that of the last download
}
