// Finished log files become few archives, together with a copy of the player's database when one was asked for. The newest
// archive takes more until it is large enough; the oldest go.
#pragma once
#include <filesystem>

#include "platform/base/task.h"

namespace DeduzUrazod {

struct LogBackupHelper {
    // False when something is left for the next time, beside logs that can't be read.
    static Task<bool> Backup(Owner& owner);
    // A copy for the next archive. Who packs meanwhile waits for it.
    static Task<> PrepareDatabaseBackup(Owner& owner);

    // The work of the two, on any thread. `current` is being written and stays.
    static bool PackLogs(const std::filesystem::path& folder, const std::filesystem::path& current);
    static bool CopyDatabase(const std::filesystem::path& database, const std::filesystem::path& folder);
};

}  // namespace DeduzUrazod
