#include "game/startup/startup.h"

#include "engine/core/container.h"
#include "engine/core/handlers_holder.h"
#include "engine/database/data_requester.h"
#include "engine/database/schema_updater.h"
#include "engine/texts/languages.h"
#include "engine/texts/locale_manager.h"
#include "engine/time/session_manager.h"
#include "engine/time/timers_scheduler.h"
#include "game/hud/tell_and_quit.h"
#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/objects/scenes.h"
#include "platform/zip/zip.h"

using namespace DeduzUrazod;

namespace Game {
namespace {

constexpr const char* firstScene = "Assets/GameData/scenes/merge_game/merge_game.scene";

void RegisterScripts() {
    std::shared_ptr<IScriptsArchive> scripts;
    if (auto pack = app::TheApp().GetContent().Pack("_scripts.zip"))
        scripts = std::make_shared<ScriptsInZip>(std::move(pack));
    else
        LogError("The game's scripts are missing");
    Container::Register<ILuaFileSystem>(std::make_shared<ZipLuaScriptsFileSystem>(scripts));
}

// Without room for a few pages the database can't even be opened, and says that it can't be read.
bool IsDiskFull() {
    constexpr int64_t little = 64 << 10;
    const int64_t space = files::FreeSpace(app::TheApp().DataFolder());
    return space >= 0 && space < little;
}

Task<> ShowFirstScene(Scenes& scenes) {
    const Ref<Scene> scene = co_await scenes.LoadAlone(firstScene);
    if (!scene) Windows::TellAndQuit("The game is damaged. Please install it again.");
}

}  // namespace

void Startup::Begin() {
    RegisterScripts();
    AppLangs::Init();
    LocaleManager::Initialize([](const std::string& path) { return app::TheApp().GetContent().Asset(path); });
    databaseErrors_.emplace(
        [] { Windows::TellAndQuit("There is no room left on this device. Please free some and try again."); },
        [] { app::TheApp().Restart(); });
    if (!OpenDatabase()) {
        if (IsDiskFull()) databaseErrors_->InsufficientStorageErrorOccurred();
        if (!databaseErrors_->TryShowAlertDialog()) Windows::TellAndQuit("What you have played can't be read.");
        return;
    }
    databaseErrors_->EngineInitialized();
    Container::Register(MakeSessionManager(1200, app::TheApp().GetPreferences()));
    Container::Register(MakeTimersScheduler());
    script_ = std::make_unique<LuaScriptHelper>("application.lua");
    ShowFirstScene(TheScenes()).LetRun();
}

bool Startup::OpenDatabase() {
    const std::filesystem::path file = app::TheApp().DataFolder() / "data.db";
    if (const auto version = DatabaseMigrationHelper::TryFetchPrevVersion(file); !version && !version.error().isNew) {
        LogError(version.error().text);
        return false;
    }
    return SchemaUpdater::UpdateDatabase(file, SchemaUpdater::ReadProfiles(app::TheApp().GetContent())) &&
           DataRequesterLocal::Initialize(file) && QueriesHolder::Initialize();
}

void Startup::End() {
    script_.reset();
    Container::Dispose();
    HandlersHolder::DestroyObject();
    DataRequesterLocal::Destroy();
    databaseErrors_.reset();
    LocaleManager::DestroyObject();
}

void Startup::OnQuietMoment() { DataRequesterLocal::Connection().TidyUp(); }

bool Startup::RunScript(const std::string& code) {
    if (!script_) return false;
    const std::vector<Value> answer = script_->LuaObject->Run(code, "step");
    return answer.empty() || !answer[0].Is<bool>() || answer[0].To<bool>();
}

}  // namespace Game
