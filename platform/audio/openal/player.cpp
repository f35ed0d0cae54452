/*
 * Keeps a list of voices whose positions follow the clock, whether or not a device is there to
 * play them. Thus a voice can begin, move on and end in silence, and gets a source at the right
 * place when the device opens. Step drives this: it reopens the device, refills streams and
 * removes what has ended. Short clips are decoded whole into buffers shared by their voices, while
 * long ones are streamed through a few small buffers of their own.
 */
#include "platform/audio/openal/player.h"

#include <chrono>
#include <thread>
#include <utility>

#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>

#include "platform/base/math.h"

namespace pond::audio {
namespace {

constexpr double longSound = 5;  // seconds; longer clips are decoded while they play
constexpr double streamBufferSeconds = 0.5;
constexpr int streamBuffers = 4;
constexpr int rate = 44100;

// Short sounds belong to the moment in which they began, so none is heard after a suspension.
bool EndsWhenSuspended(const VoiceSettings& settings) { return settings.group == Group::Sounds && !settings.isLooped; }

}  // namespace

// May fail with the device already open, so the caller must then call CloseDevice.
bool OpenAlPlayer::OpenDevice() {
    device_ = kind_ == Device::Memory ? alcLoopbackOpenDeviceSOFT(nullptr) : alcOpenDevice(nullptr);
    if (!device_) return false;
    const ALCint memory[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, ALC_FREQUENCY, rate, 0};
    const ALCint speakers[] = {ALC_MAX_AUXILIARY_SENDS, 0, 0};  // without effects, sources take 0.8 MB less
    context_ = alcCreateContext(device_, kind_ == Device::Memory ? memory : speakers);
    return context_ && alcMakeContextCurrent(context_);
}

// Keeps the voices, so that they can be started again on the next device. Sources go first,
// because OpenAL doesn't delete a buffer that is still attached to one. The context must be
// released before it's destroyed, and the device is closed last.
void OpenAlPlayer::CloseDevice() {
    if (context_ && kind_ == Device::Speakers && !voices_.empty()) {
        alListenerf(AL_GAIN, 0);  // avoids a click when sounds are cut off
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    for (auto& [id, voice] : voices_) ReleaseSource(voice);
    for (auto& [clip, decoded] : decoded_) alDeleteBuffers(1, &decoded.buffer);
    decoded_.clear();
    alcMakeContextCurrent(nullptr);
    if (context_) alcDestroyContext(std::exchange(context_, nullptr));
    if (device_) alcCloseDevice(std::exchange(device_, nullptr));
}

// A looped clip of 3 seconds that was at 1 when the clock showed 10 is at 2 when it shows 14: 1 +
// 4 = 5, less one round of 3.
double OpenAlPlayer::PositionOf(const Voice& voice, double now) const {
    double position = voice.position + (isSuspended_ ? 0 : now - voice.since);
    return voice.settings.isLooped ? std::fmod(position, voice.clip->seconds) : position;
}

void OpenAlPlayer::Start(int id, std::shared_ptr<const Clip> clip, double from, const VoiceSettings& settings,
                         double now) {
    if (isSuspended_ && EndsWhenSuspended(settings)) return;
    Voice& voice = voices_[id];
    voice = {std::move(clip), settings, from, now};
    // Otherwise the voice is only noted, and ReopenLostDevice starts it later.
    if (context_ && !isSuspended_) StartSource(voice, now);
}

void OpenAlPlayer::Change(int id, const VoiceSettings& settings) {
    auto found = voices_.find(id);
    // The voice may have ended and been removed by Step, so an unknown id is ignored.
    if (found == voices_.end()) return;
    found->second.settings = settings;
    Adjust(found->second);
}

void OpenAlPlayer::Stop(int id) {
    auto found = voices_.find(id);
    if (found == voices_.end()) return;
    ReleaseSource(found->second);
    voices_.erase(found);
}

void OpenAlPlayer::SetVolume(Group group, float volume) {
    volumes_[static_cast<size_t>(group)] = volume;
    for (auto& [id, voice] : voices_) Adjust(voice);
}

void OpenAlPlayer::Suspend(bool isSuspended, double now) {
    // Must run before isSuspended_ changes, since PositionOf depends on it. A voice at 2 since
    // time 10 is fixed at 5 when suspended at 13. On resuming at 60 it's still at 5, and only
    // `since` moves to 60.
    for (auto& [id, voice] : voices_) {
        voice.position = PositionOf(voice, now);
        voice.since = now;
    }
    isSuspended_ = isSuspended;
    if (isSuspended) {
        // Comes before the removal below, because it releases the sources of the voices that are
        // removed.
        CloseDevice();  // so that other apps can use it
        std::erase_if(voices_, [](const auto& entry) { return EndsWhenSuspended(entry.second.settings); });
    }
    // Lets the next Step open the device without waiting for the retry interval.
    nextTry_ = 0;
}

void OpenAlPlayer::Step(double now) {
    if (!IsBusy()) return;
    ReopenLostDevice(now);
    for (auto entry = voices_.begin(); entry != voices_.end();) {
        if (!HasEnded(entry->second, now)) {
            ++entry;
        } else {
            ReleaseSource(entry->second);
            entry = voices_.erase(entry);
        }
    }
    // A voice shares ownership of its clip, so once a clip has expired no voice uses its buffer.
    std::erase_if(decoded_, [](const auto& entry) {
        if (!entry.second.clip.expired()) return false;
        alDeleteBuffers(1, &entry.second.buffer);
        return true;
    });
}

void OpenAlPlayer::ReopenLostDevice(double now) {
    if (device_ && kind_ == Device::Speakers) {
        ALCint isConnected = ALC_TRUE;
        alcGetIntegerv(device_, ALC_CONNECTED, 1, &isConnected);
        if (!isConnected) CloseDevice();
    }
    if (context_ || now < nextTry_) return;
    constexpr double retryInterval = 2;
    // Set before trying, so that a failure at 7 seconds leads to the next attempt at 9, not at
    // each Step.
    nextTry_ = now + retryInterval;
    if (!OpenDevice()) return CloseDevice();
    for (auto& [id, voice] : voices_) StartSource(voice, now);
}

bool OpenAlPlayer::HasEnded(Voice& voice, double now) {
    // Without a source, the clock alone decides when the sound is over.
    if (!voice.source) return !voice.settings.isLooped && PositionOf(voice, now) >= voice.clip->seconds;
    ALint state = 0, queued = 0;
    if (voice.stream) {
        ALint read = 0;
        alGetSourcei(voice.source, AL_BUFFERS_PROCESSED, &read);
        for (; read > 0; read--) {
            ALuint buffer = 0;
            alSourceUnqueueBuffers(voice.source, 1, &buffer);
            // At the end of the sound Feed returns false and the buffer stays out, so the queue
            // shrinks to nothing.
            if (Feed(voice, buffer)) alSourceQueueBuffers(voice.source, 1, &buffer);
        }
        alGetSourcei(voice.source, AL_BUFFERS_QUEUED, &queued);
    }
    alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
    if (state == AL_STOPPED && queued > 0) alSourcePlay(voice.source);  // the buffers had run empty
    // A short sound has no stream and `queued` stays 0, so stopping is enough to end it.
    return state == AL_STOPPED && queued == 0;
}

void OpenAlPlayer::StartSource(Voice& voice, double now) {
    double position = PositionOf(voice, now);
    if (position >= voice.clip->seconds) return;
    // Clears any earlier error, so that the check below sees only that of alGenSources.
    alGetError();
    alGenSources(1, &voice.source);
    if (alGetError() != AL_NO_ERROR) voice.source = 0;  // all sources are in use, usually 255
    if (!voice.source) return;
    constexpr float maxGain = 4;
    // The default limit of 1 would cut off louder settings.
    alSourcef(voice.source, AL_MAX_GAIN, maxGain);
    alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
    Adjust(voice);
    if (voice.clip->seconds > longSound) {
        voice.stream = std::make_unique<OggReader>(voice.clip->ogg);
        voice.stream->Seek(position);
        voice.buffers.resize(streamBuffers);
        alGenBuffers(streamBuffers, voice.buffers.data());
        // Fills up to four half-second buffers before playing. Looping is left to Feed, since
        // AL_LOOPING would repeat just the queued buffers.
        for (ALuint buffer : voice.buffers) {
            if (Feed(voice, buffer)) alSourceQueueBuffers(voice.source, 1, &buffer);
        }
    } else {
        alSourcei(voice.source, AL_BUFFER, static_cast<ALint>(BufferOf(voice.clip)));
        alSourcei(voice.source, AL_LOOPING, voice.settings.isLooped);
        alSourcef(voice.source, AL_SEC_OFFSET, static_cast<float>(position));
    }
    alSourcePlay(voice.source);
}

// Deletes only the stream's buffers. Those of short clips stay in decoded_ for other voices.
void OpenAlPlayer::ReleaseSource(Voice& voice) {
    if (!voice.source) return;
    alDeleteSources(1, &voice.source);
    alDeleteBuffers(static_cast<ALsizei>(voice.buffers.size()), voice.buffers.data());
    voice.source = 0;
    voice.buffers.clear();
    voice.stream = nullptr;
}

void OpenAlPlayer::Adjust(const Voice& voice) {
    if (!voice.source) return;
    // volumes_[0] applies to every voice below, so the Master group takes 1 here and isn't counted
    // twice. Volume 0.5 in a group at 0.8 with volumes_[0] at 0.5 gives a gain of 0.2.
    float group = voice.settings.group == Group::Master ? 1 : volumes_[static_cast<size_t>(voice.settings.group)];
    alSourcef(voice.source, AL_GAIN, std::max(0.0f, voice.settings.volume * group * volumes_[0]));
    alSourcef(voice.source, AL_PITCH, voice.settings.pitch);
    // Speakers are at 30 degrees: turning both channels moves the sound, narrowing them keeps the far speaker silent.
    constexpr float speakerAngle = Pi / 6;
    // Positive angles are to the left. Pan 0 gives 30 and -30 degrees, pan 0.5 gives 0 and -30,
    // and pan 1 puts both channels at -30, the right speaker.
    float pan = std::clamp(voice.settings.pan, -1.0f, 1.0f), width = speakerAngle * (1 - std::abs(pan));
    const ALfloat angles[] = {-pan * speakerAngle + width, -pan * speakerAngle - width};
    alSourcefv(voice.source, AL_STEREO_ANGLES, angles);
}

// Decodes the next half second, or less at the end, and returns false if nothing is left. A looped
// sound is rewound within the piece, so no gap is heard.
bool OpenAlPlayer::Feed(Voice& voice, ALuint buffer) {
    std::vector<int16_t> piece(static_cast<size_t>(voice.stream->Rate() * streamBufferSeconds) * 2);
    size_t count = 0;
    for (bool isAtStart = false; count < piece.size();) {
        const size_t read = voice.stream->Read(std::span(piece).subspan(count));
        count += read;
        // A second empty read right after rewinding means that the sound has no samples, and would
        // otherwise repeat forever.
        if (read == 0 && (!voice.settings.isLooped || isAtStart)) break;  // also if a looped sound is empty
        if (read == 0) voice.stream->Seek(0);
        isAtStart = read == 0;
    }
    if (count == 0) return false;
    alBufferData(buffer, AL_FORMAT_STEREO16, piece.data(), static_cast<ALsizei>(count * sizeof(int16_t)),
                 voice.stream->Rate());
    return true;
}

ALuint OpenAlPlayer::BufferOf(const std::shared_ptr<const Clip>& clip) {
    Decoded& decoded = decoded_[clip.get()];
    // A new clip may have the address of a destroyed one, so the entry counts only while its own
    // clip lives. A new entry has an empty pointer, which also counts as expired.
    if (!decoded.clip.expired()) return decoded.buffer;
    OggReader reader(clip->ogg);
    // Rounds up so that a last partial frame has room, then doubles for left and right.
    std::vector<int16_t> sound(static_cast<size_t>(std::ceil(clip->seconds * reader.Rate())) * 2);
    size_t count = reader.Read(sound);
    if (!decoded.buffer) alGenBuffers(1, &decoded.buffer);
    alBufferData(decoded.buffer, AL_FORMAT_STEREO16, sound.data(), static_cast<ALsizei>(count * sizeof(int16_t)),
                 reader.Rate());
    decoded.clip = clip;
    return decoded.buffer;
}

void OpenAlPlayer::Render(std::span<int16_t> stereo) {
    // OpenAL counts frames, each a left and a right sample. Without a device, `stereo` is left
    // unchanged.
    if (device_) alcRenderSamplesSOFT(device_, stereo.data(), static_cast<ALCsizei>(stereo.size() / 2));
}

}  // namespace pond::audio
