/*
 * Keeps one Lua state with the configuration script and reads typed values from it. Helper()
 * creates it on first use, and again after Dispose(), which is also registered for the end of a
 * run.
 */
#include "engine/scripting/lua_app_config.h"

#include "engine/core/container.h"
#include "engine/core/run_end.h"
#include "platform/base/log.h"

namespace DeduzUrazod {
namespace {

constexpr const char* script = "_configs/app_config.lua";
std::unique_ptr<LuaScriptHelper> helper;
bool isLoaded = false;
const AtRunEnd cleanup(RunEnd::AfterServices, &LuaAppConfig::Dispose);

}  // namespace

void LuaAppConfig::Initialize() {
    helper = std::make_unique<LuaScriptHelper>();
    // A script that isn't there is not loaded at all, and isLoaded stays false.
    isLoaded = Container::Get<ILuaFileSystem>()->FileExists(script) && helper->LoadScript(script);
    if (helper->LuaObject) return;
    LogWarning("Script 'app_config.lua' is not found.");
    // An empty state lets callers of Helper() go on without a null check.
    helper->InitLuaObject();
}

void LuaAppConfig::Dispose() {
    isLoaded = false;
    helper.reset();
}

bool LuaAppConfig::IsLoaded() { return isLoaded; }

LuaScriptHelper& LuaAppConfig::Helper() {
    if (!helper) Initialize();
    return *helper;
}

bool LuaAppConfig::Read(std::string_view path, const Type& type, void* value) {
    // Helper() must run before the test of isLoaded, since it may load the script and set the
    // flag.
    const LuaState* script = Helper().LuaObject.get();  // null if a script has disposed it
    if (!isLoaded || !script) {
        LogError("LuaAppConfig is not initialized or Lua script is not loaded!");
        return false;
    }
    const Value found = script->Get(path);
    if (found.IsNothing()) return false;
    if (Convert(found.GetType(), found.Address(), type, value)) return true;
    LogError("LuaAppConfig: Path '{}'. {} where {} is expected", path, TypeName(found.GetType()), TypeName(type));
    return false;
}

}  // namespace DeduzUrazod
