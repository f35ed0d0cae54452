// A damaged database: a new one takes its place, with all rows that can still be read.
#pragma once
#include "engine/database/database_files.h"
#include "engine/database/schema_updater.h"

namespace DeduzUrazod {

struct DatabaseRescue {
    // Whole when SQLite finds nothing wrong with it and it can be brought to the tables of the schema; also without a
    // file.
    static DatabaseState Look(const std::filesystem::path& file, std::span<const SchemaProfile> profiles);
    // Nobody may have it open. The damaged one stays beside it, as "data.db.damaged", and further ones as
    // "data.db.damaged2" and so on. False, and nothing has changed, when no new one can be made.
    static bool Execute(const std::filesystem::path& file, std::span<const SchemaProfile> profiles);
};

}  // namespace DeduzUrazod
