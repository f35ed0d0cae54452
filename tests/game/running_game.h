// The real game with its own content, started by a new player and controlled by the test. Time only passes in Wait().
#pragma once
#include <doctest/doctest.h>

#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/outside/environment.h"
#include "tests/temporary_folder.h"

struct RunningGame {
    TemporaryFolder folder;
    Game::Startup game;
    std::optional<app::App> app;

    explicit RunningGame(const std::string& until = "cell_00") {
        DescribeProgram();
        app.emplace(app::Options{.data = folder.path, .content = PONDRA_CONTENT, .isOffscreen = true}, false, game);
        for (int frame = 0; frame < 10000 && !app::FindVisible(until); frame++) app->PlayFrame();
        REQUIRE(app::FindVisible(until));
    }
    void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1.0 / 60) {
            TheEnvironment().Advance(TimeSpan::Seconds(1.0 / 60));
            app->PlayFrame();
        }
    }
};
