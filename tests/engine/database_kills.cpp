// The system may kill the game at any moment. A child process changes the database and is killed at a random moment;
// the database must then be intact, without any half-finished change. PONDRA_KILLS sets the number of kills for a
// longer test.
#include "engine/database/database_files.h"
#include "engine/database/transaction_builder.h"
#include "tests/database.h"
#include "tests/kills.h"

using namespace DeduzUrazod;

namespace {

// The read can fail as a whole or return no value, and both end as "unreadable". A caller that
// compares with "ok", SQLite's answer for an intact file, therefore needs no error handling of its
// own.
std::string Check(SqliteConnection& connection) {
    auto result = connection.Read<std::string>("PRAGMA integrity_check");
    return result && *result ? **result : "unreadable";
}

}  // namespace

TEST_CASE("killed while it writes, the game finds every finished change and no partial one") {
    GameDatabase database;
    {
        TransactionBuilder board;
        auto& cells = board.AddInsertQuery("merge_game_items", {"type", "tag", "data"});
        // Every row starts with the same data, so different values found later can only come from
        // a partly written change.
        for (int i = 0; i < 63; i++) cells.AddRowValues(0, i, 0);
        REQUIRE(board.Commit(DataRequesterLocal::Connection()));
    }
    // The connection used for the setup is gone before the first child starts. From here on, the
    // child and the checks each open their own.
    DataRequesterLocal::Destroy();
    Random random;
    Progress progress;
    for (int i = 0; i < Kills(); i++) {
        KillDuring(random, 60000, [&] {
            SqliteConnection connection;
            if (!connection.Open(database.file)) return;
            while (true) {
                TransactionBuilder change;
                auto& cells = change.AddUpdateQuery("merge_game_items", {"id", "data"});
                // One transaction writes the number of the next change into all 63 rows.
                for (int cell = 1; cell <= 63; cell++) cells.AddRowValues(cell, *progress.done + 1);
                if (!change.Commit(connection)) return;
                // Counted only after the commit. A kill between the two lines leaves the database
                // one change ahead of the counter.
                ++*progress.done;
                // Moving the log into the database file after each change lets kills strike during
                // this step too.
                connection.Checkpoint();
            }
        });
        SqliteConnection connection;
        REQUIRE(connection.Open(database.file));
        // If every row comes from the same change, DISTINCT returns a single value.
        auto found = connection.ReadColumn<int>("SELECT DISTINCT data FROM merge_game_items");
        REQUIRE(found);
        REQUIRE(found->size() == 1);
        // With 4 changes counted, the rows hold 4, or 5 if the kill came between the commit and
        // the count. The counter is then set to the value found, so that the next child continues
        // from there.
        CHECK((found->front() == *progress.done || found->front() == *progress.done + 1));
        *progress.done = found->front();
        CHECK(Check(connection) == "ok");
    }
    MESSAGE(progress.done->load(), " changes were finished");
}

TEST_CASE("killed while it creates tables, the game creates the rest at the next start") {
    // The first script creates the table that the later ones insert into, so the scripts depend on
    // their order.
    SchemaProfile profile{"test", "test_version", {{"1_begin", "CREATE TABLE querys(name PRIMARY KEY, query)"}}};
    for (int i = 2; i < 20; i++) {
        // Each script makes a table, its only row and an entry in querys. One that was applied in
        // part would show up below as a missing or a doubled row.
        profile.scripts.push_back(
            {fmt::format("{}_more", i), fmt::format("CREATE TABLE t{0}(a); INSERT INTO t{0} VALUES({0});"
                                                    "INSERT INTO querys VALUES('q{0}', 'SELECT a FROM t{0}')",
                                                    i)});
    }
    Random random;
    for (int i = 0; i < Kills(); i++) {
        TemporaryFolder folder;
        auto file = folder.path / "data.db";
        auto update = [&] { return SchemaUpdater::UpdateDatabase(file, {&profile, 1}); };
        // The second start continues with whatever the first one left, and may be killed as well.
        for (int start = 0; start < 2; start++) KillDuring(random, 2500, update);
        auto version = DatabaseMigrationHelper::TryFetchPrevVersion(file);
        INFO((version ? "" : version.error().text));
        // A kill before anything was recorded leaves no version, which is acceptable only if the
        // error says that the database is new.
        CHECK((version || version.error().isNew));
        REQUIRE(update());
        SqliteConnection connection;
        REQUIRE(connection.Open(file));
        for (int table = 2; table < 20; table++) {
            // Exactly one row means that the script ran once, neither skipped nor repeated.
            CHECK(connection.ReadColumn<int>(db::Query::Trusted(fmt::format("SELECT a FROM t{}", table))) ==
                  std::vector{table});
        }
        // Scripts 2 to 19 add one entry each, which makes 18.
        CHECK(*connection.Read<int>("SELECT COUNT(*) FROM querys") == 18);
    }
}

TEST_CASE("killed while it replaces the database, the game finds the old one or the new one") {
    TemporaryFolder folder;
    auto file = folder.path / "data.db";
    auto source = [&](int number) { return folder.path / fmt::format("{}.db", number); };
    for (int number : {0, 1}) {
        SqliteConnection connection;
        REQUIRE(connection.Open(source(number)));
        REQUIRE(connection.RunScript("CREATE TABLE t(a, b)"));
        for (int row = 0; row < 50; row++) {
            // Source 0 holds rows of 'a' and source 1 rows of 'b', so each row shows which
            // database it belongs to.
            REQUIRE(connection.Run({"INSERT INTO t VALUES({0}, {1})", number, std::string(2000, 'a' + number)}));
        }
        REQUIRE(connection.Close());
    }
    REQUIRE(DatabaseFileHandler::Replace(source(0), file));
    Random random;
    for (int i = 0; i < Kills(); i++) {
        KillDuring(random, 6000, [&] {
            // Source 0 is in place at first, so the child begins with 1 and then alternates.
            for (int next = 1;; next = 1 - next) {
                if (!DatabaseFileHandler::Replace(source(next), file)) return;
                SqliteConnection connection;  // when killed, leaves changes in the write-ahead log
                if (!connection.Open(file) || !connection.ExecuteQuery("UPDATE t SET b=b||'.'")) return;
            }
        });
        SqliteConnection connection;
        REQUIRE(connection.Open(file));
        // A row becomes a text such as "0a2000": its number, its letter and its length. Rows from
        // both databases, or an update that reached only some rows, would give more than one text.
        auto found = connection.ReadColumn<std::string>("SELECT DISTINCT a||substr(b, 1, 1)||length(b) FROM t");
        REQUIRE(found);
        REQUIRE(found->size() == 1);
        INFO(found->front());
        // The length is 2000 directly after a replacement and 2001 once the dot was added; the
        // prefix accepts both.
        CHECK((found->front().starts_with("0a200") || found->front().starts_with("1b200")));
        CHECK(Check(connection) == "ok");
    }
}
