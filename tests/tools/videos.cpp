// Plays a video with sound and subtitles, from content built for it: one second with ten pictures.
#include <doctest/doctest.h>

#include "engine/extras/media/subtitles.h"
#include "engine/resources/res_paths_provider.h"
#include "engine/resources/resource_helper.h"
#include "engine/resources/videos/video_resource.h"
#include "engine/scenes/items/playing_items.h"
#include "platform/app/app.h"
#include "platform/app/options.h"
#include "platform/files/files.h"
#include "platform/lua/state.h"
#include "platform/objects/template.h"
#include "platform/outside/environment.h"
#include "platform/types/types.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"
#include "tools/content/assets.h"

namespace pond {
void DescribeObjects();
void DescribeUi();
}  // namespace pond
void DescribeEngineEffects();
void DescribeExtras();
void DescribeScripting();
void DescribeScenes();
using namespace DeduzUrazod;

namespace {

struct Cinema : app::Game {
    TemporaryFolder folder;
    std::optional<app::App> app;
    TheoraVideoPlayerUi* player = nullptr;
    int completed = 0;

    Cinema() {
        const std::filesystem::path sources = folder.path / "sources", video = sources / "data/video/films",
                                    tests = PONDRA_SOURCE "/tests/platform";
        const auto write = [&](const char* name, const std::string& text) { files::Write(video / name, text).value(); };
        write("story.ogv.bytes", *files::Read(tests / "films/red_then_blue.ogv"));
        write("silent.ogv.bytes", *files::Read(tests / "films/red_then_blue.ogv"));
        write("story.ogg", *files::Read(tests / "sounds/long.ogg"));
        write("story.srt.txt", "1\n00:00:00,150 --> 00:00:00,450\nThere was a garden\n");
        write("list.txt", "story\nsilent\n");
        Packs packs;
        AddTexts({.sources = sources, .packages = {}, .cache = {}}, packs);
        packs.Write(folder.path / "content");

        DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeScripting, DescribeEngineEffects,
                       DescribeScenes, DescribeExtras});
        app.emplace(app::Options{.data = folder.path / "data", .content = folder.path / "content", .isOffscreen = true},
                    *this);
        REQUIRE(Films().LoadResource("films", &app.value()));
        const auto page = Template::Parse(
            "page",
            R"({"path":"page","has":[{"is":"DeduzUrazod.Video.TheoraVideoPlayerUi","videoKey":"films:story",)"
            R"("renderType":1,"disableSound":false},{"is":"DeduzUrazod.Video.Subtitles","player":".","textOutput":"words"}]})"
            "\n"
            R"({"path":"page/words","has":[{"is":"Game.Text"}]})");
        player = Object::Copy(page->Root(), nullptr).Get<TheoraVideoPlayerUi>();
        player->OnComplete = Action<>(*player, [this] { completed++; });
    }
    ~Cinema() override {
        Destroy(player->Host());
        Films().UnLoadAllResources({}, true);
        app.reset();
    }
    void Begin() override {}
    void End() override {}
    bool RunScript(const std::string& /*code*/) override { return false; }

    static IResManager& Films() { return *ResManagerProvider::Get(ResourceType::Video); }
    std::string Subtitle() const { return player->Host().Find("words")->Get<Text>()->GetText(); }
    void Wait(double seconds) {
        for (; seconds > 0.01; seconds -= 0.05) Frame(0.05);
    }
    void Frame(double seconds) {
        TheEnvironment().Advance(TimeSpan::Seconds(seconds - 1.0 / 60));  // the frame adds the rest
        app->PlayFrame();
    }
};

}  // namespace

TEST_CASE_FIXTURE(Cinema,
                  "a film stays in sync with its sound and subtitles, can be paused, and reports its end once") {
    REQUIRE(player->Play());
    Wait(0.3);
    CHECK(player->Current() == doctest::Approx(0.3).epsilon(0.1));
    CHECK(Subtitle() == "There was a garden");
    Frame(0.3);  // one slow frame, while the sound continued
    Wait(0.05);
    CHECK(player->Current() == doctest::Approx(0.65).epsilon(0.1));
    CHECK(Subtitle().empty());

    player->Pause();
    const float position = player->Current();
    Wait(2);
    CHECK(player->Current() == position);
    CHECK_FALSE(player->IsPlaying());
    player->Resume();
    Films().UnLoadResource("films", &app.value());  // a film that is playing keeps its data
    Wait(0.2);
    CHECK(player->Current() == doctest::Approx(position + 0.2).epsilon(0.1));
    CHECK(completed == 0);
    Wait(0.5);
    CHECK(completed == 1);
    CHECK_FALSE(player->IsPlaying());
}

TEST_CASE_FIXTURE(Cinema, "scripts can change the film and read its subtitles") {
    LuaState script("page");
    script.Set("page", &player->Host());
    script.Run(R"(
        local player = page:Get("DeduzUrazod.Video.TheoraVideoPlayerUi")
        player.VideoKey = "films:story"
        player:ResourceChanged()
        local subtitles = page:Get("DeduzUrazod.Video.Subtitles")
        assert(subtitles:GetText(0.2) == "There was a garden" and subtitles:GetText(0) == nil)
    )",
               "page");
}

TEST_CASE_FIXTURE(Cinema, "a stopped film completes in the next frame, a cancelled one at once or never") {
    player->Play();
    Wait(0.2);
    player->Stop();
    CHECK(completed == 0);
    CHECK(player->GetVideoFrameSize() == Vector2(20, 24));  // the other half is its opacity
    Wait(0.2);
    CHECK(completed == 1);

    for (const bool reportsEnd : {true, false}) {
        player->Play();
        Wait(0.2);
        player->Cancel(reportsEnd);
        CHECK(completed == 2);
        Wait(0.2);
        CHECK(completed == 2);
    }

    const Errors errors;
    player->SetVideoKey("films:none");
    CHECK_FALSE(player->Play());
    CHECK(errors.lines == std::vector<std::string>{"VideoResManager: Video 'films:none' isn't found"});
}

TEST_CASE_FIXTURE(Cinema, "a film without sound plays silently, and its sound is only searched once") {
    const Errors errors;
    player->SetVideoKey("films:silent");
    for (int i = 0; i < 2; ++i) {
        CHECK(player->Play());
        Wait(1.2);
    }
    CHECK(completed == 2);
    CHECK(errors.lines ==
          std::vector<std::string>{"TheoraVideoPlayerAbstract: Audio source is not found by key films:silent"});
}

TEST_CASE_FIXTURE(Cinema, "a film in a scene is paused and cancelled with the scene's other animations") {
    player->OnComplete = {};
    auto& item = player->Host().Add<SceneItemVideo>();
    auto& handler = player->Host().Add<AnimationHandler>();
    std::string recorded;
    item.OnAnimationComplete = [&](int id, bool forced) { recorded += fmt::format("{} {} ", id, forced); };
    handler.RegisterAll(player->Host());
    player->Play();
    CHECK(item.NativeSize() == player->GetVideoFrameSize());
    handler.PauseAll();
    CHECK_FALSE(player->IsPlaying());
    handler.ResumeAll();
    CHECK(player->IsPlaying());
    Wait(1.2);
    CHECK(recorded == "0 false ");
    handler.PauseAll();
    handler.ResumeAll();
    CHECK_FALSE(player->IsPlaying());
    player->Play();  // the film is still registered
    handler.CancelAll();
    CHECK(recorded == "0 false 0 true ");
    CHECK_FALSE(player->IsPlaying());
}

TEST_CASE("subtitles are read line by line, and an error in one affects no other") {
    const Errors errors;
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
    CHECK(records[2].begin == 3661.25f);
    CHECK(errors.lines.size() == 2);
}

TEST_CASE_FIXTURE(Cinema, "a film loaded on a thread and one loaded at once share their data") {
    const std::shared_ptr<Owner> viewer = Make<Owner>();
    Films().UnLoadResource("films", &app.value());
    const Task<> task = Films().LoadResourceAsync("films:story", viewer);
    CHECK_FALSE(task.IsDone());
    const auto now = ResourceHelper::LoadAsset("Assets/GameData/video/films/story.ogv.bytes");
    while (!task.IsDone()) app->PlayFrame();
    const auto film = Films().GetResource<VideoResource>("films:story");
    REQUIRE(film);
    CHECK(film->RawData() == now);
}

TEST_CASE_FIXTURE(Cinema, "a list of lines can be read on a thread") {
    const auto read = [this](const char* name) {
        const auto lines =
            ResourceHelper::ReadStringAsync(*player, fmt::format("Assets/GameData/video/films/{}.txt", name));
        while (!lines.IsDone()) app->PlayFrame();
        return lines.Result();
    };
    CHECK(read("list") == std::vector<std::string>{"story", "silent"});
    const Errors errors;
    CHECK(read("none").empty());
    CHECK(errors.lines.back() == R"(Can't read string list from asset "Assets/GameData/video/films/none.txt".)");
}

TEST_CASE_FIXTURE(Cinema, "the content gives the paths of the groups of each type") {
    CHECK(ResPathsProvider::GetResourcePath(ResourceType::Video, "Films") == "Assets/GameData/video/films/");
    CHECK(ResPathsProvider::GetResourcesKeys(ResourceType::Video) == std::vector<std::string>{"films"});
    CHECK(ResPathsProvider::GetResourcesKeys(ResourceType::Anim).empty());
    const Errors errors;
    CHECK(ResPathsProvider::GetResourcePath(ResourceType::Video, "none").empty());
    CHECK(ResPathsProvider::GetResourcePath(ResourceType::Video, "none", LogLevel::Mute).empty());
    CHECK_FALSE(ResManagerProvider::Get(ResourceType::UISprite)->LoadResource("none", player));
    CHECK(errors.lines == std::vector<std::string>{
                              "ResPathsProvider: Can't resolve path for key 'none' with type Video",
                              "GraphResource: Can't determine appropriate graph profile for resource 'UISprite:none'"});
}
