/*
 * Keeps track of what is playing and where, and tells an optional output device about it. Play()
 * and Source both start voices through StartVoice(), which hands out numbers even without a
 * device. Positions are computed from Now(), a clock that stands still during suspensions, and
 * never asked from the device. Volumes, suspensions and the list of sounds started by name live in
 * one shared State.
 */
#include "platform/audio/audio.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "platform/audio/ogg.h"
#include "platform/outside/environment.h"

namespace pond::audio {
namespace {

// A sound that was started by its name.
struct Played {
    int voice;
    std::shared_ptr<const Clip> clip;
    // In the time of Now(), so a suspension postpones it.
    double end;
};

struct State {
    std::unique_ptr<Output> output;
    std::function<std::shared_ptr<const Clip>(std::string_view)> find;
    // Kept even without an output, so that SetOutput() can pass them to a new one.
    std::array<float, 4> decibels{};
    // Raised before use, so voices start at 1 and 0 can mean none in Source.
    int lastVoice = 0;
    std::vector<Played> played;
    int suspensions = 0;      // calls of Suspend(true) that haven't been undone
    double suspendedAt = -1;  // time of the suspension; below 0 if there is none
    double lost = 0;          // seconds spent suspended
};

State& TheState() {
    static State state;
    return state;
}

// If suspended at 10 s and resumed at 15 s, it stays at 10 meanwhile, and 5 s are lost: at 20 s it
// returns 15.
double Now() {
    const State& state = TheState();
    return (state.suspendedAt >= 0 ? state.suspendedAt : TheEnvironment().SinceStart().TotalSeconds()) - state.lost;
}

// -20 dB gives 0.1. From -100 down it is exactly 0, not merely very quiet.
float ToLinear(float decibels) { return decibels <= -100 ? 0 : std::pow(10.0f, decibels / 20); }

int StartVoice(const std::shared_ptr<const Clip>& clip, double from, const VoiceSettings& settings) {
    State& state = TheState();
    state.lastVoice++;
    if (state.output) state.output->Start(state.lastVoice, clip, from, settings);
    return state.lastVoice;
}

}  // namespace

std::expected<std::shared_ptr<const Clip>, std::string> ReadClip(std::string name, std::string ogg) {
    auto clip = std::make_shared<Clip>(std::move(name), std::move(ogg));
    clip->seconds = SecondsOfOgg(clip->ogg);
    if (clip->seconds <= 0) return std::unexpected(fmt::format("{} is not a valid Ogg Vorbis file", clip->name));
    return clip;
}

void SetOutput(std::unique_ptr<Output> output) {
    State& state = TheState();
    state.output = std::move(output);
    for (Group group : {Group::Master, Group::Music, Group::Sounds, Group::Ambients})
        SetVolume(group, state.decibels[static_cast<size_t>(group)]);
}

void SetVolume(Group group, float decibels) {
    State& state = TheState();
    state.decibels[static_cast<size_t>(group)] = decibels;
    if (state.output) state.output->SetVolume(group, ToLinear(decibels));
}

void Suspend(bool isSuspended) {
    State& state = TheState();
    // Only the first suspension and the undoing of the last one get past the check below. Surplus
    // calls with false have no effect, as the count stops at 0.
    state.suspensions = std::max(state.suspensions + (isSuspended ? 1 : -1), 0);
    isSuspended = state.suspensions > 0;
    if (isSuspended == (state.suspendedAt >= 0)) return;
    // Uses the raw clock, since Now() stands still while suspended and would measure no loss.
    double now = TheEnvironment().SinceStart().TotalSeconds();
    if (!isSuspended) state.lost += now - state.suspendedAt;
    state.suspendedAt = isSuspended ? now : -1;
    if (state.output) state.output->Suspend(isSuspended);
}

void SetClipFinder(std::function<std::shared_ptr<const Clip>(std::string_view name)> find) {
    TheState().find = std::move(find);
}

bool Play(std::string_view name, float volume, float pan, float pitch) {
    State& state = TheState();
    const auto clip = state.find ? state.find(name) : nullptr;
    if (!clip) return false;
    // Forgets sounds that have ended, so the list doesn't keep growing.
    std::erase_if(state.played, [](const Played& sound) { return sound.end < Now(); });
    const int voice = StartVoice(clip, 0, {.volume = volume, .pan = pan, .pitch = pitch});
    // Pitch changes the speed: a clip of 3 s at pitch 2 ends after 1.5 s.
    state.played.push_back({voice, clip, Now() + clip->seconds / pitch});
    return true;
}

void StopPlayed(std::string_view name) {
    State& state = TheState();
    std::erase_if(state.played, [&](const Played& sound) {
        if (!name.empty() && sound.clip->name != name) return false;
        if (state.output) state.output->Stop(sound.voice);
        return true;
    });
}

void Source::SetClip(std::shared_ptr<const Clip> clip) {
    // Comes first, because halting still needs the old clip's length.
    Stop();
    clip_ = std::move(clip);
}

void Source::SetVolume(float volume) {
    settings_.volume = volume;
    Change();
}
void Source::SetPan(float pan) {
    settings_.pan = pan;
    Change();
}

// Restarts a playing voice at its current position. Halt() must run before the setting changes,
// since GetTime() depends on it.
void Source::SetLoop(bool isLooped) {
    if (isLooped == settings_.isLooped) return;
    bool wasPlaying = IsPlaying();
    Halt();
    settings_.isLooped = isLooped;
    if (wasPlaying) Begin();
}

void Source::Play() {
    // A voice that has reached its end still has its number, so this rewinds it too. After Pause()
    // or SetTime(), voice_ is 0 and the position is kept.
    if (voice_) Stop();
    isPaused_ = false;
    Begin();
}

void Source::Stop() {
    Halt();
    position_ = 0;
    isPaused_ = false;
}

void Source::Pause() {
    // Without this, a stopped or finished source would be marked as paused, and Unpause() would
    // start it.
    if (!IsPlaying()) return;
    Halt();
    isPaused_ = true;
}

void Source::Unpause() {
    if (std::exchange(isPaused_, false)) Begin();
}

// voice_ stays set after the end, so the time decides. It is only set with a clip, so clip_ isn't
// null here.
bool Source::IsPlaying() const { return voice_ && (settings_.isLooped || position_ + Now() - began_ < clip_->seconds); }

double Source::GetTime() const {
    if (!voice_) return position_;
    double time = position_ + Now() - began_;
    // A loop of 10 s started at 4 s is at 13 - 10 = 3 s after 9 s.
    if (settings_.isLooped) return std::fmod(time, clip_->seconds);
    return time < clip_->seconds ? time : 0;
}

void Source::SetTime(double seconds) {
    bool wasPlaying = IsPlaying();
    Halt();
    position_ = clip_ ? std::clamp(seconds, 0.0, clip_->seconds) : 0;
    if (wasPlaying) Begin();
}

void Source::Begin() {
    // Leaves voice_ at 0, so a source without a clip never counts as playing.
    if (!clip_) return;
    began_ = Now();
    voice_ = StartVoice(clip_, position_, settings_);
}

void Source::Halt() {
    // A voice that has reached its end isn't stopped: the device may still be playing the last moments.
    if (IsPlaying() && TheState().output) TheState().output->Stop(voice_);
    // Must precede clearing voice_, without which GetTime() would return the old start position.
    position_ = GetTime();
    voice_ = 0;
}

// Without a voice, the settings just wait for the next Begin().
void Source::Change() {
    if (voice_ && TheState().output) TheState().output->Change(voice_, settings_);
}

}  // namespace pond::audio
