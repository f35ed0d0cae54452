// A garden that support has mended: it comes with a version of the game as the file "db_file_patcher/PLAYER ID", for
// one player, and takes the place of theirs once.
#pragma once
#include <filesystem>

namespace Game {

struct DbFilePatcher {
    // Once for each version. If there is one, the game restarts, and the next start puts it in place.
    static void Execute();
    // Nobody may have the database open.
    static void PutInPlace();
    static std::filesystem::path WaitingFile();
};

}  // namespace Game
