// Brings a database to the tables that the program wants. Each profile, the framework's and the game's, has its
// numbered scripts; those that a database hasn't seen yet run in order, each in one transaction together with its
// number. So a program killed at any moment goes on from the last finished script.
//
// The scripts are also the only source of the named queries: their table is compared with the scripts at every start,
// so a database that came from elsewhere can't bring its own.
#pragma once
#include "engine/database/sqlite_connection.h"

class Content;

namespace DeduzUrazod {

// Any SQL without BEGIN and COMMIT. The name begins with its number: "00012_add_tasks".
struct SchemaScript {
    std::string name, text;
};

struct SchemaProfile {
    std::string name;        // "db_schema_engine": the folder of its scripts
    std::string versionKey;  // "engine_version": where a database keeps the number of the last one
    std::vector<SchemaScript> scripts;
};

struct SchemaUpdater {
    // The framework's profile and the game's, as the program carries them.
    // Nothing, with an error line, when a script of the game is damaged.
    static std::optional<std::vector<SchemaProfile>> ReadProfiles(Content& content);

    // Updates one profile. False when a script fails, is named wrongly or has another's number; the reason is logged.
    static bool ExecuteUpdate(SqliteConnection& connection, const SchemaProfile& profile);

    // The whole update of a start: all profiles in order, then the named queries, on a connection of its own.
    static bool UpdateDatabase(const std::filesystem::path& databaseFile, std::span<const SchemaProfile> profiles);
    // Whether a newer program has written it, whose tables this one doesn't know. False also when it can't be read.
    static bool IsNewer(SqliteConnection& connection, std::span<const SchemaProfile> profiles);
};

struct DatabaseMigrationHelper {
    struct Problem {
        std::string text;
        bool isNew;  // a first start was cut short before there was anything to read: go on as with a new player
    };
    // The version of the program that wrote the database last, or nothing when there is no database. Looks before
    // anything else touches the file.
    static std::expected<std::optional<std::string>, Problem> TryFetchPrevVersion(
        const std::filesystem::path& databaseFile);
};

}  // namespace DeduzUrazod
