#include "engine/resources/sounds/music_in_turn.h"

#include "engine/resources/sounds/players.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::Audio {
namespace {

// Returns whether the next piece has to wait. The current one may belong to a window above the screen.
bool MustWait() {
    const AudioHandler* handler = AudioHandler::Instance();
    return (handler && handler->IsPaused()) || (MusicPlayer::Instance() && MusicPlayer::Instance()->IsPlaying());
}

}  // namespace

void MusicInTurn::OnCreated() {
    if (along_) along_->OnChanged.Add(*this, &MusicInTurn::Follow);
}

void MusicInTurn::OnEnabled() { PlayAll(++generation_).RunDetached(); }

// Stops the ambient sound of the previous screen, unless it is the same.
void MusicInTurn::PlayAmbience() const {
    static std::string& former = *new std::string;
    AmbientPlayer* ambients = AmbientPlayer::Instance();
    const std::string left = std::exchange(former, ambience_);
    if (ambients && left != ambience_ && ambients->IsPlaying(left)) ambients->Stop(left, true);
    if (ambients && !ambience_.empty() && !ambients->IsPlaying(ambience_))
        ambients->Play(ambience_, {.volume = volume_, .loop = true, .fade = true});
}

Task<> MusicInTurn::PlayAll(int generation) {
    co_await NextFrame();  // the players may be in a scene that is being loaded together with this one
    PlayAmbience();
    while (generation == generation_ && !pieces_.empty() && MusicPlayer::Instance()) {
        MusicPlayer::Instance()->Play(pieces_[next_ % pieces_.size()], {.volume = volume_, .fade = true});
        playedGeneration_ = generation;
        if (!along_) next_++;
        do {
            while (generation == generation_ && MustWait()) co_await Seconds(1);
            co_await Seconds(rest_);
        } while (generation == generation_ && MustWait());
    }
}

// The current piece continues slightly beyond its range, so that small movements don't switch back and forth.
void MusicInTurn::Follow(Vector2 position) {
    constexpr float border = 0.15f;  // as a fraction of a piece's range
    const float place = position.y * static_cast<float>(pieces_.size()), now = static_cast<float>(next_);
    if (pieces_.empty() || (place > now - border && place < now + 1 + border)) return;
    next_ = static_cast<size_t>(std::clamp(place, 0.f, static_cast<float>(pieces_.size() - 1)));
    MusicPlayer* player = MusicPlayer::Instance();
    if (playedGeneration_ == generation_ && player && player->IsPlaying())
        player->Play(pieces_[next_], {.volume = volume_, .fade = true, .continuesPrevious = true});
}

void MusicInTurn::Describe() {
    Class<MusicInTurn> c("DeduzUrazod.Audio.MusicInTurn");
    c.bases<Component>();
    c.field("pieces", &MusicInTurn::pieces_);
    c.field("ambience", &MusicInTurn::ambience_);
    c.field("along", &MusicInTurn::along_).optional();
    c.field("volume", &MusicInTurn::volume_);
    c.field("rest", &MusicInTurn::rest_);
}

}  // namespace DeduzUrazod::Audio
