/*
 * Opens the player's database in a fixed order: the error handler, the installation of a garden
 * and of the patcher, the version that last used the file, a copy for support if that version is
 * older, and only then the update of the tables. The version must be read and the copy made before
 * Open() changes the file. The handler in Errors() is shared by the whole run, and `cleanup`
 * destroys it in the stage after the database.
 */
#include "game/startup/player_database.h"

#include "engine/core/app_paths.h"
#include "engine/core/parsing.h"
#include "engine/core/run_end.h"
#include "engine/database/data_access.h"
#include "engine/database/database_error_handler.h"
#include "engine/database/schema_updater.h"
#include "engine/support/log_packing.h"
#include "game/cloud_save/database_patcher.h"
#include "game/cloud_save/saved_garden.h"
#include "game/hud/quit_with_message.h"
#include "game/startup/logs.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/preferences/preferences.h"

namespace Game {
namespace {

std::optional<DatabaseErrorHandler>& Errors() {
    static std::optional<DatabaseErrorHandler> errors;
    return errors;
}
const AtRunEnd cleanup(RunEnd::AfterDatabase, [] { Errors().reset(); });

void ShowProblem(StorageProblem problem) {
    switch (problem) {
        case StorageProblem::Full: return Windows::QuitForFullDisk();
        case StorageProblem::TooManyFiles:
            return Windows::ShowMessageAndQuit("Too much is open on this phone. Close some apps, then try again.");
        case StorageProblem::Refused: return Windows::QuitForRefusedStorage();
        default:
            return Windows::OfferDatabaseRescue(
                "Your last steps couldn’t be kept. Restart your phone, then try again.");
    }
}

bool Open(const std::filesystem::path& file) {
    const auto schema = SchemaUpdater::ReadProfiles(app::TheContent());
    if (!schema) {
        Windows::QuitForDamagedGame();
        return false;
    }
    // Each step runs only if the one before succeeded: first the tables are updated, then the
    // connection is opened, then the queries are set up.
    return SchemaUpdater::UpdateDatabase(file, *schema) && DataRequesterLocal::Initialize(file) &&
           QueriesHolder::Initialize();
}

}  // namespace

std::optional<std::string> OpenPlayerDatabase(const std::string& version) {
    Errors().emplace(ShowProblem, [] { app::TheApp().Restart(); });
    const std::filesystem::path file = AppPaths::DatabaseFile();
    GardenForNextStart(app::TheApp().GetPreferences()).Install();
    DbFilePatcher::Install();
    const auto previous = DatabaseMigrationHelper::TryFetchPrevVersion(file);
    // The start goes on in two cases: the version lookup succeeded, or its error says that the
    // database is new. After another error this function leaves the file alone.
    const bool isKnown = previous || previous.error().isNew;
    if (!isKnown) {
        LogError(previous.error().text);
        return std::nullopt;
    }
    // Support receives the data as it was before an update, which might convert it wrongly.
    const bool isOlder = previous && *previous && Utils::CompareVersions(version, **previous) > 0;
    // For example, starting 1.3.0 on a database of 1.2.0 makes a copy, while starting 1.3.0 again
    // doesn't.
    if (isOlder && !LogsAddress().empty()) LogBackupHelper::CopyDatabase(file, AppPaths::Logs());
    if (!Open(file)) return std::nullopt;
    // `previous` holds an optional: if set, it's the version; if empty, the lookup worked but
    // found none.
    if (previous && *previous) return **previous;
    // A new player has no values yet, even if their first start was killed. Any other garden comes from an old version.
    const auto hasValues = DataRequesterLocal::Connection().Read<int>("SELECT 1 FROM g_values LIMIT 1");
    if (hasValues && *hasValues) return "1.0.0";
    app::TheApp().GetPreferences().Delete(lastSaveKey);  // that garden has been lost: the cloud save searches for it
    StoreVersion(version);
    return version;
}

void StoreVersion(const std::string& version) { DataAccess::GlobalValueSet("app_version", version); }

}  // namespace Game
