// The real game with damaged files: each one is logged by name and only costs its own content. Where the game can't go
// on, it shows a message and exits.
#include <doctest/doctest.h>

#include "engine/database/data_access.h"
#include "engine/database/database_rescue.h"
#include "engine/database/sqlite_connection.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "tests/database.h"
#include "tests/game/full_game.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace Game;

namespace {

// Each test damages its own copy of the content, so the original stays whole. The player's files
// go to the "data" folder inside the copy, where a second Start() with the same copy finds them
// again.
struct Copy : TemporaryFolder {
    Copy() {
        std::filesystem::create_directories(path / "data");
        std::filesystem::copy(PONDRA_CONTENT, path);
    }

    // Changes bytes in the middle of a file inside one of the archives.
    void Damage(const char* archive, std::string_view entry) const {
        std::string bytes = *files::Read(path / archive);
        // The name can occur in several places. In a zip archive, an entry's local header starts
        // with "PK\3\4" and its name follows 30 bytes later, so the search goes on until that
        // fits. An entry that doesn't exist makes substr() throw instead of damaging something
        // else.
        size_t at = bytes.find(entry);
        while (bytes.substr(at - 30, 4) != "PK\3\4") at = bytes.find(entry, at + 1);
        // Changes eight bytes starting 60 behind the name, past the header and in the entry's
        // content. XOR with a value other than zero alters each byte for sure, and the archive
        // keeps its length, so the other entries stay where they are.
        for (char& byte : std::span(bytes).subspan(at + entry.size() + 60, 8)) byte = static_cast<char>(byte ^ 0x5a);
        REQUIRE(files::Write(path / archive, bytes));
    }
};

// Plays requires that the game isn't quitting and that cell_00 is visible. Whatever else happens
// counts as TellsWhy.
enum class End { Plays, TellsWhy };

// Starts the game and plays for two seconds. System dialogs are answered at once.
End Start(const Copy& copy) {
    TheEnvironment().answers["dialogs.Show"] = "\"Yes\"";
    Startup game;
    End end = End::TellsWhy;
    {
        app::App app({.data = copy.path / "data", .content = copy.path, .isOffscreen = true}, game);
        // 120 frames make up the two seconds; a game that quits gets no further frames.
        for (int i = 0; i < 120 && !app.IsQuitting(); ++i) app.PlayFrame();
        if (!app.IsQuitting() && app::FindVisible("cell_00")) end = End::Plays;
        app.Picture();
    }
    return end;
}

}  // namespace

TEST_CASE("a damaged file only costs its own content") {
    DescribeProgram();
    // The name of an entry serves twice: it locates the bytes to damage, and it has to appear in a
    // logged error. Losing a picture, a sound or a font still lets the game play; the board's
    // scene, its resources and the schema don't.
    struct {
        const char *archive, *entry;
        End end;
    } const cases[] = {
        {"Main.zip", "flowers_1.webp", End::Plays},
        {"Main.zip", "Assets/GameData/audio/music/garden.ogg", End::Plays},
        {"Main.zip", "Assets/GameData/effects/drop_item.template", End::Plays},
        {"Main.zip", "Assets/GameData/effects/plant_1_idle.template", End::Plays},
        {"Main.zip", "game_events/events_config.lua", End::Plays},
        {"Application.zip", "fonts/letters.ttf", End::Plays},
        {"Application.zip", "fonts/letters.baked", End::Plays},
        {"Main.zip", "Assets/GameData/scenes/merge_game/merge_game.scene", End::TellsWhy},
        {"Main.zip", "merge_game/merge_game_resources.lua", End::TellsWhy},
        {"Application.zip", "db_schema_game/00001_merge_board.sql", End::TellsWhy},
    };
    for (const auto& [archive, entry, end] : cases) {
        CAPTURE(std::string(entry));
        // A new copy for each case, so that damages don't add up.
        const Copy copy;
        copy.Damage(archive, entry);
        const Errors errors;
        CHECK(Start(copy) == end);
        CHECK(std::ranges::any_of(errors.lines, [&](auto& line) { return line.contains(entry); }));
    }
}

TEST_CASE("the player's files are damaged") {
    DescribeProgram();
    const Copy copy;
    SUBCASE("preferences start over") {
        // The text breaks off in the middle, so it isn't valid JSON.
        REQUIRE(files::Write(copy.path / "data/preferences.json", "{\"sound\": 1, brok"));
        const Errors errors;
        CHECK(Start(copy) == End::Plays);
        CHECK(std::ranges::any_of(errors.lines,
                                  [](const auto& line) { return line.contains("preferences.json is damaged"); }));
    }
    SUBCASE("an unreadable database is replaced, and the old file is kept") {
        // Long enough for a database, but without SQLite's header. The kept file is compared with
        // it byte for byte.
        const std::string damaged(10'000, 'x');
        REQUIRE(files::Write(copy.path / "data/data.db", damaged));
        const Errors errors;
        CHECK(Start(copy) == End::Plays);
        CHECK(*files::Read(copy.path / "data/data.db.damaged") == damaged);
    }
    SUBCASE("losing the schema version loses no data") {
        REQUIRE(Start(copy) == End::Plays);
        SqliteConnection connection;
        REQUIRE(connection.Open(copy.path / "data/data.db"));
        // Gold gets a value that shows whether the data survive, and the version becomes a text
        // that is no number. The connection is closed before the next start opens the file.
        REQUIRE(connection.Run("UPDATE g_values SET value='777' WHERE name='gold'; UPDATE schema SET value='x'"));
        REQUIRE(connection.Close());
        CHECK(Start(copy) == End::Plays);
        REQUIRE(connection.Open(copy.path / "data/data.db"));
        CHECK(connection.Read<int>("SELECT value FROM g_values WHERE name='gold'").value_or(0) == 777);
    }
}

TEST_CASE("a database that is locked isn't replaced") {
    DescribeProgram();
    const Copy copy;
    REQUIRE(Start(copy) == End::Plays);
    SqliteConnection other;
    REQUIRE(other.Open(copy.path / "data/data.db", db::Access::ReadAndWrite));
    REQUIRE(other.Run("UPDATE g_values SET value='777' WHERE name='gold'"));
    // BEGIN EXCLUSIVE takes the lock at once, and `other` holds it throughout the start. The game
    // can't use the file, but must not conclude that it is damaged.
    REQUIRE(other.RunScript("PRAGMA locking_mode=EXCLUSIVE; BEGIN EXCLUSIVE"));
    CHECK(Start(copy) == End::TellsWhy);
    CHECK_FALSE(std::filesystem::exists(copy.path / "data/data.db.damaged"));
    CHECK(other.Read<int>("SELECT value FROM g_values WHERE name='gold'").value_or(0) == 777);
}

TEST_CASE("a rescue that can't be stored is reported instead of being offered again") {
    DescribeProgram();
    const Copy copy;
    REQUIRE(files::Write(copy.path / "data/data.db", std::string(10'000, 'x')));
    // A directory that isn't empty takes the name that the rescue needs for its copy.
    std::filesystem::create_directories(copy.path / "data/data.db.copy/x");
    CHECK(Start(copy) == End::TellsWhy);
    CHECK(files::List(copy.path / "data", "*.damaged*").empty());
    const std::string calls = *files::Read(copy.path / "data/outside.jsonl");
    // The first dialog offers the rescue, the second gives the reason for its failure. As the
    // second is also the last one in the log, the question wasn't asked again.
    const size_t question = calls.find("dialogs.Show"), reason = calls.find("dialogs.Show", question + 1);
    CHECK((reason != std::string::npos && reason == calls.rfind("dialogs.Show")));
    // With the obstacle gone, the same damaged file can be rescued at the next start.
    std::filesystem::remove_all(copy.path / "data/data.db.copy");
    CHECK(Start(copy) == End::Plays);
}

TEST_CASE("a game with a damaged schema script shows a message") {
    DescribeProgram();
    const Copy copy;
    copy.Damage("Application.zip", "db_schema_game/00001_merge_board.sql");
    CHECK(Start(copy) == End::TellsWhy);
}

TEST_CASE("a first start never reports damaged data") {
    DescribeProgram();
    const Copy copy;
    // The start fails before a database is created, so the next one finds nothing that it could
    // take for damaged.
    TheEnvironment().answers["packs.Request"] = R"({"error": "Busy"})";
    CHECK(Start(copy) == End::TellsWhy);
    CHECK_FALSE(std::filesystem::exists(copy.path / "data/data.db"));
}

TEST_CASE("a database that waits for its schema update doesn't count as damaged") {
    DescribeProgram();
    const Copy copy;
    std::vector<SchemaProfile> profiles = SchemaProfiles();
    // Creates a database at an older version by leaving out the later scripts. The first start
    // fails with the update still to come, the second one makes up for it.
    profiles.back().scripts.resize(6);  // the next one adds a column
    REQUIRE(SchemaUpdater::UpdateDatabase(copy.path / "data/data.db", profiles));
    TheEnvironment().answers["packs.Request"] = R"({"error": "Busy"})";
    CHECK(Start(copy) == End::TellsWhy);
    CHECK_FALSE(std::filesystem::exists(copy.path / "data/data.db.damaged"));
    TheEnvironment().answers.erase("packs.Request");
    CHECK(Start(copy) == End::Plays);
}

// Changes bytes in random pages of a player's database.
TEST_CASE("a damaged database only loses what can't be read") {
    DescribeProgram();
    const Copy copy;
    const std::filesystem::path file = copy.path / "data/data.db";
    REQUIRE(Start(copy) == End::Plays);
    // Each round damages this same state anew, so the rounds don't build on each other.
    const std::string original = *files::Read(file);
    constexpr size_t page = 4096;
    const int cases = std::getenv("PONDRA_LONG") ? 225 : 12;
    // The fixed seed gives the same damages in each run, so the number of a failing round is
    // enough to repeat it.
    Random random(7);
    int kept = 0;
    for (int i = 0; i < cases; ++i) {
        CAPTURE(i);
        std::string damaged = original;
        // A random page and a place in it. At most 3900 + 100 = 4000 bytes into a page of 4096,
        // the damage stays within that page.
        const size_t at = random.Range(0, static_cast<int>(original.size() / page)) * page + random.Range(0, 3900);
        for (char& byte : std::span(damaged).subspan(at, random.Range(1, 100))) byte = static_cast<char>(byte ^ 0x5a);
        REQUIRE(files::Write(file, damaged));
        const Errors errors;
        CHECK(Start(copy) == End::Plays);
        SqliteConnection connection;
        REQUIRE(connection.Open(file, db::Access::OnlyRead));
        // The outer optional is empty if the query fails, the inner one if the value is NULL; both
        // count as 0. A round adds 1 if at least one item was kept.
        kept += connection.Read<int>("SELECT count(*) FROM merge_game_items").value_or(std::nullopt).value_or(0) > 0;
    }
    CHECK(kept > cases / 2);
}

TEST_CASE_FIXTURE(GameDatabase, "rows lost from a damaged table are recovered from its index") {
    auto& connection = DataRequesterLocal::Connection();
    REQUIRE(connection.Run("INSERT INTO merge_game_items_keys(value) VALUES('aa1'), ('aa2')"));
    REQUIRE(connection.Run("INSERT INTO timer_handlers(timer, name, calls) VALUES('energy', 'energy', 3)"));
    // Takes the root pages of the two tables but not those of their indexes, which stay readable.
    const auto pages = connection.ReadColumn<int>(
        "SELECT rootpage FROM sqlite_master WHERE name IN('merge_game_items_keys', 'timer_handlers')");
    REQUIRE(pages->size() == 2);
    DataRequesterLocal::Destroy();
    std::string bytes = *files::Read(file);
    // SQLite numbers pages from 1, so page 5 begins at byte 16384. Its first byte tells the kind
    // of page, and 'x' is none that SQLite knows.
    for (const int page : *pages) bytes[4096 * (page - 1)] = 'x';
    REQUIRE(files::Write(file, bytes));
    REQUIRE(DatabaseRescue::Execute(file, SchemaProfiles()));
    REQUIRE(DataRequesterLocal::Initialize(file));
    CHECK(connection.Read<int>("SELECT count(*) FROM merge_game_items_keys").value_or(0) == 2);
    CHECK(connection.Read<int>("SELECT calls FROM timer_handlers WHERE timer='energy'").value_or(0) == 3);
}

TEST_CASE_FIXTURE(GameDatabase, "a rescued database of an older version keeps rows that lack a newer column") {
    auto& connection = DataRequesterLocal::Connection();
    REQUIRE(connection.Run("INSERT INTO deliveries(payment, sku) VALUES('p1', 'gold.1_99')"));
    // Imitates a database from before this column existed, while SchemaProfiles() describes the
    // table with it. The row has to survive with NULL in its place.
    REQUIRE(connection.Run("ALTER TABLE deliveries DROP COLUMN error"));
    DataRequesterLocal::Destroy();
    REQUIRE(DatabaseRescue::Execute(file, SchemaProfiles()));
    REQUIRE(DataRequesterLocal::Initialize(file));
    CHECK(connection.Read<int>("SELECT count(*) FROM deliveries WHERE error IS NULL").value_or(0) == 1);
}

TEST_CASE("stored values of the wrong type count as missing, and a copy is kept") {
    FullGame game;
    // These values get a plain 1 and the texts below an "x", which aren't of the type that the
    // game expects under those names.
    const char* const numbers[] = {"trophies",       "trophy_locations", "decor_location_stages",
                                   "energy_booster", "lootboxes_data",   "balances",
                                   "gifts_ids"};
    for (const char* name : numbers) DataAccess::GlobalValueSet(name, 1);
    const char* const texts[] = {"decor_location", "player_day_task", "bank_energy"};
    for (const char* name : texts) DataAccess::GlobalValueSet(name, std::string("x"));
    DataAccess::SceneValueSet({}, "merge_game", "entryCount", std::string("x"));
    Errors errors;
    // The restart makes the game read the stored values again. At least one error for each of the
    // seven numbers has to follow, and the board still has to appear.
    app::TheApp().Restart();
    game.Wait(3);
    CHECK(app::FindVisible("cell_00"));
    CHECK(errors.lines.size() >= std::size(numbers));
    CHECK(DataAccess::GlobalValueGetAs<std::string>("trophies.damaged") == "1");
    CHECK(DataAccess::GlobalValueGetAs<std::string>("decor_location.damaged") == "x");
}
