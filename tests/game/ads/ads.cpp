// Every way in which an ad can end, in the running game.
#include "game/ads/ads.h"
#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/core/loading_screens.h"
#include "engine/database/data_access.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"
#include "game/merge_screen/ads_bubble.h"
#include "platform/files/files.h"
#include "tests/game/full_game.h"
#include "tests/game/program.h"
#include "tests/logged.h"

using namespace Game;

namespace {

// Turns the ad manager's events into one string, in the order in which they arrive, so that a
// single comparison checks which calls came and in what order. The constructor sets the answer to
// ads.Show and subscribes before it calls Init, so nothing that happens during the start goes
// unrecorded.
struct Watching : FullGame {
    std::shared_ptr<IAdManager> ads = Container::Get<IAdManager>();
    std::string recorded;
    Owner listener;

    // The answer is JSON text: a word needs quotes of its own, as in "Closed", while an object can
    // add a delay under "after".
    explicit Watching(const std::string& answer) {
        TheEnvironment().answers["ads.Show"] = answer;
        ads->OnBeforeAdShow.Add(listener, [this](const std::string& source, AdType) { Record("before " + source); });
        // The same event also comes for an ad that was not shown. The flag tells them apart, hence
        // two different words.
        ads->OnAfterAdShow.Add(
            listener, [this](const std::string&, AdType, bool isShown) { Record(isShown ? "after" : "unseen"); });
        ads->OnRewardedVideoReward.Add(
            listener, [this](const std::string&, const AdReward&, const AdInfo&) { Record("reward"); });
        ads->OnInterstitialHidden.Add(listener, [this](const std::string&, const AdInfo&) { Record("hidden"); });
        ads->Init(0);
        Wait(12);  // after a failure in an earlier test, the ad service tries again in 10 seconds
    }
    void Record(const std::string& what) { recorded += recorded.empty() ? what : ", " + what; }
    // Makes the callback for a request. A test with two requests passes other words for the
    // second, so that the record shows whose callback ran.
    Action<bool> Answer(const char* yes = "paid", const char* no = "not paid") {
        return Action<bool>(listener, [=, this](bool isWell) { Record(isWell ? yes : no); });
    }
    // Both are needed: the controls must be enabled again, and the loading screen that covers the
    // game must be gone.
    bool GoesOn() const {
        return AppGlobal::UserControlsEnabled() && !Container::Get<ILoadingScreenProvider>()->Current()->IsShown();
    }
};

}  // namespace

TEST_CASE("an ad can open a cheap bubble, even before the ad service has started") {
    FullGame game;
    Container::Get<IPlayerGame>()->ModifyCurrency(CurrencyType::XpPoints, 500);
    const auto ads = Container::Get<IAdManager>();
    // Init has to survive a listener that throws; the last check shows that rewarded ads still
    // become available.
    ads->OnInitStart.AddListener(Action<>([] { throw std::runtime_error("a fault of its own"); }));
    const MergeGames::AdsBubbleController bubbles;
    // Both checks come before Init, so the answer can't depend on a loaded ad. The limit is
    // inclusive: 10 passes and 11 doesn't.
    CHECK(bubbles.CanOpenBubbleByAds(10));
    CHECK_FALSE(bubbles.CanOpenBubbleByAds(11));
    ads->Init(0);
    game.Wait(3);
    CHECK(ads->CanShowRewardedVideo());
}

// In a process of its own, since the ad service is only opened once.
TEST_CASE("if the player refused in the first window, the ad service is opened without consent") {
    const TemporaryFolder folder;
    std::filesystem::create_directories(folder.path / "data");
    // Written before the program starts, so that the refusal is already there when the service is
    // opened.
    REQUIRE(files::Write(folder.path / "data/preferences.json", R"({"AdsIdAgree": 0})"));
    REQUIRE(files::Write(folder.path / "steps",
                         "until cell_00\nlua import('Game', 'DeduzUrazod') "
                         "Container.Get('DeduzUrazod.Ads.IAdManager'):Init(0)\nwait 1\n"));
    CHECK(PlayProgram(folder) == 0);
    // If the record is missing, the empty text makes this check fail without ending the test.
    CHECK(files::Read(folder.path / "data/outside.jsonl").value_or("").contains(R"("consent":false)"));
}

TEST_CASE("a rewarded ad pays only if its reward was earned, and the game resumes afterwards") {
    struct {
        const char *answer, *recorded;
        bool isRemembered;
    } const ways[] = {
        {R"("Rewarded")", "before test, reward, after, paid", true},
        {R"("RewardedLate")", "before test, reward, after, paid", true},
        {R"("Closed")", "before test, after, not paid", true},
        {R"("Failed")", "before test, not paid, unseen", false},
    };
    for (const auto& way : ways) {
        CAPTURE(way.answer);
        // A new game for each way. The last way expects no last_ad_time although the earlier ones
        // stored it, so nothing may be carried over.
        Watching game(way.answer);
        // Throws after the recording handler has run. The callback must still come, and with the
        // right result.
        game.ads->OnRewardedVideoReward.Add(
            [](const std::string&, const AdReward&, const AdInfo&) { throw std::runtime_error("a fault of its own"); });
        // Throws while the loading screen is being hidden, which must not leave the controls
        // disabled.
        Container::Get<ILoadingScreenProvider>()->Current()->SetOnHide(
            Action<>([] { throw std::runtime_error("a fault of its own"); }));
        game.ads->ShowRewardedVideo("test", game.Answer());
        CHECK(!game.GoesOn());
        game.Wait(8);
        CHECK(game.recorded == way.recorded);
        CHECK(game.GoesOn());
        CHECK(DataAccess::GlobalValueIsExists("last_ad_time") == way.isRemembered);
    }
}

TEST_CASE("an ad requested while another is shown is refused at once, and the first still pays") {
    Watching game(R"("Rewarded")");
    game.ads->ShowRewardedVideo("first", game.Answer());
    // The refusal is recorded before anything else about the first ad, and there is no "before
    // second": this request never gets as far as that event.
    game.ads->ShowRewardedVideo("second", game.Answer("paid twice", "refused"));
    game.Wait(8);
    CHECK(game.recorded == "before first, refused, reward, after, paid");
}

TEST_CASE("an interstitial calls back once, even if there is none to show") {
    Watching game(R"("Closed")");
    game.ads->ShowInterstitial("test", game.Answer("seen", "none"));
    game.Wait(6);
    CHECK(game.recorded == "before test, seen, hidden, after");
    // Cleared so that the next comparison covers the second request alone.
    game.recorded.clear();
    game.ads->ShowInterstitial("test", game.Answer("seen", "none"));  // the next one isn't loaded yet
    // Checked without a wait, so the refusal and its callback must both come within
    // ShowInterstitial.
    CHECK(game.recorded == "before test, unseen, none");
    game.Wait(20);
    CHECK(game.ads->CanShowInterstitial());
    // This callback throws, and the game must still resume.
    game.ads->ShowInterstitial("test", Action<bool>([](bool) { throw std::runtime_error("a fault of its own"); }));
    game.Wait(6);
    CHECK(game.GoesOn());
}

TEST_CASE("if no rewarded ad comes, the player gets a message, and the callback follows when it is closed") {
    // Set before Watching is created, since its constructor starts the service, which then begins
    // to load ads.
    TheEnvironment().answers["ads.LoadRewarded"] = R"({"error": "nothing"})";
    Watching game(R"("Rewarded")");
    if (game.ads->CanShowRewardedVideo()) {  // left over from an earlier test
        // Uses up the ad that is still loaded, so that the request below finds none.
        game.ads->ShowRewardedVideo("test", game.Answer());
        game.Wait(8);
        game.recorded.clear();
    }
    game.ads->ShowRewardedVideo("test", game.Answer());
    game.Wait(12);
    CHECK(game.recorded == "before test, unseen");
    const auto window = Container::Get<IWindowsManager>()->GetWindow("Win1BtnDlg");
    REQUIRE(window);
    window->Close();
    game.Wait(1);
    CHECK(game.recorded == "before test, unseen, not paid");
}

TEST_CASE("if the service never reports the end of an ad, the game continues after a tap") {
    // A delay that no wait in this test comes near, so the answer never arrives.
    Watching game(R"({"after": 1000000000})");
    game.ads->ShowRewardedVideo("test", game.Answer());
    const auto tap = [&] {
        TheInput().PressMouse({9, 9});
        game.Wait(0.1);
        TheInput().ReleaseMouse({9, 9});
        game.Wait(5);
    };
    tap();  // too early: the ad may still appear
    game.Wait(10);
    CHECK(!game.GoesOn());
    tap();
    // The ad counts as shown, hence "after" and not "unseen", but without a reported reward it
    // pays nothing.
    CHECK(game.recorded == "before test, after, not paid");
    CHECK(game.GoesOn());
}

TEST_CASE("an ad that appears late still pays, even if the player tapped while waiting for it") {
    // The answer comes at 17 seconds and the tap at about 16, so the tap falls just before the ad
    // appears and must not end the wait as unpaid.
    Watching game(R"({"after": 17, "answer": "Rewarded"})");
    game.ads->ShowRewardedVideo("test", game.Answer());
    game.Wait(7.8);  // 16 seconds of real time
    TheInput().PressMouse({9, 9});
    game.Wait(0.1);
    TheInput().ReleaseMouse({9, 9});
    game.Wait(6);
    CHECK(game.recorded == "before test, reward, after, paid");
}
