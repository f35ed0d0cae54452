// Log-ins choose between the device's garden and a saved one, whatever happens meanwhile.
#include <doctest/doctest.h>
#include <fmt/format.h>

#include "engine/services/sign_in/facebook.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/cloud_save/saved_garden.h"
#include "game/economy/lifetime_value.h"
#include "platform/ui/controls.h"
#include "tests/game/phones.h"

using namespace pond;
using DeduzUrazod::Container;

// Runs the game on simulated phones that share one backend, and checks which garden a device ends
// up with when log-ins overlap, fail or are cut short. A folder stands for a device: a phone that
// is made again in the same folder goes on with the garden left there. The tests put prepared
// replies into the environment's answers, where a list is used up call by call and null stands for
// the usual reply, and erase them to end a fault. Levels tell the gardens apart, and a garden that
// a log-in has chosen is opened at the next start.
TEST_CASE_FIXTURE(Makers, "when the automatic sign-in ends, the player's own still shows that it is waiting") {
    TheEnvironment().answers["game_services.SignIn"] = R"({"after": 6})";
    TheEnvironment().answers["peer.GET /assets/save"] = R"({"after": 40})";
    {
        Phone phone(folder.path / "phone", 0);
        phone.Wait(1);
        Container::Get<Game::ICloudHelper>()->LogInFacebook({});
        // Now 9 have passed: the automatic sign-in ended at 6, while the search for a saved garden
        // takes 40 and still runs.
        phone.Wait(8);
        CHECK(app::FindVisible("WinWaiting"));
    }
}

TEST_CASE_FIXTURE(Makers, "the player's own log-in doesn't cover a question of the automatic one") {
    TheEnvironment().answers["game_services.SignIn"] = R"("Success")";
    {
        Phone(folder.path / "first", 0).Save();
    }
    // The saved garden is found but can't be downloaded, which is what makes the automatic log-in
    // ask its question.
    TheEnvironment().answers["peer.GET /files/"] = R"({"code": 503})";
    TheEnvironment().answers["social.SignIn"] = R"({"after": 4, "answer": "1"})";
    TheEnvironment().SetNetwork("none");
    Phone phone(folder.path / "second", 0);
    phone.Wait(1);
    TheEnvironment().SetNetwork("local");  // not earlier, since no question is asked under the loading screen
    phone.Wait(3);
    // This sign-in is answered after 4, when the question is already open, and must not put its
    // waiting window on top.
    Container::Get<Game::ICloudHelper>()->LogInFacebook({});
    phone.Wait(8);
    CHECK(app::FindVisible("Win2BtnDlg"));
    CHECK(!app::FindVisible("WinWaiting"));
}

TEST_CASE_FIXTURE(Makers,
                  "of two log-ins at once, the first result counts, and the saved garden is found in any case") {
    {
        Phone phone(folder.path / "first", 0);
        Phone::Grow(4);
        phone.SignInAnew();
    }
    // One entry is expected in every case: the second log-in takes the place of the first, whose
    // callback isn't called. A further call would lengthen the text and fail the check.
    std::string expected = "second: 1";
    SUBCASE("both succeed") { TheEnvironment().answers["social.SignIn"] = R"("1")"; }
    SUBCASE("the second is cancelled") {
        TheEnvironment().answers["social.SignIn"] = R"(["1", {"frames": 30, "answer": ""}])";
    }
    SUBCASE("the second is cancelled before the first succeeds") {
        TheEnvironment().answers["social.SignIn"] = R"([{"frames": 30, "answer": "1"}, ""])";
        expected = "second: 0";
    }
    Phone phone(folder.path / "second", 0);
    const auto cloud = Container::Get<Game::ICloudHelper>();
    std::string ends;
    // The callbacks run during Wait(), when this loop is over, so they keep their own copy of the
    // name.
    for (const char* name : {"first", "second"})
        cloud->LogInFacebook(Action<bool>([&, name](bool isDone) {
            ends += fmt::format("{}: {:d}", name, isDone);
            // A callback that throws must not keep the log-in from choosing the garden.
            throw std::runtime_error("a fault of its own");
        }));
    phone.Wait(5);
    CHECK(ends == expected);
    phone.Save();  // completes a log-in that succeeded too late
    CHECK(cloud->IsGardenDiscarded());
    // Two log-ins found the same garden, but the player is told once.
    CHECK(Container::Get<DeduzUrazod::IWindowsManager>()->GetWindows("Win1BtnDlg").size() == 1);
}

TEST_CASE_FIXTURE(Makers, "a device that has only taken over a garden follows the one on which it is continued") {
    for (const int level : {3, 5}) {
        {
            Phone phone(folder.path / "first", 0);
            if (level == 3) Container::Get<Game::ILtvHelper>()->TrackRevenue("diamonds.1_99");
            Phone::Grow(level);
            // In the second round this device is still signed in, so Save() alone brings level 5
            // to the backend.
            if (level == 3) phone.SignInAnew();
            phone.Save();
        }
        Phone phone(folder.path / "second", 0);
        phone.SignInAnew();
        // In the second round this device holds the garden of level 3 that it took over before,
        // and has to give it up for level 5.
        CHECK(Phone::Level() == level);
        phone.Wait(3);  // saves the garden
    }
}

TEST_CASE_FIXTURE(Makers, "a device takes back a garden that was continued elsewhere before its first save there") {
    {
        Phone phone(folder.path / "first", 0);
        Container::Get<Game::ILtvHelper>()->TrackRevenue("diamonds.1_99");
        Phone::Grow(3);
        phone.SignInAnew();
    }
    {
        Phone phone(folder.path / "second", 0);
        // The first search succeeds and finds level 3. Later ones fail until the answer is erased,
        // so the garden grows to level 5 here before the backend hears of it.
        TheEnvironment().answers["peer.GET /assets/save"] = R"([null, {"code": 500}])";
        phone.SignInAnew();
        CHECK(Phone::Level() == 3);
        Phone::Grow(5);
        TheEnvironment().answers.erase("peer.GET /assets/save");
        phone.Save();
    }
    Phone phone(folder.path / "first", 0);
    phone.SignInAnew();
    // The first device still has its level 3 from before, and must see that level 5 is the same
    // garden, continued.
    CHECK(Phone::Level() == 5);
}

TEST_CASE_FIXTURE(Makers, "a garden isn't given up before the backend has a copy of it") {
    {
        Phone phone(folder.path / "first", 0);
        Phone::Grow(4);
        phone.SignInAnew();
    }
    Phone phone(folder.path / "second", 0);
    const auto cloud = Container::Get<Game::ICloudHelper>();
    // The copy of this garden can't be stored, so the choice of the better one remains open until
    // the player answers a question.
    TheEnvironment().answers["peer.PUT /assets"] = R"({"code": 503})";
    cloud->LogInFacebook({});
    phone.Wait(5);
    CHECK(cloud->IsGardenDiscarded());
    // The gift arrives while that question is open, when it isn't decided yet which garden will
    // receive it.
    app::TheApp().FollowLink("pondra://n_gift?uts=1&diamonds=7").RunDetached();
    phone.Wait(1);
    app::FindVisible("btnCancel")->Get<Button>()->Click();
    phone.Wait(1);
    // Cancelling takes back the whole log-in: the garden stays, and the player is signed out.
    CHECK(!cloud->IsGardenDiscarded());
    CHECK(app::FindVisible("WinReward"));  // the gift is for the garden that stays
    CHECK(!cloud->HasLogin());
    TheEnvironment().answers.erase("peer.PUT /assets");
    phone.SignInAnew();
    CHECK(Phone::Level() == 4);
}

TEST_CASE_FIXTURE(Makers, "if there is no room for the better garden, the player keeps theirs and can sign in again") {
    for (const auto& [name, level] : {std::pair("a", 2), std::pair("b", 4)}) {
        Phone phone(folder.path / name, 0);
        Phone::Grow(level);
        phone.SignInAnew();
    }
    // A directory that isn't empty takes the name of the copy, so no file can be written there.
    const std::filesystem::path full = folder.path / "a/data.db.copy/x";
    std::filesystem::create_directories(full);
    Phone phone(folder.path / "a", 0);
    phone.SignInAnew();
    CHECK(Phone::Level() == 2);
    phone.Save();
    // Removes the directory data.db.copy itself, not just what is in it, and so frees the name.
    std::filesystem::remove_all(full.parent_path());
    phone.SignInAnew();
    CHECK(Phone::Level() == 4);
}

TEST_CASE_FIXTURE(Makers, "a log-in during a failing reset doesn't replace a garden that still receives payments") {
    // The first phone is signed in at once, the second after 8, which is in the middle of the
    // deletion below.
    TheEnvironment().answers["game_services.SignIn"] = R"(["Success", {"after": 8, "answer": "Success"}])";
    {
        Phone phone(folder.path / "first", 0);
        Phone::Grow(4);
        phone.Save();
    }
    TheEnvironment().answers["peer.DELETE /assets/"] = R"({"after": 15, "code": 500})";
    TheEnvironment().answers["peer.PUT /assets"] = R"({"after": 20})";
    Phone phone(folder.path / "second", 0);
    const auto cloud = Container::Get<Game::ICloudHelper>();
    cloud->RemoveAllAssets().RunDetached();
    // Long enough for everything: the sign-in at 8, the deletion that fails at 15, and an upload
    // of 20 after that.
    phone.Wait(40);
    CHECK(!cloud->IsGardenDiscarded());
    app::TheApp().Restart();
    phone.Wait(0.1);
    phone.Begin();
    // Level 1 is the second phone's own garden. The level 4 of the first must not have replaced
    // it, even after a restart.
    CHECK(Phone::Level() == 1);
}

TEST_CASE_FIXTURE(Makers, "if a garden can't be downloaded after an automatic log-in, the player is asked once") {
    TheEnvironment().answers["peer.SavesListed"] = R"("newest")";
    TheEnvironment().answers["game_services.SignIn"] = R"("Success")";
    {
        Phone phone(folder.path / "first", 0);
        Phone::Grow(4);
        phone.Save();
    }
    TheEnvironment().answers["game_services.SignIn"] = R"({"after": 3, "answer": "Success"})";
    TheEnvironment().answers["peer.GET /files/"] = R"({"code": 503})";
    Phone phone(folder.path / "second", 0);
    // Opened before the sign-in ends at 3, so that the question has to appear while another window
    // is open.
    const auto settings = DeduzUrazod::Open("WinSettings");
    phone.Wait(6);
    REQUIRE(app::FindVisible("btnOk"));
    SUBCASE("and can try again") {
        TheEnvironment().answers.erase("peer.GET /files/");
        app::FindVisible("btnOk")->Get<Button>()->Click();
        phone.Wait(1);
        settings->Close();  // the message about the garden waits for that
        phone.Wait(2);
        CHECK(IsMessageShown());
    }
    SUBCASE("and can go on") {
        app::FindVisible("btnCancel")->Get<Button>()->Click();
        // The download would still fail during this save, yet the question must not come a second
        // time.
        phone.Save();
        CHECK(!app::FindVisible("Win2BtnDlg"));
        TheEnvironment().answers.erase("peer.GET /files/");
        // With the download working again, a save is enough to find the garden, without another
        // log-in.
        phone.Save();
        settings->Close();
        phone.Wait(2);
        CHECK(IsMessageShown());  // the new garden hasn't taken the saved one's place
    }
}

TEST_CASE_FIXTURE(Makers, "after a search for a saved garden has failed, the player can go on") {
    {
        Phone phone(folder.path / "first", 0);
        phone.SignInAnew();
    }
    const std::string hash = SavesOf(folder.path / "peer", "saves").at(0).TextOf("hash");
    Phone phone(folder.path / "second", 0);
    Phone::Grow(4);
    std::filesystem::path undeletable = Game::GardenForNextStart::FileOf(hash);
    // Appends ".new" to the file name and makes a directory of it. With "x" inside, it can be
    // neither overwritten by a file nor removed like one.
    std::filesystem::create_directories((undeletable += ".new") / "x");
    Container::Get<Game::ICloudHelper>()->LogInFacebook({});
    phone.Wait(5);
    CHECK(!app::FindVisible("WinWaiting"));
}

TEST_CASE_FIXTURE(Makers, "a log-in can happen while startup is still searching for the same garden") {
    for (const auto& [name, level] : {std::pair("first", 2), std::pair("second", 4)}) {
        Phone phone(folder.path / name, 0);
        Phone::Grow(level);
        Container::Get<DeduzUrazod::IFacebook>()->Login({}).RunDetached();
        phone.Wait(1);
        // Starts a quiet and a visible search without a wait between them, so that both look for
        // the same garden at once.
        for (const bool isQuiet : {true, false}) Container::Get<Game::ICloudHelper>()->SyncProgress({}, isQuiet, {});
        phone.Wait(3);
        // Neither phone needs a message: the first finds nothing better, and the second has level
        // 4 against the saved 2.
        CHECK(!IsMessageShown());
    }
}

TEST_CASE_FIXTURE(Makers, "if a log-in is cut short before the better garden is found, a later start finds it") {
    // Starts a device with the given reply to the automatic sign-in, saves at the given level, and
    // returns the level after a restart, since a better garden is opened only then.
    const auto play = [&](const char* name, int level, const char* signIn) {
        TheEnvironment().answers["game_services.SignIn"] = signIn;
        Phone phone(folder.path / name, 0);
        Phone::Grow(level);
        phone.Save();
        app::TheApp().Restart();
        phone.Wait(3);
        return Phone::Level();
    };
    play("first", 4, R"("Success")");
    CHECK(play("second", 2, R"("Canceled")") == 2);
    TheEnvironment().answers["peer.GET /assets/save"] = R"({"code": 500})";
    // The sign-in succeeds but the search fails, so level 2 stays for now. The next call shows
    // that the search is made up for.
    CHECK(play("second", 2, R"("Success")") == 2);
    TheEnvironment().answers.erase("peer.GET /assets/save");
    CHECK(play("second", 2, R"("Success")") == 4);

    // Both devices keep their gardens now, even if a log-in with another account is cut short.
    play("first", 6, R"("Success")");
    {
        TheEnvironment().answers["peer.GET /assets/save"] = R"({"after": 9})";
        Phone phone(folder.path / "second", 0);
        Container::Get<Game::ICloudHelper>()->LogInFacebook({});
        // The search would take 9, so the phone is closed in the middle of it.
        phone.Wait(3);
    }
    TheEnvironment().answers.erase("peer.GET /assets/save");
    // The first device has saved level 6, and still this one keeps its own garden.
    CHECK(play("second", 4, R"("Success")") == 4);
}

TEST_CASE_FIXTURE(Makers, "devices go on saving their gardens if a log-in finds one that they can't read yet") {
    const std::string version = TheEnvironment().device.version;
    {
        TheEnvironment().answers["game_services.SignIn"] = R"("Canceled")";
        Phone phone(folder.path / "old", 0);
        phone.Save();
    }
    TheEnvironment().answers["game_services.SignIn"] = R"("Success")";
    // The garden of level 4 comes from version 9.0.0, and the other devices can't open it. "old"
    // plays twice, to show that it still saves at a later start, when level 3 must arrive.
    for (const auto& [name, level, installed] : {std::tuple("newest", 4, std::string("9.0.0")),
                                                 {"old", 2, version},
                                                 {"old", 3, version},
                                                 {"new", 5, version}}) {
        TheEnvironment().device.version = installed;
        Phone phone(folder.path / name, 0);
        Phone::Grow(level);
        phone.Save();
    }
    for (const char* level : {R"("level":3)", R"("level":5)"})
        CHECK(files::Read(folder.path / "peer/saves.json")->contains(level));
}

TEST_CASE_FIXTURE(Makers, "signing in with two accounts at once loses neither garden") {
    for (const int level : {2, 4}) {
        Phone phone(folder.path / fmt::to_string(level), 0);
        Phone::Grow(level);
        const auto cloud = Container::Get<Game::ICloudHelper>();
        // Each account gets a garden of its own: level 2 belongs to Google, level 4 to Facebook.
        if (level == 2)
            cloud->LogInGoogle({});
        else
            cloud->LogInFacebook({});
        phone.Wait(3);
    }
    {
        Phone phone(folder.path / "new", 0);
        Container::Get<Game::ICloudHelper>()->LogInGoogle({});
        Container::Get<Game::ICloudHelper>()->LogInFacebook({});
        while (!IsMessageShown()) phone.Wait(0.02);
        // The loop above ends as soon as a message shows, so the restart comes when one log-in has
        // its result and the other may still be under way.
        app::TheApp().Restart();
        phone.Wait(3);
        phone.SignInAnew();
        // Whichever log-in was first, the better of the two gardens has to win in the end.
        CHECK(Phone::Level() == 4);
    }
}
