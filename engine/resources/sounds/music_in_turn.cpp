#include "engine/resources/sounds/music_in_turn.h"

#include "engine/resources/sounds/players.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::Audio {
namespace {

bool IsPaused() { return AudioHandler::Instance() && AudioHandler::Instance()->IsPaused(); }  // by a script

// Returns whether the next piece has to wait. The current one may belong to a window above the screen.
bool MustWait() { return IsPaused() || (MusicPlayer::Instance() && MusicPlayer::Instance()->IsPlaying()); }

}  // namespace

void MusicInTurn::OnEnabled() { PlayAll().RunDetached(); }

// Stops the ambient sound of the previous screen, unless it is the same.
void MusicInTurn::PlayAmbience() const {
    static std::string& former = *new std::string;
    AmbientPlayer* ambients = AmbientPlayer::Instance();
    const std::string left = std::exchange(former, ambience_);
    if (ambients && left != ambience_ && ambients->IsPlaying(left)) ambients->Stop(left, true);
    if (ambients && !ambience_.empty() && !ambients->IsPlaying(ambience_))
        ambients->Play(ambience_, {.volume = volume_, .loop = true, .fade = true});
}

Task<> MusicInTurn::PlayAll() {
    co_await NextFrame();  // the players may be in a scene that is being loaded together with this one
    while (IsPaused()) co_await Seconds(1);
    PlayAmbience();
    while (!pieces_.empty() && MusicPlayer::Instance()) {
        MusicPlayer::Instance()->Play(pieces_[next_++ % pieces_.size()], {.volume = volume_, .fade = true});
        do {
            while (MustWait()) co_await Seconds(1);
            co_await Seconds(rest_);
        } while (MustWait());
    }
}

void MusicInTurn::Describe() {
    Class<MusicInTurn> c("DeduzUrazod.Audio.MusicInTurn");
    c.bases<Component>();
    c.field("pieces", &MusicInTurn::pieces_);
    c.field("ambience", &MusicInTurn::ambience_);
    c.field("volume", &MusicInTurn::volume_);
    c.field("rest", &MusicInTurn::rest_);
}

}  // namespace DeduzUrazod::Audio
