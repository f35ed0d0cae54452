// Packs finished log files into a few archives, together with a copy of the player's database if one was requested. The
// newest archive is extended until it is large enough; the oldest ones are deleted.
#pragma once
#include <filesystem>

#include "platform/base/task.h"

namespace DeduzUrazod {

struct LogBackupHelper {
    // Returns false if something is left for the next call, except for logs that can't be read.
    static Task<bool> Backup(Owner& owner);
    // Copies the database for the next archive. A Backup() in the meantime waits for the copy.
    static Task<> PrepareDatabaseBackup(Owner& owner);

    // The work of both functions, callable on any thread. `current` is still being written, and is left out.
    static bool PackLogs(const std::filesystem::path& folder, const std::filesystem::path& current);
    static bool CopyDatabase(const std::filesystem::path& database, const std::filesystem::path& folder);
};

}  // namespace DeduzUrazod
