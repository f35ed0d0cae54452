/*
 * Judges a database by trial on copies and rebuilds one that fails. Inspect() first asks for
 * SQLite's own verdict, then compares an updated copy of the file with a model that the schema
 * scripts build from nothing. Execute() builds such a new database beside the damaged one, copies
 * over the rows that can still be read, closes both and only then swaps the files. The working
 * files lie next to the database under suffixed names and are deleted before each use, since an
 * interrupted run may have left some.
 */
#include "engine/database/database_rescue.h"

#include <sqlite3.h>

#include <algorithm>

#include "engine/database/database_files.h"
#include "platform/base/log.h"

namespace DeduzUrazod {
namespace {

namespace fs = std::filesystem;

// Appends to the file name itself, so "data.db" becomes "data.db-wal". The operator / would start
// a new path component instead.
fs::path WithSuffix(fs::path file, std::string_view ending) { return file += ending; }

// Deletes a database together with the log and the shared memory that SQLite keeps beside it. A
// leftover log could otherwise be taken for that of a new database with the same name. Missing
// files are no error here.
void Remove(const fs::path& file) {
    for (const char* ending : {"", "-wal", "-shm"}) fs::remove(WithSuffix(file, ending));
}

// Keeps a copy of the damaged file and of its write-ahead log, which may hold the newest pages.
bool Replace(const fs::path& rescued, const fs::path& file) {
    fs::path aside = WithSuffix(file, ".damaged");
    // Looks for the first free name, so copies from earlier rescues are never overwritten.
    for (int number = 2; fs::exists(aside); number++) aside = WithSuffix(file, fmt::format(".damaged{}", number));
    try {
        // Both copies are made before the swap, so a failure here leaves the original in its
        // place. The "-shm" file isn't kept, since SQLite rebuilds it from the log.
        for (const char* ending : {"", "-wal"}) {
            const fs::path from = WithSuffix(file, ending);
            if (fs::exists(from)) fs::copy_file(from, WithSuffix(aside, ending));
        }
        if (DatabaseFileHandler::Replace(rescued, file)) return true;
    } catch (const std::exception& error) {  // the disk is full or read-only
        LogException(error, "DatabaseRescue");
    }
    // Reached after an exception as well as after a refused swap. The copy, perhaps incomplete, is
    // of no use while the original is still there.
    Remove(aside);
    return false;
}

struct Table {
    std::string name;
    std::vector<std::string> columns, key, indexes;
};

// Brackets, since SQLite takes an unknown column in double quotes for a string literal.
std::string Quoted(std::string_view name) { return fmt::format("[{}]", name); }
// Joins quoted names with commas and puts the given text after each one: a and b with " DESC"
// become "[a] DESC,[b] DESC".
std::string List(const std::vector<std::string>& names, std::string_view after = "") {
    std::string text;
    for (const std::string& name : names) text += fmt::format("{}{}{}", text.empty() ? "" : ",", Quoted(name), after);
    return text;
}

// Lists the tables of a new database, which the schema scripts have already created.
std::vector<Table> TablesOf(db::Connection& connection) {
    std::vector<Table> tables;
    (void)connection.Read("SELECT name FROM sqlite_master WHERE type='table' AND name NOT LIKE 'sqlite_%'",
                          [&](const db::Row& row) { tables.push_back({std::string(row.Text(0)), {}, {}}); });
    // pk is 0 for a column outside the primary key, else its position in the key, counted from 1.
    // Sorting by it puts the columns of a compound key into key order, which the ORDER BY in
    // CopyRows() relies on.
    for (Table& table : tables) {
        (void)connection.Read({"SELECT name, pk FROM pragma_table_info({0}) ORDER BY pk", table.name},
                              [&](const db::Row& row) {
            table.columns.emplace_back(row.Text(0));
            if (row.Integer(1) > 0) table.key.emplace_back(row.Text(0));
        });
        (void)connection.Read({"SELECT name FROM pragma_index_list({0})", table.name},
                              [&](const db::Row& row) { table.indexes.emplace_back(row.Text(0)); });
    }
    return tables;
}

// Passes a value on with the type it is stored with, as SQLite lets a column hold values of
// different types. Null, the remaining kind, becomes nullptr.
db::Arg Cell(const db::Row& row, int column) {
    switch (row.KindOf(column)) {
        case db::Kind::Integer: return row.Integer(column);
        case db::Kind::Real: return row.Real(column);
        case db::Kind::Text: return row.Text(column);
        case db::Kind::Bytes: return db::Bytes(row.Bytes(column).begin(), row.Bytes(column).end());
        default: return nullptr;
    }
}

// Copies every readable row: from both ends up to the damaged page, then whatever the indexes still reach. Columns that
// the damaged database doesn't have keep their defaults.
void CopyRows(db::Connection& from, db::Connection& to, Table table) {
    // The table is a copy of the caller's, so columns can be dropped from it. If the damaged
    // database lacks the whole table, no column remains, the SELECT below isn't valid SQL and the
    // new table stays as the scripts made it.
    std::erase_if(table.columns, [&](const std::string& column) {
        return !from.Check(fmt::format("SELECT {} FROM {}", Quoted(column), Quoted(table.name)));
    });
    std::string placeholders;
    // Three columns give "{0},{1},{2}"; the doubled braces are fmt's way to write single ones.
    for (size_t i = 0; i < table.columns.size(); i++) placeholders += fmt::format("{}{{{}}}", i ? "," : "", i);
    const std::string name = Quoted(table.name), columns = List(table.columns);
    // Runs one pass over the damaged table in the given order and returns whether it reached the
    // end. Rows read before a fault are already inserted by then. A row that the new table rejects
    // is skipped without ending the pass.
    const auto copy = [&](std::string_view onConflict, const std::string& order) {
        const std::string insert =
            fmt::format("INSERT OR {} INTO {}({}) VALUES({})", onConflict, name, columns, placeholders);
        return from.Read(db::Query::Trusted(fmt::format("SELECT {} FROM {} {}", columns, name, order)),
                         [&](const db::Row& row) {
            std::vector<db::Arg> cells;
            for (int i = 0; i < row.Columns(); i++) cells.push_back(Cell(row, i));
            (void)to.Run(db::Query::Trusted(insert, std::move(cells)));
        });
    };
    // REPLACE lets the player's rows win over rows that the schema scripts have inserted under the
    // same key. NOT INDEXED keeps the pass on the table itself, so a damaged index can't stop it.
    if (copy("REPLACE", "NOT INDEXED")) return;
    // With an integer key from 1 to 100 and a damaged page holding 40 to 60, the first pass yields
    // 1 to 39 and this one 100 down to 61.
    if (!table.key.empty()) (void)copy("REPLACE", "NOT INDEXED ORDER BY " + List(table.key, " DESC"));
    // IGNORE, since rows already copied came from the table itself and must not be overwritten by
    // what a pass through an index finds.
    for (const std::string& index : table.indexes) (void)copy("IGNORE", "INDEXED BY " + Quoted(index));
}

// Returns whether the schema scripts have already filled the table.
bool BelongsToSchema(const Table& table) { return table.name == "schema" || table.name == "querys"; }

}  // namespace

DatabaseState DatabaseRescue::Inspect(const fs::path& file, std::span<const SchemaProfile> profiles) {
    if (!fs::exists(file)) return DatabaseState::Intact;
    if (const DatabaseState state = StateOf(file); state != DatabaseState::Intact) return state;
    // The trial runs on a copy, because updating changes the file and Inspect() must leave the
    // original as it is.
    const fs::path model = WithSuffix(file, ".model"), updated = WithSuffix(file, ".updated");
    Remove(model);
    Remove(updated);
    bool isWhole = true;  // if the two copies can't be made, the scripts or the disk are at fault, not the file
    if (SchemaUpdater::UpdateDatabase(model, profiles) && SqliteBackupBuilder(file, updated).CreateBackup()) {
        db::Connection expected, actual;
        const auto has = [&](const Table& table) {
            // Naming all columns of the model in one SELECT makes the check fail if the table or a
            // single column is missing. No rows are compared.
            return actual.Check(fmt::format("SELECT {} FROM {}", List(table.columns), Quoted(table.name))).has_value();
        };
        // The order matters: the copy has to be updated before it is opened for comparison, and
        // both connections must be open before the tables are listed.
        isWhole = SchemaUpdater::UpdateDatabase(updated, profiles) && expected.Open(model) && actual.Open(updated) &&
                  std::ranges::all_of(TablesOf(expected), has);
    }
    Remove(model);
    Remove(updated);
    return isWhole ? DatabaseState::Intact : DatabaseState::Damaged;
}

bool DatabaseRescue::Execute(const fs::path& file, std::span<const SchemaProfile> profiles) {
    const fs::path rescued = WithSuffix(file, ".rescued");
    Remove(rescued);
    if (!SchemaUpdater::UpdateDatabase(rescued, profiles)) return false;
    db::Connection from, to;
    if (!to.Open(rescued)) return false;
    int count = 0;
    // If even opening fails, the swap still takes place, with an empty new database and a count of
    // 0.
    if (from.Open(file, db::Access::OnlyRead)) {
        (void)from.RunScript("PRAGMA writable_schema=ON");  // a fault in one table's schema hides no other
        (void)to.RunScript("BEGIN");
        // The tables of the scripts themselves are left out. If an old version number 10 replaced
        // the new 12, the next update would run scripts 11 and 12 again on tables that already
        // have their changes.
        for (const Table& table : TablesOf(to))
            if (!BelongsToSchema(table)) CopyRows(from, to, table);
        if (!to.RunScript("COMMIT")) return false;
        // Covers this connection only. The schema scripts ran on another one, so the rows they
        // inserted aren't counted.
        count = sqlite3_total_changes(to.Handle());
        (void)from.Close();
    }
    // Closing the last connection makes SQLite move the contents of the log into the main file,
    // which is the only one handed to Replace().
    if (!to.Close()) return false;
    const bool isReplaced = Replace(rescued, file);
    Remove(rescued);
    LogWarning("DatabaseRescue: {} was damaged, {} rows were recovered", file.string(), count);
    return isReplaced;
}

}  // namespace DeduzUrazod
