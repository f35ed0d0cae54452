#include <doctest/doctest.h>

#include "engine/resources/sounds/players.h"
#include "platform/audio/silent/silent.h"
#include "platform/base/frame.h"
#include "platform/files/files.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/scenes.h"
#include "platform/outside/outside.h"
#include "platform/types/types.h"

void DescribeSounds();

using namespace DeduzUrazod::Audio;

namespace {

struct Players {
    audio::SilentOutput* output = new audio::SilentOutput;
    Scene* scene = nullptr;
    std::vector<bool> ends;  // what callbacks were told

    Players() {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeSounds});
        TheOutside().StepClock(true);
        audio::SetOutput(std::unique_ptr<audio::Output>(output));
        audio::SetReader([](const std::string& name) {
            const auto ogg = files::Read(PONDRA_SOURCE "/tests/platform/sounds/long.ogg");
            return name.contains("none") ? std::nullopt : std::optional(*ogg);
        });
        scene = &TheScenes().Make("sounds");
        TheScenes().SetActive(*scene);
        Object& object = Object::Make("audio");
        object.Add<AudioHandler>();
        object.Add<SoundPlayer>();
        object.Add<MusicPlayer>();
        object.Add<AmbientPlayer>();
        TheFrameHandlers().SetFocus(true);
        Wait(0.1);
    }
    ~Players() {
        TheFrameHandlers().SetFocus(false);
        TheScenes().Unload(scene).LetRun();
        Wait(0.1);
        audio::SetOutput(nullptr);
        audio::SetReader({});
        TheOutside().StepClock(false);
    }
    static void Wait(double seconds) {
        for (double step = 0.05; seconds > 0.001; seconds -= step) {
            TheOutside().Advance(TimeSpan::Seconds(step));
            Frame frame(step, step);
            TheFrameHandlers().RunFirstUpdates();
            TheFrameHandlers().RunUpdates();
            frame.Animate();
            frame.Finish();
        }
    }
    const audio::SilentOutput::Voice& Voice(const std::string& name) const {
        const auto found = std::find_if(output->voices.rbegin(), output->voices.rend(),
                                        [&](const auto& voice) { return voice.name == name; });
        REQUIRE(found != output->voices.rend());
        return *found;
    }
    Action<bool> Note() {
        return Action<bool>(*scene, [this](bool wasStopped) { ends.push_back(wasStopped); });
    }
};

}  // namespace

TEST_CASE_FIXTURE(Players, "music hands over: the former piece fades out while the next one fades in") {
    MusicPlayer& music = *MusicPlayer::Instance();
    music.Play("first", {.volume = 0.5f, .loop = true, .callback = Note()});
    Wait(0.2);
    CHECK(Voice("music:first").settings.volume == doctest::Approx(0.5));

    music.Play("FIRST", {.volume = 1});  // plays already
    CHECK(output->voices.size() == 1);
    music.Play("none", {.fade = true});  // isn't there: the music goes on
    CHECK(music.IsPlaying());

    music.Play("second", {.volume = 0.5f, .loop = true, .fade = true});
    Wait(0.25);
    CHECK(Voice("music:first").settings.volume == doctest::Approx(0.25).epsilon(0.3));
    CHECK(Voice("music:second").settings.volume == doctest::Approx(0.25).epsilon(0.3));
    Wait(0.5);
    CHECK(Voice("music:first").wasStopped);
    CHECK(Voice("music:second").settings.volume == doctest::Approx(0.5));
    CHECK(ends == std::vector{true});

    // A piece that never began doesn't make the one before it play for ever.
    music.PlayDelayed("third", 5);
    music.Play("fourth");
    Wait(0.2);
    CHECK(Voice("music:second").wasStopped);
    CHECK(output->voices.size() == 3);
}

TEST_CASE_FIXTURE(Players, "sounds end by themselves or are stopped, and tell which") {
    SoundPlayer& sounds = *SoundPlayer::Instance();
    const auto Play = [&] { sounds.Play("preload:click", {.callback = Note()}); };
    Play(), Play();
    CHECK(output->voices.size() == 2);
    Wait(10);
    CHECK(ends == std::vector{false, false});

    Play(), Play();
    sounds.Stop("preload:click");
    Wait(0.1);
    CHECK(ends == std::vector{false, false, true, true});

    const std::shared_ptr<Track> track = sounds.GetTrack("preload:click");
    CHECK(track->Play({}));
    Wait(10);
    CHECK_FALSE(track->Play({}));  // over for good
    sounds.PlayDelayed("preload:click", 1);
    sounds.StopAll();
    Wait(2);
    CHECK(output->voices.size() == 5);
}

TEST_CASE_FIXTURE(Players, "ambience rests while the game shows something else, and becomes quieter on demand") {
    AmbientPlayer& ambients = *AmbientPlayer::Instance();
    ambients.Play("meadow", {.volume = 0.5f, .loop = true});
    ambients.PauseAll(true, true);
    Wait(1);
    CHECK(Voice("ambients:meadow").wasStopped);
    CHECK(ambients.IsPlaying("meadow"));
    ambients.PauseAll(false, false);
    CHECK(Voice("ambients:meadow").settings.volume == doctest::Approx(0.5));

    const std::shared_ptr<Track> track = SoundPlayer::Instance()->GetTrack("a:b");
    CHECK_FALSE(track->SetMute(true, 0.2f));  // doesn't play
    track->Play({.volume = 0.5f, .loop = true});
    CHECK(track->SetMute(true, 0.2f));
    Wait(0.6);
    CHECK(track->Volume() == doctest::Approx(0.1));
    CHECK(track->RestoreMuted(true));
    Wait(0.6);
    CHECK(track->Volume() == doctest::Approx(0.5));
}
