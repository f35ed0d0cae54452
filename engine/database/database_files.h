// The database as a file: putting another one in its place, and copying it while the game goes on.
#pragma once
#include <filesystem>

#include "platform/base/task.h"

namespace DeduzUrazod {

// Damaged is only what SQLite calls so, or an empty file. All others may be whole, and can't be read just now.
enum class DatabaseState { Whole, Damaged, InUse, Refused, DiskFull, Unreadable };
DatabaseState StateOf(const std::filesystem::path& file);

struct DatabaseFileHandler {
    // Puts a copy of `source` in the place of `target`, which nobody may have open. Killed at any moment, the next
    // opening finds the old database or the new one, whole. False when there is no source or it is damaged; a full
    // disk throws. Both leave the old.
    static bool Replace(const std::filesystem::path& source, const std::filesystem::path& target);
    // The rest of a replacement that was cut short. SqliteConnection calls it before it opens a file.
    static void FinishReplacement(const std::filesystem::path& target);
    // Nobody may have it open. The next opening makes a new one.
    static void Remove(const std::filesystem::path& target);
};

// A whole copy of a database that others may be using. It has a connection of its own, so any thread may make one.
class SqliteBackupBuilder {
  public:
    SqliteBackupBuilder(std::filesystem::path source, std::filesystem::path destination)
        : source_(std::move(source)), destination_(std::move(destination)) {}
    // At once; false, with an error line, also when somebody keeps the database for themselves just now.
    bool CreateBackup() const { return Copy(false); }
    // On a thread, and waits for such others.
    Task<bool> CreateBackupAsync() const {
        return Background([self = *this] { return self.Copy(true); });
    }

  private:
    bool Copy(bool isPatient) const;
    std::filesystem::path source_, destination_;
};

}  // namespace DeduzUrazod
