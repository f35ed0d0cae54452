// Sounds. Many at once, each with volume, pan and place; their groups have volumes of their own.
//     audio::Play("preload:menu_click");                  // once, and forgotten
//     audio::Source music(audio::Group::Music);           // kept: it can be asked, moved, paused
//     music.SetClip(clip);  music.SetLoop(true);  music.Play();
//
// Time passes here by the game's clock, whether a device makes it heard or not. So a game without a sound card, and one
// that is tested faster than real time, runs as it does with one. Main thread only.
#pragma once
#include <expected>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace audio {

enum class Group { Master, Music, Sounds, Ambients };

// A sound as it is stored: Ogg Vorbis, decoded where it is played.
struct Clip {
    std::string name;  // for logs and tests
    std::string ogg;
    double seconds = 0;
};
// Fails with what is wrong with the file.
std::expected<std::shared_ptr<const Clip>, std::string> ReadClip(std::string name, std::string ogg);

// The settings of a voice.
struct VoiceSettings {
    Group group = Group::Sounds;
    bool isLooped = false;
    float volume = 1;  // above 1 is louder than recorded
    float pan = 0;     // -1 is left, 1 is right
    float pitch = 1;   // 2 is an octave higher, and twice as fast
};

// The device that plays sounds. A voice is a clip being played; it ends by itself. Calls return at once.
class Output {
  public:
    virtual ~Output() = default;
    virtual void Start(int voice, std::shared_ptr<const Clip> clip, double from, const VoiceSettings& settings) = 0;
    virtual void Change(int voice, const VoiceSettings& settings) = 0;
    virtual void Stop(int voice) = 0;
    virtual void SetVolume(Group group, float volume) = 0;  // 0 is silence, 1 as recorded
    virtual void Suspend(bool isSuspended) = 0;             // everything keeps its place
};

// From now on sounds go there; without one they are silent. Replacing it ends what plays.
void SetOutput(std::unique_ptr<Output> output);

// In decibels: 0 as recorded, -100 silence. Master is over all.
void SetVolume(Group group, float decibels);
float GetVolume(Group group);

// While the game is in the background, and while an ad is heard. Whoever suspends ends it too; the last one counts.
void Suspend(bool isSuspended);

// Gives a loaded sound by its name, "group:sound", or null after an error line. Whoever loads sounds sets it.
void SetClips(std::function<std::shared_ptr<const Clip>(std::string_view name)> find);
// Once, among the sounds. False when it isn't loaded. What is heard often is pleasant if its pitch varies a little.
bool Play(std::string_view name, float volume = 1, float pan = 0, float pitch = 1);

// A source plays clips, one after the other.
class Source {
  public:
    explicit Source(Group group = Group::Sounds) { settings_.group = group; }
    ~Source() { Stop(); }
    Source(const Source&) = delete;

    void SetClip(std::shared_ptr<const Clip> clip);  // stops; none is silence
    const std::shared_ptr<const Clip>& GetClip() const { return clip_; }
    void SetGroup(Group group);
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
    bool IsPlaying() const;  // not when paused, stopped or run out
    // Seconds into the clip, 0 when it ran out. Setting it before Play is where that begins.
    double GetTime() const;
    void SetTime(double seconds);

  private:
    void Begin();
    void Halt();
    void Change();

    std::shared_ptr<const Clip> clip_;
    VoiceSettings settings_;
    int voice_ = 0;     // 0 while nothing sounds
    double place_ = 0;  // in the clip, when it began or was halted
    double began_ = 0;
    bool isPaused_ = false;
};

}  // namespace audio
