// Installs a garden that support has repaired. A version of the game contains it as the file "db_file_patcher/PLAYER
// ID", for a single player, whose garden it replaces once.
#pragma once
#include <filesystem>

namespace Game {

struct DbFilePatcher {
    // Runs once per version. If there is a repaired garden, restarts the game, and the next start installs it.
    static void Execute();
    // The database must not be open.
    static void Install();
    static std::filesystem::path WaitingFile();
};

}  // namespace Game
