/*
 * Exercises the database layer from single SQLite connections up to the stored game values, schema
 * updates, backups and query helpers. Tests of the lower layers open a connection of their own, in
 * memory or in a temporary folder, while those based on GameDatabase share the connection of
 * DataRequesterLocal and its file. A test that edits the table querys has to call
 * QueriesHolder::Initialize before the change shows in GetQuery. Expected failures are checked
 * twice where it matters, by the returned value and by the lines an Errors object collected, so
 * that object must exist before the failing call.
 */
#include "tests/database.h"

#include <chrono>
#include <thread>

#include "engine/application/descriptions.h"
#include "engine/database/data_access.h"
#include "engine/database/database_error_handler.h"
#include "engine/database/database_files.h"
#include "engine/database/purchases.h"
#include "engine/extras/database/query_builder.h"
#include "engine/extras/database/result_reader.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

// The initial values are part of the test: a field that still holds its default shows that a
// column was null or absent. Describe has to be passed to DescribeTypes before rows can be
// converted, since it ties each field to a column name.
struct TestRow {
    int tag = -1;
    int64_t big = 0;
    std::optional<std::string> key;
    float share = 0;
    static void Describe() {
        Class<TestRow> c("Test.TestRow");
        c.field("Tag", &TestRow::tag).column("tag");
        c.field("Big", &TestRow::big).column("big");
        c.field("Key", &TestRow::key).column("key");
        c.field("Share", &TestRow::share).column("share");
    }
};

}  // namespace

TEST_CASE("rows are converted to objects by column name") {
    DescribeTypes({&DescribeBase, &TestRow::Describe});
    SqliteConnection c;
    REQUIRE(c.Open(":memory:"));
    // The columns come in another order than the fields, and "other" matches no field, so only
    // mapping by name gives the right result. A compound SELECT takes its column names from the
    // first part, which is why the second needs no aliases.
    auto rows = c.ReadRowsToModel<TestRow>(
        "SELECT 9000000000 AS big, 'a''b' AS key, 7 AS tag, '0.5' AS share, 1 AS other UNION ALL SELECT 1, NULL, NULL, "
        "2, 1");
    REQUIRE(rows);
    REQUIRE(rows->size() == 2);
    CHECK(rows->at(0).tag == 7);
    CHECK(rows->at(0).big == 9'000'000'000);
    CHECK(rows->at(0).key == "a'b");
    CHECK(rows->at(0).share == 0.5f);
    // NULL leaves a plain field at its initial value, here -1, and an optional one empty.
    CHECK(rows->at(1).tag == -1);
    CHECK_FALSE(rows->at(1).key);
    CHECK(rows->at(1).share == 2);
    // The outer dereference takes the result of a successful query, the inner one the value in it.
    // Any number but 0 reads as true.
    CHECK(**c.Read<bool>("SELECT 2"));
    CHECK_FALSE(**c.Read<bool>("SELECT 0"));

    Errors errors;
    // Neither unfilled fields nor a number too large for the 32 bits of tag make the query fail.
    // Both are logged and the other columns are still converted, so big becomes 1. Only a
    // statement that SQLite rejects, like the last one here, returns no rows object at all.
    rows = c.ReadRowsToModel<TestRow>("SELECT 9000000000 AS tag, 1 AS big");
    REQUIRE(rows);
    CHECK(rows->at(0).big == 1);
    CHECK(errors.lines == std::vector<std::string>{
                              "SqliteConnection: Query \"SELECT 9000000000 AS tag, 1 AS big\" not filled all model "
                              "\"Test.TestRow\" properties: key, share",
                              "SqliteConnection: Can't map property by index \"0\". '9000000000' is no System.Int32"});
    CHECK_FALSE(c.ReadRowsToModel<TestRow>("SELECT tag FROM missing"));
}

TEST_CASE("a table of columns includes empty ones, and column names decide the size of integers") {
    SqliteConnection c;
    REQUIRE(c.Open(":memory:"));
    REQUIRE(c.ExecuteQuery("CREATE TABLE t(a, b)"));
    auto table = c.ReadColumnsToDictionary("SELECT a, b AS b_long FROM t");
    REQUIRE(table);
    CHECK(table->size() == 2);
    // Without rows the column is still a key with an empty list, so at() doesn't throw.
    CHECK(table->at("a").empty());
    REQUIRE(c.ExecuteQuery("INSERT INTO t VALUES(4294967298, 4294967298), ('x', NULL)"));
    table = c.ReadColumnsToDictionary("SELECT a, b AS b_long FROM t");
    // 4294967298 is 2^32 + 2. Column a is read as 32 bits, which leaves 2, while the alias ending
    // in _long keeps all 64 bits. Types are chosen per value, so text and null can stand in the
    // same columns.
    CHECK(table->at("a")[0].Is<int32_t>());
    CHECK(table->at("a")[0].To<int>() == 2);
    CHECK(table->at("b_long")[0].To<int64_t>() == 4294967298);
    CHECK(table->at("a")[1].To<std::string>() == "x");
    CHECK(table->at("b_long")[1].IsNothing());
}

TEST_CASE_FIXTURE(GameDatabase, "every named query matches the tables") {
    for (auto& profile : SchemaProfiles()) {
        // A COMMIT inside a script would make its first statements permanent even if a later one
        // fails, and a script must be applied as a whole or not at all.
        for (auto& script : profile.scripts) CHECK_FALSE(script.text.contains("COMMIT"));
    }
    auto& connection = DataRequesterLocal::Connection();
    auto queries = connection.ReadRowsToDictionary<std::string, std::string>("SELECT name, query FROM querys");
    REQUIRE(queries);
    CHECK(queries->size() >= 20);
    for (auto& [name, text] : *queries) {
        INFO(name);
        // EXPLAIN makes SQLite compile the statement, which fails for unknown tables or columns,
        // but doesn't carry it out, so no data changes. Ten default arguments cover the
        // placeholders {0} to {9}.
        CHECK(connection.Run(db::Query::Trusted("EXPLAIN " + text, std::vector<db::Arg>(10))));
    }
}

TEST_CASE_FIXTURE(GameDatabase, "placeholders of named queries may be in quotes") {
    // The query text is itself passed as an argument, so the placeholders in it are stored as they
    // are and not filled in by this INSERT.
    REQUIRE(DataRequesterLocal::ExecuteQuery(
        {"INSERT INTO querys VALUES('Quoted', {0})",
         "SELECT '{0}' || ' it''s {1}{{0}} ' || \"name\" || {0} FROM querys WHERE name='{2}' -- don't '{5}'"}));
    REQUIRE(QueriesHolder::Initialize());
    // Traced: '{0}' gives O'Hara without doubled quotes, {1} is null and adds nothing inside the
    // literal, {{0}} is an escaped {0}, "name" is a column and gives Quoted, and the bare {0}
    // gives O'Hara again. The {5} has no argument, which does no harm because it stands in an SQL
    // comment.
    const db::Query query = QueriesHolder::GetQuery("Quoted", "O'Hara", nullptr, "Quoted");
    CHECK(DataRequesterLocal::Connection().Read<std::string>(query).value() == "O'Hara it's {0} QuotedO'Hara");
}

TEST_CASE_FIXTURE(GameDatabase, "stored values keep their type and text") {
    DataAccess::GlobalValueSet("int", 5);
    DataAccess::GlobalValueSet("long", int64_t{638'000'000'000'000'000});
    DataAccess::GlobalValueSet("flag", true);
    DataAccess::GlobalValueSet("half", 1.5);
    DataAccess::GlobalValueSet("tenth", 0.1f);
    DataAccess::GlobalValueSet("name", "O'Hara {0} \"x\" 'pond'");
    DataAccess::GlobalValueSet("version", "1.10");
    // Reads the table directly, since GlobalValueGet would convert the text back and hide how it
    // is stored. The text must be exact: 0.1f may not turn into the longer digits of its double
    // value, and the string 1.10 may not lose its zero.
    auto stored = DataRequesterLocal::Connection().ReadRowsToDictionary<std::string, std::string>(
        "SELECT name, type || ' ' || value FROM g_values");
    REQUIRE(stored);
    CHECK(*stored == std::map<std::string, std::string>{{"int", "System.Int32 5"},
                                                        {"long", "System.Int64 638000000000000000"},
                                                        {"flag", "System.Boolean True"},
                                                        {"half", "System.Double 1.5"},
                                                        {"tenth", "System.Single 0.1"},
                                                        {"name", "System.String O'Hara {0} \"x\" 'pond'"},
                                                        {"version", "System.String 1.10"}});
    CHECK(DataAccess::GlobalValueGet("int").Is<int>());
    CHECK(DataAccess::GlobalValueGet("flag").To<bool>());
    CHECK(DataAccess::GlobalValueGet("tenth").To<float>() == 0.1f);
    CHECK(DataAccess::GlobalValueGetAs<int64_t>("int") == 5);
    CHECK(DataAccess::GlobalValueGetAs<std::string>("long") == "638000000000000000");
    // The stored number doesn't fit into an int, so the fallback 7 is returned instead of a
    // truncated value. An absent name gives the same result.
    CHECK(DataAccess::GlobalValueGetAs<int>("long", 7) == 7);
    CHECK(DataAccess::GlobalValueGetAs<int>("absent", 7) == 7);
    CHECK(DataAccess::GlobalValueGet("absent").IsNothing());

    Errors errors;
    // A type that can't be stored is refused before anything is written, so the earlier value 5
    // survives.
    CHECK_FALSE(DataAccess::GlobalValueSet("int", std::vector<int>{1}));
    CHECK(errors.lines == std::vector<std::string>{"DataAccess.ValueSet: type 'List<System.Int32>' is not supported!"});
    CHECK(DataAccess::GlobalValueGetAs<int>("int") == 5);
}

TEST_CASE_FIXTURE(GameDatabase, "scripts can store values, too") {
    DescribeTypes({&DescribeBase, &DescribeDatabase});
    LuaState script("test");
    // The variable values is global in Lua, so the later runs on the same state can use it.
    script.Run("values = import('Game', 'DeduzUrazod').DataAccess values.GlobalValueSet('seen', 3)", "test");
    // 3 is stored and "absent" falls back to 4, which makes 7.
    CHECK(
        script.Run("return values.GlobalValueGet('seen') + values.GlobalValueGet('absent', 4)", "test")[0].To<int>() ==
        7);
    // Lua integers have 64 bits, so a 3 from a script is stored as a long, unlike the 5 that C++
    // code stored as an int above.
    CHECK(DataAccess::GlobalValueGet("seen").Is<int64_t>());
    script.Run("values.SceneValueSet('one', 'pond', 'ducks', 4)", "test");
    CHECK(script.Run("return values.SceneValueGet('one', 'pond', 'ducks')", "test")[0].To<int>() == 4);
    // Output parameters become additional results in Lua: first whether the value exists, then the
    // value. After "not", only the first result counts.
    script.Run(R"(
        local isThere, ducks = values.SceneValueTryGet('one', 'pond', 'ducks')
        assert(isThere and ducks == 4)
        isThere, seen = values.Instance:GlobalValueTryGet('seen')
        assert(isThere and seen == 3 and not values.ChapterValueTryGet('one', 'absent'))
        assert(values.SaveIdGet('one', 'pond') == 1)
    )",
               "test");
}

TEST_CASE_FIXTURE(GameDatabase, "values of scenes, chapters and counted items don't interfere") {
    CHECK(DataAccess::SceneValueGet("one", "pond", "door", false).To<bool>() == false);
    // Three values share the name "door". The extension "item_vis" and the chapter are both part
    // of a value's identity, so none of these calls overwrites another.
    DataAccess::SceneValueSet("one", "pond", "door", true, "item_vis");
    DataAccess::SceneValueSet("one", "pond", "door", 3);
    DataAccess::SceneValueSet("two", "pond", "door", 4);
    CHECK(DataAccess::SceneValueGet("one", "pond", "door", {}, "item_vis").To<bool>());
    CHECK(DataAccess::SceneValueGet("one", "pond", "door").To<int>() == 3);
    CHECK(DataAccess::SceneValuesGetByExt("one", "pond", "item_vis").at("name").size() == 1);
    // No value has this extension, yet the column is present with an empty list.
    CHECK(DataAccess::SceneValuesGetByExt("one", "pond", "item_found").at("value").empty());
    DataAccess::SceneClearChapter("one");
    CHECK(DataAccess::SceneValueGet("one", "pond", "door").IsNothing());
    CHECK(DataAccess::SceneValueGet("two", "pond", "door").To<int>() == 4);

    DataAccess::ChapterValueSet("one", "entryCount", 2);
    CHECK(DataAccess::ChapterValueGetAs<int>("one", "entryCount") == 2);
    DataAccess::ChapterValueClearChapter("one");
    // After clearing, no value is stored and the default of int, 0, is returned.
    CHECK(DataAccess::ChapterValueGetAs<int>("one", "entryCount") == 0);

    DataAccess::InvAddItems("key", 2);
    DataAccess::InvAddItems("key", 1);
    DataAccess::InvAddItems("rope", 1);
    // Removing the last rope takes it off the list, which therefore holds only the key, counted as
    // 2 + 1 = 3.
    DataAccess::InvRemoveItems("rope", 1);
    CHECK(DataAccess::InvGetItemCount("key") == 3);
    CHECK(DataAccess::InvGetItemCount("absent") == 0);
    CHECK(DataAccess::InvGetList() == std::vector<std::string>{"key"});
    // Schema scripts may have other queries, here one that returns null without rows.
    REQUIRE(DataRequesterLocal::ExecuteQuery(
        {"UPDATE querys SET query={0} WHERE name='InvGetNumOfItem'",
         "SELECT 'items' AS unit, SUM(count) AS value FROM inventory WHERE item_name='{0}'"}));
    REQUIRE(QueriesHolder::Initialize());
    CHECK(DataAccess::InvGetItemCount("key") == 3);
    const Errors errors;
    // SUM over no rows gives one row with NULL rather than no row. That still counts as 0 items,
    // but one error is logged.
    CHECK(DataAccess::InvGetItemCount("absent") == 0);
    CHECK(errors.lines.size() == 1);
    double number = 0;
    int rounded = 0;
    bool isAny = false;
    // The value is converted to the type of the output variable: TOTAL returns the floating-point
    // number 3.0, which becomes 3, and a count above 0 becomes true. The second pair of
    // parentheses is needed because doctest can't take && apart.
    CHECK((DataAccess::TryGetValue({"SELECT 2.5 AS value"}, number) && number == 2.5));
    CHECK((DataAccess::TryGetValue({"SELECT TOTAL(count) AS value FROM inventory"}, rounded) && rounded == 3));
    CHECK((DataAccess::TryGetValue({"SELECT COUNT(*) AS value FROM inventory"}, isAny) && isAny));
}

TEST_CASE_FIXTURE(GameDatabase, "a value that can't be read is never treated as missing") {
    CHECK(DataRequesterLocal::ExecuteQuery("DROP TABLE g_values"));
    // Returning the fallback 100 here would let a caller take an unreadable value for one that was
    // never stored, and then overwrite it. Reading therefore throws, while writing reports failure
    // by its result.
    CHECK_THROWS_AS(DataAccess::GlobalValueGetAs<int>("gold", 100), std::runtime_error);
    CHECK_FALSE(DataAccess::GlobalValueSet("gold", 100));
    // An unknown name yields a query without text, which fails when it is executed.
    CHECK_FALSE(DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("NoSuchQuery", 1)));
}

TEST_CASE_FIXTURE(GameDatabase, "purchases are counted and dated by the game's clock") {
    PurchasesDbAccess purchases(DataRequesterLocal::Connection());
    CHECK(purchases.GetPurchasesCount() == 0);
    CHECK(purchases.GetDaysSinceLastPurchase() == 0);
    // The clock is switched before the purchases are made, so their dates and the later time come
    // from the same clock. 36 hours are 1.5 days, and the tolerance is a small fraction of that.
    TheEnvironment().StepClock(true);
    CHECK(purchases.AddPurchase("gems_1"));
    CHECK(purchases.AddPurchase("gems_1"));
    TheEnvironment().Advance(TimeSpan::Hours(36));
    CHECK(purchases.GetDaysSinceLastPurchase() == doctest::Approx(1.5).epsilon(0.0001));
    CHECK(purchases.GetPurchasesCountByName("gems_1") == 2);
    CHECK(purchases.GetPurchasesCountByName("gems_2") == 0);
    CHECK(purchases.GetPurchasedProducts() == std::vector<std::string>{"gems_1", "gems_1"});
}

TEST_CASE_FIXTURE(GameDatabase, "received gifts are stored") {
    GiftsDbAccess().StoreGift(7);
    // A second object is used so that the gift has to come from the database, not from the memory
    // of the one that stored it.
    GiftsDbAccess gifts;
    CHECK(gifts.IsGiftStored(7));
    CHECK_FALSE(gifts.IsGiftStored(8));
    // Storing a gift again succeeds without adding it twice, so the list stays [7].
    CHECK(gifts.StoreGift(7));
    CHECK(DataAccess::GlobalValueGetAs<std::string>("gifts_ids") == "[7]");
    // This list lacks its closing bracket. A new object treats it as having no gifts, but keeps
    // the damaged text under a second name instead of losing it.
    DataAccess::GlobalValueSet("gifts_ids", "[7");
    CHECK_FALSE(GiftsDbAccess().IsGiftStored(7));
    CHECK(DataAccess::GlobalValueGetAs<std::string>("gifts_ids.damaged") == "[7");
}

TEST_CASE_FIXTURE(GameDatabase, "after a failed unit of work, nothing more is stored until the restart") {
    int restarts = 0;
    // The first callback informs the player, the second restarts the game. After a single loss
    // only the restart may happen, so any report fails the test.
    DatabaseErrorHandler handler([](StorageProblem) { FAIL("there is no problem to report"); }, [&] { restarts++; });
    handler.EngineInitialized();
    DataAccess::GlobalValueSet("silver", 1);  // or a loss in an earlier test would prevent the restart
    {
        db::UnitOfWork work(DataRequesterLocal::Connection());
        DataAccess::GlobalValueSet("gold", 1);
        (void)DataRequesterLocal::ExecuteQuery("INSERT INTO purchases(iap_name) VALUES(NULL)");
        // The purchase without a name was rejected, so the whole unit fails and the value "gold"
        // written before it is undone as well.
        CHECK_FALSE(work.Commit());
    }
    const Errors errors;
    // Writes are now refused without a log line, since the failure itself was already handled.
    // Further units of work fail too, but don't ask for another restart.
    CHECK_FALSE(DataAccess::GlobalValueSet("gold", 2));
    CHECK(errors.lines == std::vector<std::string>());
    CHECK(DataAccess::SaveIdGet("one", "pond") == 0);
    {
        db::UnitOfWork work(DataRequesterLocal::Connection());
        CHECK_FALSE(work.Commit());
    }
    CHECK(restarts == 1);
    CHECK(DataAccess::GlobalValueGet("gold").IsNothing());
    DataRequesterLocal::Destroy();
    CHECK_THROWS(DataAccess::GlobalValueGet("gold"));
    // Opening the file again stands for the restart and allows writing again.
    REQUIRE(DataRequesterLocal::Initialize(file));
    CHECK(DataAccess::GlobalValueSet("gold", 2));
}

TEST_CASE_FIXTURE(GameDatabase, "if changes are lost repeatedly, the player is informed instead of a restart loop") {
    using enum StorageProblem;
    int restarts = 0;
    StorageProblem reported = None;
    // Plays one start of the game that ends in a loss: reopens the database, optionally completes
    // the startup and stores a value, then drops a unit of work without Commit, which counts as
    // lost changes.
    const auto lose = [&](bool isStarted, bool hasStoredBefore) {
        DataRequesterLocal::Destroy();
        REQUIRE(DataRequesterLocal::Initialize(file));
        DatabaseErrorHandler handler([&](StorageProblem problem) { reported = problem; }, [&] { restarts++; });
        if (isStarted) handler.EngineInitialized();
        if (hasStoredBefore) DataAccess::GlobalValueSet("gold", restarts);
        {
            const db::UnitOfWork work(DataRequesterLocal::Connection());
        }
        CHECK(handler.TryShowAlertDialog());  // the message explains why this start failed
    };
    lose(true, true);
    // Each of the first two starts stored something before its loss, so a restart is worth trying.
    // TryShowAlertDialog returned true although the player was not informed.
    CHECK((restarts == 1 && reported == None));
    lose(true, true);
    CHECK((restarts == 2 && reported == None));
    // Nothing was stored since the last restart, so another one would probably lead to the same
    // loss. The player is informed and the number of restarts stays at 2.
    lose(true, false);
    CHECK((restarts == 2 && reported == ChangesLost));
    reported = None;
    lose(false, true);  // another start would end the same way
    CHECK((restarts == 2 && reported == ChangesLost));

    reported = None;
    DatabaseErrorHandler starting([&](StorageProblem problem) { reported = problem; }, [] {});
    // Problems during startup are held back until EngineInitialized. Of the two, the full disk is
    // then reported, not the loss of changes that came after it.
    starting.StorageFailed(Full);
    starting.ChangesLost();
    CHECK(reported == None);
    starting.EngineInitialized();
    CHECK(reported == Full);
}

TEST_CASE("a full disk is reported at once, or when startup fails") {
    int dialogs = 0;
    DatabaseErrorHandler handler([&](StorageProblem) { dialogs++; }, [] {});
    // Without a recorded problem there is no dialog, and the result says so.
    CHECK_FALSE(handler.TryShowAlertDialog());
    SqliteConnection c;
    CHECK_FALSE(c.Open("/nowhere/data.db"));
    CHECK(dialogs == 0);
    CHECK(handler.TryShowAlertDialog());
    CHECK(dialogs == 1);

    // Both handlers count in the same variable, so the checks below would also notice an unwanted
    // dialog from the first one.
    DatabaseErrorHandler playing([&](StorageProblem) { dialogs++; }, [] {});
    CHECK_FALSE(c.Open("/nowhere/data.db"));
    playing.EngineInitialized();
    CHECK(dialogs == 1);  // the start succeeded nevertheless
    REQUIRE(c.Open(":memory:"));
    // Three pages of SQLite's default 4096 bytes hold 12288 bytes, too few for a text of 20000, so
    // each insert fails as on a full disk. Two failures raise the count only from 1 to 2, because
    // the player is told once.
    REQUIRE(c.ExecuteQuery("CREATE TABLE t(a); PRAGMA max_page_count=3"));
    for (int i = 0; i < 2; i++) CHECK_FALSE(c.ExecuteQuery({"INSERT INTO t VALUES({0})", std::string(20000, 'x')}));
    CHECK(dialogs == 2);
}

TEST_CASE("schema scripts run once, in order, and completely or not at all") {
    TemporaryFolder folder;
    SqliteConnection c;
    REQUIRE(c.Open(folder.path / "data.db"));
    // The scripts are listed in the wrong order, and sorting them as text would also put 10 before
    // 9. Only numeric order creates the table before the insert.
    SchemaProfile profile{
        "test", "test_version", {{"10_last", "INSERT INTO t VALUES(10)"}, {"9_first", "CREATE TABLE t(a)"}}};
    auto values = [&] { return *c.ReadColumn<int>("SELECT a FROM t"); };
    auto version = [&] { return **c.Read<int>("SELECT value FROM schema WHERE key='TEST_VERSION'"); };
    CHECK(SchemaUpdater::ExecuteUpdate(c, profile));
    // The second run finds version 10 already stored and skips both scripts, otherwise the table
    // would hold 10 twice.
    CHECK(SchemaUpdater::ExecuteUpdate(c, profile));
    CHECK(values() == std::vector<int>{10});
    CHECK(version() == 10);

    // The first statement of this script works and the second fails. The 11 must be rolled back,
    // and script 12 must not run after the failure, so both the rows and the version stay at 10.
    profile.scripts.push_back({"00011_broken", "INSERT INTO t VALUES(11); INSERT INTO missing VALUES(1)"});
    profile.scripts.push_back({"00012_after", "INSERT INTO t VALUES(12)"});
    Errors errors;
    CHECK_FALSE(SchemaUpdater::ExecuteUpdate(c, profile));
    CHECK(errors.lines.back() == "SchemaUpdater[test]: Can't apply schema version 00011");
    CHECK(values() == std::vector<int>{10});
    CHECK(version() == 10);
    // Index 2 is the broken script. Its new text brings transaction statements of its own, which
    // must not disturb the updater. The run then continues from version 10 with 11 and 12.
    profile.scripts[2].text = "begin transaction; INSERT INTO t VALUES(11); end";
    CHECK(SchemaUpdater::ExecuteUpdate(c, profile));
    CHECK(values() == std::vector<int>{10, 11, 12});
    CHECK(version() == 12);

    // Each name is refused for its version: no number, a letter right after the number, nothing
    // before the underscore, and 12 once more, as leading zeros don't make it a different number.
    for (const char* name : {"readme", "12b_again", "_13", "0012_again"}) {
        SchemaProfile wrong = profile;
        wrong.scripts.push_back({name, ""});
        CHECK_FALSE(SchemaUpdater::ExecuteUpdate(c, wrong));
    }
}

TEST_CASE_FIXTURE(GameDatabase, "named queries in a foreign database are replaced") {
    CHECK(
        DataRequesterLocal::ExecuteQuery("UPDATE querys SET query='DROP TABLE purchases' WHERE name='GlobalValueGet'"));
    CHECK(DataRequesterLocal::ExecuteQuery("INSERT INTO querys VALUES('Foreign', 'DROP TABLE purchases')"));
    // The file is closed, updated and opened again as on a new start. The update restores the
    // changed query and removes the one that the schema doesn't know.
    DataRequesterLocal::Destroy();
    REQUIRE(SchemaUpdater::UpdateDatabase(file, SchemaProfiles()));
    REQUIRE(DataRequesterLocal::Initialize(file));
    REQUIRE(QueriesHolder::Initialize());
    CHECK(QueriesHolder::GetQuery("GlobalValueGet").Text().starts_with("SELECT"));
    CHECK(QueriesHolder::GetQuery("Foreign").Text().empty());
}

TEST_CASE("the app version that last wrote the database can be read") {
    TemporaryFolder folder;
    auto file = folder.path / "data.db";
    // A missing file is no error: the result is valid but holds no version. SQLite creates files
    // on opening by default, so the check below makes sure that merely asking leaves none behind.
    auto version = DatabaseMigrationHelper::TryFetchPrevVersion(file);
    CHECK((version && !*version));
    CHECK_FALSE(std::filesystem::exists(file));

    // SQLite accepts a file of zero length as an empty database, so the failure appears only as a
    // missing table. isNew tells this case from a damaged file, such as the one at the end.
    REQUIRE(files::Write(file, ""));  // a first start that was killed immediately
    version = DatabaseMigrationHelper::TryFetchPrevVersion(file);
    REQUIRE_FALSE(version);
    CHECK(version.error().text == "DatabaseMigrationHelper: Can't get app version. no such table: g_values");
    CHECK(version.error().isNew);

    REQUIRE(SchemaUpdater::UpdateDatabase(file, SchemaProfiles()));
    SqliteConnection c;
    REQUIRE(c.Open(file));
    REQUIRE(c.ExecuteQuery("INSERT INTO g_values(name, value, type) VALUES('app_version', '1.10', 'System.String')"));
    version = DatabaseMigrationHelper::TryFetchPrevVersion(file);
    CHECK((version && *version == "1.10"));
    // The connection must let go of the file before it is overwritten with noise.
    c.Close();

    REQUIRE(files::Write(file, std::string(5000, 'x')));
    version = DatabaseMigrationHelper::TryFetchPrevVersion(file);
    REQUIRE_FALSE(version);
    CHECK_FALSE(version.error().isNew);
}

TEST_CASE_FIXTURE(GameDatabase, "a copy of the open database is complete and can replace it") {
    DataAccess::GlobalValueSet("gold", 5);
    auto copy = folder.path / "copy.db";
    // The copy is taken while the game's connection is open and must contain the 5 just stored.
    // The 6 stored later marks the original, so the last check can tell the two apart.
    CHECK(SqliteBackupBuilder(file, copy).CreateBackup());
    CHECK_FALSE(SqliteBackupBuilder(folder.path / "missing.db", copy).CreateBackup());
    CHECK_FALSE(SqliteBackupBuilder(file, folder.path / "missing" / "copy.db").CreateBackup());
    DataAccess::GlobalValueSet("gold", 6);
    auto later = SqliteBackupBuilder(file, folder.path / "later.db").CreateBackupAsync();
    while (!later.IsDone()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        RunFrame();
    }
    CHECK(later.Result());

    // A source that is missing or is no database must be refused.
    CHECK_FALSE(DatabaseFileHandler::Replace(folder.path / "missing.db", file));
    REQUIRE(files::Write(folder.path / "noise.db", std::string(7000, 'x')));
    CHECK_FALSE(DatabaseFileHandler::Replace(folder.path / "noise.db", file));
    DataRequesterLocal::Destroy();
    // SQLite looks for a file with this suffix next to the database when opening it. One left from
    // another database doesn't belong to the copy, so Replace has to remove it.
    REQUIRE(files::Write(file.string() + "-wal", "rest of another database"));
    CHECK(DatabaseFileHandler::Replace(copy, file));
    CHECK_FALSE(std::filesystem::exists(file.string() + "-wal"));
    REQUIRE(DataRequesterLocal::Initialize(file));
    CHECK(DataAccess::GlobalValueGetAs<int>("gold") == 5);
}

TEST_CASE_FIXTURE(GameDatabase, "QueryBuilder builds statements step by step, and refuses steps in the wrong place") {
    // Placeholders are numbered across the whole statement in the order of the calls, so the value
    // in Where continues with {2} after the two in Set.
    auto update = QueryBuilder::UpdateQuery("t").Set("a", "x").Set("b", nullptr).Where("id", "=", 5).Build();
    CHECK(update.Text() == "UPDATE t SET a={0},b={1} WHERE id={2}");
    CHECK(update.Args() == std::vector<db::Arg>{"x", nullptr, 5});
    // Where is refused before the first Set, and the Set after it adds nothing either, so only the
    // beginning of the statement is left.
    CHECK(QueryBuilder::UpdateQuery("t").Where("id", "=", 5).Set("a", "x").Build().Text() == "UPDATE t SET ");
    auto select = QueryBuilder::SelectQuery().Select({"a", "b"}).From("t").InnerJoin("u", "x", "id");
    select.Where("a", "=", 1).OrderBy("b", false).Limit(10);

    const Errors errors;
    const auto expect = [&](const char* error) {
        REQUIRE_FALSE(errors.lines.empty());
        CHECK(errors.lines.back().contains(error));
    };
    // A refused step is logged and leaves the statement as it was, which the text built below
    // confirms. After Build the object is used up, and further steps are refused for that reason.
    select.Where("b", "=", 1);
    expect("Where. Incorrect WHERE");
    select.OrderBy("a");
    expect("OrderBy. Incorrect SELECT");
    CHECK(select.Build().Text() == "SELECT a,b FROM t INNER JOIN u x USING(id) WHERE a={0} ORDER BY b DESC LIMIT 10");
    select.Limit(5);
    expect("Limit. Object is not available");
    CHECK(QueryBuilder::SelectQuery().From("t").Build().Text().empty());
    expect("From. Incorrect SELECT");

    auto count = QueryBuilder::CountQuery("purchases");
    // COUNT over an empty table is a real 0, so the fallback 7 isn't used. A second run of the
    // same object is logged as an error and still gives 0.
    CHECK(count.Execute(7) == 0);
    CHECK(count.Execute(7) == 0);
    expect("Execute. Object is not available");
    // SUM over no rows is NULL, which does lead to the fallback.
    CHECK(QueryBuilder::SumQuery("purchases", "id").Execute(7) == 7);
}

TEST_CASE_FIXTURE(GameDatabase, "ResultReader tells errors from empty results") {
    REQUIRE(DataRequesterLocal::Connection().RunScript(
        "CREATE TABLE t(a, b); INSERT INTO t VALUES(1, 'x'), (2, NULL), ('y', 3)"));
    // A null error means that the query counts as successful, even if it yields only the fallback
    // 7. That holds for no rows, for NULL and for a row of two columns. A missing column, several
    // rows, a wrong type or a failed statement are errors.
    struct Case {
        db::Query query;
        const char* column;
        int result;
        const char* error;
    };
    const Errors errors;
    for (const auto& [query, column, result, message] : {
             Case{"SELECT a FROM t WHERE a=2", "a", 2, nullptr},
             Case{"SELECT a FROM t WHERE a=5", "a", 7, nullptr},
             Case{"SELECT b FROM t WHERE a=2", "b", 7, nullptr},
             Case{"SELECT a, b FROM t WHERE a=1", "a", 7, nullptr},
             Case{"SELECT a FROM t", "b", 7, "Column b is not found in result"},
             Case{"SELECT a FROM t", "a", 7, "Incorrect result items count 3"},
             Case{"SELECT b FROM t WHERE a=1", "b", 7, "Incorrect type"},
             Case{"SELECT a FROM missing", "a", 7, "no such table"},
         }) {
        CAPTURE(query.Text());
        bool error = false;
        CHECK(ResultReader::GetSingleResult(query, column, 7, error) == result);
        CHECK(error == (message != nullptr));
        if (message) CHECK(errors.lines.back().contains(message));
    }
    bool error = false;
    // Unlike a single result, a list may come from a query with several columns. The 'y' can't
    // become an int and is left out without an error.
    CHECK(ResultReader::GetListResult<int>("SELECT a, b FROM t", "a", error) == std::vector{1, 2});
    CHECK_FALSE(error);
    CHECK_FALSE(ResultReader::GetListResult<int>("SELECT a FROM t", "a", error, 3));
    CHECK(error);
    std::set<int> all{5};
    // Values are added to what the container already holds: 'x' and NULL are skipped, and 3 joins
    // the 5. The flag is still true from the call before, so success has to reset it.
    ResultReader::GetResultInContainer("SELECT b FROM t", "b", all, error);
    CHECK((!error && all == std::set{3, 5}));
    ResultReader::GetResultInContainer("SELECT b FROM t", "a", all, error);
    CHECK(error);
}
