// The real game with its own content, controlled by the test. Time only passes in Wait().
#pragma once
#include <doctest/doctest.h>

#include <filesystem>
#include <optional>
#include <string>

#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/outside/environment.h"
#include "tests/temporary_folder.h"

struct FullGameInFolder {
    Game::Startup game;
    std::optional<pond::app::App> app;

    // Continues the game in this folder, if there is one.
    explicit FullGameInFolder(const std::filesystem::path& folder, const std::string& until = "cell_00") {
        DescribeProgram();
        app.emplace(pond::app::Options{.data = folder, .content = PONDRA_CONTENT, .isOffscreen = true}, game);
        for (int frame = 0; frame < 10000 && !pond::app::FindVisible(until); frame++) app->PlayFrame();
        REQUIRE(pond::app::FindVisible(until));
    }
    void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1.0 / 60) {
            pond::TheEnvironment().Advance(pond::TimeSpan::Seconds(1.0 / 60));
            app->PlayFrame();
        }
    }
};

struct NewFolder {
    TemporaryFolder folder;
};

// The game of a new player.
struct FullGame : NewFolder, FullGameInFolder {
    explicit FullGame(const std::string& until = "cell_00") : FullGameInFolder(folder.path, until) {}
};
