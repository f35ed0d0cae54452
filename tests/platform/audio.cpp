/*
 * Tests sound on two levels. Sources and sounds played by name run against a silent output that
 * records its voices, while the test moves the game's clock. The OpenAL player renders into memory
 * instead, and the tests measure the samples. It is told the time by its caller, so now has to
 * advance together with the rendered sound, which Listen takes care of.
 */
#include "platform/audio/audio.h"

#include <doctest/doctest.h>

#include <cmath>

#include "platform/audio/openal/player.h"
#include "platform/audio/silent/silent.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"

using namespace pond;
using namespace audio;

namespace {

std::shared_ptr<const Clip> ClipOf(const std::string& name) {
    auto clip = ReadClip(name, *files::Read(PONDRA_SOURCE "/tests/platform/sounds/" + name + ".ogg"));
    REQUIRE(clip);
    return *clip;
}

// The clock is advanced by the test, and the output records its voices.
struct Fixture {
    // SetOutput takes ownership, so this pointer is merely for looking at the voices and is not to
    // be used once the destructor has replaced the output.
    SilentOutput* output = new SilentOutput;
    std::shared_ptr<const Clip> clip = ClipOf("short");

    Fixture() {
        TheEnvironment().StepClock(true);
        SetOutput(std::unique_ptr<Output>(output));
    }
    ~Fixture() { SetOutput(nullptr); }
    static void Wait(double seconds) { TheEnvironment().Advance(TimeSpan::Seconds(seconds)); }
};

// Loudness of both channels over a period.
struct Loudness {
    double left = 0, right = 0;
};
// Renders a period, moves now on by the same time and returns the peak of each channel from 0 to
// 1. For example, 50 ms are 2205 pairs of samples, left before right, so 4410 values.
Loudness Listen(OpenAlPlayer& player, double& now, int milliseconds) {
    std::vector<int16_t> samples(static_cast<size_t>(44100 * milliseconds / 1000) * 2);
    player.Render(samples);
    now += milliseconds / 1000.0;
    player.Step(now);
    Loudness loudness;
    for (size_t i = 0; i < samples.size(); i += 2) {
        loudness.left = std::max(loudness.left, std::abs(samples[i] / 32768.0));
        loudness.right = std::max(loudness.right, std::abs(samples[i + 1] / 32768.0));
    }
    return loudness;
}

}  // namespace

TEST_CASE_FIXTURE(Fixture, "the position of an audio source follows the game's clock") {
    Source source;
    source.Play();
    CHECK_FALSE(source.IsPlaying());  // it has no clip yet
    source.SetClip(clip);
    // The earlier call of Play isn't remembered: setting a clip doesn't start it.
    CHECK_FALSE(source.IsPlaying());
    source.SetTime(0.05);
    source.Play();
    CHECK(output->voices.back().from == doctest::Approx(0.05));
    Wait(0.1);
    CHECK(source.GetTime() == doctest::Approx(0.15));

    source.Pause();
    CHECK(output->voices.back().wasStopped);
    // Pausing twice must not move the stored position.
    source.Pause();
    Wait(1);
    CHECK_FALSE(source.IsPlaying());
    CHECK(source.GetTime() == doctest::Approx(0.15));
    source.Unpause();
    CHECK(source.IsPlaying());

    Suspend(true);  // for an ad
    Wait(60);
    CHECK(source.IsPlaying());
    Suspend(true);  // the app loses focus, and regains it before the ad has ended
    // Suspensions are counted. Two were begun, so this call leaves one in force and the next 60 s
    // don't count either. The source still calls itself playing, because nobody paused it.
    Suspend(false);
    Wait(60);
    Suspend(false);
    CHECK(source.GetTime() == doctest::Approx(0.15));

    // The clip lasts 0.2 s, so 0.15 + 0.11 is past its end. The source rewinds, and Unpause can't
    // revive it because it ended rather than paused.
    Wait(0.11);
    CHECK_FALSE(source.IsPlaying());
    CHECK(source.GetTime() == 0);
    source.Unpause();
    CHECK_FALSE(source.IsPlaying());

    source.SetLoop(true);
    source.Play();
    // In a loop, 0.3 s is one full round of 0.2 s and 0.1 s of the next.
    Wait(0.3);
    CHECK(source.IsPlaying());
    CHECK(source.GetTime() == doctest::Approx(0.1));
    source.Stop();
    CHECK(output->voices.back().wasStopped);
    CHECK(source.GetTime() == 0);
}

TEST_CASE_FIXTURE(Fixture, "a sound is played by name, several times at once if requested") {
    SetClipFinder([&](std::string_view name) { return name == "preload:pop" ? clip : nullptr; });
    CHECK(Play("preload:pop", 0.5f, -1));
    CHECK(Play("preload:pop"));
    CHECK_FALSE(Play("preload:missing"));
    REQUIRE(output->voices.size() == 2);
    CHECK(output->voices[0].settings.volume == 0.5f);
    CHECK(output->voices[0].settings.pan == -1);
    // Volumes of groups are in decibels: -6 gives 10^(-6/20), about 0.501. At -100 the formula
    // would leave a tiny rest, but the output gets exactly 0.
    SetVolume(Group::Sounds, -6);
    CHECK(output->volumes[2] == doctest::Approx(0.501).epsilon(0.01));
    SetVolume(Group::Sounds, -100);
    CHECK(output->volumes[2] == 0);
    SetVolume(Group::Sounds, 0);
    // The finder refers to the clip of this fixture, so it must be removed before the fixture
    // goes.
    SetClipFinder({});
}

TEST_CASE("a file that isn't a sound is an error") {
    CHECK(ReadClip("broken", "OggS and then nothing").error() == "broken is not a valid Ogg Vorbis file");
    CHECK_FALSE(ReadClip("empty", ""));
    std::string cut = *files::Read(PONDRA_SOURCE "/tests/platform/sounds/short.ogg");
    // Cuts the file every 97 bytes. Some pieces may still be readable as clips, and starting those
    // must not crash; whether they sound right isn't checked.
    for (size_t length = 0; length < cut.size(); length += 97) {
        auto clip = ReadClip("cut", cut.substr(0, length));
        if (!clip) continue;
        OpenAlPlayer player(OpenAlPlayer::Device::Memory);
        player.Start(1, *clip, 0, {}, 0);
        player.Step(0);
    }
}

TEST_CASE("sounds play with their volume and panning") {
    OpenAlPlayer player(OpenAlPlayer::Device::Memory);
    double now = 0;
    auto clip = ClipOf("short");
    auto listen = [&](VoiceSettings settings) {
        player.Start(1, clip, 0, settings, now);
        player.Step(now);
        // The first 50 ms are skipped because the change of settings may still be audible in them.
        // The second 50 ms are measured, well within the 0.2 s of the clip.
        Listen(player, now, 50);
        Loudness loudness = Listen(player, now, 50);
        player.Stop(1);
        return loudness;
    };
    Loudness middle = listen({});
    CHECK(middle.left == doctest::Approx(0.5).epsilon(0.05));
    CHECK(middle.right == doctest::Approx(middle.left).epsilon(0.01));
    Loudness left = listen({.pan = -1});
    CHECK(left.left > 0.4);
    CHECK(left.right < 0.01);
    Loudness right = listen({.pan = 1});
    CHECK(right.right > 0.4);
    CHECK(right.left < 0.01);
    CHECK(listen({.volume = 0.5f}).left == doctest::Approx(middle.left / 2).epsilon(0.02));
    player.SetVolume(Group::Music, 0);
    CHECK(listen({.group = Group::Music}).left < 0.001);
    CHECK(listen({}).left == doctest::Approx(middle.left).epsilon(0.02));
}

TEST_CASE("a long sound is streamed, and keeps its position without an audio device") {
    OpenAlPlayer player(OpenAlPlayer::Device::Memory);
    double now = 0;
    auto clip = ClipOf("long");  // 3 s of tone, 3 s of silence
    player.Start(1, clip, 0, {.isLooped = true}, now);
    player.Step(now);
    auto listen = [&](int seconds) {
        std::string pattern;
        for (int i = 0; i < seconds; i++) {
            Listen(player, now, 100);  // skips the transition
            pattern += Listen(player, now, 900).left > 0.1 ? '#' : '.';
        }
        return pattern;
    };
    CHECK(listen(15) == "###...###...###");

    player.Suspend(true, now);
    // The time passes without rendering, as if there were no device. The position stays at 15 s,
    // which is 3 s into the loop, so silence comes next. Had the 100 s counted, the pattern would
    // begin with tone.
    now += 100;
    player.Step(now);
    player.Suspend(false, now);
    player.Step(now);
    CHECK(listen(6) == "...###");

    player.Stop(1);
    player.Start(2, clip, 2, {}, now);
    player.Step(now);
    CHECK(Listen(player, now, 500).left > 0.1);
    // From 2 s on, 4 s of the clip remain. These calls bring the rendered time to 5 s, so the
    // voice must have ended.
    for (int i = 0; i < 9; i++) Listen(player, now, 500);
    CHECK_FALSE(player.IsBusy());
}

TEST_CASE("many sounds play at once") {
    OpenAlPlayer player(OpenAlPlayer::Device::Memory);
    double now = 0;
    auto clip = ClipOf("short");
    for (int i = 0; i < 300; i++) player.Start(i, clip, 0, {.volume = 0.01f}, now);
    player.Step(now);
    // One voice peaks at about 0.005, so 0.9 takes some 180 of them at the same time. All 300
    // would reach 1.5, which the 16-bit samples limit to 1.
    CHECK(Listen(player, now, 100).left > 0.9);
    Listen(player, now, 200);
    CHECK_FALSE(player.IsBusy());
}
