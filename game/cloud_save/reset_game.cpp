#include "game/cloud_save/reset_game.h"

#include "engine/core/app_paths.h"
#include "engine/core/coroutine_starter.h"
#include "engine/database/data_access.h"
#include "engine/database/data_requester.h"
#include "engine/database/database_files.h"
#include "engine/logging/logger.h"
#include "engine/scripting/lua_app_config.h"
#include "engine/services/account/auth_service.h"
#include "engine/ui/windows/dialogs.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/cloud_save/database_patcher.h"
#include "game/economy/player.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/text/translations.h"

namespace Game {
namespace {

constexpr const char *confirmedKey = "reset_game", *keptPaymentsKey = "payments_before_reset";

std::string Words(const char* key) { return Translated("common", key); }

int DiamondsToKeep() {
    int64_t ofNewPlayer = 0;
    if (!LuaAppConfig::TryGet("AppConfig.InitialDiamonds", ofNewPlayer)) {
        LogManager::GetLogger("ResetGameHandler").Error("ResetGame. Lua value AppConfig.InitialDiamonds is not found");
        return 0;
    }
    const int64_t diamonds = Container::Get<IPlayerGame>()->GetCurrencyValue(CurrencyType::Diamonds);
    return diamonds > ofNewPlayer ? static_cast<int>(std::min<int64_t>(diamonds, std::numeric_limits<int>::max())) : 0;
}

// The new garden must not receive the same gifts and payments again, since the player keeps the diamonds.
void DeleteAtNextStart() {
    Preferences& preferences = app::TheApp().GetPreferences();
    const auto payments = DataRequesterLocal::Connection().Read<std::string>(
        "SELECT json_group_array(json_array(payment, sku, is_counted)) FROM deliveries");
    preferences.SetInt(KeptDiamondsKey, DiamondsToKeep());
    preferences.SetText(KeptGiftsKey, DataAccess::GlobalValueGetAs<std::string>("gifts_ids"));
    preferences.SetText(keptPaymentsKey, payments.value_or(std::nullopt).value_or(""));
    preferences.SetInt(confirmedKey, 1);
}

// Otherwise the old garden would return when the player signs in again.
Task<bool> RemoveSavedGardens(Owner& owner) {
    if (!Container::Get<IAuthService>()->IsRegistered()) co_return true;
    const Ref<WindowAbstract> waiting = Open("WinWaiting", {Words("TRANSACTION_WAIT")});
    const bool areRemoved = co_await Container::Get<ICloudHelper>()->RemoveAllAssets();
    co_await Seconds(0.8);  // so that the text can be read
    if (waiting) waiting->Close();
    co_return areRemoved;
}

Task<> Ask(Owner& owner) {
    const Ref<WindowAbstract> question =
        Open("WinResetGame", {Words("RESET_GAME_CONFIRM"), Words("BTN_YES"), Words("BTN_NO")});
    if (!co_await dynamic_cast<Win2BtnDlg&>(*question).Result()) co_return;
    if (!co_await RemoveSavedGardens(owner)) {
        Open<Win1BtnDlg>(Words("INTERNET_CONNECT_ERROR"));
        co_return;
    }
    DeleteAtNextStart();  // also if the process is killed before the player has closed the message
    Open<Win1BtnDlg>(Words("RESET_GAME_COMPLETED"), Words("BTN_OK"))->OnClosed.Add([] { app::TheApp().Restart(); });
}

}  // namespace

void ResetGameHandler::Execute() { CoroutineStarter::StartCoroutine(&Ask).RunDetached(); }

bool ResetGameHandler::IsConfirmed() { return app::TheApp().GetPreferences().Has(confirmedKey); }

// If the process is killed at any point, the next start finds a new garden with the diamonds.
void ResetGameHandler::DeleteGarden() {
    if (!IsConfirmed()) return;
    Preferences& preferences = app::TheApp().GetPreferences();
    try {
        std::error_code ignored;
        std::filesystem::remove(DbFilePatcher::WaitingFile(), ignored);
        DatabaseFileHandler::Remove(AppPaths::DatabaseFile());
        // The links that wait for this run weren't followed in the old garden, and subscriptions are still paid for.
        preferences.DeleteAllBut({"game_options", "links_for_next_run", "_@SubscriptionsController@_", KeptDiamondsKey,
                                  KeptGiftsKey, keptPaymentsKey});
    } catch (const std::exception&) {
        LogCurrentException("ResetGameHandler");
        preferences.Delete(confirmedKey);  // the garden remains, and must not disappear later
    }
}

}  // namespace Game
