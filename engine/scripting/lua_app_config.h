// The script _configs/app_config.lua with the numbers that balance the whole game. It is loaded once per run.
//     int maxEnergy = 0;
//     LuaAppConfig::Helper().CallFunction("game_settings.MaxEnergy", Into(maxEnergy));
#pragma once
#include <string_view>

#include "engine/scripting/lua_script_helper.h"

namespace DeduzUrazod {

class LuaAppConfig {
  public:
    // Loads or reloads the script. If it is missing, logs a warning and uses an empty Lua state.
    static void Initialize();
    static void Dispose();
    static bool IsLoaded();
    // The script's functions and tables. Loads the script on first use.
    static LuaScriptHelper& Helper();

    // Reads a global variable, or a field of a table as in "AppConfig.InitialDiamonds". Returns false if it is missing.
    // If it has another type or the script isn't loaded, this also logs an error.
    template <class T>
    static bool TryGet(std::string_view path, T& value) {
        value = {};
        return Read(path, typeOf<T>, &value);
    }
    template <class T>
    static T Get(std::string_view path, T fallback) {
        T value{};
        return TryGet(path, value) ? value : fallback;
    }

  private:
    static bool Read(std::string_view path, const Type& type, void* value);
};

}  // namespace DeduzUrazod
