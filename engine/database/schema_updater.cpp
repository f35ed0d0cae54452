/*
 * Brings a database up to the numbered scripts and then makes its table of named queries match
 * them. UpdateDatabase() runs ExecuteUpdate() for each profile and, only if all succeed,
 * WriteQueries(), which relies on the script names having been checked by then. ReadProfiles()
 * supplies the scripts in the order they are to be run in. TryFetchPrevVersion() stands apart: it
 * reads which version wrote the file, and tells a database that was never set up from one that
 * can't be read.
 */
#include "engine/database/schema_updater.h"

#include <fmt/format.h>

#include "engine/database/database_files.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/patterns.h"
#include "platform/content/content.h"
#include "platform/files/files.h"

namespace DeduzUrazod {
namespace {

using Queries = std::map<std::string, std::string>;

std::optional<int> NumberOf(std::string_view name) {
    // TakeNumber() has to come first, since it removes the digits from the name: "00012_add_tasks"
    // gives 12 and leaves "_add_tasks". A name without the underscore is rejected even if its
    // number is valid.
    const auto number = TakeNumber<int>(name);
    return name.starts_with('_') ? number : std::nullopt;
}

// Sorts the scripts by number. Logs an error and returns nullopt if a name is invalid.
std::optional<std::map<int, const SchemaScript*>> Sort(const SchemaProfile& profile) {
    // Sorted by value and not as text, so 9 comes before 10 without leading zeros. The pointers
    // lead into the profile, which must outlive the map and not change meanwhile.
    std::map<int, const SchemaScript*> sorted;
    for (const SchemaScript& script : profile.scripts) {
        std::optional<int> number = NumberOf(script.name);
        if (!number) {
            LogError("SchemaUpdater[{}]: Incorrect SQL script file naming. {}", profile.name, script.name);
            return {};
        }
        // Compares numbers, not names: "1_a" and "001_b" are duplicates. Their order would be
        // undecided, so the whole profile is refused.
        if (!sorted.emplace(*number, &script).second) {
            LogError("SchemaUpdater[{}]: SQL script duplicate. {}", profile.name, script.name);
            return {};
        }
    }
    return sorted;
}

// A script with transactions of its own can't run inside another one. The body of a trigger also starts with BEGIN, but
// without a semicolon.
bool HasTransactions(const SchemaScript& script) {
    static const Pattern begin(R"(\bBEGIN(\s+(DEFERRED|IMMEDIATE|EXCLUSIVE))?(\s+TRANSACTION)?\s*;)");
    return begin.IsIn(script.text);
}

bool Apply(SqliteConnection& connection, const std::string& versionKey, int number, const SchemaScript& script) {
    const db::Query storeVersion{"INSERT OR REPLACE INTO schema(key, value) VALUES({0}, {1})", versionKey, number};
    // The number is stored after the script and only if it succeeded, or a failed script would be
    // skipped at the next start.
    if (HasTransactions(script)) return connection.RunScript(script.text) && connection.Run(storeVersion);
    // The two single results are dropped; what Commit() returns decides for both.
    db::UnitOfWork work(connection);
    (void)connection.RunScript(script.text);
    (void)connection.Run(storeVersion);
    return work.Commit();
}

db::Result<Queries> ReadQueries(SqliteConnection& connection) {
    return connection.ReadRowsToDictionary<std::string, std::string>("SELECT name, query FROM querys");
}

// Returns the named queries that the schema scripts define, by running all scripts in an empty in-memory database.
db::Result<Queries> QueriesOf(std::span<const SchemaProfile> profiles) {
    SqliteConnection scratch;
    scratch.Open(":memory:", db::Access::ReadAndWrite, LogLevel::Mute);
    for (const SchemaProfile& profile : profiles) {
        auto scripts = Sort(profile);
        // Dereferenced without a check, since ExecuteUpdate() has already sorted the same profiles
        // and would have ended the update at an invalid name.
        for (auto& [number, script] : *scripts) {
            if (auto run = scratch.RunScript(script->text); !run) return std::unexpected(run.error());
        }
    }
    auto queries = ReadQueries(scratch);
    scratch.Close(LogLevel::Mute);
    return queries;
}

// Returns a text that identifies the scripts and their queries, to be compared with that of an earlier start.
std::string Digest(std::span<const SchemaProfile> profiles, const Queries& queries) {
    size_t digest = 0;
    for (const SchemaProfile& profile : profiles)
        for (const SchemaScript& script : profile.scripts)
            digest = std::hash<std::string_view>()(script.text) + digest * 31;
    std::string text = fmt::to_string(digest);
    // The zero bytes mark where each text ends; without them, "ab" with "c" and "a" with "bc"
    // would look the same.
    for (const auto& [name, query] : queries) text.append(1, '\0').append(name).append(1, '\0').append(query);
    return text;
}

bool WriteQueries(SqliteConnection& connection, std::span<const SchemaProfile> profiles) {
    db::Result<Queries> stored = ReadQueries(connection);
    if (!stored) return false;
    // QueriesOf() takes longer than the rest of the update, and its result rarely changes, so the last one is cached.
    const std::filesystem::path cacheFile = connection.File().parent_path() / "queries.known";
    // The digest includes the queries found in the database, not only the scripts. A changed query
    // therefore misses the cache even if the scripts are the same.
    if (files::Read(cacheFile) == Digest(profiles, *stored)) return true;
    // The cache gets the expected queries even before the table is corrected. If that correction
    // fails, the stored queries still don't match the cache, and the next start tries again.
    db::Result<Queries> expected = QueriesOf(profiles);
    if (!expected) return false;
    (void)files::Write(cacheFile, Digest(profiles, *expected));
    if (*expected == *stored) return true;
    // Deleting and inserting share a transaction, so an interruption can't leave the table empty
    // or half filled.
    db::UnitOfWork work(connection);
    (void)connection.Run("DELETE FROM querys");
    for (auto& [name, query] : *expected) {
        (void)connection.Run({"INSERT INTO querys(name, query) VALUES({0}, {1})", name, query});
    }
    return work.Commit();
}

}  // namespace

std::optional<std::vector<SchemaProfile>> SchemaUpdater::ReadProfiles(Content& content) {
    // UpdateDatabase() keeps this order, so the scripts of the game run on a database that already
    // has all tables of the engine.
    std::vector<SchemaProfile> profiles{{"db_schema_engine", "engine_version", {}},
                                        {"db_schema_game", "game_version", {}}};
    for (SchemaProfile& profile : profiles) {
        for (const std::string& path : content.BuiltIns(profile.name)) {
            auto text = content.BuiltIn(path);
            if (!text) {
                LogError("SchemaUpdater: {} can't be read", path);
                return std::nullopt;
            }
            // The stem drops folder and extension: "db_schema_game/00012_add_tasks.sql" is stored
            // as "00012_add_tasks".
            profile.scripts.push_back({std::filesystem::path(path).stem(), std::move(*text)});
        }
    }
    return profiles;
}

bool SchemaUpdater::ExecuteUpdate(SqliteConnection& connection, const SchemaProfile& profile) {
    auto scripts = Sort(profile);
    if (!scripts || !connection.ExecuteQuery("CREATE TABLE IF NOT EXISTS schema (key CHAR(32) NOT NULL COLLATE NOCASE "
                                             "PRIMARY KEY, value CHAR(64) NOT NULL)")) {
        return false;
    }
    // A database that has never run this profile has no such row, which counts as version 0 below.
    // An empty result isn't a failure; only a failed query is.
    auto version = connection.Read<int>({"SELECT value FROM schema WHERE key={0}", profile.versionKey});
    if (!version) return false;
    // The first script with a higher number than the stored one: with scripts 1, 2 and 5 and
    // version 2, that is 5. A script added later with a number below the stored version is never
    // run, so new ones need higher numbers. If the database is newer than all scripts, nothing
    // runs.
    auto next = scripts->upper_bound(version->value_or(0));
    if (next == scripts->end()) LogInfo("SchemaUpdater[{}]: Database is up to date.", profile.name);
    for (; next != scripts->end(); ++next) {
        auto& [number, script] = *next;
        // Stops at the first failure, as later scripts may build on this one. Those applied before
        // keep their effect and their number.
        if (!Apply(connection, profile.versionKey, number, *script)) {
            LogError("SchemaUpdater[{}]: Can't apply schema version {:05}", profile.name, number);
            return false;
        }
        LogInfo("SchemaUpdater[{}]: Applied schema version {} to {}", profile.name, script->name,
                connection.File().filename().string());
    }
    return true;
}

bool SchemaUpdater::UpdateDatabase(const std::filesystem::path& databaseFile, std::span<const SchemaProfile> profiles) {
    SqliteConnection connection;
    if (!connection.Open(databaseFile, db::Access::ReadAndWrite, LogLevel::Mute)) return false;
    for (const SchemaProfile& profile : profiles) {
        if (!ExecuteUpdate(connection, profile)) return false;
    }
    // A failed close also counts as a failed update.
    return WriteQueries(connection, profiles) && connection.Close(LogLevel::Mute);
}

std::expected<std::optional<std::string>, DatabaseMigrationHelper::Problem>
DatabaseMigrationHelper::TryFetchPrevVersion(const std::filesystem::path& databaseFile) {
    DatabaseFileHandler::FinishReplacement(databaseFile);
    if (!std::filesystem::exists(databaseFile)) return std::nullopt;
    db::Connection connection;
    // Not opened read-only: SQLite may first have to recover from a killed start.
    if (auto opened = connection.Open(databaseFile); !opened) {
        // The lowest byte is the primary code: the extended code 526 becomes 14, "Cantopen".
        std::string name = CodeName(opened.error().code & 0xff);
        return std::unexpected(Problem{"DatabaseMigrationHelper: Can't open database [" + name + "]", false});
    }
    // Stays empty if the table exists but has no such row, so the caller gets the same answer as
    // for a missing file.
    std::optional<std::string> version;
    auto read = connection.Read("SELECT value FROM g_values WHERE name='app_version'",
                                [&](const db::Row& row) { version = row.Text(0); });
    if (read) return version;
    // The table counts as missing only if the list of tables could be read. Otherwise a damaged
    // file would pass for a first start, and the player would be treated as new.
    bool isNew = true;
    auto looked = connection.Read("SELECT 1 FROM sqlite_master WHERE name='g_values'", [&](auto&) { isNew = false; });
    return std::unexpected(
        Problem{"DatabaseMigrationHelper: Can't get app version. " + read.error().text, looked && isNew});
}

}  // namespace DeduzUrazod
