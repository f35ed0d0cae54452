/*
 * Holds the single helper of the application script, from Initialize() until Dispose().
 */
#include "engine/scripting/lua_app_script.h"

#include "engine/core/container.h"
#include "platform/base/log.h"

namespace DeduzUrazod {
namespace {

constexpr const char* path = "application.lua";

std::unique_ptr<LuaScriptHelper>& Script() {
    static std::unique_ptr<LuaScriptHelper> script;
    return script;
}

}  // namespace

void LuaAppScriptReflection::Initialize() {
    // Without the file, the helper stays as it was.
    if (!Container::Get<ILuaFileSystem>()->FileExists(path))
        return LogWarning("Script 'application.lua' is not found.");
    // Stored before loading, so Helper() already returns it while the script is being loaded.
    Script() = std::make_unique<LuaScriptHelper>();
    Script()->LoadScript(path);
}

void LuaAppScriptReflection::Dispose() { Script().reset(); }

LuaScriptHelper* LuaAppScriptReflection::Helper() { return Script().get(); }

}  // namespace DeduzUrazod
