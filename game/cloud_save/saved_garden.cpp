#include "game/cloud_save/saved_garden.h"

#include <algorithm>
#include <cmath>

#include "engine/core/app_paths.h"
#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "engine/database/database_files.h"
#include "engine/database/database_rescue.h"
#include "engine/database/purchases.h"
#include "engine/database/schema_updater.h"
#include "game/economy/lifetime_value.h"
#include "platform/base/log.h"
#include "platform/preferences/preferences.h"
#include "platform/types/json.h"

namespace Game {
namespace {

constexpr const char* nextKey = "__cloud_helper_restart_db_hash__";

// Updates the database to the tables of this version. Returns false if a start with it would fail. Refuses databases
// with triggers: the game has none, and those of a garden from elsewhere could do anything.
bool BringUpToDate(const std::filesystem::path& file, std::span<const SchemaProfile> schema) {
    SqliteConnection connection;
    if (!connection.Open(file, db::Access::ReadAndWrite, LogLevel::Mute)) return false;
    const auto isGarden = connection.Read<int>(
        "SELECT 1 FROM g_values WHERE name='app_version' AND 'trigger' NOT IN (SELECT type FROM sqlite_master)");
    if (!isGarden || !*isGarden || !connection.Close(LogLevel::Mute)) return false;
    return SchemaUpdater::UpdateDatabase(file, schema) &&
           DatabaseRescue::Inspect(file, schema) == DatabaseState::Intact;
}

}  // namespace

// A garden that is worth less never replaces one that is worth more. Otherwise, ties favour the saved one, unless it is an
// earlier state of this one. Between two paying players, more than a fifth more money decides, or else ten more levels.
bool ReplacesGarden(Progress local, Progress saved, bool isEarlier) {
    if (saved.ltv <= local.ltv && saved.level <= local.level && (isEarlier || saved != local)) return false;
    if (local.ltv <= 0 && saved.ltv <= 0) return local.level <= saved.level;
    const auto [lower, higher] = std::minmax(local.ltv, saved.ltv);
    const float difference = 1.0f - static_cast<float>(lower) / static_cast<float>(higher);
    if (difference > 0.2f) return local.ltv <= saved.ltv;
    if (local.level < 15 && saved.level < 15) return false;
    if (std::abs(local.level - saved.level) > 9) return local.level <= saved.level;
    return local.ltv <= saved.ltv;
}

std::optional<SavedGarden> SavedGarden::FirstIn(const Json& response) {
    const Json::List* items = response["items"].AsList();
    if (!items || items->empty()) return {};
    const Json& item = items->front();
    const int64_t level = item["meta"]["level"].Maybe<int64_t>().value_or(0);
    return SavedGarden{.version = item.TextOf("ver"),
                       .hash = item.TextOf("hash"),
                       .url = item.TextOf("getUrl"),
                       .level = static_cast<int>(std::clamp<int64_t>(level, 0, 1'000'000)),
                       .ltv = item["meta"]["ltv"].Maybe<int64_t>()};
}

std::optional<AdoptedGarden> AdoptGarden(const std::filesystem::path& file, const std::string& playerId,
                                         Content& content) {
    const auto schema = SchemaUpdater::ReadProfiles(content);
    if (!schema) throw std::runtime_error("The schema scripts can't be read");  // the garden may be intact
    SqliteConnection connection;
    if (!BringUpToDate(file, *schema) || !connection.Open(file, db::Access::ReadAndWrite, LogLevel::Mute)) return {};
    const auto owner = connection.Read<std::string>("SELECT value FROM g_values WHERE name='player_id'");
    const bool isAdopted = connection.ExecuteQuery(
        QueriesHolder::GetQuery("GlobalValueSet", "player_id", playerId, TypeName(typeOf<std::string>)));
    std::vector<std::string> purchases;
    try {
        purchases = PurchasesDbAccess(connection).GetPurchasedProducts();
    } catch (const std::exception&) {  // logged already
        return {};
    }
    if (!isAdopted || !connection.Close(LogLevel::Mute)) return {};
    return AdoptedGarden{.ltv = Container::Get<ILtvHelper>()->CalculateLifetimeValue(purchases),
                         .isOwn = owner && *owner == playerId};
}

std::filesystem::path GardenForNextStart::FileOf(const std::string& hash) {
    return AppPaths::PersistentData() / (hash + ".db");
}

void GardenForNextStart::Choose(const std::string& hash) { preferences_.SetText(nextKey, hash); }
bool GardenForNextStart::IsChosen() const { return !preferences_.GetText(nextKey).empty(); }

// If the process is killed at any point, the next start finds the old garden or the new one, and completes the rest. On
// failure, this start searches for the saved garden again.
void GardenForNextStart::Install() {
    const std::string hash = preferences_.GetText(nextKey);
    if (hash.empty()) return;
    const std::filesystem::path file = FileOf(hash);
    bool isInstalled = false;
    try {
        isInstalled = DatabaseFileHandler::Replace(file, AppPaths::DatabaseFile());
    } catch (const std::exception& error) {  // the disk may be full
        LogError("ApplyNewDatabaseIfNeeded. {}", error.what());
    }
    if (isInstalled)
        preferences_.SetText(lastSaveKey, hash);
    else
        preferences_.Delete(lastSaveKey);
    preferences_.Delete(nextKey);
    std::error_code ignored;
    std::filesystem::remove(file, ignored);
}

}  // namespace Game
