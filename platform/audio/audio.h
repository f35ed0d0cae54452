// Plays sounds: many at once, each with its own volume, pan and position. Groups have volumes of their own.
//     audio::Play("preload:menu_click");                  // plays once and can't be controlled
//     audio::Source music(audio::Group::Music);           // can be queried, moved and paused
//     music.SetClip(clip);  music.SetLoop(true);  music.Play();
//
// Positions follow the game's clock, not the sound device. So the game behaves the same without a sound card, and in
// tests that run faster than real time. Main thread only.
#pragma once
#include <expected>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/base/namespace.h"

namespace pond::audio {

enum class Group { Master, Music, Sounds, Ambients };

// A sound as stored: Ogg Vorbis, which the output decodes.
struct Clip {
    std::string name;  // for logs and tests
    std::string ogg;
    double seconds = 0;
};
// The error says what is wrong with the file.
std::expected<std::shared_ptr<const Clip>, std::string> ReadClip(std::string name, std::string ogg);

// The settings of a voice.
struct VoiceSettings {
    Group group = Group::Sounds;
    bool isLooped = false;
    float volume = 1;  // above 1 is louder than recorded
    float pan = 0;     // -1 is left, 1 is right
    float pitch = 1;   // 2 is an octave higher, and twice as fast
};

// A device that plays sounds. A voice is one playback of a clip, and ends by itself. Calls don't block.
class Output {
  public:
    virtual ~Output() = default;
    virtual void Start(int voice, std::shared_ptr<const Clip> clip, double from, const VoiceSettings& settings) = 0;
    virtual void Change(int voice, const VoiceSettings& settings) = 0;
    virtual void Stop(int voice) = 0;
    virtual void SetVolume(Group group, float volume) = 0;  // 0 is silence, 1 as recorded
    // Voices keep their positions, except that sounds which aren't looped end.
    virtual void Suspend(bool isSuspended) = 0;
};

// Sets the device for all sounds; null plays nothing. Replacing it ends all voices.
void SetOutput(std::unique_ptr<Output> output);

// In decibels: 0 is as recorded, -100 is silence. Master applies to all groups.
void SetVolume(Group group, float decibels);

// Pauses all music and ends all sounds that aren't looped, as in the background or during an ad. Calls are counted, so
// each caller must undo its own.
void Suspend(bool isSuspended);

// Sets the function that returns a loaded sound by its name, "group:sound", or logs an error and returns null.
void SetClipFinder(std::function<std::shared_ptr<const Clip>(std::string_view name)> find);
// Plays a sound once, in Group::Sounds. Returns false if it isn't loaded. Sounds that are heard often are more pleasant
// if their pitch varies a little.
bool Play(std::string_view name, float volume = 1, float pan = 0, float pitch = 1);
void StopPlayed(std::string_view name = {});  // ends what Play() has started: the sounds with this name, or all

// Plays clips, one at a time.
class Source {
  public:
    explicit Source(Group group = Group::Sounds) { settings_.group = group; }
    ~Source() { Stop(); }
    Source(const Source&) = delete;

    void SetClip(std::shared_ptr<const Clip> clip);  // stops playing; null is silence
    const std::shared_ptr<const Clip>& GetClip() const { return clip_; }
    void SetVolume(float volume);
    void SetPan(float pan);
    void SetLoop(bool isLooped);
    float GetVolume() const { return settings_.volume; }
    float GetPan() const { return settings_.pan; }
    bool GetLoop() const { return settings_.isLooped; }

    void Play();  // from the time that was set, or again from the beginning
    void Stop();
    void Pause();
    void Unpause();
    bool IsPlaying() const;  // false if paused, stopped or at the end
    // The position in the clip in seconds, 0 after its end. If it is set before Play(), that starts there.
    double GetTime() const;
    void SetTime(double seconds);

  private:
    void Begin();
    void Halt();
    void Change();

    std::shared_ptr<const Clip> clip_;
    VoiceSettings settings_;
    int voice_ = 0;        // 0 if none is playing
    double position_ = 0;  // position in the clip when it was started or halted
    double began_ = 0;
    bool isPaused_ = false;
};

}  // namespace pond::audio
