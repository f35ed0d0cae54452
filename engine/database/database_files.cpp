/*
 * Checks, replaces, deletes and copies SQLite files. A replacement goes through two staged names:
 * the bytes are written to ".copy" and checked there, then renamed to ".new", and
 * FinishReplacement puts that in place of the target. Before ".new" exists, the old database stays
 * valid; afterwards, FinishReplacement can be repeated until it succeeds. Backups instead use
 * SQLite's backup interface through OpenCopy, which reads from a connection of its own.
 */
#include "engine/database/database_files.h"

#include <sqlite3.h>

#include <chrono>
#include <thread>

#include "engine/database/sqlite_connection.h"
#include "platform/base/log.h"
#include "platform/files/files.h"

namespace DeduzUrazod {
namespace {

// Appends without a separator: "a.db" and ".new" give "a.db.new", a file in the same folder.
std::filesystem::path WithSuffix(std::filesystem::path file, std::string_view ending) { return file += ending; }

bool Fail(std::string_view why, int code = SQLITE_OK) {
    LogError("Backup error. {}{}", why, code == SQLITE_OK ? "" : CodeName(code));
    return false;
}

// A copy in progress. The destructor closes whatever is still open.
struct OpenCopy {
    db::Connection source;
    sqlite3* destination = nullptr;
    sqlite3_backup* backup = nullptr;

    // The backup has to be finished first, because SQLite refuses to close a connection that still
    // has one. Both calls accept null, so this works after a partial Begin and after Finish.
    ~OpenCopy() {
        sqlite3_backup_finish(backup);
        sqlite3_close(destination);
    }
    bool Begin(const std::filesystem::path& from, const std::filesystem::path& to) {
        if (!source.Open(from, db::Access::OnlyRead)) return Fail("Connection is not opened.");
        int code = sqlite3_open_v2(to.c_str(), &destination,
                                   SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_EXRESCODE, nullptr);
        if (code != SQLITE_OK) return Fail("Can't create database for backup. ", code);
        backup = sqlite3_backup_init(destination, "main", source.Handle(), "main");
        return backup || Fail("Can't init backup.");
    }
    // -1 asks for all remaining pages at once. Success is SQLITE_DONE, so SQLITE_OK counts as not
    // finished yet.
    int Step() { return sqlite3_backup_step(backup, -1); }
    static bool IsBusy(int code) { return code == SQLITE_OK || code == SQLITE_BUSY || code == SQLITE_LOCKED; }
    bool Finish() {
        // Clearing the pointer first keeps the destructor from finishing the backup twice. This
        // call also returns a fatal error from an earlier Step.
        int code = sqlite3_backup_finish(std::exchange(backup, nullptr));
        if (code != SQLITE_OK) return Fail("Can't finish backup. ", code);
        code = sqlite3_close(std::exchange(destination, nullptr));
        if (code != SQLITE_OK) return Fail("Connection is not closed. ", code);
        return true;
    }
};

}  // namespace

static DatabaseState StateFrom(const db::Error& error) {
    // The system error is checked first, because SQLite can report a full disk as a general I/O
    // error.
    if (error.system == ENOSPC || error.system == EDQUOT) return DatabaseState::DiskFull;
    switch (error.Primary()) {
        case SQLITE_CORRUPT:
        case SQLITE_NOTADB: return DatabaseState::Damaged;
        case SQLITE_BUSY:
        case SQLITE_LOCKED: return DatabaseState::InUse;
        case SQLITE_CANTOPEN:
        case SQLITE_PERM:
        case SQLITE_READONLY: return DatabaseState::Refused;
        case SQLITE_FULL: return DatabaseState::DiskFull;
        default: return DatabaseState::Unreadable;
    }
}

DatabaseState StateOf(const std::filesystem::path& file) {
    db::Connection connection;
    if (const auto opened = connection.Open(file); !opened) return StateFrom(opened.error());
    std::string answer;
    const auto checked = connection.Read("PRAGMA quick_check(1)", [&](const db::Row& row) { answer = row.Text(0); });
    if (!checked) return StateFrom(checked.error());
    bool hasTables = false;
    // SQLite accepts an empty file as a valid database and the check above answers "ok", so at
    // least one schema entry is required too.
    const auto looked = connection.Read("SELECT 1 FROM sqlite_master LIMIT 1", [&](auto&) { hasTables = true; });
    if (!looked) return StateFrom(looked.error());
    if (answer != "ok" || !hasTables) return DatabaseState::Damaged;
    const auto closed = connection.Close();
    return closed ? DatabaseState::Intact : StateFrom(closed.error());
}

bool DatabaseFileHandler::Replace(const std::filesystem::path& source, const std::filesystem::path& target) {
    auto bytes = files::Read(source);
    if (!bytes && bytes.error().problem == files::Problem::NotFound) return false;
    if (!bytes) throw std::runtime_error(bytes.error().text);
    const std::filesystem::path copy = WithSuffix(target, ".copy");
    // StateOf opens the copy with SQLite, which could otherwise apply this old log to the new
    // bytes.
    std::filesystem::remove(WithSuffix(copy, "-wal"));  // left by an interrupted copy
    if (auto staged = files::Write(copy, *bytes); !staged) throw std::runtime_error(staged.error().text);
    // Checks the written copy rather than the source, so errors made while copying are found as
    // well.
    if (StateOf(copy) != DatabaseState::Intact) {
        std::filesystem::remove(copy);
        LogError("DatabaseFileHandler: {} is not an intact database", source.string());
        return false;
    }
    // This rename commits the replacement: the new database is complete and on the disk, next to the old one.
    std::filesystem::rename(copy, WithSuffix(target, ".new"));
    FinishReplacement(target);
    return true;
}

void DatabaseFileHandler::FinishReplacement(const std::filesystem::path& target) {
    std::filesystem::path staged = WithSuffix(target, ".new");
    if (!std::filesystem::exists(staged)) return;
    // SQLite must not apply the old write-ahead log to the new file.
    std::filesystem::remove(WithSuffix(target, "-wal"));
    std::filesystem::remove(WithSuffix(target, "-shm"));
    // Must come last: as long as ".new" exists, an interrupted call can simply be repeated.
    std::filesystem::rename(staged, target);
}

// Deletes the database before its log: SQLite discards the log of a missing database, but a lost log damages one.
void DatabaseFileHandler::Remove(const std::filesystem::path& target) {
    // ".new" goes first, or FinishReplacement could bring it back after an interrupted deletion.
    // The empty suffix is the database itself.
    for (const char* ending : {".new", "", "-wal", "-shm"}) std::filesystem::remove(WithSuffix(target, ending));
}

bool SqliteBackupBuilder::Copy(bool waitsForLock) const {
    OpenCopy copy;
    if (!copy.Begin(source_, destination_)) return false;
    int code = copy.Step();
    // Retries every 250 ms without a limit if `waitsForLock` is set; otherwise the single Step
    // above decides. Any code that isn't busy, including an error, goes to Finish, which tells
    // success from failure.
    for (; OpenCopy::IsBusy(code) && waitsForLock; code = copy.Step()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(250));
    }
    return OpenCopy::IsBusy(code) ? Fail("Incorrect database state: ", code) : copy.Finish();
}

}  // namespace DeduzUrazod
