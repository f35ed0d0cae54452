/*
 * Plays sounds, music and ambient sounds by name, and offers all this to scripts. A player makes a
 * Track, records it as its own and passes it to Start(), which queues, delays or plays it; a track
 * that plays adds itself to the handler's list. In each update the handler steps that list, drops
 * finished tracks and raises one completion event, through which all players forget their tracks.
 * No track can be made before the handler has registered itself in OnCreated().
 */
#include "engine/resources/sounds/players.h"

#include <fmt/format.h>

#include "engine/core/app_global.h"
#include "engine/core/conversions.h"
#include "engine/resources/resource_key.h"
#include "platform/base/frame.h"
#include "platform/base/texts.h"
#include "platform/objects/object.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::Audio {
namespace {

Ref<AudioHandler> handler;
Ref<SoundPlayer> sounds;
Ref<MusicPlayer> music;
Ref<AmbientPlayer> ambients;
Event<std::shared_ptr<Track>> completed;

// Only the first instance of each class is used. Any other is destroyed together with its object.
template <class T>
void RegisterInstance(Ref<T>& instance, T& self) {
    if (instance && instance.Get() != &self) return Destroy(self.Host());
    instance = &self;
}

}  // namespace

// Linear values for scripts to read back, as audio::SetVolume() gets decibels. The index is the
// number of the audio::Group, so a group numbered 4 or higher needs a longer array.
static std::array<float, 4> volumes{1, 1, 1, 1};  // by group

void SetVolume(audio::Group group, float value) {
    volumes[static_cast<size_t>(group)] = std::max(value, Utils::silence);
    audio::SetVolume(group, Utils::LinearToDb(value));
}

// --- The handler

AudioHandler* AudioHandler::Instance() { return handler.Get(); }
Event<std::shared_ptr<Track>>& AudioHandler::OnComplete() { return completed; }

void AudioHandler::OnCreated() {
    RegisterInstance(handler, *this);
    AppGlobal::OnAudioPaused().Add(*this, &AudioHandler::PauseAll);
}
void AudioHandler::OnDestroyed() { running_.clear(); }

// The first Step() is in the next frame, so a sound that is stopped in the frame of its start is never heard.
void AudioHandler::Launch(const std::shared_ptr<Track>& track) {
    // Track::Play() calls this every time, also to resume. A second entry would step the track
    // twice per frame and double the speed of its fades.
    if (std::ranges::find(running_, track) == running_.end()) running_.push_back(track);
}

// Callbacks at the end of a sound may start others, or the same one again.
void AudioHandler::OnUpdate() {
    // `left` counts the tracks present at the start, so those added by callbacks wait for the next
    // update: with A, B and C, if A ends and launches D, the loop still ends after C.
    for (size_t i = 0, left = running_.size(); left > 0 && i < running_.size(); --left) {
        // A copy, not a reference: callbacks can grow the list and move its elements, and the
        // track must outlive its removal below.
        const std::shared_ptr<Track> track = running_[i];
        if (track->Step(ThisFrame().gameStep, isInFront_)) {
            ++i;
            continue;
        }
        std::erase(running_, track);
        completed.Raise(track);
    }
}

// Sounds end, since they would come too late after the pause.
void AudioHandler::PauseAll(bool isPaused) {
    if (music) music->Pause(isPaused);
    if (ambients) ambients->PauseAll(isPaused);
    if (sounds && isPaused) sounds->StopAll();
    isPaused_ = isPaused;
}

void AudioHandler::StopAllFor(const AudioPlayer& player) {
    // Only the source is silenced, so the list doesn't change during the loop. A track in the Play
    // state is then finished by later Step() calls.
    for (const std::shared_ptr<Track>& track : running_)
        if (track->IsOf(player)) track->Halt();
}

// --- Common to all players

std::string AudioPlayer::FullName(std::string_view name, std::string_view group) {
    // With the group "music", "garden" becomes "music:garden", while "events:garden" stays as it
    // is.
    return group.empty() || name.contains(':') ? std::string(name) : fmt::format("{}:{}", group, name);
}

std::shared_ptr<Track> AudioPlayer::MakeTrack(std::string_view name, std::string_view group) {
    if (name.empty() || !handler) return nullptr;
    const auto track = Make<Track>(*this, *handler, FullName(name, group));
    return track->Initialize(!group.empty()) ? track : nullptr;
}

// The event reports the tracks of all players, so each OnTrackEnded() has to cope with those that
// aren't its own.
void AudioPlayer::OnCreated() { completed.Add(*this, &AudioPlayer::OnTrackEnded); }

void AudioPlayer::OnFirstUpdate() {
    // Set before the loop, or Start() would queue the calls again. The queue is moved out, so a
    // call that leads to CancelDelayed() can't clear the list being walked.
    hasStarted_ = true;
    for (const auto& play : std::exchange(pendingCalls_, {})) play();
}

void AudioPlayer::Start(std::shared_ptr<Track> track, double delay, PlayOptions options) {
    // A call may pass here three times. Made before the first frame with a delay of 2, it is
    // queued, repeated in that frame and handed to PlayAfter(), and 2 seconds later it arrives
    // with a delay of 0 and plays. The delay thus counts from the first frame.
    if (!hasStarted_)
        pendingCalls_.push_back([this, track, delay, options] { Start(track, delay, options); });
    else if (delay > 0)
        PlayAfter(std::move(track), delay, std::move(options)).RunDetached();
    else if (IsWanted(track)) {
        // IsWanted() is asked only now, since the track may have been stopped or replaced while it
        // waited. BeforePlay() lets music stop its predecessor with the same kind of fade.
        BeforePlay(options.fade);
        track->Play(options);
    }
}

// The parameters are values because the coroutine goes on after its caller has returned, when
// references could be dangling.
Task<> AudioPlayer::PlayAfter(std::shared_ptr<Track> track, double delay, PlayOptions options) {
    co_await Seconds(delay);
    Start(std::move(track), 0, std::move(options));
}

void AudioPlayer::CancelDelayed() {
    pendingCalls_.clear();
    DropTasks();
}

void AudioPlayer::StopAll() {
    CancelDelayed();
    if (handler) handler->StopAllFor(*this);
}

// --- Sounds

SoundPlayer* SoundPlayer::Instance() { return sounds.Get(); }
void SoundPlayer::OnCreated() {
    RegisterInstance(sounds, *this);
    AudioPlayer::OnCreated();
}

void SoundPlayer::PlayDelayed(std::string_view soundName, double delay, const PlayOptions& options) {
    const auto track = MakeTrack(soundName);
    if (!track) return;
    // Listed before Start(), which without a delay asks IsWanted() at once and would skip an
    // unlisted track. Each call makes its own track, so one sound can overlap itself.
    tracks_[track->Name()].push_back(track);
    Start(track, delay, options);
}

void SoundPlayer::StopAll() {
    AudioPlayer::StopAll();
    audio::StopPlayed();
}

void SoundPlayer::Stop(std::string_view soundName, bool useFade) {
    if (!soundName.empty()) audio::StopPlayed(soundName);
    const auto found = tracks_.find(soundName);
    if (found == tracks_.end()) return;
    // The entry is removed before the tracks stop. A delayed track then fails IsWanted() and never
    // starts, and a fading one lives on in the handler's list until it is silent.
    const auto tracks = std::move(found->second);
    tracks_.erase(found);
    for (const auto& track : tracks) track->Stop(useFade);
}

bool SoundPlayer::IsWanted(const std::shared_ptr<Track>& track) const {
    const auto found = tracks_.find(track->Name());
    return found != tracks_.end() && std::ranges::count(found->second, track) > 0;
}

void SoundPlayer::OnTrackEnded(const std::shared_ptr<Track>& track) {
    const auto found = tracks_.find(track->Name());
    // A matching name isn't enough: a track from GetTrack() can share it without being listed, so
    // the track itself must be found.
    if (found == tracks_.end() || !std::erase(found->second, track)) return;
    if (found->second.empty()) tracks_.erase(found);
}

// --- Music

MusicPlayer* MusicPlayer::Instance() { return music.Get(); }
void MusicPlayer::OnCreated() {
    RegisterInstance(music, *this);
    AudioPlayer::OnCreated();
}

void MusicPlayer::Play(std::string_view musicName, const PlayOptions& options) {
    // A paused track counts as playing, but one that is fading out has to be replaced. With
    // "music:Garden" playing, "garden" is the same music. Music that is still delayed isn't
    // playing yet, so Play() replaces it and starts at once.
    const bool isSame =
        IsPlaying() && !current_->IsStopping() && EqualIgnoringCase(current_->Name(), FullName(musicName, "music"));
    if (!isSame || options.restart) PlayDelayed(musicName, 0, options);
}

// If the current music is still delayed, the previous one is playing, and is then replaced by the new one.
void MusicPlayer::PlayDelayed(std::string_view musicName, double delay, const PlayOptions& options) {
    auto track = MakeTrack(musicName, "music");
    if (!track) return;
    // Say A plays, B is due in 5 seconds and C is requested now: B isn't playing, so A stays the
    // previous one. C stops A when it starts, and B is refused by IsWanted() when its time comes.
    if (!current_ || current_->IsPlaying()) previous_ = current_;
    current_ = std::move(track);
    Start(current_, delay, options);
}

void MusicPlayer::BeforePlay(bool useFade) {
    if (previous_) previous_->Stop(useFade);
}

void MusicPlayer::OnTrackEnded(const std::shared_ptr<Track>& track) {
    if (track == previous_)
        previous_.reset();
    else if (track == current_)
        current_.reset();
}

// While the current music is delayed, the previous one is playing.
void MusicPlayer::Stop(bool useFade) {
    // This makes the delayed track unwanted, so it never starts, and takes back the one that is
    // heard, if there is one.
    if (!IsPlaying()) current_ = std::exchange(previous_, nullptr);
    if (current_) current_->Stop(useFade);
}
void MusicPlayer::Pause(bool isPaused, bool useFade) {
    if (current_) current_->SetPause(isPaused, useFade);
}
void MusicPlayer::SetMute(bool useFade, float factor) {
    if (current_) current_->SetMute(useFade, factor);
}
void MusicPlayer::RestoreMuted(bool useFade) {
    if (current_) current_->RestoreMuted(useFade);
}

// --- Ambients

AmbientPlayer* AmbientPlayer::Instance() { return ambients.Get(); }
void AmbientPlayer::OnCreated() {
    RegisterInstance(ambients, *this);
    AudioPlayer::OnCreated();
}

void AmbientPlayer::PlayDelayed(std::string_view ambientName, double delay, const PlayOptions& options) {
    // The key is the name as the caller wrote it, so Stop() and Pause() need the same spelling. A
    // listed track is reused, not doubled. If none can be made, the empty entry added by
    // operator[] must go, because other methods use these pointers unchecked.
    std::shared_ptr<Track>& track = tracks_[std::string(ambientName)];
    if (!track) track = MakeTrack(ambientName, "ambients");
    if (track)
        Start(track, delay, options);
    else
        tracks_.erase(std::string(ambientName));
}

void AmbientPlayer::Stop(std::string_view ambientName, bool useFade) {
    const auto found = tracks_.find(ambientName);
    if (found == tracks_.end()) return;
    // Callbacks wait for Step(), so none can change the map here and the iterator stays valid. A
    // fading track is no longer listed but still runs in the handler.
    found->second->Stop(useFade);
    tracks_.erase(found);
}

void AmbientPlayer::Pause(std::string_view ambientName, bool isPaused, bool useFade) {
    const auto found = tracks_.find(ambientName);
    if (found != tracks_.end()) found->second->SetPause(isPaused, useFade);
}

void AmbientPlayer::PauseAll(bool isPaused, bool useFade) {
    for (const auto& [name, track] : tracks_) track->SetPause(isPaused, useFade);
}

bool AmbientPlayer::IsPlaying(std::string_view ambientName) const {
    const auto found = tracks_.find(ambientName);
    return found != tracks_.end() && found->second->IsPlaying();
}

bool AmbientPlayer::IsLooped(std::string_view ambientName) const {
    const auto found = tracks_.find(ambientName);
    return found != tracks_.end() && found->second->Loop();
}

bool AmbientPlayer::IsWanted(const std::shared_ptr<Track>& track) const {
    // Compares tracks, not names: the key may be "meadow" while the track is called
    // "ambients:meadow".
    return std::ranges::any_of(tracks_, [&](const auto& entry) { return entry.second == track; });
}

// Also releases the sounds of all other players' tracks that have ended. They can't be played again.
void AmbientPlayer::OnTrackEnded(const std::shared_ptr<Track>& track) {
    // A disposed track has no clip, so its entry must go too; the next Play() then makes and loads
    // a new one.
    std::erase_if(tracks_, [&](const auto& entry) { return entry.second == track; });
    track->Dispose();
}

// --- For scripts

namespace {

struct AudioGroup {
    audio::Group group;
};
struct AudioGroupManager {
    AudioGroup master{audio::Group::Master}, music{audio::Group::Music};
    AudioGroup sounds{audio::Group::Sounds}, ambients{audio::Group::Ambients};
};

}  // namespace

PlayOptions MakePlayOptions(std::optional<float> volume, std::optional<bool> loop, std::optional<bool> fade,
                            std::optional<bool> restart, const Action<bool>& callback, std::optional<float> pan) {
    // Filled by position, so the order must follow the fields of PlayOptions. Three neighbours are
    // bool, and swapping them would still compile.
    return {volume.value_or(1), loop.value_or(false), fade.value_or(false), restart.value_or(false),
            callback,           pan.value_or(0)};
}

namespace {

template <class T>
void DescribePlays(Class<T>& c) {
    c.staticProperty("Instance", &T::Instance);
    c.property("AudioMixerGroup", &T::Group);
    c.field("FadeEffectTime", &AudioPlayer::FadeEffectTime);
    c.method("StopAll", &T::StopAll);
    c.method("Play", +[](T& player, const std::string& name, std::optional<float> volume, std::optional<bool> loop,
                         std::optional<bool> fade, std::optional<bool> restart, const Action<bool>& callback,
                         std::optional<float> pan) {
        player.Play(name, MakePlayOptions(volume, loop, fade, restart, callback, pan));
    }).optional();  // without a name, nothing is played
    c.method("PlayDelayed", +[](T& player, const std::string& name, std::optional<double> delay,
                                std::optional<float> volume, std::optional<bool> loop, std::optional<bool> fade,
                                std::optional<bool> restart, const Action<bool>& callback, std::optional<float> pan) {
        player.PlayDelayed(name, delay.value_or(1), MakePlayOptions(volume, loop, fade, restart, callback, pan));
    }).optional();
}

}  // namespace

// AudioGroupManager.Instance.Music.Volume = 0.5
void DescribeAudioGroups() {
    Enumeration<audio::Group> group("DeduzUrazod.Audio.AudioMixerGroup");
    group.value("Master", audio::Group::Master);
    group.value("Music", audio::Group::Music);
    group.value("Sounds", audio::Group::Sounds);
    group.value("Ambients", audio::Group::Ambients);
    Class<AudioGroup> one("DeduzUrazod.Audio.ITavroAudioGroup");
    one.property("Group", &AudioGroup::group);
    one.property("Volume", +[](const AudioGroup& self) { return volumes[static_cast<size_t>(self.group)]; },
                 +[](AudioGroup& self, float volume) { Audio::SetVolume(self.group, volume); });
    Class<AudioGroupManager> all("DeduzUrazod.Audio.AudioGroupManager");
    all.staticProperty("Instance", +[] {
        static const auto instance = std::make_shared<AudioGroupManager>();
        return instance;
    });
    all.property("Master", &AudioGroupManager::master);
    all.property("Music", &AudioGroupManager::music);
    all.property("Sounds", &AudioGroupManager::sounds);
    all.property("Ambients", &AudioGroupManager::ambients);
}

void AudioHandler::Describe() {
    Class<AudioHandler> c("DeduzUrazod.Audio.AudioHandler");
    c.bases<Component>();
    c.staticProperty("Instance", &AudioHandler::Instance);
    c.staticProperty("OnComplete", &AudioHandler::OnComplete);
    c.property("Focus", &AudioHandler::Focus);
}

void SoundPlayer::Describe() {
    Class<SoundPlayer> c("DeduzUrazod.Audio.SoundPlayer");
    c.bases<Component>();
    DescribePlays(c);
    c.method("Stop", +[](SoundPlayer& player, const std::string& name, std::optional<bool> fade) {
        player.Stop(name, fade.value_or(false));
    });
    // Such a track isn't in tracks_, so Stop() by name misses it, but StopAll() reaches it while
    // it plays, as the handler goes by the player.
    c.method("GetTrack", &SoundPlayer::GetTrack).optional();
    // There is no key, as this player loads nothing itself; the other two players return the key
    // of the full name, such as "music:garden".
    c.method("BuildResourceKey", +[](SoundPlayer&, const std::string&) { return std::optional<CompositeKey>(); });
}

void MusicPlayer::Describe() {
    Class<MusicPlayer> c("DeduzUrazod.Audio.MusicPlayer");
    c.bases<Component>();
    DescribePlays(c);
    c.method("Stop", +[](MusicPlayer& player, std::optional<bool> fade) { player.Stop(fade.value_or(false)); });
    c.method("Pause", +[](MusicPlayer& player, bool isPaused, std::optional<bool> fade) {
        player.Pause(isPaused, fade.value_or(false));
    });
    c.method("IsPlaying", &MusicPlayer::IsPlaying);
    c.method("IsLooped", &MusicPlayer::IsLooped);
    c.method("SetMute", &MusicPlayer::SetMute);
    c.method("BuildResourceKey",
             +[](MusicPlayer&, const std::string& name) { return CompositeKey(FullName(name, "music")); });
    c.method("RestoreMuted",
             +[](MusicPlayer& player, std::optional<bool> fade) { player.RestoreMuted(fade.value_or(false)); });
}

void AmbientPlayer::Describe() {
    Class<AmbientPlayer> c("DeduzUrazod.Audio.AmbientPlayer");
    c.bases<Component>();
    DescribePlays(c);
    c.method("Stop", +[](AmbientPlayer& player, const std::string& name, std::optional<bool> fade) {
        player.Stop(name, fade.value_or(false));
    });
    c.method("Pause", +[](AmbientPlayer& player, const std::string& name, bool isPaused, std::optional<bool> fade) {
        player.Pause(name, isPaused, fade.value_or(false));
    });
    c.method("PauseAll", +[](AmbientPlayer& player, bool isPaused, std::optional<bool> fade) {
        player.PauseAll(isPaused, fade.value_or(false));
    });
    c.method("IsPlaying", &AmbientPlayer::IsPlaying);
    c.method("IsLooped", &AmbientPlayer::IsLooped);
    c.method("BuildResourceKey",
             +[](AmbientPlayer&, const std::string& name) { return CompositeKey(FullName(name, "ambients")); });
}

}  // namespace DeduzUrazod::Audio
