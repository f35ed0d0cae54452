// Plays voices on one OpenAL device, which may disappear and come back. Calls can take long, so OpenAlOutput makes them
// on a separate thread. In tests, the player renders into memory.
#pragma once
#include <AL/al.h>
#include <AL/alc.h>

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <vector>

#include "platform/audio/audio.h"
#include "platform/audio/ogg.h"

namespace pond::audio {

class OpenAlPlayer {
  public:
    enum class Device { Speakers, Memory };
    explicit OpenAlPlayer(Device device) : kind_(device) {}
    ~OpenAlPlayer() { CloseDevice(); }
    OpenAlPlayer(const OpenAlPlayer&) = delete;

    // `now` is in seconds of any monotonic clock.
    void Start(int voice, std::shared_ptr<const Clip> clip, double from, const VoiceSettings& settings, double now);
    void Change(int voice, const VoiceSettings& settings);
    void Stop(int voice);
    void SetVolume(Group group, float volume);
    void Suspend(bool isSuspended, double now);
    // Must be called a few times per second: feeds long sounds, releases ended ones, and reopens a lost device.
    void Step(double now);
    bool IsBusy() const { return !voices_.empty() && !isSuspended_; }

    void Render(std::span<int16_t> stereo);  // only for Device::Memory, at 44100 Hz

  private:
    struct Voice {
        std::shared_ptr<const Clip> clip;
        VoiceSettings settings;
        double position;  // in the clip, at the time `since`
        double since;
        ALuint source = 0;                  // 0 if there is no device or no free source
        std::unique_ptr<OggReader> stream;  // only for long sounds
        std::vector<ALuint> buffers;        // of the stream
    };
    struct Decoded {
        std::weak_ptr<const Clip> clip;
        ALuint buffer;
    };

    void ReopenLostDevice(double now);
    bool HasEnded(Voice& voice, double now);  // also feeds the stream
    bool OpenDevice();
    void CloseDevice();
    void StartSource(Voice& voice, double now);
    void ReleaseSource(Voice& voice);
    void Adjust(const Voice& voice);
    bool Feed(Voice& voice, ALuint buffer);
    double PositionOf(const Voice& voice, double now) const;
    ALuint BufferOf(const std::shared_ptr<const Clip>& clip);

    Device kind_;
    ALCdevice* device_ = nullptr;
    ALCcontext* context_ = nullptr;
    double nextTry_ = 0;
    bool isSuspended_ = false;
    std::array<float, 4> volumes_{1, 1, 1, 1};
    std::map<int, Voice> voices_;
    std::map<const Clip*, Decoded> decoded_;
};

}  // namespace pond::audio
