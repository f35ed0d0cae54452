#include "game/cloud_save/reset_game.h"

#include "engine/core/app_paths.h"
#include "engine/core/container.h"
#include "engine/core/coroutine_starter.h"
#include "engine/database/database_files.h"
#include "engine/logging/logger.h"
#include "engine/scripting/lua_app_config.h"
#include "engine/ui/windows/dialogs.h"
#include "game/economy/player_game.h"
#include "platform/app/app.h"
#include "platform/text/translations.h"

namespace Game {
namespace {

using namespace DeduzUrazod;

constexpr const char* keptDiamonds = "player_initial_diamonds";

int DiamondsToKeep() {
    int64_t ofNewPlayer = 0;
    if (!LuaAppConfig::TryGet("AppConfig.InitialDiamonds", ofNewPlayer)) {
        LogManager::GetLogger("ResetGameHandler").Error("ResetGame. Lua value AppConfig.InitialDiamonds is not found");
        return 0;
    }
    const int64_t has = Container::Get<IPlayerGame>()->GetCurrencyValue(CurrencyType::Diamonds);
    return has > ofNewPlayer ? static_cast<int>(std::min<int64_t>(has, std::numeric_limits<int>::max())) : 0;
}

// Killed at any moment, the next start finds the old garden whole, or a new one with the diamonds.
void DeleteAll(Preferences& preferences, int diamonds) {
    preferences.SetInt(keptDiamonds, diamonds);
    DatabaseFileHandler::Remove(AppPaths::DatabaseFile());
    preferences.DeleteAllBut({"game_options", keptDiamonds});
}

// Between two runs, when nobody uses the database.
Task<> BeginAnew(app::App& program, int diamonds) {
    co_await NextFrame();
    DeleteAll(program.GetPreferences(), diamonds);
}

Task<> Ask(Owner&) {
    const auto text = [](const char* key) { return Translated("common", key); };
    const Ref<Win2BtnDlg> question = Open<Win2BtnDlg>(text("RESET_GAME_CONFIRM"), text("BTN_YES"), text("BTN_NO"));
    if (!co_await question->Result()) co_return;
    Open<Win1BtnDlg>(text("RESET_GAME_COMPLETED"), text("BTN_OK"))->OnClosed.Add([] {
        app::TheApp().Restart(BeginAnew(app::TheApp(), DiamondsToKeep()));
    });
}

}  // namespace

void ResetGameHandler::Execute() { CoroutineStarter::StartCoroutine(&Ask).LetRun(); }

}  // namespace Game
