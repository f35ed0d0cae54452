#include "game/startup/startup.h"

#include "engine/core/container.h"
#include "engine/core/handlers_holder.h"
#include "engine/database/data_requester.h"
#include "engine/database/schema_updater.h"
#include "platform/base/log.h"
#include "platform/objects/scenes.h"
#include "platform/system_ui/system_ui.h"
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

}  // namespace

void TellAndQuit(std::string message) {
    system_ui::ShowDialog({.message = std::move(message)}, [](system_ui::DialogAnswer) { app::TheApp().Quit(); });
}

void Startup::Begin() {
    RegisterScripts();
    databaseErrors_.emplace(
        [] { TellAndQuit("There is no room left on this device. Please free some and try again."); },
        [] { app::TheApp().Restart(); });
    if (!OpenDatabase()) {
        if (!databaseErrors_->TryShowAlertDialog()) TellAndQuit("What you have played can't be read.");
        return;
    }
    databaseErrors_->EngineInitialized();
    script_ = std::make_unique<LuaScriptHelper>();
    script_->InitLuaObject();
    TheScenes().LoadAlone(firstScene).LetRun();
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
}

void Startup::OnQuietMoment() { DataRequesterLocal::Connection().TidyUp(); }

bool Startup::RunScript(const std::string& code) {
    if (!script_) return false;
    const std::vector<Value> answer = script_->LuaObject->Run(code, "step");
    return answer.empty() || !answer[0].Is<bool>() || answer[0].To<bool>();
}

}  // namespace Game
