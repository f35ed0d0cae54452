/*
 * Runs SQL on one SQLite file and groups writes into transactions that can be nested. Read() cuts
 * a text into statements, takes each from the cache or prepares it with the placeholders
 * rewritten, then binds the arguments and steps through the rows. Fail() reports an error and
 * marks the open unit of work, which blocks its further writes and makes its commit a rollback.
 * Units share a counter and flags in the connection; when the outermost one ends, the postponed
 * work follows: flushing, OnRollback() and callbacks.
 */
#include "platform/sqlite/connection.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include <cctype>
#include <limits>
#include <type_traits>

#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/texts.h"
#include "platform/outside/environment.h"

namespace pond::db {
namespace {

// SQLite's default file system with the game's clock, so that 'now' in a query is the game's time.
const char* FileSystem() {
    // Static because SQLite keeps the pointer after registration.
    static const sqlite3_vfs made = [] {
        sqlite3_vfs vfs = *sqlite3_vfs_find(nullptr);
        vfs.zName = "game_clock";
        vfs.pNext = nullptr;
        vfs.xCurrentTimeInt64 = [](sqlite3_vfs*, sqlite3_int64* milliseconds) {
            // SQLite counts milliseconds from Julian day 0. This date begins at day 1,721,425.5,
            // and a day has 86,400,000 ms.
            constexpr int64_t dayOneAsJulian = 148'731'163'200'000;  // 0001-01-01
            *milliseconds = dayOneAsJulian + TheEnvironment().UtcNow().ticks / (TimeSpan::TicksPerSecond / 1000);
            return SQLITE_OK;
        };
        return vfs;
    }();
    static const int registered = sqlite3_vfs_register(const_cast<sqlite3_vfs*>(&made), 0);
    // With null, sqlite3_open_v2() takes the default file system: files still open, but 'now' is
    // the system's time.
    return registered == SQLITE_OK ? made.zName : nullptr;
}

// Only these errors set errno; after others, it would be outdated.
int SystemError(sqlite3* handle, int code) {
    // The low byte of an extended code is the primary one: 266 (SQLITE_IOERR_READ) & 0xff is 10
    // (SQLITE_IOERR).
    const int primary = code & 0xff;
    return handle && (primary == SQLITE_IOERR || primary == SQLITE_CANTOPEN) ? sqlite3_system_errno(handle) : 0;
}

// Returns the end of the placeholder at `begin`, such as "{12}", or `begin` if there is none.
size_t PlaceholderEnd(std::string_view text, size_t begin) {
    size_t end = begin + 1;
    while (end < text.size() && IsDigit(text[end])) end++;
    // For "{12}" at 0, `end` stops at 3, the brace, and 4 is returned. "{}" and "{x}" aren't
    // placeholders.
    return text[begin] == '{' && end > begin + 1 && end < text.size() && text[end] == '}' ? end + 1 : begin;
}

// Turns "{0}" into "?1 " and so on. The length stays the same, so that an offset fits both texts.
std::expected<std::string, std::string> ToSqliteParameters(std::string_view text) {
    std::string result(text);
    for (size_t i = 0; i < text.size(); i++) {
        char c = text[i];
        // A doubled quote, as in 'it''s', simply counts as two quoted texts in a row.
        if (c == '\'' || c == '"') {
            size_t end = text.find(c, i + 1);
            if (end == std::string_view::npos) break;
            // SQLite would take a placeholder in quotes for plain text and silently ignore the
            // argument, hence the error.
            for (size_t inside = i + 1; inside < end; inside++) {
                if (PlaceholderEnd(text, inside) == inside) continue;
                return std::unexpected(fmt::format("{} must not be in quotes", text.substr(i, end + 1 - i)));
            }
            i = end;
        } else if (text.substr(i, 2) == "--") {
            // Skips the comment, so that an apostrophe in it doesn't start a quoted text.
            i = std::min(text.find('\n', i), text.size());
        } else if (size_t end = c == '{' ? PlaceholderEnd(text, i) : i; end != i) {
            // SQLite counts parameters from 1. The new text fits, because adding 1 brings one more
            // digit at most and the braces leave room for it: "{9}" becomes "?10", and "{12}"
            // becomes "?13 " with a space.
            const int index = ParseNumber<int>(text.substr(i + 1, end - i - 2)).value_or(0);
            std::string parameter = fmt::format("{:<{}}", fmt::format("?{}", index + 1), end - i);
            result.replace(i, end - i, parameter);
            i = end - 1;
        }
    }
    return result;
}

// SQLITE_STATIC means that SQLite doesn't copy texts and bytes, so the query must outlive the run.
// Old pointers in a cached statement do no harm, since RunStatement() binds all parameters again
// before stepping.
int Bind(sqlite3_stmt* statement, int index, const Arg& arg) {
    return std::visit([&]<class T>(const T& value) {
        // An empty blob needs its own call below: a null pointer given to sqlite3_bind_blob64()
        // would store NULL instead.
        if constexpr (std::is_same_v<T, int64_t>)
            return sqlite3_bind_int64(statement, index, value);
        else if constexpr (std::is_same_v<T, double>)
            return sqlite3_bind_double(statement, index, value);
        else if constexpr (std::is_same_v<T, std::string>)
            return sqlite3_bind_text64(statement, index, value.data(), value.size(), SQLITE_STATIC, SQLITE_UTF8);
        else if constexpr (std::is_same_v<T, Bytes>)
            return value.empty() ? sqlite3_bind_zeroblob(statement, index, 0)
                                 : sqlite3_bind_blob64(statement, index, value.data(), value.size(), SQLITE_STATIC);
        else
            return sqlite3_bind_null(statement, index);
    }, arg.Held());
}

}  // namespace

int Row::Columns() const { return sqlite3_column_count(statement_); }
std::string_view Row::Name(int column) const { return sqlite3_column_name(statement_, column); }
// The values of Kind equal SQLite's type codes. Ask before reading the value in another type,
// since the type is undefined after a conversion.
Kind Row::KindOf(int column) const { return static_cast<Kind>(sqlite3_column_type(statement_, column)); }
int64_t Row::Integer(int column) const { return sqlite3_column_int64(statement_, column); }
int Row::Int(int column) const {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<int64_t>(Integer(column), Limits::min(), Limits::max()));
}
double Row::Real(int column) const { return sqlite3_column_double(statement_, column); }
std::string_view Row::Text(int column) const {
    // The text must be fetched before its length, because a conversion to text can change the
    // number of bytes. The view ends with the next step or conversion.
    auto text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
    return {text ? text : "", static_cast<size_t>(sqlite3_column_bytes(statement_, column))};
}
std::span<const std::byte> Row::Bytes(int column) const {
    auto bytes = static_cast<const std::byte*>(sqlite3_column_blob(statement_, column));
    return {bytes, static_cast<size_t>(sqlite3_column_bytes(statement_, column))};
}

void Connection::Finalize::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Connection::~Connection() {
    if (IsOpen()) (void)Connection::Close();
}

Result<void> Connection::Open(const std::filesystem::path& file, Access access) {
    int flags = access == Access::OnlyRead ? SQLITE_OPEN_READONLY : SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE;
    int code = sqlite3_open_v2(file.c_str(), &handle_, flags | SQLITE_OPEN_EXRESCODE, FileSystem());
    if (code != SQLITE_OK) {
        // Even a failed open usually leaves a handle, which must be closed. The message belongs to
        // it, so it is copied first.
        Error error{code, handle_ ? sqlite3_errmsg(handle_) : sqlite3_errstr(code), 0, SystemError(handle_, code)};
        sqlite3_close(std::exchange(handle_, nullptr));
        return Fail(std::move(error));
    }
    file_ = file;
    // Waits up to 500 ms for another connection's lock before a statement fails with SQLITE_BUSY.
    sqlite3_busy_timeout(handle_, 500);
    if (access == Access::OnlyRead) return {};
    // SQLite opens a write-protected file read-only, and all moves would be lost.
    if (sqlite3_db_readonly(handle_, "main") == 1) {
        (void)Close();
        return Fail({SQLITE_READONLY, "the file is write-protected", 0, EROFS});
    }
    // Replaces SQLite's own checkpoint, which would come in the middle of a frame.
    sqlite3_wal_hook(handle_, [](void* self, sqlite3* database, const char*, int pages) {
        // SQLite passes the size of the whole log, not of this commit, so the number is replaced
        // rather than added.
        static_cast<Connection*>(self)->logPages_ = pages;
        static_cast<Connection*>(self)->commits_++;
        constexpr int maxLogPages = 4000;  // 16 MB: Checkpoint() wasn't called for a very long time
        if (pages >= maxLogPages) sqlite3_wal_checkpoint(database, nullptr);
        return SQLITE_OK;  // an error would look like a failed commit, which is already done
    }, this);
    // In WAL mode, NORMAL doesn't sync the log at each commit, which keeps commits fast.
    // FlushToDisk() does it on demand.
    auto prepared = RunScript("PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL; PRAGMA temp_store=MEMORY");
    if (!prepared) (void)Close();
    return prepared;
}

Result<void> Connection::Close() {
    // Statements must go first: sqlite3_close() refuses with SQLITE_BUSY while any exist, and the
    // connection would stay open.
    statements_.clear();
    int code = sqlite3_close(handle_);
    if (code != SQLITE_OK) return Fail(code);
    handle_ = nullptr;
    file_.clear();
    logPages_ = commits_ = 0;
    return {};
}

Result<void> Connection::Read(const Query& query, const RowHandler& each, const RowHandler& start) {
    if (!IsOpen()) return Fail({SQLITE_MISUSE, "the database isn't open"});
    if (query.Text().empty()) return Fail({SQLITE_MISUSE, "the query is empty"});
    // Becomes null once passed on, so that only the first statement with columns calls `start`.
    const RowHandler* first = start ? &start : nullptr;
    for (std::string_view rest = query.Text(); !rest.empty();) {
        Result<Statement*> kept = FindOrPrepare(rest);
        if (!kept) return std::unexpected(kept.error());
        // The length was measured in the rewritten text, but fits here because rewriting keeps all
        // offsets.
        rest.remove_prefix((*kept)->length);
        if (!(*kept)->handle) continue;
        const bool hasRows = sqlite3_column_count((*kept)->handle.get()) > 0;
        const RowHandler* begin = hasRows ? std::exchange(first, nullptr) : nullptr;
        // A statement has only one position in its rows. Running it again inside its own row
        // handler would reset the outer loop, so a temporary copy is used.
        if (!sqlite3_stmt_busy((*kept)->handle.get())) {
            if (auto done = RunStatement((*kept)->handle.get(), query, each, begin); !done) return done;
        } else {  // called by a row handler of this very statement
            // `rest` has already moved on, so the statement's text lies just before it.
            Result<Statement> another = Prepare({rest.data() - (*kept)->length, (*kept)->length});
            if (!another) return std::unexpected(another.error());
            if (auto done = RunStatement(another->handle.get(), query, each, begin); !done) return done;
        }
    }
    return {};
}

Result<Connection::Statement*> Connection::FindOrPrepare(std::string_view text) {
    // The key is the whole remaining text, since the end of its first statement is unknown before
    // preparing. "SELECT 1; SELECT 2" makes two entries: the full text and " SELECT 2".
    if (auto found = statements_.find(text); found != statements_.end()) return &found->second;
    Result<Statement> statement = Prepare(text);
    if (!statement) return std::unexpected(statement.error());
    constexpr size_t maxStatements = 300;  // far more than there are, unless ever new texts are composed
    if (statements_.size() >= maxStatements) {
        // Busy statements stay, because a Read() further up the call stack is still stepping
        // through them. This happens before the new entry is added, so the returned pointer is
        // valid.
        std::erase_if(statements_, [](const auto& entry) { return !sqlite3_stmt_busy(entry.second.handle.get()); });
    }
    return &statements_.emplace(text, std::move(*statement)).first->second;
}

Result<Connection::Statement> Connection::Prepare(std::string_view text) {
    auto sql = ToSqliteParameters(text);
    if (!sql) return Fail({SQLITE_ERROR, sql.error()});
    sqlite3_stmt* statement = nullptr;
    const char* end = nullptr;
    // The size includes the final zero, which spares SQLite a copy of the text. The flag tells it
    // that the statement will be kept for long.
    int code = sqlite3_prepare_v3(handle_, sql->c_str(), static_cast<int>(sql->size()) + 1, SQLITE_PREPARE_PERSISTENT,
                                  &statement, &end);
    if (code != SQLITE_OK) return Fail(code);
    return Statement{std::unique_ptr<sqlite3_stmt, Finalize>(statement), static_cast<size_t>(end - sql->c_str())};
}

Result<void> Connection::RunStatement(sqlite3_stmt* statement, const Query& query, const RowHandler& each,
                                      const RowHandler* start) {
    // SQLite may already have ended the transaction, so further writes would be stored by themselves.
    if (hasFailed_ && !sqlite3_stmt_readonly(statement)) {
        // Doesn't go through Fail(), so OnError() hears of the first failure but not of each write
        // refused after it.
        return std::unexpected(Error{SQLITE_ABORT, "the unit of work has already failed"});
    }
    // This is the highest parameter number, not how many occur: "{2}" alone wants 3 arguments.
    // Surplus ones are allowed, since the statements of a text share them.
    int wanted = sqlite3_bind_parameter_count(statement);
    if (static_cast<size_t>(wanted) > query.Args().size()) {
        return Fail(
            {SQLITE_RANGE, fmt::format("{} arguments for {{{}}}: {}", query.Args().size(), wanted - 1, query.Text())});
    }
    // Resets on every way out, also when a row handler throws. Otherwise the statement would stay
    // busy, hold its read lock and reject new bindings.
    struct Reset {
        sqlite3_stmt* statement;
        ~Reset() { sqlite3_reset(statement); }
    } reset{statement};
    for (int i = 0; i < wanted; i++) {
        if (int code = Bind(statement, i + 1, query.Args()[i]); code != SQLITE_OK) return Fail(code);
    }
    Row row(statement);
    // No step has been made yet, so the row has column names here but no values.
    if (start) (*start)(row);
    int code;
    while ((code = sqlite3_step(statement)) == SQLITE_ROW) {
        if (each) each(row);
    }
    if (code != SQLITE_DONE) return Fail(code);
    return {};
}

Result<void> Connection::Check(std::string_view text) {
    if (!IsOpen()) return Fail({SQLITE_MISUSE, "the database isn't open"});
    // Nothing is run, so a text that creates a table and then reads it fails here. A failure also
    // marks an open unit of work as failed.
    while (!text.empty()) {
        Result<Statement> statement = Prepare(text);
        if (!statement) return std::unexpected(statement.error());
        text.remove_prefix(statement->length);
    }
    return {};
}

Result<void> Connection::RunScript(const std::string& sql) {
    if (!IsOpen()) return Fail({SQLITE_MISUSE, "the database isn't open"});
    for (const char* rest = sql.c_str(); *rest;) {
        sqlite3_stmt* handle = nullptr;
        const char* end = rest;
        int code = sqlite3_prepare_v2(handle_, rest, -1, &handle, &end);
        std::unique_ptr<sqlite3_stmt, Finalize> statement(handle);
        while (handle && (code = sqlite3_step(handle)) == SQLITE_ROW) continue;
        if (code != SQLITE_OK && code != SQLITE_DONE) {
            // The offset is -1 if the error has no position; then the statement's start is used.
            // It may begin with the line break after the previous semicolon, which must be skipped
            // to get the right line.
            const char* position = rest + std::max(sqlite3_error_offset(handle_), 0);
            while (std::isspace(static_cast<unsigned char>(*position))) position++;
            const int line = static_cast<int>(std::count(sql.c_str(), position, '\n')) + 1;
            return Fail({code, sqlite3_errmsg(handle_), line, SystemError(handle_, code)});
        }
        rest = end;
    }
    return {};
}

int64_t Connection::LastId() const { return sqlite3_last_insert_rowid(handle_); }

void Connection::Checkpoint() {
    constexpr int minLogPages = 100;
    // SQLite can't checkpoint inside its own write transaction.
    if (logPages_ < minLogPages || openUnits_ > 0) return;
    int all = 0, done = 0;
    // PASSIVE waits for nobody and may copy only a part: with 250 pages in the log and 200 copied,
    // 50 remain. If the database is busy, the count stays as it is and a later call tries again.
    int code = sqlite3_wal_checkpoint_v2(handle_, nullptr, SQLITE_CHECKPOINT_PASSIVE, &all, &done);
    if (code == SQLITE_OK) {
        logPages_ = all - done;
        // The first write into an empty log waits for the disk: better now than in the player's next move.
        if (logPages_ == 0) (void)RunScript("PRAGMA user_version=1");
    } else if ((code & 0xff) != SQLITE_BUSY) {
        (void)Fail(code);
    }
}

Result<void> Connection::FlushToDisk() {
    // Inside a unit there is no commit to secure yet, so EndOutermostUnit() calls this again.
    isToBeSecured_ = openUnits_ > 0;
    if (isToBeSecured_) return {};
    sqlite3_file* log = nullptr;
    int code = sqlite3_file_control(handle_, nullptr, SQLITE_FCNTL_JOURNAL_POINTER, &log);
    // `pMethods` is null while the log file isn't open; then there is nothing to sync.
    if (code == SQLITE_OK && log->pMethods) code = log->pMethods->xSync(log, SQLITE_SYNC_NORMAL);
    if (code != SQLITE_OK) return Fail(code);
    return {};
}

void Connection::Freeze() { (void)RunScript("PRAGMA query_only=ON"); }

std::unexpected<Error> Connection::Fail(int code) {
    return Fail({code, sqlite3_errmsg(handle_), 0, SystemError(handle_, code)});
}

std::unexpected<Error> Connection::Fail(Error error) {
    // Any error inside a unit dooms it, even one from reading. Outside a unit the flag stays
    // false, so later writes aren't refused.
    hasFailed_ = openUnits_ > 0;
    OnError(error);
    return std::unexpected(std::move(error));
}

void Connection::AfterCommit(std::function<void()> run, const void* subject) {
    afterCommit_.push_back({std::move(run), subject});
    if (openUnits_ == 0) RunAfterCommit();
}

// The callbacks may open units of work and add further callbacks.
void Connection::RunAfterCommit() {
    // Takes the list away first, since callbacks that add others would change it during the loop.
    const std::vector<Afterwards> all = std::exchange(afterCommit_, {});
    for (auto one = all.begin(); one != all.end(); ++one) {
        const auto isSame = [&](const Afterwards& later) { return later.subject == one->subject; };
        // Of A, B, A by subject, the second and third run. Callbacks without a subject all run.
        if (one->subject && std::any_of(one + 1, all.end(), isSame)) continue;
        try {
            one->run();
        } catch (...) {
            LogCurrentException("After a commit");
        }
    }
}

UnitOfWork::UnitOfWork(Connection& connection)
    : connection_(connection), afterCommitBefore_(connection.afterCommit_.size()) {
    // The count rises before BEGIN runs, so that a failure there marks this unit and Commit()
    // returns false. IMMEDIATE takes the write lock now rather than at the first write. Nested
    // savepoints can share a name, because SQLite picks the latest.
    bool isOutermost = connection.openUnits_++ == 0;
    (void)connection.Run(isOutermost ? Query("BEGIN IMMEDIATE") : Query("SAVEPOINT inner"));
}

UnitOfWork::~UnitOfWork() {
    if (isOpen_) End(false);
}

bool UnitOfWork::Commit() { return End(true); }

bool UnitOfWork::End(bool isGood) {
    isOpen_ = false;
    bool isOutermost = connection_.openUnits_ == 1;
    // An error in an inner unit makes the outer ones fail too, as only the outermost end clears
    // the flag. An inner unit that is merely abandoned leaves the outer one intact.
    isGood =
        isGood && !connection_.hasFailed_ && connection_.Run(isOutermost ? Query("COMMIT") : Query("RELEASE inner"));
    if (!isGood) {
        connection_.isRolledBack_ = true;
        // Drops the callbacks added since this unit began, including those of inner units that
        // were committed.
        connection_.afterCommit_.resize(afterCommitBefore_);
        // After some errors, such as a full disk, SQLite has already rolled back by itself, and
        // another ROLLBACK would fail. ROLLBACK TO keeps the savepoint, so RELEASE must remove it.
        if (connection_.IsOpen() && !sqlite3_get_autocommit(connection_.Handle())) {
            (void)connection_.RunScript(isOutermost ? "ROLLBACK" : "ROLLBACK TO inner; RELEASE inner");
        }
    }
    // Must come before the next call, where FlushToDisk() and new units check this count.
    connection_.openUnits_--;
    if (isOutermost) connection_.EndOutermostUnit();
    return isGood;
}

void Connection::EndOutermostUnit() {
    // Each flag is cleared before the call that follows it, since OnRollback() and the callbacks
    // may open new units. With the failure flag still set, their writes would be refused.
    hasFailed_ = false;
    if (std::exchange(isToBeSecured_, false)) (void)FlushToDisk();
    if (std::exchange(isRolledBack_, false)) OnRollback();
    RunAfterCommit();
}

}  // namespace pond::db
