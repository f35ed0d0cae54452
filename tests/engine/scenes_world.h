// Scenes that record their hooks, with a scenes manager.
#pragma once
#include <fmt/format.h>

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/application/descriptions.h"
#include "engine/core/loading_screens.h"
#include "engine/resources/load_task.h"
#include "engine/scenes/chapters.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_service.h"
#include "platform/base/frame.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "tests/database.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

// Shared by the scenes, the ranked components and the tests. World's constructor empties it, so
// entries don't leak from one test into the next.
inline std::vector<std::string> recorded;
// Swaps in an empty list, so a check sees just what was recorded since the previous call, joined
// as in "a init, a on".
inline std::string TakeRecorded() { return fmt::format("{}", fmt::join(std::exchange(recorded, {}), ", ")); }

// A scene that records its hooks, and throws where a test requires it.
struct Page : LocationScene, ILoadingQueueBuilder {
    static inline std::vector<std::string> pictures;  // required by the scene
    std::vector<ResourceLoadTask> GetResourcesForLoading() override {
        std::vector<ResourceLoadTask> tasks;
        for (const std::string& key : pictures) tasks.emplace_back(ResourceType::Sprite, key, this);
        return tasks;
    }
    // Compared with a whole entry, scene name included: "b on" makes b throw when it is activated,
    // while a still activates normally.
    static inline std::string failsIn;
    void Record(const std::string& what) {
        // The entry is added before the throw, so a failing hook is in the list as well.
        recorded.push_back(SceneName() + " " + what);
        if (recorded.back() == failsIn) throw std::runtime_error("expected in this test");
    }
    void OnInit() override {
        LocationScene::OnInit();
        Record("init");
    }
    void OnActivate() override {
        LocationScene::OnActivate();
        Record("on");
    }
    void OnDeactivate() override {
        LocationScene::OnDeactivate();
        Record("off");
    }
    void OnFocusGained() override { Record("focus"); }
    void OnFocusLost() override { Record("no focus"); }
    void BeforeFadeIn() override { Record("fades"); }
    void AfterFadeOut() override { Record("is seen"); }
    void OnSceneUpdate() override { ++updates; }
    // Counted, not recorded: an entry per update would swamp the hooks that tests compare.
    int updates = 0;
    static void Describe() {
        Class<Page> c("Test.Page");
        c.bases<LocationScene>();
        c.method("Record", &Page::Record);
    }
};
struct Ranked : Component, IComponentInitOrder {
    int rank = 0;
    InitOrderList Order() const override { return static_cast<InitOrderList>(rank); }
    // Just the object's name, without a hook, so the order of names is the order of the calls.
    void OrderedInit() override { recorded.push_back(Host().Name()); }
    static void Describe() {
        Class<Ranked> c("Test.Ranked");
        c.bases<Component>();
        c.field("rank", &Ranked::rank);
    }
};

// The scene object, with its Page between the Begin and End helpers, fills the first line, and
// more starts on the next. Doubled braces are fmt's escape for single ones.
inline std::string SceneFile(const std::string& name, std::string_view more = "", bool hasEnd = true) {
    return fmt::format(R"({{"path":"{}","has":[{{"is":"DeduzUrazod.ScenesManagerHelperBegin"}},{{"is":"Test.Page"}}{}]}}
{})",
                       name, hasEnd ? R"(,{"is":"DeduzUrazod.ScenesManagerHelperEnd"})" : "", more);
}

struct World : GameDatabase {
    Frame frame{0, 0};
    // Keyed by file name without folder and extension. The reader searches this map at each read,
    // so a test can add or replace entries before it loads a scene.
    std::map<std::string, std::string> files{{"a", SceneFile("a")},
                                             {"b", SceneFile("b")},
                                             {"c", SceneFile("c")},
                                             {"endless", SceneFile("endless", "", false)}};
    std::shared_ptr<IScenesManager> scenes;

    explicit World(const std::string& script = "", const std::string& ofSceneA = "") {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeLua, DescribeScripting, DescribeEngineEffects,
                       DescribeScenes, DescribeChapters, DescribeCore, Page::Describe, Ranked::Describe});
        // The reader keeps a pointer to this World, so the destructor has to remove it. A path
        // such as "x/a.json" finds "a", and an unknown name gives nullopt.
        Template::SetReader([this](const std::string& path) -> std::optional<std::string> {
            const auto found = files.find(std::filesystem::path(path).stem().string());
            return found == files.end() ? std::nullopt : std::optional(found->second);
        });
        Container::Register<ILuaFileSystem>(std::make_shared<ZipLuaScriptsFileSystem>(std::make_shared<ScriptsInMemory>(
            ScriptsInMemory{{"scenes_manager.lua", script}, {"scenes/a.lua", ofSceneA}})));
        Container::Register<IChaptersManager>(std::make_shared<GameChaptersManager>());
        scenes = Make<ScenesManager>();
        Container::Register(scenes);
        // Cleared after the setup, so a test starts from an empty list.
        recorded.clear();
        Page::failsIn.clear();
    }
    // Destroys scenes from the last loaded to the first while the reader is still set. Loaded() is
    // asked again at each step, since the loop relies on Destroy shortening it.
    ~World() {
        while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
        Template::SetReader(nullptr);
    }
    // Plays whole frames in a fixed order: first updates, updates, then animations.
    void Run(int frames = 5) {
        for (int i = 0; i < frames; ++i) {
            Frame next(0.05, 0.05);
            TheFrameHandlers().RunFirstUpdates();
            TheFrameHandlers().RunUpdates();
            next.Animate();
            next.Finish();
        }
    }
    bool Go(Task<bool> task) {
        // Tasks progress as frames run; one that needs more than 30 frames fails the test.
        Run(30);
        REQUIRE(task.IsDone());
        return task.Result();
    }
    // The scene has to be loaded, and the cast throws std::bad_cast if it isn't a Page.
    Page& Get(const std::string& name) { return dynamic_cast<Page&>(*scenes->GetSceneObject(name)); }
};
