/*
 * Runs the music, sound effect and ambient players against an output that records voices instead
 * of sounding them. The fixture starts an offscreen app whose scene holds the handler and the
 * players; a test then starts sounds, moves time on frame by frame and inspects the recorded
 * voices and the arguments of the callbacks. A voice stays in the record after it ends, so the
 * size of the record tells how many sounds have been started since the beginning of the test.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/core/app_global.h"
#include "engine/resources/sounds/audio_resource.h"
#include "engine/resources/sounds/music_in_turn.h"
#include "engine/resources/sounds/players.h"
#include "platform/app/app.h"
#include "platform/app/options.h"
#include "platform/audio/silent/silent.h"
#include "platform/lua/state.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/outside/environment.h"
#include "platform/types/types.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;
using namespace DeduzUrazod::Audio;

namespace {

// Plays the game's own sounds to an output that records them.
struct Players : app::Game {
    TemporaryFolder folder;
    std::optional<app::App> app;
    // SetOutput() takes ownership in the constructor; this plain pointer is kept to read the
    // record afterwards.
    audio::SilentOutput* output = new audio::SilentOutput;
    Scene* scene = nullptr;
    std::vector<bool> ends;  // arguments of the callbacks
    IResManager& sounds = *ResManagerProvider::Get(ResourceType::Audio);

    Players() {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeSounds});
        app.emplace(app::Options{.data = folder.path, .content = PONDRA_CONTENT, .isOffscreen = true}, *this);
        audio::SetOutput(std::unique_ptr<audio::Output>(output));
        Wait(0.1);
    }
    // Members are destroyed in reverse order, so without this reset the app would outlive `ends`,
    // which the callbacks write to.
    ~Players() override { app.reset(); }
    void Begin() override {
        scene = &TheScenes().Make("sounds");
        TheScenes().SetActive(*scene);
        Object& object = Object::Make("audio");
        object.Add<AudioHandler>();
        object.Add<SoundPlayer>();
        object.Add<MusicPlayer>();
        object.Add<AmbientPlayer>();
        // The group belongs to the scene. Its keys have the form "preload:name", and the tests of
        // SoundPlayer rely on it being loaded.
        sounds.LoadResource("preload", scene);
    }
    void End() override {}
    bool RunScript(const std::string& /*code*/) override { return false; }

    // Plays frames of 0.05 s: Wait(0.25) gives five. The limit of 0.001 instead of zero absorbs
    // the rounding error of the repeated subtraction, which could otherwise add a frame.
    void Wait(double seconds) {
        for (double step = 0.05; seconds > 0.001; seconds -= step) {
            TheEnvironment().Advance(TimeSpan::Seconds(step - 1.0 / 60));  // the frame adds the rest
            app->PlayFrame();
        }
    }
    // Searches from the newest voice back, so a sound that was started several times gives its
    // latest voice. An unknown name ends the test.
    const audio::SilentOutput::Voice& Voice(const std::string& name) const {
        const auto found = std::find_if(output->voices.rbegin(), output->voices.rend(),
                                        [&](const auto& voice) { return voice.name == name; });
        REQUIRE(found != output->voices.rend());
        return *found;
    }
    // Makes a callback that records how a sound finished: true if it was stopped, false if it
    // reached its end.
    Action<bool> Note() {
        return Action<bool>(*scene, [this](bool wasStopped) { ends.push_back(wasStopped); });
    }
};

}  // namespace

TEST_CASE_FIXTURE(Players, "when the music changes, the previous piece fades out while the next one fades in") {
    MusicPlayer& music = *MusicPlayer::Instance();
    // The loop keeps the theme from ending by itself, so its callback can only come from the
    // change of music.
    music.Play("theme", {.volume = 0.5f, .loop = true, .callback = Note()});
    Wait(0.2);
    CHECK(Voice("music:theme").settings.volume == doctest::Approx(0.5));

    // The name differs only in letter case, which doesn't make it another piece, so no second
    // voice appears.
    music.Play("THEME", {.volume = 1});  // already playing
    CHECK(output->voices.size() == 1);
    music.Play("none", {.fade = true});  // not found: the music continues
    CHECK(music.IsPlaying());

    // Both pieces sound during the change. After 0.25 s each should be about half way, and after
    // 0.75 s the theme is stopped and the garden has its full 0.5.
    music.Play("garden", {.volume = 0.5f, .loop = true, .fade = true});
    Wait(0.25);
    CHECK(Voice("music:theme").settings.volume == doctest::Approx(0.25).epsilon(0.3));
    CHECK(Voice("music:garden").settings.volume == doctest::Approx(0.25).epsilon(0.3));
    Wait(0.5);
    CHECK(Voice("music:theme").wasStopped);
    CHECK(Voice("music:garden").settings.volume == doctest::Approx(0.5));
    // Being replaced counts as being stopped, hence the single true.
    CHECK(ends == std::vector{true});

    // A piece that never started doesn't keep the previous one playing forever.
    music.PlayDelayed("morning", 5);
    music.Play("market");
    Wait(0.2);
    CHECK(Voice("music:garden").wasStopped);
    // The theme, the garden and the market. The piece that wasn't found and the delayed one that
    // was replaced left no voice.
    CHECK(output->voices.size() == 3);
}

TEST_CASE_FIXTURE(Players, "a screen's next piece doesn't interrupt the music that began in its pause") {
    // Opens a page whose component plays the given piece. The doubled braces are how fmt writes
    // single ones. The copy isn't destroyed, so the first page still takes its turns when the
    // second one appears.
    const auto show = [](const std::string& piece) {
        const auto file = Template::Parse(
            "page", fmt::format(R"({{"path":"page","has":[{{"is":"DeduzUrazod.Audio.MusicInTurn","pieces":["{}"]}}]}})",
                                piece));
        Object::Copy(file->Root(), nullptr);
    };
    show("garden");
    // Long enough for the garden to end, and short enough to stay within the pause before the next
    // piece.
    Wait(67);
    REQUIRE_FALSE(MusicPlayer::Instance()->IsPlaying());
    // While audio is paused the second page can't start its piece, so both pages have music
    // waiting when the pause is lifted.
    AppGlobal::OnAudioPaused().Raise(true);
    show("fair");
    Wait(30);
    CHECK(output->voices.size() == 1);
    AppGlobal::OnAudioPaused().Raise(false);
    Wait(30);
    // Just one voice is added in 30 s: the garden's page, whose turn has come as well, leaves the
    // fair alone.
    CHECK(output->voices.size() == 2);
    CHECK_FALSE(Voice("music:fair").wasStopped);
}

TEST_CASE_FIXTURE(Players, "a sound's callback reports whether it ended or was stopped") {
    SoundPlayer& sounds = *SoundPlayer::Instance();
    const auto Play = [&] { sounds.Play("preload:menu_click", {.callback = Note()}); };
    Play();
    Play();
    // Unlike music, a sound effect doesn't replace an earlier one with the same key; both are
    // heard together.
    CHECK(output->voices.size() == 2);
    Wait(10);
    CHECK(ends == std::vector{false, false});

    Play();
    Play();
    // Stopping by key reaches both voices, and each of them reports true to its own callback.
    sounds.Stop("preload:menu_click");
    Wait(0.1);
    CHECK(ends == std::vector{false, false, true, true});

    // GetTrack() starts nothing by itself; the voice appears with Play().
    const std::shared_ptr<Track> track = sounds.GetTrack("preload:menu_click");
    CHECK(track->Play({}));
    Wait(10);
    CHECK_FALSE(track->Play({}));  // a track that has ended can't be restarted
    sounds.PlayDelayed("preload:menu_click", 1);
    sounds.StopAll();
    Wait(2);
    // Two voices ended, two were stopped and one came from the track. The refused restart and the
    // delayed sound, cancelled by StopAll(), add none.
    CHECK(output->voices.size() == 5);
}

TEST_CASE_FIXTURE(Players, "scripts can also stop the sounds that the game itself plays") {
    // Lets audio::Play() of the platform find clips among the loaded resources. The finder is
    // global, so the test removes it at the end.
    audio::SetClipFinder(&AudioResource::FindClip);
    CHECK(audio::Play("preload:coins"));
    CHECK(audio::Play("preload:menu_click"));
    // These voices weren't started by SoundPlayer, yet its Stop() finds them by key and leaves the
    // other key playing.
    SoundPlayer::Instance()->Stop("preload:menu_click");
    CHECK(Voice("preload:menu_click").wasStopped);
    CHECK_FALSE(Voice("preload:coins").wasStopped);
    AppGlobal::OnAudioPaused().Raise(true);
    CHECK(Voice("preload:coins").wasStopped);
    audio::SetClipFinder({});
}

TEST_CASE_FIXTURE(Players, "scripts can load sounds, learn when that is done, and change the volume of a group") {
    DescribeTypes({DescribeLua, DescribeResources});
    LuaState state("test");
    // The script passes the scene to its loading task.
    state.Set("scene", scene);
    state.Run(R"(
        import("Game", "DeduzUrazod")
        import("Game", "DeduzUrazod.Audio")
        local paths = ResPathsProvider.Instance
        assert(paths:HasResourcePath(ResourceType.Audio, "common") and paths:GetResourcesKeys(ResourceType.Audio).Count > 1)
        assert(ResourceHelper.ReadStringsList(paths:GetResourcePath(ResourceType.Audio, "common") .. "audiolist.txt").Count > 0)
        assert(MusicPlayer.Instance:BuildResourceKey("garden").FullKey == "music:garden")
        assert(AudioGroupManager.Instance.Music.Group == MusicPlayer.Instance.AudioMixerGroup)
        AudioGroupManager.Instance.Music.Volume = 0.5
        assert(AudioGroupManager.Instance.Music.Volume == 0.5)

        loaded = ""
        local sounds = ResourceLoadTask(ResourceType.Audio, "common", scene)
        sounds.Events.OnLoadingProgress:AddListener(function(type, key, progress)
            if progress == 1 then loaded = loaded .. key end
        end)
        sounds.Events.OnResourceLoaded:AddListener(function(resource) loaded = loaded .. tostring(resource.Loaded) end)
        sounds:LoadAsync()
    )",
              "sounds");
    // The script's change of the music volume has to reach the output, not just the property it
    // reads back.
    CHECK(output->volumes[1] == doctest::Approx(0.5));
    Wait(1);
    // The key is added when progress reaches 1 and "true" when the resource arrives. The exact
    // text shows that both events came once, in this order.
    CHECK(state.Get("loaded").To<std::string>() == "commontrue");
    // The volume isn't part of the fixture, so it is put back for the tests that follow.
    Audio::SetVolume(audio::Group::Music, 1);
}

TEST_CASE_FIXTURE(Players, "a callback at the end of a sound may start others") {
    SoundPlayer& sounds = *SoundPlayer::Instance();
    // Starts five sounds while the player is still reporting the end of another, so its list of
    // sounds may grow during that step. This callback doesn't write to `ends`; the five values
    // come from the new sounds.
    const Action<bool> playMore(*scene, [&](bool) {
        for (int i = 0; i < 5; ++i) sounds.Play("preload:coins", {.callback = Note()});
    });
    sounds.Play("preload:menu_click", {.callback = playMore});
    Wait(10);
    CHECK(ends.size() == 5);
}

TEST_CASE_FIXTURE(Players, "a delayed sound that is stopped or replaced is never played") {
    MusicPlayer& music = *MusicPlayer::Instance();
    music.Play("theme");
    music.PlayDelayed("morning", 1);
    // One Stop() ends the theme and also cancels the piece that is still waiting.
    music.Stop();
    CHECK(Voice("music:theme").wasStopped);
    SoundPlayer::Instance()->PlayDelayed("preload:coins", 1);
    SoundPlayer::Instance()->Stop("preload:coins");
    AmbientPlayer::Instance()->PlayDelayed("meadow", 1);
    AmbientPlayer::Instance()->Stop("meadow");
    music.PlayDelayed("fair", 1);
    music.Play("market");
    Wait(2);
    // The theme and the market; none of the four delayed sounds was started.
    CHECK(output->voices.size() == 2);
    CHECK_FALSE(Voice("music:market").wasStopped);
}

TEST_CASE_FIXTURE(Players, "ambient sounds can be paused, and tracks can be muted and restored") {
    AmbientPlayer& ambients = *AmbientPlayer::Instance();
    ambients.Play("meadow", {.volume = 0.5f, .loop = true});
    ambients.PauseAll(true, true);
    Wait(1);
    CHECK(Voice("ambients:meadow").wasStopped);
    // A paused ambient still counts as playing, although its voice has been stopped.
    CHECK(ambients.IsPlaying("meadow"));
    // Resuming without a fade gives the original volume at once, with no frame in between.
    ambients.PauseAll(false, false);
    CHECK(Voice("ambients:meadow").settings.volume == doctest::Approx(0.5));

    const std::shared_ptr<Track> track = SoundPlayer::Instance()->GetTrack("preload:coins");
    CHECK_FALSE(track->SetMute(true, 0.2f));  // not playing
    track->Play({.volume = 0.5f, .loop = true});
    CHECK(track->SetMute(true, 0.2f));
    Wait(0.6);
    // The 0.2 is a share of the track's own volume, not a target: 0.5 * 0.2 = 0.1.
    CHECK(track->Volume() == doctest::Approx(0.1));
    CHECK(track->RestoreMuted(true));
    Wait(0.6);
    CHECK(track->Volume() == doctest::Approx(0.5));
    // Restoring in the middle of the fade must lead back to 0.5, not to the level the fade had
    // reached.
    track->SetMute(true, 0.2f);
    Wait(0.1);
    track->RestoreMuted(false);  // during the fade
    Wait(0.6);
    CHECK(track->Volume() == doctest::Approx(0.5));
}

TEST_CASE_FIXTURE(Players, "sounds need a loaded group, music is loaded only while it plays") {
    const Errors errors;
    // The group "merge_game" isn't loaded, so the sound is reported and skipped, not loaded on
    // demand.
    SoundPlayer::Instance()->Play("merge_game:hello");
    CHECK(output->voices.empty());
    CHECK(errors.lines == std::vector<std::string>{"AudioResManager: Audio 'merge_game:hello' isn't found"});

    MusicPlayer::Instance()->Play("theme");
    MusicPlayer::Instance()->PlayDelayed("garden", 1);
    // A delayed piece is loaded when it is requested, not when it starts, so for a second both
    // pieces are held. Here `sounds` is the fixture's resource manager.
    CHECK(sounds.GetLoadedKeys() == std::vector<std::string>{"music:garden", "music:theme", "preload"});
    Wait(1.2);
    // The garden has started by now, and the theme it replaced has been released.
    CHECK(sounds.GetLoadedKeys() == std::vector<std::string>{"music:garden", "preload"});
    MusicPlayer::Instance()->Stop();
    Wait(0.1);
    CHECK(sounds.GetLoadedKeys() == std::vector<std::string>{"preload"});
}
