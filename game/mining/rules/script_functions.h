// Global functions for the mine's scripts. Each is a lambda whose parameters are the arguments that the script passes.
#pragma once
#include <string_view>

#include "engine/scripting/lua_script_helper.h"

namespace Game::MergeMiner {

template <class F, class R, class... A>
Func<R, A...> AsFunc(const F& function, R (F::*)(A...) const) {
    return Func<R, A...>(function);
}
// Registers a function for the lifetime of the script.
template <class F>
void Define(LuaScriptHelper& script, const char* name, const F& function) {
    script.LuaObject->Set(name, AsFunc(function, &F::operator()));
}

inline constexpr std::string_view ScriptsFolder = "game_events/event_merge_miner/";

}  // namespace Game::MergeMiner
