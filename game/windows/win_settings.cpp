#include "game/windows/win_settings.h"

#include "engine/core/container.h"
#include "game/settings/game_options.h"
#include "game/windows/style_kit.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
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
    const auto& device = TheOutside().device;
    gameVersion_->SetText(Format(GetString("GAME_VERSION"), device.version, ""));
    btnWorkshop_->Host().SetActive(device.development);
    btnWorkshop_->OnClick.Add(*this, [] { StyleKit::Visit(); });
}

void WinSettings::OnClose(bool isForced) {
    options_->SaveChanges();
    WindowAbstract::OnClose(isForced);
}

void WinSettings::Describe() {
    Class<WinSettings> c("Game.Windows.WinSettings");
    c.bases<DeduzUrazod::WindowAbstract>();
    c.method("Initialize", &WinSettings::Initialize);
    c.field("tglSound", &WinSettings::tglSound_).hidden();
    c.field("tglMusic", &WinSettings::tglMusic_).hidden();
    c.field("gameVersion", &WinSettings::gameVersion_).hidden();
    c.field("btnWorkshop", &WinSettings::btnWorkshop_).hidden();
}

}  // namespace Game::Windows
