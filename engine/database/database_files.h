// The database as a file: replacing it, and copying it while the game uses it.
#pragma once
#include <filesystem>
#include <utility>

#include "platform/base/task.h"

namespace DeduzUrazod {

// Damaged: SQLite reports corruption, or the file is empty. In the later states it can't be read now but may be intact.
enum class DatabaseState { Intact, Damaged, InUse, Refused, DiskFull, Unreadable };
DatabaseState StateOf(const std::filesystem::path& file);

struct DatabaseFileHandler {
    // Replaces `target`, which must not be open, with a copy of `source`. If the process is killed meanwhile, the next
    // Open finds either the old or the new database intact. Returns false if `source` is missing or damaged, and throws
    // if the disk is full; both leave the old database in place.
    static bool Replace(const std::filesystem::path& source, const std::filesystem::path& target);
    // Completes an interrupted replacement. SqliteConnection calls it before it opens a file.
    static void FinishReplacement(const std::filesystem::path& target);
    // Deletes the database, which must not be open. The next Open creates a new one.
    static void Remove(const std::filesystem::path& target);
};

// Makes a consistent copy of a database that may be in use. It has its own connection, so it works on any thread.
class SqliteBackupBuilder {
  public:
    SqliteBackupBuilder(std::filesystem::path source, std::filesystem::path destination)
        : source_(std::move(source)), destination_(std::move(destination)) {}
    // Copies synchronously. Logs an error and returns false if that fails, also because the database is locked.
    bool CreateBackup() const { return Copy(false); }
    // Copies on a background thread, and waits while the database is locked.
    Task<bool> CreateBackupAsync() const {
        return Background([self = *this] { return self.Copy(true); });
    }

  private:
    bool Copy(bool waitsForLock) const;
    std::filesystem::path source_, destination_;
};

}  // namespace DeduzUrazod
