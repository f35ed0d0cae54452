// Finds the values in a player's database, each of which a test may replace by anything.
#pragma once
#include <doctest/doctest.h>
#include <fmt/format.h>

#include <string>
#include <vector>

#include "engine/database/sqlite_connection.h"

// Addresses a single value by table, column and row, so that a test can overwrite a database's
// values one at a time. ValuesIn lists the addresses, and Replace turns one into an update. The
// row is a position in key order, not a key, so it is looked up again on each call.
struct StoredValue {
    std::string table, column, keys;
    int row;

    // The doubled braces leave {0} for the bound value: row 2 of t with the key id gives WHERE
    // (id)=(SELECT id FROM t ORDER BY id LIMIT 1 OFFSET 2). OR IGNORE skips a value that breaks a
    // unique or NOT NULL constraint.
    void Replace(DeduzUrazod::SqliteConnection& connection, const std::string& value) const {
        (void)connection.Run(pond::db::Query::Trusted(
            fmt::format("UPDATE OR IGNORE {0} SET {1}={{0}} WHERE ({2})=(SELECT {2} FROM {0} ORDER BY "
                        "{2} LIMIT 1 OFFSET {3})",
                        table, column, keys, row),
            {value}));
    }
};

// Returns the values of all tables, except for the named queries, which scripts write.
inline std::vector<StoredValue> ValuesIn(DeduzUrazod::SqliteConnection& connection) {
    std::vector<StoredValue> values;
    const auto tables = *connection.ReadColumn<std::string>(
        "SELECT name FROM sqlite_master WHERE type='table' AND name NOT IN ('querys', 'sqlite_sequence') ORDER BY "
        "name");
    for (const std::string& table : tables) {
        const auto columns = *connection.ReadColumn<std::string>({"SELECT name FROM pragma_table_info({0})", table});
        // Several key columns are joined in key order and compared as one row value; a table
        // without a key uses rowid.
        const auto keys = *connection.ReadColumn<std::string>(
            {"SELECT name FROM pragma_table_info({0}) WHERE pk > 0 ORDER BY pk", table});
        const int rows = **connection.Read<int>(pond::db::Query::Trusted("SELECT count(*) FROM " + table));
        for (int row = 0; row < rows; ++row) {
            for (const std::string& column : columns)
                values.push_back(
                    {table, column, keys.empty() ? "rowid" : fmt::format("{}", fmt::join(keys, ", ")), row});
        }
    }
    return values;
}
