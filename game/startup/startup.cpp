/*
 * Connects the app's run to the game: Begin() starts loading the first scene without waiting for
 * it, End() ends the run, and OnIdle() uses the pause for a checkpoint of the database.
 * IsStarting() and the script methods look up objects that appear only later in the startup, and
 * cope with their absence.
 */
#include "game/startup/startup.h"

#include "engine/core/app_main.h"
#include "engine/core/container.h"
#include "engine/core/run_end.h"
#include "engine/database/data_requester.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scripting/lua_app_script.h"
#include "game/cloud_save/reset_game.h"
#include "game/hud/quit_with_message.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/objects/scenes.h"

namespace Game {
namespace {

Task<> ShowStart(Scenes& scenes) {
    const Ref<Scene> scene = co_await scenes.LoadAlone("Assets/GameData/scenes/start/start.scene");
    if (scene) co_return;
    // Restarts only if RejectUpdate() reports success; otherwise the same content would fail
    // again, so the player gets a message instead.
    if (app::TheContent().RejectUpdate()) co_return app::TheApp().Restart();
    Windows::QuitForDamagedGame();
}

}  // namespace

void Startup::Begin() {
    // Outlives the run, so a later Begin() in the same process is logged as a restart.
    static bool hasRun = false;
    if (std::exchange(hasRun, true)) LogInfo("<color=#00ff00>------------------ RESTART ------------------</color>");
    ResetGameHandler::DeleteGarden();
    ShowStart(TheScenes()).RunDetached();
}

void Startup::End() { EndRun(); }

void Startup::OnIdle() { DataRequesterLocal::Connection().Checkpoint(); }

bool Startup::IsStarting() const {
    const auto main = Container::Find<IAppMain>();
    return !main || !main->AppInitialized();
}

// Returns false without a script. A step that returns nothing has succeeded; otherwise Lua's own
// rule decides, by which only false and nil fail, so an answer of 0 gives true.
static bool Run(const LuaScriptHelper* script, const std::string& code) {
    if (!script || !script->LuaObject) return false;
    const std::vector<Value> answer = script->LuaObject->Run(code, "step");
    if (answer.empty()) return true;
    return answer[0].Is<bool>() ? answer[0].To<bool>() : !answer[0].IsNothing();
}

bool Startup::RunScript(const std::string& code) { return Run(LuaAppScriptReflection::Helper(), code); }

bool Startup::RunSceneScript(const std::string& code) {
    const auto scenes = Container::Get<IScenesManager>();
    auto* scene = scenes ? dynamic_cast<LocationScene*>(scenes->CurSceneObject().Get()) : nullptr;
    return scene && Run(&scene->Script(), code);
}

}  // namespace Game
