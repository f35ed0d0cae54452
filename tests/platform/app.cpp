/*
 * Checks the app from its command line to its restarts. Options, step files and the words of a
 * step are parsed on their own, while the other tests mostly build a Program: an offscreen app on
 * a temporary folder with nearly empty archives. Its game, Diary, logs when a run begins and ends,
 * and PlayFrame moves the app on by one frame, which is when requested restarts take effect.
 */
#include <doctest/doctest.h>

#include <fstream>

#include "platform/app/app.h"
#include "platform/app/step_player.h"
#include "platform/app/steps.h"
#include "platform/base/frame.h"
#include "platform/objects/scenes.h"
#include "platform/outside/environment.h"
#include "platform/ui/controls.h"
#include "platform/zip/zip.h"
#include "tests/platform/empty_page.h"
#include "tests/temporary_folder.h"

using namespace pond;

namespace {

struct Service : Owner {
    Task<> Save() { co_await Seconds(1); }
};

// Records what happens to the game.
struct Diary final : app::Game {
    std::string text;
    std::shared_ptr<Service> service;

    void Begin() override {
        text += "begin ";
        service = Make<Service>();
        TheScenes().Make("garden");
    }
    void End() override {
        // The scenes of a run have to be gone before the game is told that the run has ended.
        text += TheScenes().Find("garden") ? "too early " : "end ";
        service.reset();
    }
    bool RunScript(const std::string&) override { return true; }
};

struct Program {
    TemporaryFolder folder;
    Diary game;
    // Declared last, so it is destroyed first: its end still calls the game and may use the
    // folder.
    std::optional<app::App> app;

    Program() {
        ZipWriter(folder.path / "Main.zip")
            .AddBuffer("assets/assetpack/__info.json", R"({"Version":12,"FilesInfo":[],"GroupsInfo":[]})");
        ZipWriter(folder.path / "Application.zip").AddBuffer("nothing", "");
        app::Options options;
        // Both settings point to the folder that was just filled, so the app finds the archives
        // and keeps its data in one place that vanishes with the test.
        options.data = options.content = folder.path;
        options.isOffscreen = true;
        app.emplace(options, game);
    }
};

}  // namespace

TEST_CASE("an unknown command line option is an error") {
    const auto errorOf = [](std::vector<const char*> arguments) {
        const auto options = app::ReadOptions(arguments);
        // Keeps the first line of the message. Without a line break, find returns npos and substr
        // takes the whole text.
        return options ? "" : options.error().substr(0, options.error().find('\n'));
    };
    CHECK(errorOf({"--offscreen", "--data", "somewhere"}) == "");
    CHECK(errorOf({"--ofscreen"}) == "Unknown option --ofscreen");
    CHECK(errorOf({"--offscreen", "--steps"}) == "--steps requires a path");
    CHECK(errorOf({"--help"}).starts_with("Options: [--data DIR]"));
}

TEST_CASE("steps keep their line numbers, and those after an end belong to the next start") {
    TemporaryFolder folder;
    const std::filesystem::path file = folder.path / "steps";
    std::ofstream(file) << "# a remark\n\nuntil  cell_00 \r\nkill\nwait 1\nphone old\nwait 2\nphone\nwait 3\nquit\n";
    const std::vector<app::Session> sessions = app::ReadSteps(file);
    REQUIRE(sessions.size() == 4);
    CHECK(sessions[0].isKilled);
    REQUIRE(sessions[0].steps.size() == 1);
    CHECK(sessions[0].steps[0].line == 3);
    CHECK(sessions[0].steps[0].name == "until");
    CHECK(sessions[0].steps[0].rest == "cell_00");
    CHECK(!sessions[1].isKilled);
    CHECK(sessions[1].steps[0].line == 5);
    CHECK(sessions[1].phone == "");
    CHECK(sessions[2].phone == "old");
    CHECK(sessions[3].phone == "");
}

TEST_CASE("names with spaces need quotes, and superfluous words are an error") {
    app::Words words("\"Buy now\"  12.5 and more");
    CHECK(words.Next() == "Buy now");
    CHECK(words.NextNumber() == 12.5);
    // End only looks at what remains, so "and" can still be read afterwards. NextNumber consumes
    // the word it rejects, which leaves "more" for Rest.
    CHECK_THROWS_WITH(words.End(), "unexpected argument \"and more\"");
    CHECK_THROWS_WITH(words.NextNumber(), "\"and\" is not a number");
    CHECK(words.Rest() == "more");
    CHECK_THROWS_WITH(words.Next(), "missing argument");
}

TEST_CASE("a tap on an object that a finger can't press fails with the reason") {
    Program program;
    const EmptyPage page;
    std::string pressed;
    const auto make = [&](const char* name, Vector2 at) -> Button& {
        Object& object = Object::Make(name, page.root);
        object.SetSize({100, 100});
        object.SetLocalPosition(at);
        object.Add<Pointer>();
        Button& button = object.Add<Button>();
        button.OnClick.Add([&pressed, name] { pressed += name; });
        return button;
    };
    make("covered", {0, 0});
    // Made after "covered" at the same position, so it lies on top and receives the touches there.
    make("window", {0, 0});
    make("outside", {400, 0});  // of which a part is visible
    make("disabled", {0, 300}).SetInteractable(false);

    app::StepPlayer player(*program.app);
    const auto play = [&](const char* step, const char* name) -> std::string {
        try {
            player.Play({.line = 1, .name = step, .rest = name});
        } catch (const std::runtime_error& error) {
            return error.what();
        }
        return "";
    };
    CHECK(play("expect", "outside") == "");
    CHECK(play("tap", "outside") == "its centre is off the screen");
    CHECK(play("tap", "covered") == "it is covered by \"window\"");
    CHECK(play("tap", "disabled") == "it is disabled");
    CHECK(pressed == "");
    // Unlike tap, press doesn't check what is in front. The touch lands on the window, so the
    // release clicks that one.
    CHECK(play("press", "covered") == "");  // for touches beside a window
    CHECK(play("release", "") == "");
    CHECK(pressed == "window");
}

TEST_CASE("the time of frames doesn't go back when a test sets the clock back") {
    Program program;
    program.app->PlayFrame();
    const double before = ThisFrame().real;
    TheEnvironment().Advance(TimeSpan::Hours(-1));
    program.app->PlayFrame();
    CHECK(ThisFrame().real >= before);
}

TEST_CASE("only one process can use a player's folder, and the device ID is persistent") {
    TemporaryFolder folder;
    std::string id;
    {
        const app::PlayersFolder first(folder.path);
        id = first.DeviceId();
        CHECK(id.size() == 16);
        // The first object still holds the folder. Once its block has ended, the folder can be
        // opened again and yields the same ID.
        CHECK_THROWS_AS(app::PlayersFolder(folder.path), std::runtime_error);
    }
    CHECK(app::PlayersFolder(folder.path).DeviceId() == id);
    CHECK_THROWS_AS(app::PlayersFolder("/proc/nowhere"), std::runtime_error);
}

TEST_CASE("a restart ends the run, awaits the work of everybody who requested one, and begins the next run") {
    Program program;
    Promise<> first, second;
    program.app->Restart(first.Wait());
    program.app->Restart(program.game.service->Save());  // belongs to the run that ends, so it can't be awaited
    CHECK(program.game.text == "begin ");
    // The restart was only requested until now. This frame ends the run, and with it the service
    // whose Save would have taken another second, then waits for first.
    program.app->PlayFrame();
    CHECK(program.game.text == "begin end ");
    // A request made between two runs extends the wait: resolving first alone doesn't begin the
    // next run.
    program.app->Restart(second.Wait());
    first.Resolve();
    program.app->PlayFrame();
    CHECK(program.game.text == "begin end ");
    second.Resolve();
    program.app->PlayFrame();
    CHECK(program.game.text == "begin end begin ");
    program.app.reset();
    CHECK(program.game.text == "begin end begin end ");
}
