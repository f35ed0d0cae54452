// The startup of the real game, observed while it is in progress.
#include <SDL.h>
#include <doctest/doctest.h>

#include "engine/core/container.h"
#include "engine/core/message_boxes.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"
#include "game/settings/consent.h"
#include "game/startup/loading_screen.h"
#include "game/startup/logs.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/files/files.h"
#include "platform/lua/state.h"
#include "platform/objects/scenes.h"
#include "platform/outside/environment.h"
#include "platform/sqlite/connection.h"
#include "platform/system_ui/system_ui.h"
#include "platform/ui/controls.h"
#include "platform/zip/zip.h"
#include "tests/game/program.h"
#include "tests/kills.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace Game;

namespace {

// The order of the members matters: they are destroyed in reverse, so the app goes first, then the
// startup it refers to, then the folder that holds its data.
struct Starting {
    TemporaryFolder folder;
    Startup game;
    std::optional<app::App> app;

    // The app is optional so that it can be built in the body, once the descriptions are
    // registered and the preferences file is in the folder that it receives as its data.
    explicit Starting(const char* preferences = "{}") {
        DescribeProgram();
        REQUIRE(files::Write(folder.path / "preferences.json", preferences));
        app.emplace(app::Options{.data = folder.path, .content = PONDRA_CONTENT, .isOffscreen = true}, game);
    }
    template <class T>
    T* Find(const char* name) {
        // Looks before it plays a frame, so an object that is already there is found without
        // moving the startup on. After 60 misses the result is null, which callers have to check.
        for (int i = 0; i < 60; ++i, app->PlayFrame())
            if (Object* found = TheScenes().FindObject(name)) return found->GetInChildren<T>();
        return nullptr;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Starting, "the addresses of logs and reports name their sender") {
    TheEnvironment().hosts = {{"reports", "help.example.com"}, {"logs", "logs.example.com"}};
    app->GetPreferences().SetText("PlayerIdHolder.Id", "anna");
    CHECK(LogsAddress().starts_with("https://logs.example.com/prod/logs/v2?app="));
    // The end of the address is made of the version, the store and the player's id; "anna" is the
    // id stored in the preferences above.
    CHECK(ReportAddress(ReportType::Support) ==
          "https://help.example.com/prod/report/url/hr/support/0.1.0/google/anna");
}

TEST_CASE_FIXTURE(Starting, "the first loading screen counts calls of Show and goes through stages") {
    auto* screen = Find<LoadingScreenInitial>("loading_start");
    REQUIRE(screen);
    // A Ref becomes empty when its object is destroyed, while the plain pointer would dangle. The
    // loop below relies on this to notice that the startup has removed the screen.
    const Ref<LoadingScreenInitial> standing = screen;
    // Brings the screen to one open Show, whether or not the startup has shown it yet. The next
    // Show makes it two, so the first Hide changes nothing and the second one hides the screen and
    // calls the listener once.
    if (!screen->IsShown()) screen->Show(LoadingScreenType::Endless);
    int hidden = 0;
    screen->SetOnHide([&] { ++hidden; });
    screen->Show(LoadingScreenType::Endless);
    screen->Hide();
    CHECK((screen->IsShown() && hidden == 0));
    screen->Hide();
    CHECK((!screen->IsShown() && hidden == 1));
    {
        // Both calls are mistakes that must be logged and otherwise ignored: a Hide without a
        // Show, and three stages with one boundary where two are needed.
        const Errors errors;
        screen->Hide();
        screen->SetStagedLoading(3, {0.5f});
        CHECK(errors.lines.size() == 2);
    }

    LuaState script("test");
    script.Set("screen", screen);
    script.Run("screen:SetStagedLoading(3, 0.2, 0.9)", "test");
    const Slider& bar = *screen->Host().GetInChildren<Slider>();
    // The boundaries 0.2 and 0.9 split the bar into 0 to 0.2, 0.2 to 0.9 and 0.9 to 1. Each Show
    // moves on to the next stage, and a progress of 0.5 stands for its middle: 0.1, then 0.2 + 0.7
    // / 2 = 0.55, then 0.95.
    for (const float middle : {0.1f, 0.55f, 0.95f}) {
        screen->Show(LoadingScreenType::Progress, [] { return 0.5f; });
        if (!standing) return;  // the game has started
        screen->Follow();
        CHECK(bar.Value() == doctest::Approx(middle));
    }
    // The loop has called Show three times without a Hide, so a single Hide would not be enough
    // here.
    screen->ForceHide();
    CHECK_FALSE(screen->IsShown());
    screen->Show(LoadingScreenType::Endless);
}

TEST_CASE_FIXTURE(Starting, "questions use the game's own windows once these are available") {
    while (!app::FindVisible("cell_00")) app->PlayFrame();
    const auto box = Container::Get<IMessageBoxProvider>()->Current();
    struct {
        const char* button;
        std::optional<bool> answer;
    } const cases[] = {{"btnOk", true}, {"btnCancel", false}};
    for (const auto& [button, answer] : cases) {
        const Task<std::optional<bool>> answered = box->MessageAsync("", "Plant another seed?", "Yes", "No");
        // Gives the window a second to open, since the button can't be found before it is visible.
        for (int i = 0; i < 60; ++i) app->PlayFrame();
        Object* found = app::FindVisible(button);
        REQUIRE(found);
        found->Get<Button>()->OnClick.Raise();
        // The wait is bounded, so an answer that never arrives fails at the next line instead of
        // hanging the tests.
        for (int i = 0; i < 60 && !answered.IsDone(); ++i) app->PlayFrame();
        REQUIRE(answered.IsDone());
        CHECK(answered.Result() == answer);
    }
}

TEST_CASE("without a network the game starts as usual, and its log shows each step") {
    const TemporaryFolder folder;
    REQUIRE(files::Write(folder.path / "steps", "until cell_00\n"));
    REQUIRE(files::Write(folder.path / "settings", R"({"device": {"network": "none"}})"));
    CHECK(PlayProgram(folder, {"--settings", "settings"}) == 0);

    // A file that can't be read counts as empty, so the failure shows up as a missing part below.
    const auto read = [](const std::filesystem::path& file) { return files::Read(file).value_or(""); };
    // The folder is new and the game has run once, so the first entry is taken as the log of this
    // run.
    const std::string log = read(std::filesystem::directory_iterator(folder.path / "data/Logs")->path());
    const std::string outside = read(folder.path / "data/outside.jsonl");
    // Checks that the parts occur in this order, with anything in between. Each search begins
    // where the previous part was found, not behind it, so a part listed twice in a row would
    // match the same place twice.
    const auto tellsInTurn = [](const std::string& text, std::initializer_list<const char*> parts) {
        size_t at = 0;
        for (const char* part : parts) {
            CAPTURE(part);
            at = text.find(part, at);
            REQUIRE(at != std::string::npos);
        }
    };
    tellsInTurn(log, {"(part 1)", "Storage: ", "SchemaUpdater", "Session [1] is started", "BalanceInfoProvider",
                      "Start loading scene 'merge_game'", "Application was initialized"});
    CHECK(log.contains("CloudServicesInitializator: Initialization status: Available"));
    CHECK(log.find("FetchData. No connection") != std::string::npos);    // doesn't wait for a response that can't come
    // The first and the last occurrence are the same if there is one, but also if there is none.
    // The next check rules out the second case, as it requires "cloud.Check" to be present.
    CHECK(outside.find("cloud.Check") == outside.rfind("cloud.Check"));  // all services share one check
    tellsInTurn(outside,
                {"cloud.Check", "watchdog.Start", "packs.Request", "notifications.CancelAll", "watchdog.Stop"});
}

TEST_CASE("with a window, the log describes the real device, except for what the settings file defines") {
    const TemporaryFolder folder;
    REQUIRE(files::Write(folder.path / "steps", "wait 1\n"));
    REQUIRE(files::Write(folder.path / "settings", R"({"device": {"model": "P1"}})"));
    // The path has to be absolute because the command changes to the temporary folder before it
    // starts the program.
    const std::string program = std::filesystem::absolute(PONDRA_CONTENT "/../pondra");
    // Goes through a shell to set the environment: SDL gets a video driver without a screen, the
    // sound goes nowhere, and LANG is what the check for German at the end depends on. The paths
    // are in single quotes, so they must not contain any.
    const std::string command = fmt::format(
        "cd '{}' && LANG=de_DE.UTF-8 SDL_VIDEODRIVER=offscreen ALSOFT_DRIVERS=null '{}' --data data --steps steps "
        "--settings settings "
        "2>errors",
        folder.path.string(), program);
    REQUIRE(std::system(command.c_str()) == 0);
    const std::string log = files::Read(files::List(folder.path / "data/Logs").at(0)).value();
    // The line end belongs to the expected text, so a longer model name that merely begins with P1
    // would fail.
    CHECK(log.contains("Device model          : P1\r\n"));
    // The test runs on the same machine as the program, so SDL reports the same amount of memory
    // to both.
    CHECK(log.contains(fmt::format("Memory size           : {}MB\r\n", SDL_GetSystemRAM())));
    CHECK_FALSE(log.contains("Video device          : unknown"));
    CHECK(log.contains("Detected language: German"));
}

TEST_CASE("a database that can't be opened is sent to support with the log") {
    // The first query makes the startup repeat a schema script on tables that already have its
    // changes; the second keeps the version but takes away a table that the game needs.
    const db::Query damages[] = {
        "UPDATE schema SET value=1 WHERE key='game_version'",  // its second script has already run
        "DROP TABLE merge_game_items"};
    for (const db::Query& damage : damages) {
        const TemporaryFolder folder;
        // Names under .invalid never resolve, so the archive can't be uploaded and stays in the
        // folder, where the test can open it.
        REQUIRE(files::Write(folder.path / "settings", R"({"hosts": {"logs": "logs.invalid"}})"));
        const auto play = [&](const char* steps) {
            REQUIRE(files::Write(folder.path / "steps", steps));
            return PlayProgram(folder, {"--settings", "settings"});
        };
        // The first run creates an intact database, which is then damaged from outside.
        REQUIRE(play("until cell_00\n") == 0);
        {
            // The connection lives in a block of its own, so that it is gone before the game opens
            // the same file again.
            db::Connection garden;
            REQUIRE(garden.Open(folder.path / "data/data.db"));
            REQUIRE(garden.Run(damage));
        }
        // These steps only wait, since the board can't be expected with this database. The program
        // still has to end normally.
        CHECK(play("wait 3\n") == 0);
        const auto packed = files::List(folder.path / "data/Logs", "*.logs2send");
        REQUIRE(packed.size() == 1);
        ZipReader archive;
        REQUIRE(archive.OpenFile(packed[0]));
        // Each name is followed by a space, so searching for "database.bak.db " finds it only at
        // the end of a name. The texts of the logs are joined because it doesn't matter which of
        // them tells about the failure.
        std::string names, logs;
        for (const ZipEntry& entry : archive.GetFiles()) {
            names += entry.fileName + " ";
            if (entry.fileName.ends_with(".log")) logs += archive.ReadEntry(entry.id).value();
        }
        CHECK(names.contains("database.bak.db "));
        CHECK(logs.contains("Startup ended at step"));
    }
}

TEST_CASE("after an update, support receives the database as it was before") {
    const TemporaryFolder folder;
    REQUIRE(files::Write(folder.path / "steps", "until cell_00\nwait 3\n"));
    const auto play = [&](const char* version) {
        // The text is a pattern for fmt, so doubled braces become single ones and only the inner
        // {} is filled, which gives "device": {"version": "0.2.0"} for the second run.
        constexpr const char* settings = R"({{"hosts": {{"logs": "logs.invalid"}}, "device": {{"version": "{}"}}}})";
        REQUIRE(files::Write(folder.path / "settings", fmt::format(settings, version)));
        return PlayProgram(folder, {"--settings", "settings"});
    };
    REQUIRE(play("0.1.0") == 0);
    db::Connection garden;
    REQUIRE(garden.Open(folder.path / "data/data.db"));
    // The row serves as a marker: a copy made after the update would lack it, so finding it proves
    // that the copy was made before.
    REQUIRE(garden.Run("INSERT INTO querys VALUES('Old', 'SELECT 1')"));  // an update removes unknown queries
    REQUIRE(garden.Close());
    REQUIRE(play("0.2.0") == 0);

    const auto packed = files::List(folder.path / "data/Logs", "*.logs2send");
    // Two runs leave one archive, so the ordinary first start has packed nothing.
    REQUIRE(packed.size() == 1);
    ZipReader archive;
    REQUIRE(archive.OpenFile(packed[0]));
    bool isOld = false;
    for (const ZipEntry& entry : archive.GetFiles()) {
        if (entry.fileName != "database.bak.db") continue;
        // SQLite opens files, not buffers, so the entry is first written out under a name that
        // doesn't touch the game's own database.
        REQUIRE(files::Write(folder.path / "copy.db", archive.ReadEntry(entry.id).value()));
        REQUIRE(garden.Open(folder.path / "copy.db"));
        // The function is called per row found. Without the marker, or without a database in the
        // archive, isOld stays false and the last check fails.
        REQUIRE(garden.Read("SELECT 1 FROM querys WHERE name='Old'", [&](const db::Row&) { isOld = true; }));
    }
    CHECK(isOld);
}

TEST_CASE("a new version can be postponed for three days, and brings a reward once") {
    const TemporaryFolder folder;
    // The time is the day and the hour, so "01T09" becomes 2024-05-01T09:00:00Z. The remote value
    // is JSON inside a JSON string, which is why its quotes are escaped, and the braces are
    // doubled for fmt.
    const auto play = [&](const char* time, const char* version, const char* store, const char* steps) {
        REQUIRE(files::Write(folder.path / "steps", steps));
        REQUIRE(files::Write(
            folder.path / "settings",
            fmt::format(
                R"({{"clock": "2024-05-{}:00:00Z", "device": {{"version": "{}"}}, "answers": )"
                R"({{"app_update.Check": "{}"}}, "remote": {{"app_update": "{{\"version_to_update\":\"0.2.0\"}}"}}}})",
                time, version, store)));
        return PlayProgram(folder, {"--settings", "settings"});
    };
    CHECK(play("01T09", "0.1.0", "Available", "until WinAppUpdate\nwait 0.5\ntap btnCancel\nuntil cell_00\n") == 0);
    CHECK(play("01T10", "0.1.0", "Available", "until cell_00\nabsent WinAppUpdate\n") == 0);
    // Four days after the first offer the three days are over: the window has no button to cancel,
    // and even after a tap on OK the board stays out of reach while the old version runs.
    CHECK(play("05T09", "0.1.0", "Available",
               "until WinAppUpdate\nwait 0.5\nabsent btnCancel\ntap btnOk\nwait 2\n"
               "expect WinAppUpdate\nabsent cell_00\n") == 0);
    // The program is killed soon after the reward was taken. The next start must not offer it
    // again, so the fact that it was given has to be stored by then.
    CHECK(play("05T10", "0.2.0", "None",
               "until WinAppUpdateReward\nwait 0.5\ntap btnOk\nwait 3\ntext goldInfo/label 3\n"
               "kill\nuntil cell_00\nwait 1\nabsent WinAppUpdateReward\n") == 0);

    // A garden without a version counts as an old one.
    db::Connection garden;
    REQUIRE(garden.Open(folder.path / "data/data.db"));
    REQUIRE(garden.Run("DELETE FROM g_values WHERE name='app_version'"));
    REQUIRE(garden.Close());
    CHECK(play("05T11", "1.1.0", "None", "until WinAppUpdateReward\n") == 0);
}

TEST_CASE("a new player is asked for consent before the first board") {
    // The preference has to be there with the value 0: with the empty preferences of the other
    // tests, the board appears without a question.
    Starting start("{\"PrivacyShown\": 0}");
    const auto play = [&] {
        for (int i = 0; i < 120; ++i) start.app->PlayFrame();
    };
    play();
    REQUIRE(app::FindVisible("adsIdToggle"));
    CHECK_FALSE(app::FindVisible("cell_00"));
    // Switched off but not confirmed with OK, so the restart below has to bring the toggle back
    // switched on.
    app::FindVisible("adsIdToggle")->Get<Toggle>()->SetOn(false);

    // A tap on the first link in the text opens its page.
    Text& text = *app::FindVisible("msgText")->Get<Text>();
    const Rect area = text.Host().Rectangle();
    constexpr float step = 8;
    std::optional<Vector2> link;
    // Scans the text in steps of 8 units, from the top down and from left to right, so the first
    // hit belongs to the first link. The tap goes one step further right, away from the edge of
    // the link.
    for (float y = area.YMax(); y > area.y && !link; y -= step) {
        for (float x = area.x; x < area.XMax() && !link; x += step)
            if (text.LinkAt(text.Host().ToWorld({x, y})) == "TERMS_LINK") link = text.Host().ToWorld({x + step, y});
    }
    REQUIRE(link);
    // Press and release are at the same point, with frames in between so that the game sees them
    // as separate events and takes them for a tap.
    TheInput().PressMouse(TheScreen().ToPixels(*link));
    for (int i = 0; i < 3; ++i) start.app->PlayFrame();
    TheInput().ReleaseMouse(TheScreen().ToPixels(*link));
    for (int i = 0; i < 3; ++i) start.app->PlayFrame();
    CHECK(files::Read(start.folder.path / "outside.jsonl").value_or("").contains("https://pondra.example/terms"));

    // Until the player has answered, they are asked again.
    start.app->Restart();
    play();
    REQUIRE(app::FindVisible("adsIdToggle"));
    CHECK(app::FindVisible("adsIdToggle")->Get<Toggle>()->IsOn());
    app::FindVisible("adsIdToggle")->Get<Toggle>()->SetOn(false);
    app::FindVisible("btnOk")->Get<Button>()->Click();
    play();
    CHECK(app::FindVisible("cell_00"));
    const Preferences& preferences = start.app->GetPreferences();
    CHECK((GameConsent::IsPrivacyShown(preferences) && !GameConsent::IsAdsIdAgree(preferences)));
}

TEST_CASE("a full disk is also reported to players who return during the start") {
    Starting start("{\"PrivacyShown\": 0}");
    const auto play = [&] {
        for (int i = 0; i < 120; ++i) start.app->PlayFrame();
    };
    play();
    REQUIRE(app::FindVisible("adsIdToggle"));
    // The disk fills up while the question about consent is still open. Pausing and resuming then
    // stands for the player's return.
    TheEnvironment().device.freeSpace = 0;
    start.app->SetPaused(true);
    start.app->SetPaused(false);
    play();
    CHECK(system_ui::FindButton("OK"));
}

TEST_CASE("a restart requested in any frame of a start leaves nothing half done") {
    for (int frame = 0; frame < 8; ++frame) {
        CAPTURE(frame);
        Starting start;
        // Created after the app, so it collects what is logged from the first frame on.
        const Errors errors;
        // The link arrives before the game can handle it, so its reward has to outlast both
        // restarts.
        start.app->FollowLink("pondra://n_rwrd?diamonds=5").RunDetached();
        for (int i = 0; i < frame; ++i) start.app->PlayFrame();
        start.app->Restart();
        // Three frames later the new start is itself still in progress, so the second restart
        // interrupts that one as well.
        for (int i = 0; i < 3; ++i) start.app->PlayFrame();
        start.app->Restart();
        for (int i = 0; i < 120; ++i) start.app->PlayFrame();
        CHECK(app::FindVisible("cell_00"));
        CHECK_FALSE(app::FindVisible("loading_start"));
        // A scene left over from an abandoned start would raise this number.
        CHECK(TheScenes().Loaded().size() == 3);
        // The link's 5 diamonds are counted once in the 25: a lost reward would leave 20, and one
        // given twice 30.
        CHECK(Container::Get<IPlayerGame>()->GetCurrencyValue(CurrencyType::Diamonds) == 25);
        CHECK(errors.lines == std::vector<std::string>());
    }
}

TEST_CASE("killed during its first start, the game starts normally the next time") {
    // The fixed seed gives the same random numbers in each run of the tests, and the captured
    // index tells which round failed.
    Random random(3);
    for (int i = 0; i < Kills() / 2; ++i) {
        CAPTURE(i);
        // A new folder for each round, so that the kill always hits a first start and never one
        // that finds finished data.
        const TemporaryFolder folder;
        REQUIRE(files::Write(folder.path / "steps", "until cell_00\n"));
        constexpr int start = 400'000;  // microseconds
        KillDuring(random, start, [&] { BecomeProgram(folder); });
        CHECK(PlayProgram(folder) == 0);
    }
}

TEST_CASE("startup waits for a silent service behind the loading screen, but not forever") {
    for (const char* call : {"remote.Fetch", "cloud.Check", "app_update.Check"}) {
        CAPTURE(call);
        // The answers are set before the app exists, since the startup may ask at once. The next
        // line comes second on purpose: in the round for cloud.Check it replaces the 9 seconds by
        // 1000.
        TheEnvironment().answers = {{"cloud.Check", "{\"after\": 9}"}};  // slow, too
        TheEnvironment().answers[call] = "{\"after\": 1000}";
        Starting start;
        const auto play = [&](int seconds) {
            for (int i = 0; i < seconds * 60; ++i) start.app->PlayFrame();
        };
        play(5);
        CHECK(app::FindVisible("loading_start"));
        CHECK_FALSE(app::FindVisible("cell_00"));
        // The board has to be there after 5 + 8 = 13 seconds, which is enough for the slow check
        // of 9 seconds but far less than the 1000 of the silent service. The startup therefore has
        // to give up by itself.
        play(8);
        CHECK_FALSE(app::FindVisible("loading_start"));
        CHECK(app::FindVisible("cell_00"));
    }
}

TEST_CASE("a restart in place leaves no owner behind") {
    Starting start;
    const auto owners = [&] {
        start.app->Restart();
        for (int i = 0; i < 120; ++i) start.app->PlayFrame();
        return AllOwners().size();
    };
    // The first count is also taken after a restart, so owners that are created once and kept
    // don't look like a leak.
    const size_t before = owners();
    CHECK(owners() == before);
}
