// The script _configs/app_config.lua: numbers that the whole game is balanced by. It is read once a run.
//     int most = 0;
//     LuaAppConfig::Helper().CallFunction("game_settings.MaxEnergy", Into(most));
#pragma once
#include "engine/scripting/lua_script_helper.h"

namespace DeduzUrazod {

class LuaAppConfig {
  public:
    // Reads the script anew. Without one there is an empty state, with a warning.
    static void Initialize();
    static void Dispose();
    static bool IsLoaded();
    // The script's functions and tables. It is read when it is first asked for.
    static LuaScriptHelper& Helper();

    // A global, "AppConfig.InitialDiamonds" reaches into tables. Nothing where there is none; one of another kind is an
    // error line too.
    template <class T>
    static bool TryGet(std::string_view path, T& value) {
        value = {};
        return Read(path, typeOf<T>, &value);
    }
    template <class T>
    static T Get(std::string_view path, T otherwise) {
        T value{};
        return TryGet(path, value) ? value : otherwise;
    }

  private:
    static bool Read(std::string_view path, const Type& type, void* value);
};

}  // namespace DeduzUrazod
