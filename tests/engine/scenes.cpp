#include "engine/scenes/scenes_service.h"

#include "engine/chapters/chapters_manager.h"
#include "engine/core/loading_screens.h"
#include "engine/database/data_access.h"
#include "engine/resources/load_task.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/location_messages.h"
#include "engine/scenes/location_scene.h"
#include "platform/base/frame.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/template.h"
#include "platform/render/sprites.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "tests/database.h"
#include "tests/heard.h"

void DescribeObjects();
void DescribeLua();
void DescribeUi();
namespace DeduzUrazod {
void DescribeChapters();
void DescribeCore();
void DescribeScenes();
void DescribeScripting();
}  // namespace DeduzUrazod
using namespace DeduzUrazod;

namespace {

std::vector<std::string> told;
std::string Told() { return fmt::format("{}", fmt::join(std::exchange(told, {}), ", ")); }

// A scene that writes down its life, and fails where a test wants it to.
struct Page : LocationScene, ILoadingQueueBuilder {
    static inline std::vector<std::string> pictures;  // that it needs
    std::vector<ResourceLoadTask> GetResourcesForLoading() override {
        std::vector<ResourceLoadTask> tasks;
        for (const std::string& key : pictures) tasks.emplace_back(ResourceType::Sprite, key, this);
        return tasks;
    }
    static inline std::string failsIn;
    void Say(const std::string& what) {
        told.push_back(SceneName() + " " + what);
        if (told.back() == failsIn) throw std::runtime_error("expected in this test");
    }
    void OnInit() override {
        LocationScene::OnInit();
        Say("init");
    }
    void OnActivate() override {
        LocationScene::OnActivate();
        Say("on");
    }
    void OnDeactivate() override {
        LocationScene::OnDeactivate();
        Say("off");
    }
    void OnFocusGained() override { Say("focus"); }
    void OnFocusLost() override { Say("no focus"); }
    void BeforeFadeIn() override { Say("fades"); }
    void AfterFadeOut() override { Say("is seen"); }
    void OnSceneUpdate() override { ++updates; }
    int updates = 0;
    static void Describe() {
        Class<Page> c("Test.Page");
        c.bases<LocationScene>();
        c.method("Say", &Page::Say);
    }
};
struct Ranked : Component, IComponentInitOrder {
    int rank = 0;
    InitOrderList Order() const override { return static_cast<InitOrderList>(rank); }
    void OrderedInit() override { told.push_back(Host().Name()); }
    static void Describe() {
        Class<Ranked> c("Test.Ranked");
        c.bases<Component>();
        c.field("rank", &Ranked::rank);
    }
};

std::string SceneFile(const std::string& name, std::string_view more = "", bool hasEnd = true) {
    return fmt::format(R"({{"path":"{}","has":[{{"is":"DeduzUrazod.ScenesManagerHelperBegin"}},{{"is":"Test.Page"}}{}]}}
{})",
                       name, hasEnd ? R"(,{"is":"DeduzUrazod.ScenesManagerHelperEnd"})" : "", more);
}

struct World : GameDatabase {
    Frame frame{0, 0};
    std::map<std::string, std::string> files{{"a", SceneFile("a")},
                                             {"b", SceneFile("b")},
                                             {"c", SceneFile("c")},
                                             {"endless", SceneFile("endless", "", false)}};
    std::shared_ptr<IScenesManager> scenes;

    explicit World(const std::string& script = "", const std::string& ofSceneA = "") {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeLua, DescribeScripting, DescribeScenes,
                       DescribeChapters, DescribeCore, Page::Describe, Ranked::Describe});
        Template::SetReader([this](const std::string& path) -> std::optional<std::string> {
            const auto found = files.find(std::filesystem::path(path).stem().string());
            return found == files.end() ? std::nullopt : std::optional(found->second);
        });
        Container::Register<ILuaFileSystem>(std::make_shared<ZipLuaScriptsFileSystem>(std::make_shared<ScriptsInMemory>(
            ScriptsInMemory{{"scenes_manager.lua", script}, {"scenes/a.lua", ofSceneA}})));
        scenes = Make<ScenesManager>();
        Container::Register(scenes);
        told.clear();
        Page::failsIn.clear();
    }
    ~World() {
        while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
        Container::Dispose();
        Template::SetReader(nullptr);
    }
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
        Run(30);
        REQUIRE(task.IsDone());
        return task.Result();
    }
    Page& Get(const std::string& name) { return dynamic_cast<Page&>(*scenes->GetSceneObject(name)); }
};

}  // namespace

TEST_CASE("a scene is initialised once, rests, and is shown and left with its hooks and those of its script") {
    World world("",
                "function extern_OnInit() this:Say('script init') end "
                "function extern_OnActivate() this:Say('script on') end "
                "function extern_OnDestroy() this:Say('script end') end");
    CHECK(world.Go(world.scenes->LoadScene("a")));
    CHECK(Told() == "a init, a script init");
    CHECK(!world.scenes->GetSceneGameObject("a")->IsActive());
    CHECK(world.Get("a").updates == 0);

    CHECK(world.Go(world.scenes->SwitchScene("a")));
    CHECK(Told() == "a on, a script on, a focus, a is seen");
    CHECK(world.Go(world.scenes->SwitchScene("b")));
    CHECK(Told() == "a fades, b init, a no focus, a off, b on, b focus, b is seen");
    CHECK(world.scenes->CurSceneName() == "b");
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(world.Get("a").EntryCount() == 2);
    told.clear();
    world.scenes->DestroyScene("a").LetRun();
    world.Run();
    CHECK(Told() == "a no focus, a off, a script end");
    CHECK(world.scenes->LoadedScenes() == std::vector<std::string>{"b"});
}

TEST_CASE("a switch with a fade covers the screen, changes below it and uncovers it") {
    World world("function extern_IsFade() return true end function extern_GetFadeTime() return 0.5 end");
    world.Go(world.scenes->SwitchScene("a"));
    told.clear();
    const Task<bool> there = world.scenes->SwitchScene("b");
    world.Run(8);
    CHECK(Told() == "a fades, b init");
    CHECK(FadeScreen::Fading());
    world.Run(5);
    CHECK(there.IsDone());
    CHECK(Told() == "a no focus, a off, b on, b focus");
    CHECK(FadeScreen::Fading());
    world.Run(12);
    CHECK(Told() == "b is seen");
    CHECK(!FadeScreen::Fading());
}

TEST_CASE("whatever goes wrong, the player sees a scene and the screen is uncovered") {
    World world("function extern_IsFade() return true end");
    world.files["broken"] = R"({"path":"broken"})";
    world.Go(world.scenes->SwitchScene("a"));
    Errors errors;
    std::string target;
    SUBCASE("there is no such scene") { target = "nowhere"; }
    SUBCASE("it is no scene") { target = "broken"; }
    SUBCASE("its end is missing") { target = "endless"; }
    SUBCASE("it fails to begin") { target = "b", Page::failsIn = "b init"; }
    SUBCASE("it fails to come") { target = "b", Page::failsIn = "b on"; }
    for (int i = 0; i < 2; ++i) {  // the second time it is known already
        CHECK_FALSE(world.Go(world.scenes->SwitchScene(target)));
        CHECK(world.scenes->CurSceneName() == "a");
        CHECK(world.Get("a").InFocus());
        CHECK(!FadeScreen::Fading());
    }
    CHECK(!errors.lines.empty());
    Page::failsIn.clear();
    CHECK(world.Go(world.scenes->SwitchScene("c")));
}

TEST_CASE("switches that are asked for at once follow each other") {
    World world("function extern_IsFade() return true end");
    world.Go(world.scenes->SwitchScene("a"));
    const Task<bool> loading = world.scenes->LoadScene("c");
    const Task<bool> toB = world.scenes->SwitchScene("b"), toC = world.scenes->SwitchScene("c");
    world.Run(60);
    CHECK_FALSE(toB.Result());  // another scene was being loaded
    CHECK(toC.Result());
    CHECK(world.scenes->CurSceneName() == "c");
}

TEST_CASE("one goes forward and comes back the same way") {
    World world;
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(world.Go(world.scenes->SwitchSceneForward("b", {})));
    CHECK(world.Go(world.scenes->SwitchSceneForward("c", {})));
    CHECK(world.Go(world.scenes->SwitchSceneBackward()));
    CHECK(world.scenes->CurSceneName() == "b");
    CHECK(world.Go(world.scenes->SwitchSceneBackward()));
    CHECK(world.scenes->CurSceneName() == "a");
    CHECK_FALSE(world.Go(world.scenes->SwitchSceneBackward()));
}

TEST_CASE("the focus comes back to those from whom it was taken") {
    World world;
    world.Go(world.scenes->SwitchScene("a"));
    told.clear();
    world.scenes->PushToLostFocus();
    world.scenes->PushToLostFocus();  // nobody has it
    CHECK(Told() == "a no focus");
    world.scenes->PopFromLostFocus();
    CHECK(Told().empty());
    world.scenes->PopFromLostFocus();
    CHECK(Told() == "a focus");
    world.scenes->PushToLostFocus();
    world.scenes->DestroyScene("a").LetRun();
    world.scenes->PopFromLostFocus();
    Errors errors;
    world.scenes->PopFromLostFocus();
    CHECK(errors.lines.size() == 1);
}

TEST_CASE("scenes that may go make room for others, the longest unseen first") {
    World world("MaxScenesInMemory = 2 function extern_IsAutoDestroy(name) return name ~= 'a' end");
    world.files["d"] = SceneFile("d");
    for (const char* name : {"a", "b", "c", "b"}) world.Go(world.scenes->SwitchScene(name));
    CHECK(world.Go(world.scenes->LoadScene("d")));
    CHECK(world.scenes->LoadedScenes() == std::vector<std::string>{"a", "b", "d"});
}

TEST_CASE("components are initialised by their ranks before they are created") {
    World world;
    world.files["b"] = SceneFile("b", R"({"path":"b/x","has":[{"is":"Test.Ranked","rank":4}]}
{"path":"b/y","has":[{"is":"Test.Ranked","rank":1}]}
{"path":"b/z","off":true,"has":[{"is":"Test.Ranked","rank":4}]})");
    world.Go(world.scenes->LoadScene("b"));
    CHECK(Told() == "y, x, z, b init");
}

TEST_CASE("a scene hears what it was told while it wasn't shown, also in another session") {
    World world("", "function extern_OnMessage(message, value) this:Say(message .. ' ' .. tostring(value)) end");
    const auto stored = [] {
        return DataRequesterLocal::Connection()
            .Read<std::string>(QueriesHolder::GetQuery("SceneMessagesGet", "a"))
            ->value_or("none");
    };
    {
        const auto messages = MakeLocationMessageDispatcher(*world.scenes);
        for (const char* gift : {"rose", "gift", "gift"}) messages->SendMessage("a", gift, {});
        messages->CancelMessage("a", "gift", false);
        messages->SendMessage("a", "paid", "5");
        CHECK(stored() == R"([["rose",null],["gift",null],["paid","5"]])");
    }
    const auto messages = MakeLocationMessageDispatcher(*world.scenes);
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(Told() == "a init, a on, a focus, a rose nil, a gift nil, a paid 5, a is seen");
    CHECK(stored().empty());
    messages->SendMessage("a", "now", {});
    CHECK(Told() == "a now nil");
    world.Go(world.scenes->SwitchScene("b"));
    messages->SendMessage("a", "later", {});
    messages->CancelMessages("a");
    told.clear();
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(!Told().contains("later"));
}

TEST_CASE("scripts hold, bind and cancel movements through the scene's handler") {
    World world("", R"(
        import("Game", "DeduzUrazod")
        local function glide(seconds) return LuaTween.valueFloat(this, function() end, 0, 1, seconds) end
        function extern_OnActivate()
            local handler = this.AnimationHandler
            handler:Register(glide(0.5), function(id, forced) this:Say('one ' .. tostring(forced)) end, true)
            handler:Register(glide(0.2), this, function(what, forced) this:Say('group ' .. tostring(forced)) end, true)
            handler:Register(glide(1), this, nil, true)
            handler:Register(glide(100), function(id, forced) this:Say('long ' .. tostring(forced)) end, true)
        end)");
    world.Go(world.scenes->LoadScene("a"));
    world.scenes->SceneSetActive("a", true);
    told.clear();
    world.Run(12);
    CHECK(Told() == "a one false");
    world.Get("a").SetAnimationPause(true);
    world.Run(60);
    CHECK(Told().empty());
    world.Get("a").SetAnimationPause(false);
    world.Run(12);
    CHECK(Told() == "a group false");
    world.scenes->SceneSetActive("a", false);
    CHECK(Told() == "a no focus, a long true, a off");
}

TEST_CASE("a loading screen follows each picture of the scene") {
    struct Bar : LoadingScreenPlaceholder {
        Func<float> progress;
        void Show(LoadingScreenType type, const Func<float>& getProgress) override {
            LoadingScreenPlaceholder::Show(type, getProgress);
            progress = getProgress;
        }
    };
    World world;
    const auto bar = std::make_shared<Bar>();
    const auto screens = std::make_shared<LoadingScreenProvider>();
    screens->SetLoadingScreen(bar);
    Container::Register<ILoadingScreenProvider>(screens);
    std::string awaited = "items:a";
    gfx::SetSprites(
        [](std::string_view) { return std::make_shared<const gfx::Sprite>(); }, {},
        [&](std::string_view name) { return name == awaited ? gfx::SpriteState::Decoding : gfx::SpriteState::Ready; });
    Page::pictures = {"items:a", "items:b", "items:c"};
    const Task<bool> loading = world.scenes->LoadScene("a", LoadingScreenType::Progress);
    world.Run();
    CHECK(bar->progress() == doctest::Approx(0.25));
    awaited = "items:c";
    world.Run();
    CHECK(bar->progress() == doctest::Approx(0.75));
    awaited.clear();
    CHECK(world.Go(loading));
    CHECK(bar->progress() == doctest::Approx(1));
    Page::pictures.clear();
    ResManagerProvider::Get(ResourceType::Sprite)->UnLoadAllResources({}, true);
    gfx::SetSprites({});
}

TEST_CASE("a scene's script finds, changes and orders its items, by name, by id or themselves") {
    World world("", R"(
        import("Game", "DeduzUrazod") import("Game", "DeduzUrazod.Scene.SceneItems") import("Game", "Game")
        local function check(what, is, wanted)
            if is ~= wanted then this:Say(what .. " " .. tostring(is)) end
        end
        function extern_OnActivate()
            local items = this.SceneItemsCollection
            local cup = this:GetItem("CUP")
            check("id", this:GetItem(cup.Id), cup)
            check("itself", this:GetItem(cup), cup)
            check("none", this:GetItem("spoon"), nil)
            this:HideItem("spoon")
            local isThere, found = items:TryGet(cup.Id)
            check("tried", isThere and found, cup)
            check("count", items.Count, 2)
            check("contains", items:Contains("lid") and not items:Contains(7), true)

            check("type", cup.Type, SceneItemType.Mask)
            check("name", cup:NameEquals("Cup") and cup.Name, "cup")
            cup.LocalPosition = Vector2(5, 7)
            check("place", cup.LocalPosition, Vector2(5, 7))
            cup:SetAngleSelf(Vector2(1, 0), 90)
            check("turned about", cup.RotCenter, Vector2(105, 7))
            check("held", cup.HotSpotWithRotation, Vector2(-3, 3))
            cup:ResetToDefault()

            local finger = items.PolygonsController
            check("on top", finger:CalcTouchedItem(Vector2(50, 50)), this:GetItem("lid").Id)
            this:SetItemTopOrder(cup)
            check("order", cup.OrderInLayer, 1)
            check("on top now", finger:CalcTouchedItem(Vector2(50, 50)), cup.Id)
            this:BringItemToFront("lid")
            check("layer", this:GetItem("lid").SortingLayer, Layer.OverUI)
            check("in front", finger:CalcTouchedItem(Vector2(50, 50)), this:GetItem("lid").Id)
            this:BringItemToDefault("lid")
            cup:SetDefaultOrderInLayer()
            check("on top again", finger:CalcTouchedItem(Vector2(50, 50)), this:GetItem("lid").Id)
            check("over each other", finger:IsIntersect(cup.Id, this:GetItem("lid").Id), true)
            check("carried", finger:IsIntersectExt({ { Vector2(500, 0), Vector2(510, 0), Vector2(500, 9) } }, cup.Id), false)

            this:SetItemActive("lid", false)
            check("hidden", this:GetItem("lid").ActiveSelf, false)
            this:SoundPlay("clink", 0.5, false, true, false, function() end)
            this:SoundStop("clink", true)
            check("sound", this:GetSound("clink"), nil)
            check("carries", this:IsItemOnCursor() or this.ItemOnCursor, nil)
            this:PlayBadClickSound()
            this:PlayItemWrongApplySound()
        end
        function extern_PlayItemWrongApplySound() this:Say("wrong") end)");
    const auto item = [](const char* name) {
        return fmt::format(R"({{"path":"a/{}","pivot":[0,0],"size":[100,100],"has":[)"
                           R"({{"is":"DeduzUrazod.Scene.SceneItems.SceneItemMask","defaultHotSpot":{{"x":3,"y":4}}}},)"
                           R"({{"is":"DeduzUrazod.Polygon","polyPaths":[[{{"x":0,"y":0}},{{"x":100,"y":0}},)"
                           R"({{"x":100,"y":100}},{{"x":0,"y":100}}]],"Area":10000}}]}})",
                           name);
    };
    world.files["a"] =
        R"({"path":"a","has":[{"is":"DeduzUrazod.ScenesManagerHelperBegin"},{"is":"Test.Page"},)"
        R"({"is":"DeduzUrazod.PolygonsCache"},{"is":"DeduzUrazod.PolygonsController"},)"
        R"({"is":"DeduzUrazod.Scene.SceneItems.SceneItemsCollection"},{"is":"DeduzUrazod.ScenesManagerHelperEnd"}]})"
        "\n" +
        item("cup") + "\n" + item("lid");
    AppGlobal::CalcTouchPoly(1, 1);
    Errors errors;
    CHECK(world.Go(world.scenes->SwitchScene("a")));
    CHECK(Told() == "a init, a on, a wrong, a focus, a is seen");
    CHECK(errors.lines.empty());
}

TEST_CASE("a chapter is a folder of scripts that names its scenes, and goes with them") {
    World world;
    Container::Dispose();
    Container::Register<ILuaFileSystem>(std::make_shared<ZipLuaScriptsFileSystem>(std::make_shared<ScriptsInMemory>(
        ScriptsInMemory{{"Chapters/!old/_chapter.lua", ""},
                        {"Chapters/pictures/readme.txt", ""},
                        {"Chapters/one/_chapter.lua",
                         R"(import("Game", "DeduzUrazod")
                         function extern_SetupLoadingQueue()
                             Container.Get("DeduzUrazod.IScenesManager"):AddSceneToQueue("a")
                         end
                         function extern_OnStart() started = this.EntryCount end)"},
                        {"Chapters/one/a.lua",
                         "function extern_OnInit() this:Say('in ' .. this.ChaptersManager.CurChapter.Name) end"}})));
    world.scenes = Make<ScenesManager>();
    Container::Register(world.scenes);
    const auto chapters = Make<ChaptersManager>();
    Container::Register<IChaptersManager>(chapters);
    told.clear();
    {
        Errors errors;
        CHECK_FALSE(chapters->LoadNextChapter());
        CHECK_FALSE(chapters->LoadChapter("two"));
        CHECK(errors.lines ==
              std::vector<std::string>{
                  "ChaptersManager: Couldn't load next chapter because current chapter never been loaded!",
                  "ChaptersManager: There is no chapter with name: two"});
    }
    for (int entry = 1; entry <= 2; ++entry) {
        std::string loaded;
        const auto listener =
            chapters->OnChapterLoaded.Add(*chapters, [&](const auto& chapter) { loaded = chapter->Name(); });
        CHECK(chapters->LoadChapter(0));
        world.Run(10);
        CHECK(loaded == "one");
        CHECK(Told() == "a init, a in one");
        CHECK(chapters->CurChapter()->EntryCount() == entry);
        world.Go(world.scenes->SwitchScene("a"));
        chapters->CurChapter()->MarkSceneCompleted("a");
        CHECK(chapters->CurChapter()->IsSceneCompleted("a"));
        chapters->OnChapterLoaded.Remove(listener);
        chapters->DestroyCurChapter();
        world.Run();
        CHECK(world.scenes->LoadedScenes().empty());
        CHECK(chapters->CurChapterIndex() == -1);
        told.clear();
    }
    CHECK(DataAccess::SceneValueGet("one", "a", "entryCount", 0).To<int>() == 2);
    chapters->ClearChapterData("one");
    CHECK(DataAccess::SceneValueGet("one", "a", "entryCount", 0).To<int>() == 0);
}

TEST_CASE("a scene's script hears of all that happens to it") {
    std::string script = "import('Game', 'DeduzUrazod')";
    for (const char* hook : {"OnActivate", "OnDeactivate", "OnFocus", "OnFocusLost", "OnDestroy", "BeforeFadeIn",
                             "AfterFadeOut", "ResetState", "Solve", "SetAnimationPause", "OnMessage", "OnClickItem",
                             "OnDragBegin", "OnDragEnd", "PlayClickEffect"})
        script += fmt::format(R"(
            function extern_{0}(...)
                local words = {{ "{0}" }}
                for i = 1, select("#", ...) do words[i + 1] = tostring((select(i, ...))) end
                this:Say(table.concat(words, " "))
            end)",
                              hook);
    World world("", script + " function extern_OnClick(item) return item == nil end");
    world.files["a"] =
        R"({"path":"a","has":[{"is":"DeduzUrazod.ScenesManagerHelperBegin"},{"is":"Test.Page"},)"
        R"({"is":"DeduzUrazod.Scene.SceneItems.SceneItemsCollection"},{"is":"DeduzUrazod.ScenesManagerHelperEnd"}]}
{"path":"a/cup","has":[{"is":"DeduzUrazod.Scene.SceneItems.SceneItemRect"}]})";
    const auto hooks = [] {
        std::erase_if(told,
                      [](const std::string& line) { return std::islower(line[2]); });  // those of the scene itself
        return Told();
    };
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(hooks() == "a OnActivate, a OnFocus, a AfterFadeOut");
    Page& a = world.Get("a");
    SceneItemsCollection& items = *a.Items();
    const auto cup = items.Get("cup");
    items.onClickEvent.Raise({});  // the script says that this is all
    items.onClickEvent.Raise(cup);
    items.onDragBeginEvent.Raise({});
    items.onDragEndEvent.Raise({});
    const std::string clicks = hooks();
    CHECK(clicks.starts_with("a OnClickItem "));
    CHECK(clicks.ends_with(", a PlayClickEffect, a OnDragBegin nil, a OnDragEnd nil"));
    a.SetAnimationPause(true);
    a.OnMessage("gift", {});
    a.ResetState();
    a.Solve();
    CHECK(hooks() == "a SetAnimationPause true, a OnMessage gift nil, a ResetState, a Solve");
    world.scenes->PushToLostFocus();
    items.onClickEvent.Raise(cup);  // nobody hears it
    world.scenes->PopFromLostFocus();
    CHECK(hooks() == "a OnFocusLost, a OnFocus");
    world.Go(world.scenes->SwitchScene("b"));
    world.scenes->DestroyScene("a").LetRun();
    world.Run();
    CHECK(hooks() == "a BeforeFadeIn, a OnFocusLost, a OnDeactivate, a OnDestroy");
}

TEST_CASE("one finger moves a scene and two zoom it, as far as its script lets them") {
    World world(
        "",
        "function extern_GetMaxSceneScale() return 4 end function extern_IsSceneDragEnabled() return not isHeld end "
        "function extern_Solve() isHeld = true end");
    TheScreen().SetPixels({768, 1536});
    AppGlobal::InitAppVars();
    world.files["a"] = SceneFile("a", R"({"path":"a/background","pos":[500,500],"size":[1000,1000]})");
    const Ref<Object> cameras = &Object::Copy(
        Template::Parse("cameras", R"({"path":"cameras","has":[{"is":"DeduzUrazod.CameraTools.CameraManager",)"
                                   R"("cameras":["main"]},{"is":"DeduzUrazod.InputSystem.InputManager"}]}
{"path":"cameras/main","has":[{"is":"Game.Camera"}]})")
            ->Root(),
        nullptr);
    world.Go(world.scenes->SwitchScene("a"));
    const Ref<Camera> camera = CameraManager::MainCamera();
    CHECK(camera->Size() == 500);
    CHECK(camera->Host().WorldPosition() == Vector2(500, 500));
    const auto frame = [] {
        Frame next(0.01, 0.01);
        TheInput().BeginFrame();
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunEarlyUpdates();
        TheFrameHandlers().RunUpdates();
        next.Animate();
        TheFrameHandlers().RunLateUpdates();
    };
    const auto drag = [&](Vector2 from, Vector2 to) {
        TheInput().Press('a', from);
        frame();
        TheInput().Move('a', to);
        frame();
        TheInput().Release('a', to);
        frame();
        frame();
    };
    drag({300, 700}, {400, 700});
    CHECK(camera->Host().WorldPosition().x == doctest::Approx(500 - 100 * 1000 / 1536.0));
    drag({300, 700}, {2000, 700});
    CHECK(camera->Host().WorldPosition().x == 250);  // the edge

    TheInput().Press('a', {300, 700});
    TheInput().Press('b', {400, 700});
    frame();
    for (float x = 450; x < 3000; x += 100) {
        TheInput().Move('b', {x, 700});
        frame();
    }
    CHECK(camera->Size() == 125);
    TheInput().Release('a', {300, 700});
    TheInput().Release('b', {3000, 700});
    frame();
    frame();
    world.Get("a").Solve();
    const Vector2 before = camera->Host().WorldPosition();
    drag({300, 700}, {200, 700});
    CHECK(camera->Host().WorldPosition() == before);
    Destroy(*cameras);
}

TEST_CASE("scripts load, switch and destroy scenes, and are told when that is done") {
    World world("function extern_GetLoadingScreenType() return nil end", R"(
        import("Game", "DeduzUrazod")
        local scenes
        local function say(what) return function(ok) this:Say(what .. " " .. tostring(ok)) end end
        function extern_OnActivate()
            if scenes then return end
            scenes = this.ScenesManager
            scenes:LoadScene("b", LoadingScreenType.None, function(ok)
                say("loaded")(ok)
                local isThere, b = scenes:TryGetSceneObject("b")
                say("b rests")(isThere and b.SceneName == "b" and not b.Active)
                say("on")(scenes:GetActiveScenesGameObjects().Count)
                scenes:SwitchSceneForward("b", say("switched"))
            end)
        end
        function extern_Solve()
            scenes:SwitchSceneBackward(function(ok)
                say("back")(ok)
                say("current")(scenes.CurSceneGameObject.Name)
                scenes:DestroyScene("b", say("gone"))
                say("unknown")(scenes:IsSceneAvailable("z"))
            end)
        end)");
    Errors errors;
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(world.scenes->CurSceneName() == "b");
    const auto answers = [] {
        std::erase_if(told, [](const std::string& line) {
            return std::ranges::none_of(std::array{"true", "false", "nil", " 1", "current"},
                                        [&](const char* end) { return line.contains(end); });
        });
        return Told();
    };
    CHECK(answers() == "a loaded true, a b rests true, a on 1, a switched true");
    world.Get("a").Solve();
    world.Run(10);
    CHECK(answers() == "a back true, a current a, a unknown false, a gone nil");
    CHECK(errors.lines.empty());
}

TEST_CASE("a close-up lies over its scene until it may close, and then gives the focus back") {
    struct Frame : Component, ICloseupHandler {
        void SetActive(bool isActive) override { told.push_back(isActive ? "frame" : "no frame"); }
        void SetRect(Camera&, Vector2, Vector2) override {}
        static void Describe() { Class<Frame>("Test.Frame").bases<Component>(); }
    };
    World world;
    DescribeTypes({Frame::Describe});
    const Ref<Object> holder = &Object::Make("frames");
    Frame& frame = holder->Add<Frame>();
    world.scenes->RegisterCloseupHandler("default", &frame);
    world.Go(world.scenes->SwitchScene("a"));
    told.clear();

    bool mayClose = false;
    const auto open = [&](const char* scene) {
        return world.Go(world.scenes->OpenCloseup(scene, [&](bool isForced) { return isForced || mayClose; }, {}));
    };
    CHECK(open("b"));
    CHECK(Told() == "b init, frame, a no focus, b on, b focus");
    {
        Errors errors;
        CHECK_FALSE(open("b"));
        CHECK_FALSE(open("c"));
        CHECK_FALSE(world.Go(world.scenes->SwitchScene("c")));
        CHECK(errors.lines ==
              std::vector<std::string>{"ScenesManager: Close-up 'b' already opened!",
                                       "ScenesManager: Couldn't open close-up 'c' while another close-up is opened!",
                                       "ScenesManager: Couldn't switch to scene 'c' while close-up is opened!"});
    }
    told.clear();
    frame.OnClickClose();
    CHECK(world.scenes->IsCloseup());
    mayClose = true;
    frame.OnClickClose();
    CHECK(Told() == "no frame, b no focus, b off, a focus");
    CHECK(world.scenes->CurSceneName() == "a");

    mayClose = false;
    CHECK(open("b"));
    world.scenes->DestroyScene("b").LetRun();  // it can't stay open without its scene
    CHECK_FALSE(world.scenes->IsCloseup());
    CHECK(world.Get("a").InFocus());

    Destroy(*holder);  // a frame that went leaves its name to the next one
    const Ref<Object> other = &Object::Make("frames");
    world.scenes->RegisterCloseupHandler("default", &other->Add<Frame>());
    CHECK(open("b"));
    Destroy(*other);
}
