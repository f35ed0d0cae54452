#include "game/cloud_save/saved_garden.h"

#include <algorithm>
#include <cmath>

#include "engine/core/app_paths.h"
#include "engine/database/data_requester.h"
#include "engine/database/database_files.h"
#include "engine/database/database_rescue.h"
#include "engine/database/purchases.h"
#include "engine/database/schema_updater.h"
#include "game/cloud_save/last_save.h"
#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/preferences/preferences.h"
#include "platform/types/json.h"

namespace Game {
namespace {

using namespace DeduzUrazod;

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

// Returns whether `garden` has developed from `other`: it has been on the last device ("home") of `other`, with at
// least as many saves. Ignores devices that have saved `other` fewer than `fewestSaves` times, except the first one.
bool IsDescendantOf(SqliteConnection& garden, SqliteConnection& other, int fewestSaves) {
    const auto home = other.ReadRowsToDictionary<std::string, int>(
        {"SELECT name, saves FROM homes WHERE saves>={0} OR id=1 ORDER BY id DESC LIMIT 1", fewestSaves});
    if (!home || home->empty()) return false;
    const auto& [name, saves] = *home->begin();
    const auto found = garden.Read<int>({"SELECT 1 FROM homes WHERE name={0} AND saves>={1}", name, saves});
    return found && *found;
}

// If each garden has been on a device that the other one lacks, a device with a single save counts as one that has taken
// the garden over and not continued it.
Kin KinOf(SqliteConnection& local, SqliteConnection& saved) {
    for (const int fewestSaves : {0, 2}) {
        if (IsDescendantOf(local, saved, fewestSaves)) return Kin::Earlier;
        if (IsDescendantOf(saved, local, fewestSaves)) return Kin::Later;
    }
    return Kin::Another;
}

// Returns the names of all devices on which a garden has been, the last one first. Each device names itself in each
// garden anew.
std::vector<std::string> HomesOf(SqliteConnection& garden) {
    const auto homes = garden.ReadColumn<std::string>("SELECT name FROM homes ORDER BY id DESC");
    return homes ? *homes : std::vector<std::string>();
}

// Returns whether this device has saved a garden: the current one, or a different one for the same player ID. Another
// device that was set up from a backup of this one has that ID, too. Both would otherwise replace each other's gardens
// in turn.
bool IsOwn(SqliteConnection& saved, SqliteConnection& local, const std::string& playerId) {
    const std::vector<std::string> homes = HomesOf(saved), current = HomesOf(local);
    if (homes.empty() || current.empty()) return false;
    if (std::ranges::find_first_of(homes, current) != homes.end()) return homes[0] == current[0];
    const auto isSame = saved.Read<int>({"SELECT 1 FROM g_values WHERE name='player_id' AND value={0}", playerId});
    return isSame && *isSame;
}

}  // namespace

// Of two states of the same garden, the later one wins, unless the other one has made progress, too. Between two paying
// players, more than a fifth more money decides, or else ten more levels.
bool ReplacesGarden(Progress local, Progress saved, Kin kin) {
    if (kin == Kin::Earlier && saved.IsWithin(local)) return false;
    if (kin == Kin::Later && local.IsWithin(saved)) return true;
    if (local.ltv <= 0 && saved.ltv <= 0) return local.level <= saved.level;
    const auto [lower, higher] = std::minmax(local.ltv, saved.ltv);
    const float difference = 1.0f - static_cast<float>(lower) / static_cast<float>(higher);
    if (difference > 0.2f) return local.ltv <= saved.ltv;
    if (local.level < 15 && saved.level < 15) return false;
    if (std::abs(local.level - saved.level) > 9) return local.level <= saved.level;
    return local.ltv <= saved.ltv;
}

std::vector<SavedGarden> SavedGarden::AllIn(const Json& response) {
    std::vector<SavedGarden> gardens;
    const Json::List* items = response["items"].AsList();
    if (!items) return gardens;
    for (const Json& item : *items) {
        const int64_t level = item["meta"]["level"].Maybe<int64_t>().value_or(0);
        gardens.push_back({.version = item.TextOf("ver"),
                           .hash = item.TextOf("hash"),
                           .url = item.TextOf("getUrl"),
                           .level = static_cast<int>(std::clamp<int64_t>(level, 0, 1'000'000)),
                           .ltv = item["meta"]["ltv"].Maybe<int64_t>(),
                           .time = item["time"].Maybe<int64_t>().value_or(0)});
    }
    return gardens;
}

void CountSave() {
    DataRequesterLocal::ExecuteQuery("UPDATE homes SET saves=saves+1 WHERE id=(SELECT MAX(id) FROM homes)");
}

DownloadedGarden DownloadedGarden::Prepare(const std::filesystem::path& file, const std::string& playerId,
                                           Content& content) {
    const auto schema = SchemaUpdater::ReadProfiles(content);
    if (!schema) throw std::runtime_error("The schema scripts can't be read");  // the garden may be intact
    DownloadedGarden garden;
    SqliteConnection connection;
    if (!BringUpToDate(file, *schema) || !connection.Open(file, db::Access::ReadAndWrite, LogLevel::Mute))
        return garden;
    SqliteConnection& local = DataRequesterLocal::Connection();
    garden.kin = KinOf(local, connection);
    garden.isOwn = IsOwn(connection, local, playerId);
    const bool isAdopted = connection.ExecuteQuery("INSERT INTO homes(name) VALUES(hex(randomblob(8)))") &&
                           connection.ExecuteQuery(QueriesHolder::GetQuery("GlobalValueSet", "player_id", playerId,
                                                                           TypeName(typeOf<std::string>)));
    try {
        garden.purchases = PurchasesDbAccess(connection).GetPurchasedProducts();
    } catch (const std::exception&) {  // logged already
        return garden;
    }
    garden.isDamaged = !isAdopted || !connection.Close(LogLevel::Mute);
    return garden;
}

Verdict DownloadedGarden::Judge(Progress local, Progress saved, bool mustBeOwn) const {
    if (isDamaged) return Verdict::Damaged;
    if ((isOwn || !mustBeOwn) && ReplacesGarden(local, saved, kin)) return Verdict::Replace;
    return isOwn ? Verdict::KeepBoth : Verdict::Keep;
}

std::filesystem::path GardenForNextStart::FileOf(const std::string& hash) {
    return AppPaths::PersistentData() / (hash + ".db");
}

void GardenForNextStart::Choose(const std::string& hash) { preferences_.SetText(nextKey, hash); }
bool GardenForNextStart::IsChosen() const { return !preferences_.GetText(nextKey).empty(); }

// If the process is killed at any point, the next start finds the old garden or the new one, and completes the rest.
void GardenForNextStart::Install() {
    const std::string hash = preferences_.GetText(nextKey);
    if (hash.empty()) return;
    const std::filesystem::path file = FileOf(hash);
    bool isInstalled = false;
    try {
        isInstalled = DatabaseFileHandler::Replace(file, AppPaths::DatabaseFile());
    } catch (const std::exception& error) {  // the disk may be full
        LogError(fmt::format("ApplyNewDatabaseIfNeeded. {}", error.what()));
    }
    if (isInstalled) LastSave(preferences_).SetLoaded(hash);
    preferences_.Delete(nextKey);
    std::error_code ignored;
    std::filesystem::remove(file, ignored);
}

}  // namespace Game
