/*
 * Runs one playback as a state machine on top of an audio source. Play() sets the state and hands
 * the track to the handler, which then calls Step() in every update. Stopping, pausing and muting
 * either act at once or only select a fade state, which Fade() carries out step by step. volume_
 * is the volume asked for, while the source holds the one heard now. The callback runs only in
 * Step(), once the state is Stop.
 */
#include "engine/resources/sounds/track.h"

#include "engine/resources/sounds/audio_resource.h"
#include "engine/resources/sounds/players.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::Audio {
namespace {
int lastId = 0;
}

Track::Track(AudioPlayer& player, AudioHandler& handler, std::string name)
    : player_(&player), handler_(&handler), id_(++lastId), name_(std::move(name)), source_(player.Group()) {}

bool Track::Initialize(bool loads) {
    // Loading comes first, so that FindClip() can find the sound. holdsSound_ records it, and
    // Dispose() unloads only what this track has loaded.
    if (loads) holdsSound_ = ResManagerProvider::Get(ResourceType::Audio)->LoadResource(name_, this);
    source_.SetClip(AudioResource::FindClip(name_));
    return source_.GetClip() != nullptr;
}

void Track::Dispose() {
    source_.SetClip(nullptr);
    // The exchange makes a second call harmless, as when a player disposes of an ended track and
    // OnEnding() follows.
    if (std::exchange(holdsSound_, false))
        ResManagerProvider::Get(ResourceType::Audio)->UnLoadResource(name_, this, false, LogLevel::Mute);
}

// Not the opposite of IsPlaying(): a paused track gives true for both, and a stopped one is paused
// here too.
bool Track::IsPaused() const { return !source_.IsPlaying() || state_ == State::Pause || state_ == State::FadePause; }

void Track::SetVolume(float value) {
    volume_ = std::clamp(value, 0.f, 1.f);
    // During a fade the source is left alone, and Fade() heads for the new value. Muted, a volume
    // of 0.8 with a factor of 0.25 gives a level of 0.2.
    if (state_ == State::Pause || state_ == State::Play) source_.SetVolume(Level());
    if (state_ == State::Stop) source_.SetVolume(volume_);
}

bool Track::Play(const PlayOptions& options) {
    if (!source_.GetClip() || !handler_) {
        state_ = State::Stop;
        return false;
    }
    const bool wasPaused = state_ == State::Pause, wasPlaying = source_.IsPlaying();
    if (options.restart) {
        isMuted_ = false;
        time_ = 0;
    }
    if (options.fade && (options.restart || !wasPlaying)) source_.SetVolume(0);
    // The state must change before SetVolume(). In FadePlay that only stores the target, so the
    // source stays at 0 for the fade; in the old Stop state it would jump to the full volume.
    state_ = options.fade ? State::FadePlay : State::Play;
    SetVolume(options.volume);
    SetPan(options.pan);
    source_.SetTime(time_);
    source_.SetLoop(options.loop);
    if (options.restart || (!wasPaused && !wasPlaying))
        source_.Play();
    else
        source_.Unpause();
    // A callback from an earlier Play() that hasn't been called yet is dropped here.
    onFinish_ = options.callback;
    wasStopped_ = true;
    handler_->Launch(std::static_pointer_cast<Track>(shared_from_this()));
    return true;
}

void Track::Stop(bool useFade) {
    if (!IsPlaying()) return;
    if (useFade) {
        state_ = State::FadeStop;
        return;
    }
    time_ = source_.GetTime();
    source_.Stop();
    state_ = State::Stop;
    isMuted_ = false;
}

void Track::SetPause(bool isPaused, bool useFade) {
    if (state_ == State::Stop || state_ == State::FadeStop) return;
    if (isPaused) {
        if (!useFade) source_.Pause();
        state_ = useFade ? State::FadePause : State::Pause;
        return;
    }
    // A pause with a fade has left the source at 0.
    if (!useFade) source_.SetVolume(Level());
    source_.Unpause();
    state_ = useFade ? State::FadePlay : State::Play;
}

bool Track::SetMute(bool useFade, float muteFactor) {
    if (state_ == State::Stop || state_ == State::FadeStop) return false;
    muteFactor_ = muteFactor;
    isMuted_ = true;
    if (!useFade)
        SetVolume(volume_);
    else if (state_ == State::Play || state_ == State::FadePlay)
        state_ = State::FadeMute;
    return true;
}

bool Track::RestoreMuted(bool useFade) {
    if (state_ == State::Stop || state_ == State::FadeStop || !isMuted_) return false;
    isMuted_ = false;
    // The state must change first, as SetVolume() doesn't touch the source during FadeMute.
    if (state_ == State::FadeMute || (useFade && state_ == State::Play))
        state_ = useFade ? State::FadePlay : State::Play;
    if (!useFade) SetVolume(volume_);
    return true;
}

// Moves the volume one step towards the target of the current state. At the target, the fade ends.
float Track::Fade(float volume, float step, bool isInFront) {
    // A step that would pass the target lands on it: with a level of 0.5, a volume of 0.48 and a
    // step of 0.05, FadePlay returns 0.5 and becomes Play.
    switch (state_) {
        case State::FadeStop:
            if (volume - step >= 0) return volume - step;
            Stop(false);
            return 0;
        case State::FadePause:
            if (volume - step >= 0) return volume - step;
            SetPause(true, false);
            return 0;
        case State::FadeMute:
            if (volume - step >= MuteVolume()) return volume - step;
            state_ = State::Play;
            return MuteVolume();
        case State::FadePlay:
            if (volume + step <= Level()) return volume + step;
            state_ = State::Play;
            return Level();
        case State::Play:
            if (!source_.IsPlaying() && isInFront) {
                // Set before Stop(), so that the callback is told of a natural end. Stop() still
                // acts on the silent source because the state is Play.
                wasStopped_ = false;
                Stop(false);
            }
            return volume;
        case State::Stop:
        case State::Pause: break;
    }
    return volume;
}

bool Track::Step(float seconds, bool isInFront) {
    if (state_ == State::Stop) {
        // Moved out before the call, because the callback may call Play(), which stores a new one
        // that must be kept.
        const Action<bool> callback = std::exchange(onFinish_, {});
        if (callback) callback(wasStopped_);
        return state_ != State::Stop;  // the callback may play it again
    }
    const float volume = source_.GetVolume();
    const float fadeSeconds = player_ ? player_->FadeEffectTime : 0;
    // With a FadeEffectTime of 2, a frame of 0.1 seconds moves the volume by 0.05. Without a fade
    // time or a player, the step is 1, the whole range.
    const float now = Fade(volume, fadeSeconds > 0 ? seconds / fadeSeconds : 1, isInFront);
    if (now != volume) source_.SetVolume(now);
    return true;
}

void Track::Describe() {
    Class<Track> c("DeduzUrazod.Audio.Track");
    c.property("Id", &Track::Id);
    c.property("Name", &Track::Name);
    c.property("IsPlaying", &Track::IsPlaying);
    c.property("IsPaused", &Track::IsPaused);
    c.property("Volume", &Track::Volume, &Track::SetVolume);
    c.property("Pan", &Track::Pan, &Track::SetPan);
    c.property("Loop", &Track::Loop, &Track::SetLoop);
    c.property("IsMuted", &Track::IsMuted);
    c.property("MuteVolume", &Track::MuteVolume);
    c.property("MuteFactor", &Track::MuteFactor);
    // Omitted arguments take their defaults, so playing a track again without a volume sets it to
    // 1.
    c.method("Play", +[](Track& track, std::optional<float> volume, std::optional<bool> loop, std::optional<bool> fade,
                         std::optional<bool> restart, const Action<bool>& callback, std::optional<float> pan) {
        return track.Play(MakePlayOptions(volume, loop, fade, restart, callback, pan));
    });
    c.method("Stop", +[](Track& track, std::optional<bool> fade) { track.Stop(fade.value_or(false)); });
    c.method("SetPause", +[](Track& track, bool isPaused, std::optional<bool> fade) {
        track.SetPause(isPaused, fade.value_or(false));
    });
    c.method("SetMute", &Track::SetMute);
    c.method("RestoreMuted",
             +[](Track& track, std::optional<bool> fade) { return track.RestoreMuted(fade.value_or(false)); });
}

}  // namespace DeduzUrazod::Audio
