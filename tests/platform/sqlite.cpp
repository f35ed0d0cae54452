/*
 * Checks the database connection against real SQLite databases, mostly in a file that Fixture
 * creates anew for each test. Queries go through Run or Read, and All turns the rows into text for
 * comparison. Watched records the errors and rollbacks the connection reports, so a test can tell
 * a write that failed from one that was undone. Units of work nest, and what an inner one did
 * becomes final with the outermost commit, which is also when the listeners are told.
 */
#include "platform/sqlite/connection.h"

#include <doctest/doctest.h>
#include <sqlite3.h>

#include <cmath>
#include <stdexcept>

#include "platform/outside/environment.h"
#include "tests/temporary_folder.h"

using namespace pond;

namespace {

struct Watched : db::Connection {
    std::vector<std::string> errors;
    int rollbacks = 0;
    void OnError(const db::Error& error) override { errors.push_back(error.text); }
    void OnRollback() override { rollbacks++; }
};

// Members are destroyed in reverse order, so the connection is gone before the folder that
// contains its file. Swapping the two would end the folder first, while the database is still
// open.
struct Fixture {
    TemporaryFolder folder;
    Watched c;

    Fixture() {
        REQUIRE(c.Open(folder.path / "data.db"));
        // The UNIQUE column is what lets a test provoke a failing write: two rows with the same b.
        REQUIRE(c.RunScript("CREATE TABLE t(id INTEGER PRIMARY KEY, a, b UNIQUE)"));
    }
    // Joins the first column of all rows, each followed by a semicolon. An empty table gives "",
    // which differs from the "failed" of a query that didn't run.
    std::string All(const db::Query& query = "SELECT a FROM t ORDER BY id") {
        std::string text;
        auto done = c.Read(query, [&](const db::Row& row) { text += std::string(row.Text(0)) + ";"; });
        return done ? text : "failed";
    }
};

}  // namespace

TEST_CASE_FIXTURE(Fixture, "arguments are stored unchanged, whatever they contain") {
    std::string tricky = "'); DROP TABLE t; -- {0} \"x\"";
    CHECK(c.Run({"INSERT INTO t(a, b) VALUES({0}, {1})", tricky, 1}));
    // The braces in the quoted JSON have no number and stay as they are, while {0} is replaced by
    // an argument that needs more than 32 bits.
    CHECK(c.Run({"INSERT INTO t(a, b) VALUES('{\"k\":{}}', {0})", 9'000'000'000}));
    // Arguments are chosen by number, not by order of appearance: a gets 2.5 and b gets null. The
    // null is also why this row is missing from the result of b > 5 below.
    CHECK(c.Run({"INSERT INTO t(a, b) VALUES({1}, {0})", nullptr, 2.5}));
    CHECK(All() == tricky + ";{\"k\":{}};2.5;");
    CHECK(All({"SELECT b FROM t WHERE a={0}", tricky}) == "1;");
    CHECK(All("SELECT b FROM t WHERE b > 5") == "9000000000;");
}

TEST_CASE_FIXTURE(Fixture, "several statements in a text run in order, with the same arguments") {
    // The {5} is in a comment and so doesn't count as a missing argument. The table u doesn't
    // exist until the second statement has run, so the third can't be prepared before that.
    CHECK(c.Run({"INSERT INTO t(a) VALUES({0}); -- {5}\n CREATE TABLE u(x); INSERT INTO u VALUES({0});  ", "x"}));
    CHECK(All("SELECT x FROM u; SELECT a FROM t;") == "x;x;");
    int columns = 0;
    CHECK(c.Read("INSERT INTO u VALUES(5); SELECT x, x FROM u", {},
                 [&](const db::Row& row) { columns += row.Columns(); }));
    CHECK(columns == 2);
}

TEST_CASE_FIXTURE(Fixture, "errors in a query are reported") {
    CHECK_FALSE(c.Run({"INSERT INTO t(a) VALUES('{0}')", "x"}));
    CHECK_FALSE(c.Run({"INSERT INTO t(a, b) VALUES({0}, {1})", "x"}));
    CHECK_FALSE(c.Run("SELECT missing FROM t"));
    REQUIRE(c.errors.size() == 3);
    // The first two messages are about placeholders, the third is SQLite's own text.
    CHECK(c.errors[0] == "'{0}' must not be in quotes");
    CHECK(c.errors[1] == "1 arguments for {1}: INSERT INTO t(a, b) VALUES({0}, {1})");
    CHECK(c.errors[2] == "no such column: missing");
    CHECK(All() == "");
}

TEST_CASE_FIXTURE(Fixture, "a query can be run again while its rows are being read") {
    CHECK(c.Run("INSERT INTO t(a) VALUES(1), (2)"));
    std::string seen;
    db::Query query = "SELECT a FROM t ORDER BY id";
    // The inner All runs the same query to its end within each row of the outer one. With a shared
    // cursor the outer loop would stop after row 1; here each of the two rows is followed by the
    // full "1;2;".
    CHECK(c.Read(query, [&](const db::Row& row) { seen += std::string(row.Text(0)) + ":" + All(query); }));
    CHECK(seen == "1:1;2;2:1;2;");
}

TEST_CASE_FIXTURE(Fixture, "a unit of work is stored completely or not at all") {
    // The test case runs once for each subcase, each time with a new Fixture, so the insert at its
    // end follows a different history every time.
    SUBCASE("committed") {
        db::UnitOfWork work(c);
        CHECK(c.Run("INSERT INTO t(a) VALUES(1)"));
        CHECK(work.Commit());
        CHECK(All() == "1;");
        CHECK(c.rollbacks == 0);
    }
    SUBCASE("a failed write rolls it back, even if its result was ignored") {
        {
            db::UnitOfWork work(c);
            (void)c.Run("INSERT INTO t(a, b) VALUES(1, 1)");
            {
                db::UnitOfWork inner(c);
                (void)c.Run("INSERT INTO t(a, b) VALUES(2, 1)");
                // The duplicate b=1 makes the inner commit fail, and the outer unit is lost with
                // it: row 3 would be valid but isn't stored either, and adds no error. The two
                // failed commits count as one rollback.
                CHECK_FALSE(inner.Commit());
            }
            (void)c.Run("INSERT INTO t(a, b) VALUES(3, 3)");
            CHECK_FALSE(work.Commit());
        }
        CHECK(All() == "");
        CHECK(c.rollbacks == 1);
        CHECK(c.errors == std::vector<std::string>{"UNIQUE constraint failed: t.b"});
    }
    SUBCASE("an inner one is rolled back alone") {
        {
            db::UnitOfWork work(c);
            CHECK(c.Run("INSERT INTO t(a) VALUES(1)"));
            {
                db::UnitOfWork inner(c);
                CHECK(c.Run("INSERT INTO t(a) VALUES(2)"));
            }
            CHECK(c.Run("INSERT INTO t(a) VALUES(3)"));
            // The inner unit has undone row 2 by now, but its rollback isn't reported until the
            // outer one ends, where the count becomes 1.
            CHECK(c.rollbacks == 0);
            CHECK(work.Commit());
        }
        CHECK(All() == "1;3;");
        CHECK(c.rollbacks == 1);
    }
    CHECK(c.Run("INSERT INTO t(a) VALUES('after')"));  // the next transaction isn't affected
    CHECK(All().ends_with("after;"));
}

TEST_CASE_FIXTURE(Fixture, "listeners are notified of a change after the commit") {
    std::string received;
    const auto notify = [&](const std::string& what, const void* subject = nullptr) {
        // The text is captured by copy because the listener may run long after notify has
        // returned. Without an open unit of work it runs within the call.
        c.AfterCommit([&received, what] { received += what + ";"; }, subject);
    };
    notify("at once");
    CHECK(received == "at once;");
    received.clear();
    SUBCASE("rolled back changes aren't reported, and only the last one for each subject") {
        db::UnitOfWork work(c);
        // Has the same subject as "gold 2", which replaces it and is placed after "level".
        // "undone" disappears with its inner unit.
        notify("gold 1", &c);
        notify("level");
        {
            db::UnitOfWork inner(c);
            notify("undone", &c);
        }
        {
            db::UnitOfWork inner(c);
            notify("gold 2", &c);
            CHECK(inner.Commit());
        }
        // The commit of the inner unit delivers nothing yet, since the outer one could still be
        // rolled back.
        CHECK(received.empty());
        CHECK(work.Commit());
        CHECK(received == "level;gold 2;");
    }
    SUBCASE("a listener that throws or writes itself disturbs nothing") {
        db::UnitOfWork work(c);
        c.AfterCommit([] { throw std::runtime_error("listener"); });
        c.AfterCommit([&] {
            // The first commit is complete when this runs, so the listener can open a unit of its
            // own, and "second" is delivered by that unit's commit. The exception of the listener
            // before it doesn't make Commit fail.
            db::UnitOfWork another(c);
            CHECK(c.Run("INSERT INTO t(a) VALUES(2)"));
            notify("second");
            CHECK(another.Commit());
        });
        CHECK(c.Run("INSERT INTO t(a) VALUES(1)"));
        CHECK(work.Commit());
        CHECK(All() == "1;2;");
        CHECK(received == "second;");
        CHECK(c.rollbacks == 0);
    }
    SUBCASE("a unit of work that is rolled back reports nothing") {
        {
            db::UnitOfWork work(c);
            notify("never");
        }
        CHECK(received.empty());
    }
}

TEST_CASE_FIXTURE(Fixture, "a unit of work that can't begin stores nothing") {
    db::Connection other;
    REQUIRE(other.Open(c.File()));
    // Locks the file for writing as soon as it is created: it never writes anything and still
    // keeps c from beginning.
    db::UnitOfWork blocking(other);
    {
        db::UnitOfWork work(c);
        (void)c.Run("INSERT INTO t(a) VALUES(1)");
        CHECK_FALSE(work.Commit());
    }
    CHECK(blocking.Commit());
    CHECK(All() == "");
    // Counted as a rollback although the unit never began, so a listener to rollbacks hears of
    // this loss too.
    CHECK(c.rollbacks == 1);
}

TEST_CASE_FIXTURE(Fixture, "a frozen connection can read but not write") {
    CHECK(c.Run("INSERT INTO t(a) VALUES(1)"));
    c.Freeze();
    CHECK_FALSE(c.Run("INSERT INTO t(a) VALUES(2)"));
    {
        // Freezing also makes a unit of work fail, so a caller that ignores the result of Run
        // still learns it from Commit.
        db::UnitOfWork work(c);
        (void)c.Run("INSERT INTO t(a) VALUES(3)");
        CHECK_FALSE(work.Commit());
    }
    CHECK(All() == "1;");
}

TEST_CASE_FIXTURE(Fixture, "the write-ahead log is only copied back on request") {
    auto size = [&] { return std::filesystem::file_size(c.File()); };
    auto before = size();
    for (int i = 0; i < 300; i++) REQUIRE(c.Run({"INSERT INTO t(a) VALUES({0})", std::string(4000, 'x')}));
    // The 300 rows hold 1,200,000 bytes, yet the main file keeps its size, as they are in the log
    // until Checkpoint copies them.
    CHECK(size() == before);
    c.Checkpoint();
    CHECK(size() > 300 * 4000);
}

TEST_CASE("SQLite uses the game's clock") {
    db::Connection c;
    REQUIRE(c.Open(":memory:"));
    int64_t seconds = 0;
    CHECK(c.Read("SELECT strftime('%s', 'now')", [&](const db::Row& row) { seconds = row.Integer(0); }));
    // The clock may tick between the query and this line, so a second of difference is accepted.
    // Once it is stepped by hand, the two values must be equal.
    CHECK(std::abs(seconds - TheEnvironment().UtcNow().UnixSeconds()) <= 1);
    TheEnvironment().StepClock(true);
    TheEnvironment().Advance(TimeSpan::Days(40));
    CHECK(c.Read("SELECT strftime('%s', 'now')", [&](const db::Row& row) { seconds = row.Integer(0); }));
    CHECK(seconds == TheEnvironment().UtcNow().UnixSeconds());
}
