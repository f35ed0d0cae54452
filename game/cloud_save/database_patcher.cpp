/*
 * Puts a database that is built into the game for one player in place of the current one, over two
 * runs. Execute() writes it to WaitingFile() and restarts the game; Install() finds it there,
 * carries over the tournament player, swaps the databases and removes the waiting file. That file
 * is all that links the two steps, while the preferences keep Execute() from repeating its work.
 */
#include "game/cloud_save/database_patcher.h"

#include "engine/core/app_paths.h"
#include "engine/core/parsing.h"
#include "engine/database/database_files.h"
#include "engine/database/sqlite_connection.h"
#include "game/settings/player_id.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"

namespace Game {
namespace {

constexpr const char *versionKey = "Game.Helpers.DbFilePatcher.Version", *hashKey = "Game.Helpers.DbFilePatcher.MD5";

// Support repairs copies without the tokens of tournaments. With none, the player would be registered as somebody else,
// and lose the current match.
void KeepTournamentPlayer(const std::filesystem::path& repaired) {
    // One connection serves both databases in turn, so the current one is closed before the
    // repaired one is opened. Each early return leaves the repaired file unchanged, and Install()
    // continues with it.
    const std::filesystem::path current = AppPaths::DatabaseFile();
    SqliteConnection connection;
    if (!files::Exists(current) || !connection.Open(current, db::Access::OnlyRead, LogLevel::Mute)) return;
    const auto player = connection.Read<std::string>("SELECT value FROM g_values WHERE name='game_on'");
    connection.Close(LogLevel::Mute);
    if (!player || !*player || !connection.Open(repaired, db::Access::ReadAndWrite, LogLevel::Mute)) return;
    // Only a blank token, such as '' or ' ', is replaced, together with the rest of the value.
    connection.ExecuteQuery(
        {"UPDATE g_values SET value={0} WHERE name='game_on' AND TRIM(value->>'$.playerToken')=''", **player});
    connection.Close(LogLevel::Mute);
}

}  // namespace

std::filesystem::path DbFilePatcher::WaitingFile() { return AppPaths::PersistentData() / "patch.db"; }

void DbFilePatcher::Execute() {
    Preferences& preferences = app::TheApp().GetPreferences();
    const std::string& version = TheEnvironment().device.version;
    if (Utils::CompareVersions(version, preferences.GetText(versionKey, "0.0.0")) == 0) return;

    const auto patch = app::TheContent().BuiltIn("db_file_patcher/" + PlayerId(preferences));
    const std::string hash = patch ? digests::Hex(digests::Of(digests::Kind::Md5, *patch)) : std::string();
    // A later version may still contain the same patch. Installing that again would undo what was
    // played since.
    const bool isNew = patch && hash != preferences.GetText(hashKey);
    if (isNew) {
        const auto written = files::Write(WaitingFile(), *patch);
        // Neither preference is stored yet, so the next call tries again.
        if (!written) return LogError("DbFilePatcher. Can't update db file. {}", written.error().text);
        preferences.SetText(hashKey, hash);
    }
    preferences.SetText(versionKey, version);
    LogInfo("DbFilePatcher. Db file patch finished.");
    if (isNew) app::TheApp().Restart();
}

void DbFilePatcher::Install() {
    const std::filesystem::path file = WaitingFile();
    if (!std::filesystem::exists(file)) return;
    try {
        // Must precede Replace(), after which the old tournament player could no longer be read.
        KeepTournamentPlayer(file);
        DatabaseFileHandler::Replace(file, AppPaths::DatabaseFile());
        std::filesystem::remove(file);
    } catch (const std::exception& error) {  // the next start tries again
        LogError("DbFilePatcher. Can't update db file. {}", error.what());
    }
}

}  // namespace Game
