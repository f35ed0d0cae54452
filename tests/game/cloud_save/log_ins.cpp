// Log-ins choose between the device's garden and a saved one, whatever happens meanwhile.
#include <doctest/doctest.h>
#include <fmt/format.h>

#include "engine/core/app_paths.h"
#include "engine/database/database_files.h"
#include "engine/database/sqlite_connection.h"
#include "engine/services/sign_in/facebook.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/digests/digests.h"
#include "platform/ui/controls.h"
#include "platform/zip/zip.h"
#include "tests/game/cloud_save/phones.h"

using namespace Game;

namespace {

// Replaces the only saved garden.
void Exchange(const std::filesystem::path& backend, const char* version, const std::string& archive, bool isExpected) {
    // Changes the listed version and, if an archive is given, the stored file. With isExpected the
    // list gets the hash of the new archive. Without it the old hash stays, and the file looks
    // like a damaged download.
    Json::List saves = SavesOf(backend, "saves");
    REQUIRE(saves.size() == 1);
    Json& save = saves.front();
    save.Set("ver", version);
    if (!archive.empty()) {
        // Must come before the file is written, because the file is named after the listed hash.
        if (isExpected) save.Set("hash", digests::Hex(digests::Of(digests::Kind::Md5, archive)));
        REQUIRE(files::Write(backend / "saves" / (save.TextOf("hash") + ".zip"), archive));
    }
    REQUIRE(files::Write(backend / "saves.json", Json(saves).ToText()));
}

// Packs any text as data.db, so that an intact archive can hold something that is no database.
std::string ZipOf(const std::string& database) {
    ZipWriter writer;
    writer.AddBuffer("data.db", database);
    return *writer.FinalizeArchiveInMemory();
}

// Returns the levels of all saved gardens.
std::set<int> SavedLevels(const std::filesystem::path& backend) {
    // Equal levels count once, and a save without a level counts as 0.
    std::set<int> levels;
    for (const Json& save : SavesOf(backend, "saves")) levels.insert(save["meta"]["level"].To<int>(0));
    return levels;
}

// For Restart(): the next run can't read the board, and rescues the rest.
Task<> DamageBoard(Owner&) {
    // Nothing below runs before the next frame, so creating the task as an argument of Restart()
    // doesn't touch a file yet.
    co_await NextFrame();
    const std::filesystem::path file = AppPaths::DatabaseFile();
    SqliteConnection connection;
    REQUIRE(connection.Open(file));
    const int page = **connection.Read<int>("SELECT rootpage FROM sqlite_master WHERE name='merge_game_items'");
    // The file is changed as plain bytes from here on, which must not happen while SQLite has it
    // open.
    REQUIRE(connection.Close());
    std::string bytes = *files::Read(file);
    // SQLite numbers pages from 1, so with 4096 bytes each, page 5 begins at byte 16384. The first
    // byte of a table's page gives its type, and 'x' is none, so this table can't be read while
    // the others can.
    bytes[4096 * static_cast<size_t>(page - 1)] = 'x';
    REQUIRE(files::Write(file, bytes));
}

// For Restart(): the next run finds no database.
Task<> LoseDatabase(Owner&) {
    co_await NextFrame();
    DatabaseFileHandler::Remove(AppPaths::DatabaseFile());
}

// The dialog with one button tells the player something. Questions have two buttons and are looked
// for as "Win2BtnDlg".
bool IsMessageShown() { return app::FindVisible("Win1BtnDlg") != nullptr; }

// Stops the test if the button isn't there, as clicking it would use a null pointer, and then
// gives the game time to react.
void Press(Phone& phone, const char* button) {
    REQUIRE(app::FindVisible(button));
    app::FindVisible(button)->Get<Button>()->Click();
    phone.Wait(3);
}

}  // namespace

TEST_CASE("a log-in opens the better garden and saves this one, whatever it finds") {
    // One row of the table: the levels on this device and in the backend, what is done to the
    // saved garden, and what the log-in must lead to. The defaults describe a log-in that succeeds
    // without a message.
    struct Case {
        const char* what;
        int here, saved;  // levels; 0: nothing is saved
        int level;        // at the next start
        bool isDone = true, isMessageShown = false;
        const char* version = "0.0.1";
        std::string archive = {};  // instead of the saved garden
        // If false, the archive doesn't match the hash in the list.
        bool isExpected = true;
        int64_t freeSpace = -1;  // in bytes; -1: as much as the disk has
    };
    // A broken archive shows only when it is opened, so there the log-in succeeds and the next
    // start stays with level 2. A newer version, a wrong hash and a full disk are noticed at once
    // and fail the log-in.
    const Case cases[] = {
        {"nothing", 2, 0, 2},
        {"a better garden", 2, 4, 4, true, true},
        {"a worse garden", 4, 2, 4},
        {"one of a newer version", 2, 4, 2, false, true, "99.0"},
        {"no archive", 2, 4, 2, true, true, "0.0.1", "no archive"},
        {"no database", 2, 4, 2, true, true, "0.0.1", ZipOf("no database")},
        {"a download that was cut short", 2, 4, 2, false, false, "0.0.1", "half of it", false},
        {"a garden for which there is no room", 2, 4, 2, false, false, "0.0.1", "", true, 0},
    };
    for (const Case& each : cases) {
        CAPTURE(each.what);
        // A new backend for each case, so that no garden is left over from the one before.
        const Backend backend;
        const std::filesystem::path folder = backend.folder.path;
        if (each.saved > 0) {
            Phone phone(folder / "first", 0);
            Phone::Grow(each.saved);
            phone.SignInAnew();
        }
        if (each.saved > 0) Exchange(folder / "peer", each.version, each.archive, each.isExpected);
        Phone phone(folder / "second", 0);
        Phone::Grow(each.here);
        // Empty until the callback runs, so a log-in that never ends differs from one that fails.
        std::optional<bool> isDone;
        // Space is short only during the log-in. It is given back before the checks, so that the
        // later save works.
        TheEnvironment().device.freeSpace = each.freeSpace;
        Container::Get<ICloudHelper>()->LogInFacebook(Action<bool>([&](bool done) { isDone = done; }));
        phone.Wait(4);
        TheEnvironment().device.freeSpace = -1;
        CHECK(isDone == each.isDone);
        CHECK(Container::Get<ICloudHelper>()->HasLogin() == each.isDone);
        CHECK(IsMessageShown() == each.isMessageShown);
        CHECK(!app::FindVisible("WinWaiting"));
        // A garden that stays is saved by the log-in itself. One that gives way, such as level 2
        // against 4, must not appear among the saves, nor one whose log-in failed.
        CHECK(SavedLevels(folder / "peer").contains(each.here) == (each.isDone && each.level == each.here));
        app::TheApp().Restart();
        phone.Wait(4);
        CHECK(Phone::Level() == each.level);
        phone.Save();
        // Holds for the failed log-ins too: they must not stop the device from saving later.
        CHECK(SavedLevels(folder / "peer").contains(each.level));
    }
}

TEST_CASE_FIXTURE(Backend, "a log-in waits for a slow upload, and doesn't download what it has saved") {
    Phone phone(folder.path / "phone", 0);
    phone.SignInAnew();
    // Any download would fail now, so a log-in that succeeds can't have needed one.
    TheEnvironment().answers["peer.GET /files/"] = R"({"code": 503})";
    TheEnvironment().answers["peer.PUT /assets"] = R"([{"after": 9}, null])";
    phone.Save();
    std::optional<bool> isDone;
    Container::Get<ICloudHelper>()->LogInFacebook(Action<bool>([&](bool done) { isDone = done; }));
    phone.Wait(1);
    // The upload from Save() is still under way, and the log-in waits for it instead of searching
    // past it.
    CHECK(!isDone);
    phone.Wait(5);
    CHECK(isDone == true);
}

TEST_CASE_FIXTURE(Backend, "a save that comes due during a search doesn't replace the garden that is searched for") {
    Phone phone(folder.path / "phone", 0);
    Phone::Grow(4);
    phone.SignInAnew();
    // Makes the search after the restart slow enough for the save below to come due while it runs.
    TheEnvironment().answers["peer.GET /assets/save"] = R"({"after": 5})";
    app::TheApp().Restart(LoseDatabase(app::TheApp()));
    phone.Wait(0.1);
    phone.Begin();
    phone.Save();
    phone.Wait(5);
    // The new, empty garden is the one to give way. Had it been saved first, level 4 would have
    // been replaced in the backend.
    CHECK(Container::Get<ICloudHelper>()->IsGardenDiscarded());
}

TEST_CASE_FIXTURE(Backend, "a device that starts without its database finds its garden before it saves another one") {
    Phone phone(folder.path / "phone", 0);
    Phone::Grow(4);
    phone.SignInAnew();
    // Each subcase keeps the first search from finding the garden, so the device has to search
    // again before it may save.
    SUBCASE("there was no network") { TheEnvironment().SetNetwork("none"); }
    SUBCASE("the first search failed") {
        TheEnvironment().answers["peer.GET /assets/save"] = R"([{"code": 503}, null])";
    }
    app::TheApp().Restart(LoseDatabase(app::TheApp()));
    phone.Wait(0.1);
    phone.Begin();
    TheEnvironment().SetNetwork("local");
    phone.Wait(5);
    // Without the second search, this would save the new garden in place of level 4.
    phone.Save();
    app::TheApp().Restart();
    phone.Wait(4);
    CHECK(Phone::Level() == 4);
}

TEST_CASE_FIXTURE(Backend, "signing out and in again doesn't bring back an earlier save") {
    Phone phone(folder.path / "phone", 0);
    Phone::Grow(3);
    phone.SignInAnew();
    Container::Get<ICloudHelper>()->SignOut({});
    // The gold is only in the garden as it is after signing out. If signing in brought back the
    // earlier save, it would be gone.
    Container::Get<IPlayerGame>()->ModifyCurrency(CurrencyType::Gold, 5);
    phone.Save();
    phone.SignInAnew();
    CHECK(Container::Get<IPlayerGame>()->GetCurrencyValue(CurrencyType::Gold) == 5);
}

TEST_CASE_FIXTURE(Backend, "a log-in that was killed during its save doesn't bring back that save") {
    {
        Phone phone(folder.path / "phone", 0);
        phone.Save();
        Container::Get<IPlayerGame>()->ModifyCurrency(CurrencyType::Gold, 5);
        // Holds up the upload that the log-in makes, so that the phone is closed before it is
        // finished.
        TheEnvironment().answers["peer.PUT /assets"] = R"([{"after": 9}, null])";
        Container::Get<ICloudHelper>()->LogInFacebook({});
        phone.Wait(3);
    }
    Phone phone(folder.path / "phone", 0);
    phone.Wait(3);
    // The backend may hold the save from before the gold. It is an earlier state of this same
    // garden and doesn't count as a better one.
    CHECK(!Container::Get<ICloudHelper>()->IsGardenDiscarded());
}

TEST_CASE("if the backend doesn't respond, the player can try again or go on") {
    // The three steps of a log-in in their order: search, download, and the copy of this garden.
    for (const char* route : {"GET /assets/save", "GET /files/", "PUT /assets"}) {
        for (const bool triesAgain : {true, false}) {
            CAPTURE(route);
            CAPTURE(triesAgain);
            const Backend backend;
            {
                Phone phone(backend.folder.path / "first", 0);
                Phone::Grow(4);
                phone.SignInAnew();
            }
            const std::string answer = fmt::format("peer.{}", route);
            TheEnvironment().answers[answer] = R"({"code": 503})";
            Phone phone(backend.folder.path / "second", 0);
            const auto cloud = Container::Get<ICloudHelper>();
            cloud->LogInFacebook({});
            phone.Wait(4);
            // What the player receives now must be in the copy of their garden.
            const bool isCopied = std::string_view(route) == "PUT /assets";
            // A failed copy comes after the better garden was found, so the choice is already
            // made. After the other two failures nothing is chosen yet.
            CHECK(cloud->IsGardenDiscarded() == isCopied);
            // The backend has recovered before the player answers, so trying again succeeds.
            TheEnvironment().answers.erase(answer);
            Press(phone, triesAgain ? "btnOk" : "btnCancel");
            // Giving up on the search or the download ends the log-in, but giving up on the copy
            // goes on without it. So "GET /files/" with btnCancel stays at level 1, and "PUT
            // /assets" with btnCancel gets level 4.
            const bool isFound = triesAgain || isCopied;
            CHECK(cloud->HasLogin() == isFound);
            CHECK(cloud->IsGardenDiscarded() == isFound);
            // "sync" lists the copies of gardens that gave way. One is there only if the player
            // tried again.
            CHECK(SavesOf(backend.folder.path / "peer", "sync").size() == (triesAgain ? 1 : 0));
            app::TheApp().Restart();
            phone.Wait(4);
            CHECK(Phone::Level() == (isFound ? 4 : 1));
        }
    }
}

TEST_CASE_FIXTURE(Backend, "if a script closes the question about the copy, the player keeps their garden") {
    for (const auto& [name, level] : {std::pair("first", 4), std::pair("second", 1)}) {
        Phone phone(folder.path / name, 0);
        Phone::Grow(level);
        // The second device finds level 4, but can't store the copy of its own garden and has to
        // ask.
        if (level == 1) TheEnvironment().answers["peer.PUT /assets"] = R"({"code": 503})";
        const auto cloud = Container::Get<ICloudHelper>();
        std::optional<bool> isDone;
        cloud->LogInFacebook(Action<bool>([&](bool done) { isDone = done; }));
        phone.Wait(4);
        CHECK(cloud->IsGardenDiscarded() == (level == 1));
        // Closes the question without an answer, which must count as cancelling. The first device
        // has no question open, and its log-in stays done.
        Container::Get<IWindowsManager>()->DestroyAllWindows();
        phone.Wait(1);
        CHECK(!cloud->IsGardenDiscarded());
        CHECK(isDone == (level == 4));
    }
}

TEST_CASE("a log-in that was cut short is completed at the next start") {
    std::string signIn = "null";
    std::string answer = "peer.GET /assets/save";
    std::string fault = R"({"after": 9})";
    // What happens to the database between two runs, or null if the log-in is simply interrupted.
    Task<> (*accident)(Owner&) = nullptr;
    SUBCASE("the game was killed") {}
    SUBCASE("the device has lost its database") { accident = &LoseDatabase; }
    SUBCASE("the device had to rescue its database") {
        accident = &DamageBoard;
        TheEnvironment().answers["dialogs.Show"] = R"("Yes")";
    }
    SUBCASE("an automatic log-in found no backend") {
        signIn = R"("Success")";
        fault = R"({"code": 500})";
    }
    SUBCASE("an automatic log-in couldn't copy this garden") {
        signIn = R"("Success")";
        answer = "peer.PUT /assets";
        fault = R"({"code": 500})";
    }
    const Backend backend;
    if (!accident) {
        TheEnvironment().answers["game_services.SignIn"] = R"("Canceled")";
        Phone(backend.folder.path / "second", 0).Save();  // so that this garden doesn't seem to be a new one
    }
    TheEnvironment().answers["game_services.SignIn"] = signIn;
    {
        // After an accident, a device must find its own garden again, so level 4 is made on the
        // same one. Otherwise it comes from another device.
        Phone phone(backend.folder.path / (accident ? "second" : "first"), 0);
        Phone::Grow(4);
        phone.SignInAnew();
    }
    {
        if (!accident) TheEnvironment().answers[answer] = fault;
        Phone phone(backend.folder.path / "second", 0);
        // Needed only where no automatic log-in starts by itself and no accident forces a search.
        if (signIn == "null" && !accident) Container::Get<ICloudHelper>()->LogInFacebook({});
        phone.Wait(3);
        CHECK(!Container::Get<ICloudHelper>()->IsGardenDiscarded());
        // The next start meets a backend that works.
        TheEnvironment().answers.erase(answer);
        if (accident) app::TheApp().Restart(accident(app::TheApp()));
        // Just long enough for the restart to begin, as the run that follows has to complete the
        // search.
        phone.Wait(0.1);
    }
    Phone phone(backend.folder.path / "second", 0);
    phone.Wait(3);
    CHECK(Container::Get<ICloudHelper>()->IsGardenDiscarded());
    app::TheApp().Restart();
    phone.Wait(4);
    CHECK(Phone::Level() == 4);
    // The new garden is open now, and the message about it must not come again.
    CHECK(!IsMessageShown());
}

TEST_CASE_FIXTURE(Backend, "if an automatic log-in fails, the player stays signed in, and the garden is saved") {
    TheEnvironment().answers["game_services.SignIn"] = R"("Success")";
    // The first phone runs as version 9.0.0 and saves a garden that the second can't open.
    // exchange() keeps the real version, which is put back below.
    const std::string version = std::exchange(TheEnvironment().device.version, "9.0.0");
    {
        Phone phone(folder.path / "first", 0);
        Phone::Grow(4);
        phone.Save();
    }
    TheEnvironment().device.version = version;
    TheEnvironment().answers["game_services.SignIn"] = R"({"after": 5, "answer": "Success"})";
    Phone phone(folder.path / "second", 0);
    Phone::Grow(2);
    // Signs in to Facebook directly, not through ICloudHelper, so the search is left to the
    // automatic log-in that follows at 5.
    Container::Get<IFacebook>()->Login({}).RunDetached();
    phone.Wait(9);
    phone.Save();
    // Unlike a failed log-in of the player's own, a failed automatic one doesn't sign them out.
    CHECK(Container::Get<ICloudHelper>()->HasFacebookLogin());
    CHECK(SavedLevels(folder.path / "peer") == std::set{2, 4});
}

TEST_CASE_FIXTURE(Backend,
                  "if there is no room for the better garden, the player keeps theirs, and a later start gets it") {
    for (const auto& [name, level] : {std::pair("a", 2), std::pair("b", 4)}) {
        Phone phone(folder.path / name, 0);
        Phone::Grow(level);
        phone.SignInAnew();
    }
    // The directory isn't empty and has the name that the copy needs, so the better garden can't
    // be put there.
    const std::filesystem::path full = folder.path / "a/data.db.copy/x";
    std::filesystem::create_directories(full);
    Phone phone(folder.path / "a", 0);
    phone.SignInAnew();
    CHECK(Phone::Level() == 2);
    std::filesystem::remove_all(full.parent_path());
    phone.Wait(3);
    app::TheApp().Restart();
    phone.Wait(3);
    // No second sign-in was needed: the restart found the garden again once the name was free.
    CHECK(Phone::Level() == 4);
}

// --- Several log-ins

TEST_CASE_FIXTURE(Backend,
                  "of two log-ins at once, the first result counts, and the saved garden is found in any case") {
    {
        Phone phone(folder.path / "first", 0);
        Phone::Grow(4);
        phone.SignInAnew();
    }
    // Both log-ins use the same account, so the later one takes over and its callback alone is
    // called.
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
    std::string ends;
    for (const char* name : {"first", "second"})
        Container::Get<ICloudHelper>()->LogInFacebook(Action<bool>([&, name](bool isDone) {
            ends += fmt::format("{}: {:d}", name, isDone);
            // An exception in a callback must not stop the rest of the log-in.
            throw std::runtime_error("a fault of its own");
        }));
    phone.Wait(5);
    CHECK(ends == expected);
    if (expected == "second: 0") app::TheApp().Restart();  // completes a log-in that succeeded too late
    phone.Wait(5);
    CHECK(Container::Get<ICloudHelper>()->IsGardenDiscarded());
    CHECK(Container::Get<IWindowsManager>()->GetWindows("Win1BtnDlg").size() == 1);
}

TEST_CASE_FIXTURE(Backend, "signing in with two accounts at once loses neither garden") {
    for (const int level : {2, 4}) {
        Phone phone(folder.path / fmt::to_string(level), 0);
        Phone::Grow(level);
        const auto cloud = Container::Get<ICloudHelper>();
        if (level == 2)
            cloud->LogInGoogle({});
        else
            cloud->LogInFacebook({});
        phone.Wait(3);
    }
    // Slows down the first search only, so that the two accounts are searched at different times.
    TheEnvironment().answers["peer.GET /assets/save"] = R"([{"after": 3}, null])";
    Phone phone(folder.path / "new", 0);
    Container::Get<ICloudHelper>()->LogInGoogle({});
    Container::Get<ICloudHelper>()->LogInFacebook({});
    phone.Wait(1);
    // One search has probably ended, but the window stays until the other has too.
    CHECK(app::FindVisible("WinWaiting"));
    phone.Wait(5);
    // A start opens one garden, so it can take two until the better of both accounts is open.
    for (int starts = 0; starts < 2; ++starts) {
        app::TheApp().Restart();
        phone.Wait(4);
    }
    CHECK(Phone::Level() == 4);
}

TEST_CASE_FIXTURE(Backend, "if the first of two log-ins fails, which signs the player out, the second fails, too") {
    // Only the first search fails. The second could succeed, but it must not, as cancelling signs
    // the player out of everything.
    TheEnvironment().answers["peer.GET /assets/save"] = R"([{"code": 503}, null])";
    Phone phone(folder.path / "phone", 0);
    std::vector<bool> ends;
    const Action<bool> onEnded([&](bool isDone) { ends.push_back(isDone); });
    Container::Get<ICloudHelper>()->LogInGoogle(onEnded);
    Container::Get<ICloudHelper>()->LogInFacebook(onEnded);
    phone.Wait(4);
    Press(phone, "btnCancel");
    // With different accounts, both callbacks are called, once each.
    CHECK(ends == std::vector{false, false});
    CHECK(!Container::Get<ICloudHelper>()->HasLogin());
}

TEST_CASE_FIXTURE(Backend, "when the automatic sign-in ends, the player's own still shows that it is waiting") {
    TheEnvironment().answers["game_services.SignIn"] = R"({"after": 6})";
    TheEnvironment().answers["peer.GET /assets/save"] = R"({"after": 40})";
    Phone phone(folder.path / "phone", 0);
    phone.Wait(1);
    Container::Get<ICloudHelper>()->LogInFacebook({});
    // The automatic sign-in ends at 6 and the search not before 40, so this looks in between, at
    // 9.
    phone.Wait(8);
    CHECK(app::FindVisible("WinWaiting"));
}

TEST_CASE_FIXTURE(Backend,
                  "a player who cancels the download of an automatic log-in is asked until the garden is saved") {
    TheEnvironment().answers["game_services.SignIn"] = R"("Success")";
    {
        Phone phone(folder.path / "first", 0);
        Phone::Grow(2);
        phone.Save();
    }
    TheEnvironment().answers["peer.GET /files/"] = R"({"code": 503})";
    Phone phone(folder.path / "second", 0);
    phone.Wait(1);
    Press(phone, "btnCancel");
    app::TheApp().Restart();
    phone.Wait(4);
    // The question is back because this garden hasn't been saved since it was cancelled. Press()
    // fails the test if it isn't.
    Press(phone, "btnCancel");
    phone.Save();
    app::TheApp().Restart();
    phone.Wait(4);
    // The save has settled the matter: the download would still fail, but the player isn't asked
    // again.
    CHECK(!app::FindVisible("Win2BtnDlg"));
    TheEnvironment().answers.erase("peer.GET /files/");
    app::TheApp().Restart();
    phone.Wait(4);
    // The saved garden wasn't forgotten. Once it can be downloaded, a start finds it and tells the
    // player.
    CHECK(IsMessageShown());
}

TEST_CASE_FIXTURE(Backend, "the player's own log-in doesn't cover a question of the automatic one") {
    TheEnvironment().answers["game_services.SignIn"] = R"("Success")";
    {
        Phone(folder.path / "first", 0).Save();
    }
    TheEnvironment().answers["peer.GET /files/"] = R"({"code": 503})";
    TheEnvironment().answers["social.SignIn"] = R"({"after": 4, "answer": "1"})";
    Phone phone(folder.path / "second", 0);
    phone.Wait(1);
    // The question of the automatic log-in comes first, and this sign-in is answered only after 4,
    // behind it.
    Container::Get<ICloudHelper>()->LogInFacebook({});
    phone.Wait(8);
    CHECK(app::FindVisible("Win2BtnDlg"));
    CHECK(!app::FindVisible("WinWaiting"));
}
