// A run of the game: its scripts, its database, its first scene.
#pragma once
#include "engine/database/database_error_handler.h"
#include "engine/scripting/lua_script_helper.h"
#include "platform/app/app.h"

namespace Game {

class Startup final : public app::Game {
  public:
    void Begin() override;
    void End() override;
    void OnQuietMoment() override;
    bool RunScript(const std::string& code) override;

  private:
    bool OpenDatabase();

    std::optional<DeduzUrazod::DatabaseErrorHandler> databaseErrors_;
    std::unique_ptr<DeduzUrazod::LuaScriptHelper> script_;  // of the application
};

}  // namespace Game
