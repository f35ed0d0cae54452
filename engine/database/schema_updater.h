// Updates a database to the current schema. Each profile, the framework's and the game's, has numbered scripts. Those
// that the database hasn't run yet are run in order, each in one transaction together with its number, so an
// interrupted update continues after the last finished script. A script with transactions of its own lacks this
// protection.
//
// The scripts are also the only source of the named queries: each start compares the table of queries with them, so a
// database from elsewhere can't bring its own.
#pragma once
#include <expected>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/database/sqlite_connection.h"

namespace pond {
class Content;
}

namespace DeduzUrazod {

// Any SQL. The name begins with the script's number: "00012_add_tasks".
struct SchemaScript {
    std::string name, text;
};

struct SchemaProfile {
    std::string name;        // "db_schema_engine": the folder of the scripts
    std::string versionKey;  // "engine_version": the key under which a database stores the number of the last script
    std::vector<SchemaScript> scripts;
};

struct SchemaUpdater {
    // Reads both profiles from the built-in content. Logs an error and returns nullopt if a script can't be read.
    static std::optional<std::vector<SchemaProfile>> ReadProfiles(Content& content);

    // Updates one profile. Logs the reason and returns false if a script fails or has an invalid name or number.
    static bool ExecuteUpdate(SqliteConnection& connection, const SchemaProfile& profile);

    // The complete update at a start: all profiles in order, then the named queries. Uses a connection of its own.
    static bool UpdateDatabase(const std::filesystem::path& databaseFile, std::span<const SchemaProfile> profiles);
};

struct DatabaseMigrationHelper {
    struct Problem {
        std::string text;
        bool isNew;  // the first start was interrupted before any table existed: continue as for a new player
    };
    // Returns the version of the game that wrote the database last, or nullopt if there is no database. Must be called
    // before anything else opens the file.
    static std::expected<std::optional<std::string>, Problem> TryFetchPrevVersion(
        const std::filesystem::path& databaseFile);
};

}  // namespace DeduzUrazod
