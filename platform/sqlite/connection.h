// One open SQLite file. Statements are prepared once and kept, arguments are bound, and every call that can fail says
// so: "could not read" never looks like "nothing there".
//
// The file is written ahead to a log beside it (WAL), so a killed program loses nothing and an empty battery the last
// moments at most. The log flows back into the file when TidyUp is called, at moments when nobody minds a few ms.
//
// A connection belongs to one thread at a time.
#pragma once
#include <expected>
#include <filesystem>
#include <functional>
#include <memory>
#include <span>

#include "platform/sqlite/query.h"

struct sqlite3;
struct sqlite3_stmt;

namespace db {

struct Error {
    int code = 0;      // SQLite's, extended
    std::string text;  // what SQLite says of it
    int line = 0;      // in a script; 0 elsewhere
    int system = 0;    // errno, where the file system was to blame
    int Primary() const { return code & 0xff; }
};
template <class T>
using Result = std::expected<T, Error>;

enum class Kind { Integer = 1, Real = 2, Text = 3, Bytes = 4, Null = 5 };

// A row of a result, good during the call that it was given to.
class Row {
  public:
    explicit Row(sqlite3_stmt* statement) : statement_(statement) {}
    int Columns() const;
    std::string_view Name(int column) const;
    Kind KindOf(int column) const;
    // Converted by SQLite's rules where the kind is another one; null is 0 and "".
    int64_t Integer(int column) const;
    int Int(int column) const;  // the nearest one to a number beyond its limits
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

    // Makes the file if it may write. One object opens one file.
    Result<void> Open(const std::filesystem::path& file, Access access = Access::ReadAndWrite);
    Result<void> Close();
    bool IsOpen() const { return handle_ != nullptr; }
    const std::filesystem::path& File() const { return file_; }

    // Runs the statements of a text one after the other, with the same arguments, up to the first that fails.
    [[nodiscard]] Result<void> Run(const Query& query) { return Read(query, {}); }
    // Calls `each` for every row, and `start` once before them, also when there is none. Statements that give no rows may
    // stand before those that do.
    using RowHandler = std::function<void(const Row&)>;
    [[nodiscard]] Result<void> Read(const Query& query, const RowHandler& each, const RowHandler& start = {});

    // Whether the statements of a text could run now. They don't.
    [[nodiscard]] Result<void> Check(std::string_view text);

    // Statements without placeholders, run once: schema scripts.
    [[nodiscard]] Result<void> RunScript(const std::string& sql);

    int64_t LastId() const;                   // of the row inserted last
    int Commits() const { return commits_; }  // how often something was stored since it was opened

    // Brings the log back into the file if it has grown. Takes some ms then.
    void TidyUp();
    // The last writes, also those of the open unit of work, are on the disk when that call returns.
    // For what can't be lost even with an empty battery: purchases.
    Result<void> Secure();
    // News of a change for others: runs once the outermost open unit of work is stored, or at once where none is
    // open; never when the unit in which it was asked for is undone. A failure is logged, and neither undoes anything
    // nor keeps the others from running. Of several with one `subject` only the last runs.
    void AfterCommit(std::function<void()> run, const void* subject = nullptr);
    // Refuses all writing from now on, until the file is opened again.
    void Freeze();

    sqlite3* Handle() const { return handle_; }

  protected:
    virtual void OnError(const Error&) {}
    // Changes were undone that the program's memory may still hold.
    virtual void OnRollback() {}

  private:
    friend class UnitOfWork;
    struct Finalize {
        void operator()(sqlite3_stmt* statement) const;
    };
    struct Statement {
        std::unique_ptr<sqlite3_stmt, Finalize> handle;  // none for blanks and comments
        size_t length = 0;                               // of its text
    };
    struct TextHash : std::hash<std::string_view> {
        using is_transparent = void;
    };

    Result<Statement*> Keep(std::string_view text);  // the first statement of the text
    Result<Statement> Prepare(std::string_view text);
    Result<void> RunStatement(sqlite3_stmt* statement, const Query& query, const RowHandler& each,
                              const RowHandler* start);
    std::unexpected<Error> Fail(int code);
    std::unexpected<Error> Fail(Error error);
    void EndWholeUnit();
    void RunAfterCommit();

    sqlite3* handle_ = nullptr;
    std::filesystem::path file_;
    std::unordered_map<std::string, Statement, TextHash, std::equal_to<>> statements_;
    int logPages_ = 0;  // written ahead and not yet in the file
    int commits_ = 0;
    int openUnits_ = 0;
    bool hasFailed_ = false;  // something in the open unit of work
    bool isUndone_ = false;   // that unit, or one inside it
    bool isToBeSecured_ = false;
    struct Afterwards {
        std::function<void()> run;
        const void* subject;
    };
    std::vector<Afterwards> afterCommit_;
};

// A unit of work, above all everything that one action of the player changes: all of it is stored or nothing.
//     db::UnitOfWork work(connection);
//     ... any number of writes, also in functions that open a unit of their own ...
//     return work.Commit();
// Writes needn't be checked one by one: after a failed one Commit undoes everything and says false. Without Commit the
// destructor undoes this unit; one inside another is undone alone. It begins and ends within one call, never across a
// wait: others would write into it.
class UnitOfWork {
  public:
    explicit UnitOfWork(Connection& connection);
    ~UnitOfWork();
    UnitOfWork(const UnitOfWork&) = delete;
    [[nodiscard]] bool Commit();

  private:
    bool End(bool isGood);

    Connection& connection_;
    size_t afterCommitBefore_;  // how many waited for the commit when it began
    bool isOpen_ = true;
};

}  // namespace db
