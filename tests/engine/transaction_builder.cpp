/*
 * Checks that a transaction builder collects rows and writes them in one commit. Text in a field
 * with a foreign key builder is looked up in a table of keys, added there if missing, and stored
 * as its id. The fixture has a keys table with unique values and an items table that refers to it;
 * Rows joins them back to text for comparison.
 */
#include "engine/database/transaction_builder.h"

#include <doctest/doctest.h>

using namespace pond;
using DeduzUrazod::TransactionBuilder;

namespace {

struct Fixture {
    db::Connection c;
    Fixture() {
        REQUIRE(c.Open(":memory:"));
        REQUIRE(
            c.RunScript("CREATE TABLE keys(key_id INTEGER PRIMARY KEY, value TEXT NOT NULL UNIQUE);"
                        "CREATE TABLE items(id INTEGER PRIMARY KEY, type INTEGER NOT NULL, key_id, data);"));
    }
    std::string Rows() {
        std::string rows;
        // A NULL in the key or the data is shown as "-", and the LEFT JOIN keeps items that have
        // no key.
        REQUIRE(
            c.Read("SELECT id||' '||type||' '||ifnull(value, '-')||' '||ifnull(data, '-') FROM items "
                   "LEFT JOIN keys USING(key_id) ORDER BY id",
                   [&](const db::Row& row) { rows += std::string(row.Text(0)) + "\n"; }));
        return rows;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Fixture, "TransactionBuilder replaces texts by their ids") {
    {
        TransactionBuilder changes;
        changes.AddForeignKeyBuilder("key_id", "keys", "value");
        auto& rows = changes.AddInsertQuery("items", {"type", "key_id", "data"});
        rows.AddRowValues(0, "a1", "it's");
        rows.AddRowValues(0, "a2", nullptr);
        rows.AddRowValues(0, "a1", nullptr);
        REQUIRE(changes.Commit(c));
        CHECK(Rows() == "1 0 a1 it's\n2 0 a2 -\n3 0 a1 -\n");
    }
    TransactionBuilder changes;
    changes.AddForeignKeyBuilder("key_id", "keys", "value");
    auto& cells = changes.AddUpdateQuery("items", {"id", "key_id", "data"});
    // nullptr clears a key as well as data; the first value, id, picks the row to change.
    cells.AddRowValues(1, nullptr, nullptr);
    cells.AddRowValues(2, "a3", "{}");
    REQUIRE(changes.Commit(c));
    CHECK(Rows() == "1 0 - -\n2 0 a3 {}\n3 0 a1 -\n");
    REQUIRE(c.RunScript("CREATE TABLE slots(id INTEGER PRIMARY KEY, item)"));
    changes.AddInsertQuery("slots", {"item"}).AddRowNullValues(3);
    REQUIRE(changes.Commit(c));
    int slots = 0;
    REQUIRE(c.Read("SELECT 1 FROM slots WHERE item IS NULL", [&](const db::Row&) { ++slots; }));
    CHECK(slots == 3);
}

TEST_CASE_FIXTURE(Fixture, "a row that is found by its key fields is replaced and keeps its id") {
    for (int flags : {5, 2}) {
        TransactionBuilder changes;
        changes.AddForeignKeyBuilder("key_id", "keys", "value");
        // {0, 1} are positions in the field list: type and key_id identify a row. The first round
        // inserts data 5 and 6, the second finds the same rows and leaves 2 and 3 under the ids 1
        // and 2.
        auto& rows = changes.AddInsertReplaceQuery("items", {0, 1}, {"type", "key_id", "data"});
        rows.AddRowValues(2, "a1", flags);
        rows.AddRowValues(2, "a2", flags + 1);
        REQUIRE(changes.Commit(c));
    }
    CHECK(Rows() == "1 2 a1 2\n2 2 a2 3\n");
}

TEST_CASE_FIXTURE(Fixture, "if one row can't be stored, everything is rolled back") {
    TransactionBuilder changes;
    changes.AddForeignKeyBuilder("key_id", "keys", "value");
    auto& rows = changes.AddInsertQuery("items", {"type", "key_id"});
    rows.AddRowValues(0, "a1");
    // type is NOT NULL, so this row makes Commit fail, and the valid row before it and both keys
    // must vanish with it.
    rows.AddRowValues(nullptr, "a2");
    CHECK_THROWS_WITH(rows.AddRowValues(1),
                      "1 values for 2 fields: INSERT INTO items(type,key_id) VALUES({0},"
                      "(SELECT key_id FROM keys WHERE value={1}))");
    CHECK_FALSE(changes.Commit(c));
    CHECK(Rows() == "");
    CHECK(c.Read("SELECT * FROM keys", [](const db::Row&) { FAIL("a key was stored"); }));
}
