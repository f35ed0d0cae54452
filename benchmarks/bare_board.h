// The baseline for benchmarks that store merges: writes the same rows with bare prepared statements of SQLite.
#pragma once
#include <sqlite3.h>

#include <cstdlib>
#include <filesystem>
#include <string>

// UNIQUE on value keeps each key once, so INSERT OR IGNORE can skip a known key and the lookup by
// value finds one row.
constexpr const char* Tables =
    "CREATE TABLE merge_game_items_keys(key_id INTEGER PRIMARY KEY, value TEXT NOT NULL UNIQUE);"
    "CREATE TABLE merge_game_items(id INTEGER PRIMARY KEY, type INTEGER NOT NULL, tag INTEGER, key_id INTEGER, data "
    "TEXT);";
// Yields i from 0 to 62, so a new file gets 63 empty items with ids 1 to 63, each with tag = id -
// 1.
constexpr const char* Rows =
    "WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < 62)"
    "INSERT INTO merge_game_items(type, tag) SELECT 0, i FROM n;";

class BareBoard {
  public:
    explicit BareBoard(const std::filesystem::path& file) {
        sqlite3_open(file.c_str(), &db_);
        // With automatic checkpoints off, merges only append to the log; it is copied into the
        // database by Checkpoint() or on closing.
        sqlite3_exec(db_, "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL; PRAGMA wal_autocheckpoint=0", 0, 0, 0);
        sqlite3_exec(db_, Tables, nullptr, nullptr, nullptr);
        sqlite3_exec(db_, Rows, nullptr, nullptr, nullptr);
        begin_ = Prepare("BEGIN");
        commit_ = Prepare("COMMIT");
        // The tables must exist by now, since preparing a statement resolves their names.
        key_ = Prepare("INSERT OR IGNORE INTO merge_game_items_keys(value) VALUES(?1)");
        // A null ?2 equals no value, so the subquery gives NULL and clears key_id.
        item_ = Prepare(
            "UPDATE merge_game_items SET key_id=(SELECT key_id FROM merge_game_items_keys WHERE value=?2),"
            "data=?3 WHERE id=?1");
    }
    ~BareBoard() {
        // sqlite3_close refuses to close a connection that still has unfinalized statements.
        for (auto* statement : {begin_, commit_, key_, item_}) sqlite3_finalize(statement);
        sqlite3_close(db_);
    }
    // Fills item `to` and empties item `from` in one transaction. The key is inserted first
    // because Update looks up its id.
    void Merge(int from, int to, const char* key, const std::string& data) {
        Step(begin_);
        sqlite3_bind_text(key_, 1, key, -1, SQLITE_STATIC);
        Step(key_);
        Update(to, key, data.empty() ? nullptr : data.c_str());
        Update(from, nullptr, nullptr);
        Step(commit_);
    }
    void Checkpoint() { sqlite3_wal_checkpoint_v2(db_, nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr); }

  private:
    sqlite3_stmt* Prepare(const char* sql) {
        sqlite3_stmt* statement = nullptr;
        sqlite3_prepare_v3(db_, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr);
        return statement;
    }
    // SQLITE_STATIC makes no copy, so both texts must live until Step has run. A null pointer is
    // bound as NULL.
    void Update(int id, const char* key, const char* data) {
        sqlite3_bind_int(item_, 1, id);
        sqlite3_bind_text(item_, 2, key, -1, SQLITE_STATIC);
        sqlite3_bind_text(item_, 3, data, -1, SQLITE_STATIC);
        Step(item_);
    }
    static void Step(sqlite3_stmt* statement) {
        // None of these statements returns rows, so anything but SQLITE_DONE is a failure. The
        // reset afterwards allows the next call to bind again.
        if (sqlite3_step(statement) != SQLITE_DONE) std::abort();
        sqlite3_reset(statement);
    }
    sqlite3* db_ = nullptr;
    sqlite3_stmt *begin_, *commit_, *key_, *item_;
};
