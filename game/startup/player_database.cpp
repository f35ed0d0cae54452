#include "game/startup/player_database.h"

#include "engine/core/app_paths.h"
#include "engine/database/data_access.h"
#include "engine/database/database_error_handler.h"
#include "engine/database/schema_updater.h"
#include "game/hud/tell_and_quit.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/files/files.h"

using namespace DeduzUrazod;

namespace Game {
namespace {

std::optional<DatabaseErrorHandler>& Errors() {
    static std::optional<DatabaseErrorHandler> errors;
    return errors;
}

// Without room for a few pages the database can't even be opened, and says that it can't be read.
bool IsDiskFull() {
    constexpr int64_t little = 64 << 10;
    const int64_t space = files::FreeSpace(AppPaths::PersistentData());
    return space >= 0 && space < little;
}

bool Open(const std::filesystem::path& file) {
    return SchemaUpdater::UpdateDatabase(file, SchemaUpdater::ReadProfiles(app::TheApp().GetContent())) &&
           DataRequesterLocal::Initialize(file) && QueriesHolder::Initialize();
}

}  // namespace

std::optional<std::string> OpenPlayerDatabase(const std::string& version) {
    Errors().emplace(
        [] { Windows::TellAndQuit("There is no room left on this device. Please free some and try again."); },
        [] { app::TheApp().Restart(); });
    const std::filesystem::path file = AppPaths::DatabaseFile();
    const auto previous = DatabaseMigrationHelper::TryFetchPrevVersion(file);
    const bool isKnown = previous || previous.error().isNew;
    if (!isKnown) LogError(previous.error().text);
    if (!isKnown || !Open(file)) {
        if (IsDiskFull()) Errors()->InsufficientStorageErrorOccurred();
        return std::nullopt;
    }
    if (previous && *previous) return **previous;
    StoreVersion(version);
    return version;
}

void StoreVersion(const std::string& version) { DataAccess::GlobalValueSet("app_version", version); }

void ClosePlayerDatabase() {
    DataRequesterLocal::Destroy();
    Errors().reset();
}

}  // namespace Game
