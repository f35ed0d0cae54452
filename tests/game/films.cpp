// Video playback, with the game's own film.
#include <doctest/doctest.h>

#include "engine/resources/res_paths_provider.h"
#include "engine/resources/resource_helper.h"
#include "engine/resources/videos/video_resource.h"
#include "engine/scenes/items/playing_items.h"
#include "engine/scenes/videos/subtitles.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/outside/environment.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;

namespace {

// Plays the game's film on the screen of a real offscreen game and counts how often it reports its
// end. Time passes only through Wait and Frame, which step the shared clock and play frames, so
// the tests can place a pause, a slow frame or the end of the film exactly. The film is loaded
// with the player as its owner before a test starts, and the player lives only as long as the app.
// The tests without the fixture's player read subtitles.
struct Cinema {
    TemporaryFolder folder;
    Game::Startup game;
    // Optional because it can only be built after DescribeProgram has run, and has to be gone
    // before the destructor releases the clock.
    std::optional<app::App> app;
    TheoraVideoPlayerUi* player = nullptr;
    int completed = 0;

    Cinema() {
        DescribeProgram();
        app.emplace(app::Options{.data = folder.path, .content = PONDRA_CONTENT, .isOffscreen = true}, false, game);
        while (!app::FindVisible("cell_00")) app->PlayFrame();
        Object& screen = app::FindVisible("cell_00")->Root();
        player = &Object::Make("film", &screen).Add<TheoraVideoPlayerUi>();
        player->SetVideoKey("films:story");
        player->SetSoundDisabled(false);
        player->OnComplete = Action<>(*player, [this] { completed++; });
        REQUIRE(Films().LoadResource("films", player));
    }
    ~Cinema() {
        app.reset();
        TheEnvironment().StepClock(false);
    }
    static IResManager& Films() { return *ResManagerProvider::Get(ResourceType::Video); }
    void Wait(double seconds) {
        // The margin absorbs rounding: 0.2 takes four steps of 0.05, and a tiny remainder must not
        // add a fifth.
        for (; seconds > 0.01; seconds -= 0.05) Frame(0.05);
    }
    void Frame(double seconds) {
        // A frame shorter than 1/60 of a second would turn the clock back here.
        TheEnvironment().Advance(TimeSpan::Seconds(seconds - 1.0 / 60));  // the frame adds the rest
        app->PlayFrame();
    }
};

}  // namespace

TEST_CASE_FIXTURE(Cinema, "a film stays in sync with its sound, can be paused, and reports its end once") {
    REQUIRE(player->Play());
    Wait(1);
    CHECK(player->Current() == doctest::Approx(1).epsilon(0.1));
    Frame(3);  // one slow frame, while the sound continued
    Wait(0.1);
    // 1 + 3 + 0.1: the film skips ahead to where the sound is, instead of continuing from where
    // the slow frame began.
    CHECK(player->Current() == doctest::Approx(4.1).epsilon(0.03));

    player->Pause();
    const float place = player->Current();
    Wait(2);
    CHECK(player->Current() == place);
    CHECK_FALSE(player->IsPlaying());
    player->Resume();
    Films().UnLoadResource("films", player);  // a film that is playing keeps its data
    Wait(1);
    CHECK(player->Current() == doctest::Approx(place + 1).epsilon(0.03));
    CHECK(completed == 0);
    // Together with the 5.1 seconds already played, this goes beyond the end of the film.
    Wait(12);
    CHECK(completed == 1);
    CHECK_FALSE(player->IsPlaying());
}

TEST_CASE_FIXTURE(Cinema, "a stopped film completes in the next frame, a cancelled one at once or never") {
    player->Play();
    Wait(0.2);
    player->Stop();
    CHECK(completed == 0);
    // Stopping keeps the picture's size available until the end has been reported.
    CHECK(player->GetVideoFrameSize().x > 0);
    Wait(0.2);
    CHECK(completed == 1);

    for (const bool reportsEnd : {true, false}) {
        player->Play();
        Wait(0.2);
        player->Cancel(reportsEnd);
        // The count was 1. Cancel(true) raises it to 2 within the call, and Cancel(false) in the
        // second round adds nothing, so 2 is right in both rounds.
        CHECK(completed == 2);
        Wait(0.2);
        CHECK(completed == 2);
    }

    const Errors errors;
    player->SetVideoKey("films:none");
    CHECK_FALSE(player->Play());
    CHECK(errors.lines == std::vector<std::string>{"VideoResManager: Video 'films:none' isn't found"});
}

TEST_CASE_FIXTURE(Cinema, "a film in a scene is paused and cancelled with the scene's other animations") {
    player->OnComplete = {};
    auto& item = player->Host().Add<SceneItemVideo>();
    auto& handler = player->Host().Add<AnimationHandler>();
    std::string recorded;
    item.OnAnimationComplete = [&](int id, bool forced) { recorded += fmt::format("{} {} ", id, forced); };
    // Has to follow the adding of the scene item, since it registers what it finds on the host at
    // that moment.
    handler.RegisterAll(player->Host());
    player->Play();
    CHECK(item.NativeSize() == player->GetVideoFrameSize());
    handler.PauseAll();
    CHECK_FALSE(player->IsPlaying());
    handler.ResumeAll();
    CHECK(player->IsPlaying());
    Wait(17);
    // The film ended by itself, so the item reports it as not forced. CancelAll below reports the
    // same id as forced, and does so at once.
    CHECK(recorded == "0 false ");
    player->Play();  // the film is still registered
    handler.CancelAll();
    CHECK(recorded == "0 false 0 true ");
    CHECK_FALSE(player->IsPlaying());
}

TEST_CASE("subtitles are read line by line, and an error in one affects no other") {
    const Errors errors;
    // The text mixes the line ends \r\n, \r and \n, has a written-out \n inside a line, and lacks
    // the empty line before the third subtitle. The two errors expected below belong to the two
    // end times that can't be read.
    const auto records = ReadSubtitles(
        "1\r\n00:00:01,000 --> 00:00:02,500\r\nHello,\\nAnn\r\nand Lee\r\n\r\n2\r\n"
        "00:00:03,000 --> soon\r\nWorld\r\n3\n01:01:01,250 --> 99:99999999999:0,0\n");
    REQUIRE(records.size() == 3);
    CHECK(records[0].text == "Hello,\nAnn\nand Lee");
    CHECK(records[0].begin == 1);
    CHECK(records[0].end == 2.5f);
    CHECK(records[1].text == "World");
    CHECK(records[1].end == 2.5f);  // from the previous subtitle
    CHECK(records[2].text.empty());
    // 01:01:01,250 is 3600 + 60 + 1.25 seconds. The begin is kept although the end in the same
    // line is invalid.
    CHECK(records[2].begin == 3661.25f);
    CHECK(errors.lines.size() == 2);
}

TEST_CASE_FIXTURE(Cinema, "a film loaded on a thread and one loaded at once share their data") {
    const std::shared_ptr<Owner> viewer = Make<Owner>();
    // Gives up the film that the fixture loaded, so that the next line really has to load it.
    Films().UnLoadResource("films", player);
    const Task<> task = Films().LoadResourceAsync("films:story", viewer);
    CHECK_FALSE(task.IsDone());
    // Reads the same file at once, while the task is still under way.
    const auto now = ResourceHelper::LoadAsset("Assets/GameData/video/films/story.ogv.bytes");
    while (!task.IsDone()) app->PlayFrame();
    const auto film = Films().GetResource<VideoResource>("films:story");
    REQUIRE(film);
    CHECK(film->RawData() == now);
    Films().UnLoadResource("films:story", viewer);
}

TEST_CASE_FIXTURE(Cinema, "the content gives the paths of the groups of each type") {
    // The group is found in spite of its capital letter, although the list of keys contains it as
    // "preload".
    CHECK(ResPathsProvider::GetResourcePath(ResourceType::Audio, "Preload") == "Assets/GameData/audio/preload/");
    CHECK(ResPathsProvider::HasResourcePath(ResourceType::Video, "films"));
    CHECK(std::ranges::count(ResPathsProvider::GetResourcesKeys(ResourceType::Audio), "preload") == 1);
    CHECK(ResPathsProvider::GetResourcesKeys(ResourceType::Anim).empty());
    const Errors errors;
    CHECK(ResPathsProvider::GetResourcePath(ResourceType::Video, "none").empty());
    // Fails like the line before, but Mute keeps it out of the log, so the two lookups leave one
    // error line.
    CHECK(ResPathsProvider::GetResourcePath(ResourceType::Video, "none", LogLevel::Mute).empty());
    CHECK_FALSE(ResManagerProvider::Get(ResourceType::UISprite)->LoadResource("none", player));
    CHECK(errors.lines == std::vector<std::string>{
                              "ResPathsProvider: Can't resolve path for key 'none' with type Video",
                              "GraphResource: Can't determine appropriate graph profile for resource 'UISprite:none'"});
}
