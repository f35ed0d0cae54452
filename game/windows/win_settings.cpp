/*
 * Connects the window's controls with the stored options, the cloud account and support.
 * Initialize shows the current state and adds listeners that are bound to this window; a changed
 * toggle is written to the options and saved at once. ShowAccount derives the account buttons from
 * the cloud helper, and runs again when a window closes or a sign-out succeeds. Copying the
 * player's ID five times starts SendLogs, which leaves the work to a coroutine outside the window
 * and reports through the colour of the ID.
 */
#include "game/windows/win_settings.h"

#include <cctype>

#include "engine/core/container.h"
#include "engine/core/coroutine_starter.h"
#include "engine/logging/log_writer.h"
#include "engine/support/log_packing.h"
#include "engine/support/logs_sender.h"
#include "engine/ui/windows/dialogs.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/cloud_save/reset_game.h"
#include "game/settings/balance_info.h"
#include "game/settings/game_options.h"
#include "game/settings/player_id.h"
#include "game/settings/taptic.h"
#include "game/windows/win_player_name.h"
#include "game/windows/win_sign_in.h"
#include "platform/app/app.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/kits/phone.h"
#include "platform/outside/environment.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::Windows {
namespace {

// Amber, green and red.
constexpr Color onTheWay{0.72f, 0.45f, 0.05f}, hasArrived{0.2f, 0.5f, 0.12f}, failed{0.78f, 0.16f, 0.1f};

// Sends the logs and a copy of the player's database to support. Continues after the window has been closed.
Task<bool> PackAndSend(Owner& owner) {
    const auto sender = Container::Get<ILogsSender>();
    LogBackupHelper::PrepareDatabaseBackup(owner).RunDetached();
    Container::Get<ILogWriter>()->Start();  // starts a new file, so that the previous one can be packed
    // If packing fails, nothing is sent, and the caller gets the same false as for a failed
    // sending.
    if (!co_await LogBackupHelper::Backup(owner)) co_return false;
    sender->Prepare();
    co_return co_await sender->Send();
}

}  // namespace

void WinSettings::Initialize() {
    options_ = Container::Get<IGameOptions>();
    // The toggles take their stored values before they get listeners, so opening the window
    // neither saves nor plays anything.
    tglMusic_->SetOnQuietly(options_->MusicEnabled());
    tglSound_->SetOnQuietly(options_->SoundsEnabled());
    tglMusic_->OnChanged.Add(*this, [this](bool isEnabled) { options_->SetMusicEnabled(isEnabled); });
    tglSound_->OnChanged.Add(*this, [this](bool isEnabled) {
        options_->SetSoundsEnabled(isEnabled);
        // Comes after the option is set, so that the click is heard as a sample of the sound just
        // enabled.
        if (isEnabled) audio::Play("preload:menu_click");
    });
    tglVibration_->SetOnQuietly(options_->VibrationEnabled());
    tglVibration_->OnChanged.Add(*this, [this](bool isEnabled) {
        options_->SetVibrationEnabled(isEnabled);
        if (isEnabled) Container::Get<ITapticHelper>()->Play(TapticFeedback::Heavy);
        tglVibration_->SetOnQuietly(options_->VibrationEnabled());  // off again if the device is unfit
    });
    // Relies on listeners running in the order in which they were added: the handlers above must
    // have set the option before it is saved.
    for (const auto& toggle : {tglSound_, tglMusic_, tglVibration_})
        toggle->OnChanged.Add(*this, [this](bool) { options_->SaveChanges(); });
    btnChangeName_->OnClick.Add(*this, [] { Open<WinPlayerName>(); });
    btnResetGame_->OnClick.Add(*this, &ResetGameHandler::Execute);
    BindLink(*btnTerms_, "TERMS_LINK");
    BindLink(*btnPolicy_, "POLICY_LINK");
    // Must be set before ShowAccount runs, both below and from the listener for closed windows.
    cloud_ = Container::Get<ICloudHelper>();
    btnLogIn_->OnClick.Add(*this, [] { Open<WinSignIn>(); });
    // A sign-in may succeed after its window was closed. The last window to close is then WinWaiting.
    Container::Get<IWindowsManager>()->OnCloseWindowEvent.Add(*this, [this](auto&&) { ShowAccount(); });
    btnLogOut_->OnClick.Add(*this, &WinSettings::SignOut);
    ShowAccount();
    ShowPlayerId();
}

void WinSettings::ShowAccount() {
    const bool isSignedIn = cloud_->HasLogin();
    // Without the sync feature both buttons are hidden; with it, exactly one of them is shown.
    btnLogIn_->Host().SetActive(cloud_->HasSyncFeature() && !isSignedIn);
    btnLogOut_->Host().SetActive(cloud_->HasSyncFeature() && isSignedIn);
    // The first match decides the icon. With a login that is none of these three, the icon stays
    // as it was.
    if (cloud_->HasFacebookLogin())
        btnLogOutIcon_->SetSprite("icons:sign_out_fb_icon");
    else if (cloud_->HasAppleLogin())
        btnLogOutIcon_->SetSprite("icons:sign_out_apple_icon");
    else if (cloud_->HasGoogleLogin())
        btnLogOutIcon_->SetSprite("icons:sign_out_google_icon");
}

Task<> WinSettings::SignOut() {
    const Ref<Win2BtnDlg> question = Open<Win2BtnDlg>(GetString("LOGOUT_CONFIRM"), Translated("common", "BTN_LOGOUT"));
    // Suspends until the player has answered the dialog. The buttons change only once the cloud
    // helper reports success, so a failed sign-out leaves them as they are.
    if (co_await question->Result())
        cloud_->SignOut({*this, [this](bool isOut) {
            if (isOut) ShowAccount();
        }});
}

void WinSettings::BindLink(Button& button, const char* key) {
    // The address is looked up once, when the button is bound, and the handler keeps the result.
    button.OnClick.Add(*this, [url = GetString(key)] { phone::OpenUrl(url); });
}

// Shows the game's version and the player's ID, for which support asks.
void WinSettings::ShowPlayerId() {
    const std::string id = PlayerId(app::TheApp().GetPreferences());
    std::string shown = id;
    // Only the shown text is in upper case: an ID "ab12" appears as "AB12" but is copied as
    // "ab12". The parameter is unsigned because std::toupper has undefined behaviour for negative
    // values other than EOF.
    std::ranges::transform(shown, shown.begin(), [](unsigned char c) { return std::toupper(c); });
    const std::string balances = Container::Get<IBalanceInfoProvider>()->GetBalanceNames();
    gameVersion_->SetText(Format(GetString("GAME_VERSION"), TheEnvironment().device.version, balances));
    playerId_->SetText(Format(GetString("PLAYER_ID"), shown));
    btnCopyId_->OnClick.Add(*this, [this, id] {
        phone::CopyText(id);
        // Tests for equality, so a sixth or seventh copy doesn't send again. After a failure the
        // count restarts at 0, and five more copies make another attempt.
        if (++copies_ == 5) SendLogs().RunDetached();
    });
}

// The colour of the player's ID shows the progress.
Task<> WinSettings::SendLogs() {
    playerId_->SetColor(onTheWay);
    // A sending that began earlier, perhaps from a settings window since closed, goes on by
    // itself. This window then shows the colour for being under way and doesn't start a second
    // one.
    if (Container::Get<ILogsSender>()->IsSendingInProgress()) co_return;
    // The starter supplies the owner that PackAndSend works for, so the sending isn't tied to this
    // window.
    const bool isSent = co_await CoroutineStarter::StartCoroutine(&PackAndSend);
    playerId_->SetColor(isSent ? hasArrived : failed);
    if (!isSent) copies_ = 0;
}

void WinSettings::Describe() {
    Class<WinSettings> c("Game.Windows.WinSettings");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinSettings::Initialize);
    c.parts<&WinSettings::tglSound_, &WinSettings::tglMusic_, &WinSettings::tglVibration_, &WinSettings::btnLogIn_,
            &WinSettings::btnLogOut_, &WinSettings::btnLogOutIcon_, &WinSettings::gameVersion_, &WinSettings::playerId_,
            &WinSettings::btnChangeName_, &WinSettings::btnResetGame_, &WinSettings::btnTerms_,
            &WinSettings::btnPolicy_, &WinSettings::btnCopyId_>();
}

}  // namespace Game::Windows
