// The real game, which downloads newer content when it starts.
#pragma once
#include <optional>

#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "tests/game/published_content.h"
#include "tests/temporary_folder.h"

struct FullGameWithUpdates {
    TemporaryFolder folder;
    PublishedContent server{folder.path / "server"};
    Game::Startup game;
    std::optional<pond::app::App> app;

    // Continues the game, if there is one.
    void Start() {
        DescribeProgram();
        app.reset();
        app.emplace(pond::app::Options{.data = folder.path / "data", .content = PONDRA_CONTENT, .isOffscreen = true},
                    game);
    }
    void Play(int frames) {
        while (frames-- > 0) {
            app->PlayFrame();
            app->AwaitNextFrame();  // threads load and install
        }
    }
    bool Await(const char* name) {
        for (int frames = 0; frames < 5000 && !pond::app::FindVisible(name); ++frames) Play(1);
        return pond::app::FindVisible(name) != nullptr;
    }
};
