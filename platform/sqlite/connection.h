// One open SQLite file. Statements are prepared once and cached, arguments are bound, and every call that can fail
// returns an error: "could not read" never looks like "no rows".
//
// Writes go to a write-ahead log (WAL) beside the file. If the app is killed, nothing is lost; if the battery runs out,
// the last moments at most. Checkpoint() copies the log into the file; call it when a few milliseconds don't matter.
//
// A connection belongs to one thread at a time.
#pragma once
#include <cstddef>
#include <cstdint>
#include <expected>
#include <filesystem>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/sqlite/query.h"

struct sqlite3;
struct sqlite3_stmt;

namespace pond::db {

struct Error {
    int code = 0;      // SQLite's extended code
    std::string text;  // SQLite's message
    int line = 0;      // in a script, else 0
    int system = 0;    // errno of a file system error, else 0
    int Primary() const { return code & 0xff; }
};
template <class T>
using Result = std::expected<T, Error>;

enum class Kind { Integer = 1, Real = 2, Text = 3, Bytes = 4, Null = 5 };

// A row of a result, valid only during the callback that receives it.
class Row {
  public:
    explicit Row(sqlite3_stmt* statement) : statement_(statement) {}
    int Columns() const;
    std::string_view Name(int column) const;
    Kind KindOf(int column) const;
    // Converted by SQLite's rules if the column has another type; null becomes 0 or "".
    int64_t Integer(int column) const;
    int Int(int column) const;  // clamped to the range of int
    double Real(int column) const;
    std::string_view Text(int column) const;
    std::span<const std::byte> Bytes(int column) const;

  private:
    sqlite3_stmt* statement_;
};

enum class Access { ReadAndWrite, OnlyRead };

class Connection {
  public:
    Connection() = default;
    virtual ~Connection();
    Connection(const Connection&) = delete;

    // Creates the file if `access` allows writing. One connection opens one file.
    Result<void> Open(const std::filesystem::path& file, Access access = Access::ReadAndWrite);
    Result<void> Close();
    bool IsOpen() const { return handle_ != nullptr; }
    const std::filesystem::path& File() const { return file_; }

    // Runs all statements of a text with the same arguments, up to the first one that fails.
    [[nodiscard]] Result<void> Run(const Query& query) { return Read(query, {}); }
    // Calls `each` for every row, and `start` once before them, even if there are none. Statements without rows may
    // precede those with rows.
    using RowHandler = std::function<void(const Row&)>;
    [[nodiscard]] Result<void> Read(const Query& query, const RowHandler& each, const RowHandler& start = {});

    // Checks whether the statements of a text could run now, without running them.
    [[nodiscard]] Result<void> Check(std::string_view text);

    // Runs a schema script: statements without placeholders, which aren't cached.
    [[nodiscard]] Result<void> RunScript(const std::string& sql);

    int64_t LastId() const;                   // of the row inserted last
    int Commits() const { return commits_; }  // number of commits since the file was opened

    // Copies the log into the file if it has grown, which takes a few milliseconds.
    void Checkpoint();
    // Forces the last writes to the disk: at once, or when the open unit of work is committed. For purchases and
    // whatever else must not be lost even if the battery runs out.
    Result<void> FlushToDisk();
    // Runs a callback once the outermost open unit of work is committed, or at once if none is open; never if the unit
    // in which it was added is rolled back. An exception is logged, and neither undoes anything nor stops other
    // callbacks. Of several with the same `subject`, only the last one runs.
    void AfterCommit(std::function<void()> run, const void* subject = nullptr);
    // Rejects all writes from now on, until the file is opened again.
    void Freeze();

    sqlite3* Handle() const { return handle_; }

  protected:
    virtual void OnError(const Error&) {}
    // Called after a rollback: the program's memory may still hold the discarded changes.
    virtual void OnRollback() {}

  private:
    friend class UnitOfWork;
    struct Finalize {
        void operator()(sqlite3_stmt* statement) const;
    };
    struct Statement {
        std::unique_ptr<sqlite3_stmt, Finalize> handle;  // null for blanks and comments
        size_t length = 0;                               // of its text
    };
    struct TextHash : std::hash<std::string_view> {
        using is_transparent = void;
    };

    Result<Statement*> FindOrPrepare(std::string_view text);  // finds or prepares the first statement of the text
    Result<Statement> Prepare(std::string_view text);
    Result<void> RunStatement(sqlite3_stmt* statement, const Query& query, const RowHandler& each,
                              const RowHandler* start);
    std::unexpected<Error> Fail(int code);
    std::unexpected<Error> Fail(Error error);
    void EndOutermostUnit();
    void RunAfterCommit();

    sqlite3* handle_ = nullptr;
    std::filesystem::path file_;
    std::unordered_map<std::string, Statement, TextHash, std::equal_to<>> statements_;
    int logPages_ = 0;  // in the log and not yet in the file
    int commits_ = 0;
    int openUnits_ = 0;
    bool hasFailed_ = false;     // a statement of the open unit of work failed
    bool isRolledBack_ = false;  // that unit, or one inside it, was rolled back
    bool isToBeSecured_ = false;
    struct Afterwards {
        std::function<void()> run;
        const void* subject;
    };
    std::vector<Afterwards> afterCommit_;
};

// A unit of work is a transaction, usually with everything that one action of the player changes:
//     db::UnitOfWork work(connection);
//     ... any number of writes, also in functions that open a unit of their own ...
//     return work.Commit();
// Writes needn't be checked one by one: after a failed one, Commit() rolls everything back and returns false. Without
// Commit(), the destructor rolls the unit back; a nested unit is rolled back alone. A unit must begin and end within
// one call, never across a co_await, since others would write into it.
class UnitOfWork {
  public:
    explicit UnitOfWork(Connection& connection);
    ~UnitOfWork();
    UnitOfWork(const UnitOfWork&) = delete;
    [[nodiscard]] bool Commit();
    // Like Commit(), for callers that have nothing to do after a failure: Connection::OnRollback() handles it, and the
    // game restarts from what is stored.
    void CommitOrRestart() { End(true); }

  private:
    bool End(bool isGood);

    Connection& connection_;
    size_t afterCommitBefore_;  // number of callbacks when it began
    bool isOpen_ = true;
};

}  // namespace pond::db
