#include "engine/resources/sounds/music_in_turn.h"

#include "engine/resources/sounds/players.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::Audio {

void MusicInTurn::OnEnabled() { PlayAll(++turn_).LetRun(); }

// The former screen's ends, unless it is the same.
void MusicInTurn::PlayAmbience() const {
    static std::string& former = *new std::string;
    AmbientPlayer* ambients = AmbientPlayer::Instance();
    const std::string left = std::exchange(former, ambience_);
    if (ambients && left != ambience_ && ambients->IsPlaying(left)) ambients->Stop(left, true);
    if (ambients && !ambience_.empty() && !ambients->IsPlaying(ambience_))
        ambients->Play(ambience_, {.volume = volume_, .loop = true, .fade = true});
}

Task<> MusicInTurn::PlayAll(int turn) {
    co_await NextFrame();  // the players may lie in a scene that is loaded beside this one
    PlayAmbience();
    while (turn == turn_ && !pieces_.empty() && MusicPlayer::Instance()) {
        MusicPlayer::Instance()->Play(pieces_[next_++ % pieces_.size()], {.volume = volume_, .fade = true});
        while (turn == turn_ && MusicPlayer::Instance() && MusicPlayer::Instance()->IsPlaying()) co_await Seconds(1);
        co_await Seconds(rest_);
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
