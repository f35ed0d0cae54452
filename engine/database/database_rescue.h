// Repairs a damaged database: replaces it with a new one that has all rows that can still be read.
#pragma once
#include <filesystem>
#include <span>

#include "engine/database/database_files.h"
#include "engine/database/schema_updater.h"

namespace DeduzUrazod {

struct DatabaseRescue {
    // Returns Intact if the file is missing, or if SQLite finds no fault and it can be updated to the current schema.
    static DatabaseState Inspect(const std::filesystem::path& file, std::span<const SchemaProfile> profiles);
    // The database must not be open. The damaged file is kept as "data.db.damaged", further ones as "data.db.damaged2"
    // and so on. Returns false and leaves everything unchanged if no new database can be created.
    static bool Execute(const std::filesystem::path& file, std::span<const SchemaProfile> profiles);
};

}  // namespace DeduzUrazod
