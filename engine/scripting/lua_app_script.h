// The script application.lua, which makes most of the game's services. The program calls it at fixed points of a run:
//     extern_OnAppVersionChanged(previous, new), extern_OnInit(), extern_OnAppVersionChangedAfterInit(previous, new),
//     extern_OnGameInitialized(loadingScreen), extern_OnUpdate() in every frame, extern_OnDestroy()
// Without extern_OnInit and extern_OnGameInitialized, or when one of them fails, the game doesn't start.
#pragma once
#include "engine/scripting/lua_script_helper.h"

namespace DeduzUrazod {

class LuaAppScriptReflection {
  public:
    static void Initialize();  // reads it anew
    static void Dispose();
    static LuaScriptHelper* Helper();  // null before it was read, and when there is none

    // False when there is no such function or it failed.
    template <class... A>
    static bool Call(std::string_view function, const A&... arguments) {
        return Helper() && Helper()->CallCachedFunction(function, arguments...);
    }
};

}  // namespace DeduzUrazod
