// Plays voices on one OpenAL device, which may go and come back. Everything here takes its time, so it lives on a
// thread of its own (output.h); in tests it renders into memory.
#pragma once
#include <AL/al.h>
#include <AL/alc.h>

#include "platform/audio/audio.h"
#include "platform/audio/ogg.h"

namespace audio {

class OpenAlPlayer {
  public:
    enum class Device { Speakers, Memory };
    explicit OpenAlPlayer(Device device) : kind_(device) {}
    ~OpenAlPlayer() { CloseDevice(); }
    OpenAlPlayer(const OpenAlPlayer&) = delete;

    // `now` is in seconds of any clock that keeps going.
    void Start(int voice, std::shared_ptr<const Clip> clip, double from, const VoiceSettings& settings, double now);
    void Change(int voice, const VoiceSettings& settings);
    void Stop(int voice);
    void SetVolume(Group group, float volume);
    void Suspend(bool isSuspended, double now);
    // To be called a few times a second: feeds long sounds, lets go of ended ones, looks for a lost device.
    void Step(double now);
    bool IsBusy() const { return !voices_.empty() && !isSuspended_; }

    void Render(std::span<int16_t> stereo);  // from Device::Memory, at 44100 Hz

  private:
    struct Voice {
        std::shared_ptr<const Clip> clip;
        VoiceSettings settings;
        double place;  // in the clip, at `since`
        double since;
        ALuint source = 0;                  // 0 while there is no device or no source left
        std::unique_ptr<OggReader> stream;  // of a long sound
        std::vector<ALuint> buffers;        // of the stream
    };
    struct Decoded {
        std::weak_ptr<const Clip> clip;
        ALuint buffer;
    };

    void LookAfterDevice(double now);
    bool HasEnded(Voice& voice, double now);  // a stream is fed on the way
    bool OpenDevice();
    void CloseDevice();
    void Sound(Voice& voice, double now);
    void Silence(Voice& voice);
    void Adjust(const Voice& voice);
    bool Feed(Voice& voice, ALuint buffer);
    double PlaceOf(const Voice& voice, double now) const;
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

}  // namespace audio
