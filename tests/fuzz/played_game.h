// One game for all targets, since services and the database exist only once per process. It is never destroyed: the log
// and other globals that it needs are gone before its destructor would run.
#pragma once
#include <filesystem>

#include "tests/game/game_without_view.h"

inline Game::GameWithoutView& TheGame() {
    struct Folder {
        std::filesystem::path path;
        ~Folder() { std::filesystem::remove_all(path); }
    };
    static Game::GameWithoutView& game = *new Game::GameWithoutView;
    static const Folder folder{game.database.folder.path};
    return game;
}
