#include "game/windows/win_settings.h"

#include "engine/core/container.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/settings/balance_info.h"
#include "game/settings/game_options.h"
#include "game/settings/player_id.h"
#include "game/settings/taptic.h"
#include "game/windows/style_kit.h"
#include "game/windows/win_player_name.h"
#include "platform/app/app.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/kits/phone.h"
#include "platform/outside/outside.h"
#include "platform/types/describe.h"

namespace Game::Windows {

void WinSettings::Initialize() {
    options_ = DeduzUrazod::Container::Get<IGameOptions>();
    tglMusic_->SetOnQuietly(options_->MusicEnabled());
    tglSound_->SetOnQuietly(options_->SoundsEnabled());
    tglMusic_->OnChanged.Add(*this, [this](bool on) { options_->SetMusicEnabled(on); });
    tglSound_->OnChanged.Add(*this, [this](bool on) {
        options_->SetSoundsEnabled(on);
        if (on) audio::Play("preload:menu_click");
    });
    tglVibration_->SetOnQuietly(options_->VibrationEnabled());
    tglVibration_->OnChanged.Add(*this, [this](bool on) {
        options_->SetVibrationEnabled(on);
        if (on) DeduzUrazod::Container::Get<ITapticHelper>()->Play(TapticFeedback::Heavy);
    });
    btnChangeName_->OnClick.Add(*this, [] { DeduzUrazod::Open<WinPlayerName>(); });
    BindLink(*btnTerms_, "TERMS_LINK");
    BindLink(*btnPolicy_, "POLICY_LINK");
    btnWorkshop_->Host().SetActive(TheOutside().device.development);
    btnWorkshop_->OnClick.Add(*this, [] { StyleKit::Visit(); });
    ShowWho();
}

void WinSettings::BindLink(Button& button, const char* key) {
    button.OnClick.Add(*this, [url = GetString(key)] { phone::OpenUrl(url); });
}

// Support asks for it.
void WinSettings::ShowWho() {
    const std::string id = PlayerId(app::TheApp().GetPreferences());
    std::string shown = id;
    std::ranges::transform(shown, shown.begin(), [](unsigned char c) { return std::toupper(c); });
    std::shared_ptr<IBalanceInfoProvider> balance;
    const std::string balances = DeduzUrazod::Container::TryGet(balance) ? balance->GetBalanceNames() : "";
    gameVersion_->SetText(Format(GetString("GAME_VERSION"), TheOutside().device.version, balances));
    playerId_->SetText(Format(GetString("PLAYER_ID"), shown));
    btnCopyId_->OnClick.Add(*this, [id] { phone::CopyText(id); });
}

void WinSettings::OnClose(bool isForced) {
    options_->SaveChanges();
    WindowAbstract::OnClose(isForced);
}

void WinSettings::Describe() {
    Class<WinSettings> c("Game.Windows.WinSettings");
    c.bases<DeduzUrazod::WindowAbstract>();
    c.method("Initialize", &WinSettings::Initialize);
    c.parts("tglSound", &WinSettings::tglSound_, "tglMusic", &WinSettings::tglMusic_, "tglVibration",
            &WinSettings::tglVibration_, "gameVersion", &WinSettings::gameVersion_, "playerId", &WinSettings::playerId_,
            "btnChangeName", &WinSettings::btnChangeName_, "btnTerms", &WinSettings::btnTerms_, "btnPolicy",
            &WinSettings::btnPolicy_, "btnCopyId", &WinSettings::btnCopyId_, "btnWorkshop", &WinSettings::btnWorkshop_);
}

}  // namespace Game::Windows
