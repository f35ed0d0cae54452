/*
 * Ties the playback of a film to the life of its window. Initialize loads the video, pauses the
 * game's own music and starts the film; OnClose stops it, restores the sound and releases the
 * video.
 */
#include "game/windows/win_film.h"

#include "engine/resources/res_manager.h"
#include "engine/resources/sounds/music_in_turn.h"
#include "engine/resources/sounds/players.h"
#include "platform/types/describe.h"

namespace Game::Windows {

using namespace DeduzUrazod;

namespace {

// Mutes the game's music and ambience, since the film has its own.
void SetQuiet(bool isQuiet) {
    // Either player may not exist, and then its part is skipped.
    if (auto* music = Audio::MusicPlayer::Instance())
        isQuiet ? void(music->SetMute(true, 0)) : music->RestoreMuted(true);
    if (auto* ambience = Audio::AmbientPlayer::Instance()) ambience->PauseAll(isQuiet, true);
}

}  // namespace

void WinFilm::Initialize() {
    ResManagerProvider::Get(ResourceType::Video)->LoadResource(film_->VideoKey(), this);
    // The film may end while the window is already closing, which must not begin a second time.
    film_->OnComplete = Action<>(*this, [this] {
        if (!IsClosing()) Close();
    });
    Audio::MusicInTurn::PauseFor(this);
    // A film that doesn't start closes the window at once, before anything is muted here.
    if (film_->Play()) return SetQuiet(true);
    Close();
}

void WinFilm::OnClose(bool isForced) {
    film_->Pause();
    SetQuiet(false);
    ResManagerProvider::Get(ResourceType::Video)->UnLoadResource(film_->VideoKey(), this, false, LogLevel::Mute);
    WindowAbstract::OnClose(isForced);
}

void WinFilm::Describe() {
    Class<WinFilm> c("Game.Windows.WinFilm");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinFilm::Initialize);
    c.parts<&WinFilm::film_>();
}

}  // namespace Game::Windows
