// One game for all targets that need one, since services and the database are there only once. It never ends: the log and
// much else that it needs have gone when the program's own things go.
#pragma once
#include "tests/game/whole_game.h"

inline Game::WholeGame& TheGame() {
    struct Folder {
        std::filesystem::path path;
        ~Folder() { std::filesystem::remove_all(path); }
    };
    static Game::WholeGame& game = *new Game::WholeGame;
    static const Folder folder{game.database.folder.path};
    return game;
}
