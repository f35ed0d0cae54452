/*
 * Sends the player to the store for a newer version and pays a reward once the update is
 * installed. `SetNeedReward` leaves a mark in the preferences, and `NeedReward` checks it together
 * with the last rewarded version in the database. When the player claims, `OnOkPressed` stores
 * reward and version in one transaction, then removes the mark.
 */
#include "game/windows/win_app_update.h"

#include "engine/core/container.h"
#include "engine/core/native_plugin.h"
#include "engine/database/data_access.h"
#include "game/hud/counters.h"
#include "game/rewards/currency_helper.h"
#include "platform/app/app.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/outside/environment.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::Windows {

Reward AppVersionUpdateReward() {
    Reward reward("app_update_reward");
    reward.AddCurrency(CurrencyType::Gold, 3);
    return reward;
}

// --- Available update

void WinAppUpdate::Initialize(const Reward& reward, bool canSkip) {
    SetMessageText(Format(GetString("NEW_VERSION_AVAILABLE"), Translated("preload", "APPSTORE_GOOGLE"),
                          reward.GetFormattedString()));
    // Hiding the cancel button leaves OK as the only button when the update is mandatory.
    btnCancel_->Host().SetActive(canSkip);
    onOkButton = [] { Container::Get<INativePlugin>()->OpenApplicationPageInStore(); };
}

void WinAppUpdate::Describe() {
    Class<WinAppUpdate> c("Game.Windows.WinAppUpdate");
    c.bases<Win2BtnDlg>();
    c.method("Initialize", &WinAppUpdate::Initialize);
}

// --- Reward after an update

constexpr const char* needReward = "app_version_update_need_reward";
constexpr const char* rewardedVersion = "app_update_rewarded";  // stored together with the reward

void WinAppUpdateReward::SetNeedReward(Preferences& preferences) { preferences.SetInt(needReward, 1); }
bool WinAppUpdateReward::NeedReward(const Preferences& preferences) {
    // The mark alone isn't enough, because preferences aren't part of the database transaction. If
    // the app stops after the commit but before the mark is deleted, the mark is still 1, but the
    // stored version equals the current one, and the reward isn't given twice.
    return preferences.GetInt(needReward) == 1 &&
           DataAccess::GlobalValueGetAs<std::string>(rewardedVersion) != TheEnvironment().device.version;
}

void WinAppUpdateReward::Initialize(const Reward& reward) {
    // Kept for `OnOkPressed`, which pays exactly what the button's text promises.
    reward_ = reward;
    SetMessageText(GetString("NEW_VERSION_REWARD"));
    SetOkText(GetString("BTN_CLAIM") + " " + reward.GetFormattedString());
}

void WinAppUpdateReward::OnOkPressed() {
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    counters->SuspendUpdate();
    // Reward and version must be saved together: a reward without the version could be claimed
    // again, and a version without the reward would lose it.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    Container::Get<ICurrencyHelper>()->Reward(reward_);
    DataAccess::GlobalValueSet(rewardedVersion, TheEnvironment().device.version);
    if (work.Commit()) app::TheApp().GetPreferences().Delete(needReward);  // otherwise it is offered again
    audio::Play("preload:collect_reward");
    // The amount is also the number of flying pieces, so the 3 gold of `AppVersionUpdateReward`
    // fly as 3. Items other than currencies have no animation here.
    for (const auto& item : reward_.GetFilteredItems<RewardItemCurrency>())
        counters->AnimateCharging(item->Value.Currency, item->Value.Value, btnOk_->Host().WorldPosition());
    Close();
}

void WinAppUpdateReward::Describe() {
    Class<WinAppUpdateReward> c("Game.Windows.WinAppUpdateReward");
    c.bases<Win1BtnDlg>();
    c.method("Initialize", &WinAppUpdateReward::Initialize);
}

}  // namespace Game::Windows
