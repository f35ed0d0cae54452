/*
 * Builds the app's paths from the content folder and the player's folder, and registers them as
 * text. Some names below the player's folder come from the "AppPaths" settings, which are read at
 * first use and then kept. The functions only put paths together; they don't check or create
 * anything on disk.
 */
#include "engine/core/app_paths.h"

#include "engine/core/configuration.h"
#include "platform/app/app.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace DeduzUrazod::AppPaths {
namespace {

std::string NameOf(const char* setting) {
    // Static, so a change to the settings takes effect only in a new process, not after a restart
    // in place.
    static const Json settings = ReadSettings("AppPaths");
    return settings[setting].To<std::string>();
}

// Taking the function as a template argument gives each path its own plain function, whose address
// can be registered as a getter.
template <std::filesystem::path (*path)()>
std::string TextOf() {
    return path().string();
}

}  // namespace

std::filesystem::path StreamingAssets() { return app::TheContent().Folder(); }
std::filesystem::path PersistentData() { return app::TheApp().DataFolder(); }
std::filesystem::path TemporaryCache() { return PersistentData() / NameOf("TemporaryCache"); }
std::filesystem::path UpdatableData() { return PersistentData() / NameOf("UpdatableFolderName"); }
std::filesystem::path DatabaseFile() { return PersistentData() / NameOf("DatabaseFileName"); }
// Unlike its neighbours, this name is fixed and can't be set.
std::filesystem::path Logs() { return PersistentData() / "Logs"; }
std::string LuaScriptsFolderName() { return NameOf("ScriptsFolderName"); }

void DescribeAppPaths() {
    struct AppPaths {};
    Class<AppPaths> c("DeduzUrazod.AppPaths");
    c.staticProperty("StreamingAssets", &TextOf<StreamingAssets>);
    c.staticProperty("PersistentData", &TextOf<PersistentData>);
    c.staticProperty("TemporaryCache", &TextOf<TemporaryCache>);
    c.staticProperty("UpdatableData", &TextOf<UpdatableData>);
    c.staticProperty("DatabaseFile", &TextOf<DatabaseFile>);
    c.staticProperty("LuaScriptsFolderName", &LuaScriptsFolderName);
    c.staticProperty("LuaScripts", +[]() -> std::string_view { return ""; });  // scripts are named from their root
}

}  // namespace DeduzUrazod::AppPaths
