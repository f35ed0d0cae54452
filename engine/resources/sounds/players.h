// Players for sounds, music and ambient sounds, by name. They are components of one object in the first scene:
//     SoundPlayer::Instance()->Play("merge_game:sell_item");
//     MusicPlayer::Instance()->Play("garden", {.volume = 0.5f, .fade = true});   // the previous music fades out
//     AmbientPlayer::Instance()->Play("meadow", {.loop = true});
// Sounds must be in a loaded group; music and ambient sounds are loaded while they play. Anything played before the
// first frame starts with it.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/resources/sounds/track.h"
#include "platform/base/event.h"
#include "platform/objects/component.h"

namespace DeduzUrazod::Audio {

void SetVolume(audio::Group group, float value);  // 0 to 1, as in the game's options

// Updates all playing tracks.
class AudioHandler final : public Component, public UpdateHandler {
  public:
    static AudioHandler* Instance();
    bool Focus() const { return isInFront_; }
    static Event<std::shared_ptr<Track>>& OnComplete();  // raised when any track has finished

    void Launch(const std::shared_ptr<Track>& track);
    void StopAllFor(const AudioPlayer& player);
    bool IsPaused() const { return isPaused_; }  // by a script

    static void Describe();

  protected:
    void OnCreated() override;
    void OnUpdate() override;
    void OnFocus(bool hasFocus) override { isInFront_ |= hasFocus; }
    void OnPause(bool isPaused) override { isInFront_ = !isPaused; }
    void OnDestroyed() override;

  private:
    void PauseAll(bool isPaused);

    std::vector<std::shared_ptr<Track>> running_;
    bool isInFront_ = false;  // in the background a silent track may just be interrupted, so none ends there
    bool isPaused_ = false;
};

class AudioPlayer : public Component {
  public:
    float FadeEffectTime = 1;  // seconds from silence to full volume
    audio::Group Group() const { return group_; }
    virtual void StopAll();

  protected:
    explicit AudioPlayer(audio::Group group) : group_(group) {}
    // Logs an error and returns null if there is no such sound. With a `group`, the default for names without one, the
    // sound is loaded for this track; otherwise it must already be loaded.
    std::shared_ptr<Track> MakeTrack(std::string_view name, std::string_view group = {});
    static std::string FullName(std::string_view name, std::string_view group);
    // Plays the track after `delay` seconds, unless StopAll() is called before.
    void Start(std::shared_ptr<Track> track, double delay, PlayOptions options);
    // Returns false if a delayed track was stopped or replaced before it started.
    virtual bool IsWanted(const std::shared_ptr<Track>& track) const = 0;
    virtual void BeforePlay(bool /*useFade*/) {}
    virtual void OnTrackEnded(const std::shared_ptr<Track>& track) = 0;

    void OnCreated() override;
    void OnFirstUpdate() override;
    void OnDisabled() override { CancelDelayed(); }
    void OnDestroyed() override { AudioPlayer::StopAll(); }

  private:
    Task<> PlayAfter(std::shared_ptr<Track> track, double delay, PlayOptions options);
    void CancelDelayed();

    const audio::Group group_;
    std::vector<std::function<void()>> pendingCalls_;  // calls before the first frame, which are made when it begins
    bool hasStarted_ = false;
};

// Plays short sounds, any number at once. Also stops those that audio::Play() has started.
class SoundPlayer final : public AudioPlayer {
  public:
    SoundPlayer() : AudioPlayer(audio::Group::Sounds) {}
    static SoundPlayer* Instance();
    void Play(std::string_view soundName, const PlayOptions& options = {}) { PlayDelayed(soundName, 0, options); }
    void PlayDelayed(std::string_view soundName, double delay, const PlayOptions& options = {});
    void Stop(std::string_view soundName, bool useFade = false);
    void StopAll() override;
    // Returns a new track for the caller to play once, or null if there is no such sound.
    std::shared_ptr<Track> GetTrack(std::string_view trackName) { return MakeTrack(trackName); }
    static void Describe();

  protected:
    void OnCreated() override;
    bool IsWanted(const std::shared_ptr<Track>& track) const override;
    void OnTrackEnded(const std::shared_ptr<Track>& track) override;

  private:
    std::map<std::string, std::vector<std::shared_ptr<Track>>, std::less<>> tracks_;
};

// Plays one piece of music at a time; the next one replaces it.
class MusicPlayer final : public AudioPlayer {
  public:
    MusicPlayer() : AudioPlayer(audio::Group::Music) {}
    static MusicPlayer* Instance();
    // If the same music is already playing, it continues, unless `options.restart` is set.
    void Play(std::string_view musicName, const PlayOptions& options = {});
    void PlayDelayed(std::string_view musicName, double delay, const PlayOptions& options = {});
    void Stop(bool useFade = false);
    void Pause(bool isPaused, bool useFade = false);
    void SetMute(bool useFade, float factor);
    void RestoreMuted(bool useFade);
    bool IsPlaying() const { return current_ && current_->IsPlaying(); }
    bool IsLooped() const { return current_ && current_->Loop(); }
    static void Describe();

  protected:
    void OnCreated() override;
    bool IsWanted(const std::shared_ptr<Track>& track) const override { return track == current_; }
    void BeforePlay(bool useFade) override;
    void OnTrackEnded(const std::shared_ptr<Track>& track) override;

  private:
    std::shared_ptr<Track> current_, previous_;
};

// Plays ambient sounds in the background, each only once at a time.
class AmbientPlayer final : public AudioPlayer {
  public:
    AmbientPlayer() : AudioPlayer(audio::Group::Ambients) {}
    static AmbientPlayer* Instance();
    void Play(std::string_view ambientName, const PlayOptions& options = {}) { PlayDelayed(ambientName, 0, options); }
    void PlayDelayed(std::string_view ambientName, double delay, const PlayOptions& options = {});
    void Stop(std::string_view ambientName, bool useFade = false);
    void Pause(std::string_view ambientName, bool isPaused, bool useFade = false);
    void PauseAll(bool isPaused, bool useFade = false);
    bool IsPlaying(std::string_view ambientName) const;
    bool IsLooped(std::string_view ambientName) const;
    static void Describe();

  protected:
    void OnCreated() override;
    bool IsWanted(const std::shared_ptr<Track>& track) const override;
    void OnTrackEnded(const std::shared_ptr<Track>& track) override;

  private:
    std::map<std::string, std::shared_ptr<Track>, std::less<>> tracks_;
};

void DescribeAudioGroups();

// For scripts, which may omit all arguments after the name.
PlayOptions MakePlayOptions(std::optional<float> volume, std::optional<bool> loop, std::optional<bool> fade,
                            std::optional<bool> restart, const Action<bool>& callback, std::optional<float> pan);

}  // namespace DeduzUrazod::Audio
