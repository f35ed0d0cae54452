// A playback of a sound, with fades. Players create tracks; AudioHandler updates the playing ones in every frame.
#pragma once
#include <algorithm>
#include <string>

#include "platform/audio/audio.h"
#include "platform/base/action.h"
#include "platform/base/owner.h"

namespace DeduzUrazod::Audio {

class AudioHandler;
class AudioPlayer;

struct PlayOptions {
    float volume = 1;
    bool loop = false, fade = false, restart = false;
    Action<bool> callback;  // called once at its end: true if it was stopped, false if it was played to its end
    float pan = 0;
};

class Track final : public Owner {
  public:
    enum class State { Stop = 0, FadeStop = 1, Pause = 2, FadePause = 3, FadeMute = 4, Play = 5, FadePlay = 6 };

    Track(AudioPlayer& player, AudioHandler& handler, std::string name);

    int Id() const { return id_; }
    const std::string& Name() const { return name_; }
    bool IsPlaying() const { return source_.IsPlaying() || state_ != State::Stop; }  // also while it is paused
    bool IsStopping() const { return state_ == State::FadeStop; }
    bool IsPaused() const;
    float Volume() const { return source_.GetVolume(); }  // the current value, also during a fade to the one set
    void SetVolume(float value);
    float Pan() const { return source_.GetPan(); }
    void SetPan(float value) { source_.SetPan(std::clamp(value, -1.f, 1.f)); }
    bool Loop() const { return source_.GetLoop(); }
    void SetLoop(bool value) { source_.SetLoop(value); }
    bool IsMuted() const { return isMuted_; }
    float MuteVolume() const { return std::clamp(volume_ * muteFactor_, 0.f, 1.f); }
    float MuteFactor() const { return muteFactor_; }

    bool Play(const PlayOptions& options);  // returns false after Dispose()
    void Stop(bool useFade);
    void SetPause(bool isPaused, bool useFade);
    bool SetMute(bool useFade, float muteFactor);
    bool RestoreMuted(bool useFade);

    // --- For the handler and the players
    // Gets the sound for the track's name, "group:name". With `loads`, loads it and holds it while the track needs it.
    // Logs an error and returns false if it isn't loaded.
    bool Initialize(bool loads);
    bool Step(float seconds, bool isInFront);  // returns false when it has finished and the callback was called
    bool IsOf(const AudioPlayer& player) const { return player_.Get() == &player; }
    void Halt() { source_.Stop(); }  // the next Step() notices the silence
    void Dispose();                  // releases the sound, so that it can't be played again

    static void Describe();

  protected:
    void OnEnding() override { Dispose(); }

  private:
    float Level() const { return isMuted_ ? MuteVolume() : volume_; }
    float Fade(float volume, float step, bool isInFront);

    Ref<AudioPlayer> player_;
    Ref<AudioHandler> handler_;
    const int id_;
    std::string name_;
    audio::Source source_;
    bool holdsSound_ = false;
    State state_ = State::Stop;
    float volume_ = 1;
    double time_ = 0;  // position at which it was stopped
    Action<bool> onFinish_;
    bool isMuted_ = false;
    float muteFactor_ = 1;
    bool wasStopped_ = true;  // false if it was played to its end
};

}  // namespace DeduzUrazod::Audio
