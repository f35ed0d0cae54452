// The script application.lua, which creates most of the game's services. These functions of it are called during a run:
//     extern_OnAppVersionChanged(previous, new), extern_OnInit(), extern_OnAppVersionChangedAfterInit(previous, new),
//     extern_OnGameInitialized(loadingScreen), extern_OnUpdate() in every frame, extern_OnDestroy(),
//     extern_StartScenesLoading(), extern_FinishScenesLoading(seconds), extern_OnChapterLoaded(chapter)
// The game doesn't start if extern_OnInit fails, or if extern_OnGameInitialized fails or is missing.
#pragma once
#include <string_view>

#include "engine/scripting/lua_script_helper.h"

namespace DeduzUrazod {

class LuaAppScriptReflection {
  public:
    static void Initialize();  // loads or reloads the script
    static void Dispose();
    static LuaScriptHelper* Helper();  // null before Initialize(), and if there is no script

    // Returns false if the function is missing or fails.
    template <class... A>
    static bool Call(std::string_view function, const A&... arguments) {
        return Helper() && Helper()->CallFunction(function, arguments...);
    }
};

}  // namespace DeduzUrazod
