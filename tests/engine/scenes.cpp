/*
 * Drives the scene manager through loading, switching, fading, close-ups and destruction, and
 * checks the exact order in which scenes, scripts and components react. A test builds a World from
 * script text, starts tasks and either waits for them with Go or advances them with Run to look at
 * states in between. The reactions go to the shared log `recorded`, which TakeRecorded returns and
 * empties, so a comparison covers just what happened since the last one. Page::failsIn and
 * Page::pictures outlive a World, so the tests that set them also reset them.
 */
#include "platform/render/sprites.h"
#include "platform/ui/canvas.h"
#include "tests/engine/scenes_world.h"

TEST_CASE("a scene is initialised once, stays inactive, and calls its own hooks before those of its script") {
    // The first text holds settings and general functions and is empty here; the second holds
    // hooks that run with a scene as `this`.
    World world("",
                "function extern_OnInit() this:Record('script init') end "
                "function extern_OnActivate() this:Record('script on') end "
                "function extern_OnDestroy() this:Record('script end') end");
    CHECK(world.Go(world.scenes->LoadScene("a")));
    CHECK(TakeRecorded() == "a init, a script init");
    CHECK(!world.scenes->GetSceneGameObject("a")->IsActive());
    // A loaded scene that was never shown must not be updated either.
    CHECK(world.Get("a").updates == 0);

    CHECK(world.Go(world.scenes->SwitchScene("a")));
    CHECK(TakeRecorded() == "a on, a script on, a focus, a is seen");
    CHECK(world.Go(world.scenes->SwitchScene("b")));
    // b is initialised while a still has the focus, so a failure at that point can leave a
    // untouched.
    CHECK(TakeRecorded() == "a fades, b init, a no focus, a off, b on, b focus, b is seen");
    CHECK(world.scenes->CurSceneName() == "b");
    world.Go(world.scenes->SwitchScene("a"));
    // The second entry reuses the loaded scene.
    CHECK(world.Get("a").EntryCount() == 2);
    recorded.clear();
    world.scenes->DestroyScene("a").RunDetached();
    world.Run();
    // Destroying a scene that is on takes it through loss of focus and deactivation before its
    // script's OnDestroy.
    CHECK(TakeRecorded() == "a no focus, a off, a script end");
    CHECK(world.scenes->LoadedScenes() == std::vector<std::string>{"b"});
}

TEST_CASE("a switch with a fade covers the screen, changes the scene, and uncovers the screen") {
    World world("function extern_IsFade() return true end function extern_GetFadeTime() return 0.5 end");
    world.Go(world.scenes->SwitchScene("a"));
    recorded.clear();
    // The task is kept instead of passed to Go, because the checks below need the states in the
    // middle of the switch.
    const Task<bool> there = world.scenes->SwitchScene("b");
    world.Run(8);
    CHECK(TakeRecorded() == "a fades, b init");
    CHECK(FadeScreen::Fading());
    // Advances one step at a time to stop right where the task ends, which is before the screen
    // starts to uncover; a larger step could miss the full cover checked below.
    for (int i = 0; i < 5 && !there.IsDone(); ++i) world.Run(1);
    CHECK(there.IsDone());
    CHECK(TakeRecorded() == "a no focus, a off, b on, b focus");
    world.Run(1);
    CHECK(TheScreen().Cover()->a == 1);  // after the scene's first frame, which may have been slow
    CHECK(!AppGlobal::UserControlsEnabled());
    world.Run(12);
    // A scene counts as seen after the cover is gone, not when it is activated, and user controls
    // come back by then too.
    CHECK(TakeRecorded() == "b is seen");
    CHECK(!FadeScreen::Fading());
    CHECK(AppGlobal::UserControlsEnabled());
}

TEST_CASE("if a switch fails, the previous scene is shown and the screen is uncovered") {
    World world("function extern_IsFade() return true end");
    world.files["broken"] = R"({"path":"broken"})";
    world.Go(world.scenes->SwitchScene("a"));
    Errors errors;
    std::string target;
    // doctest runs the whole test case again for each subcase, so each kind of failure starts with
    // a new World and scene a on screen.
    SUBCASE("unknown scene") { target = "nowhere"; }
    SUBCASE("not a scene") { target = "broken"; }
    SUBCASE("ScenesManagerHelperEnd is missing") { target = "endless"; }
    SUBCASE("OnInit throws") {
        target = "b";
        Page::failsIn = "b init";
    }
    SUBCASE("OnActivate throws") {
        target = "b";
        Page::failsIn = "b on";
    }
    for (int i = 0; i < 2; ++i) {  // the second time, the scene is already known
        CHECK_FALSE(world.Go(world.scenes->SwitchScene(target)));
        CHECK(world.scenes->CurSceneName() == "a");
        CHECK(world.Get("a").InFocus());
        CHECK(!FadeScreen::Fading());
        // A failure in OnActivate comes after a was switched off, so a has to be activated,
        // focused and shown again. The other failures happen while a is still active, so the log
        // must not end with a second appearance.
        CHECK((TakeRecorded().ends_with("a on, a focus, a is seen")) == (Page::failsIn == "b on"));
    }
    CHECK(!errors.lines.empty());
    Page::failsIn.clear();
    // A failed switch must not block the next one.
    CHECK(world.Go(world.scenes->SwitchScene("c")));
}

TEST_CASE("simultaneous switches are executed one after the other") {
    World world("function extern_IsFade() return true end");
    world.Go(world.scenes->SwitchScene("a"));
    const Task<bool> loading = world.scenes->LoadScene("c");
    // Both switches are requested before the load of c has finished. The one to b is refused,
    // while the one to c asks for the very scene being loaded and succeeds.
    const Task<bool> toB = world.scenes->SwitchScene("b"), toC = world.scenes->SwitchScene("c");
    world.Run(60);
    CHECK_FALSE(toB.Result());  // another scene was being loaded
    CHECK(toC.Result());
    CHECK(world.scenes->CurSceneName() == "c");
}

TEST_CASE("SwitchSceneBackward returns the same way as SwitchSceneForward came") {
    World world;
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(world.Go(world.scenes->SwitchSceneForward("b", {})));
    CHECK(world.Go(world.scenes->SwitchSceneForward("c", {})));
    // A failed switch must leave the way back intact: the next two steps still lead to b and then
    // a.
    CHECK_FALSE(world.Go(world.scenes->SwitchScene("nowhere")));
    CHECK(world.Go(world.scenes->SwitchSceneBackward()));
    CHECK(world.scenes->CurSceneName() == "b");
    CHECK(world.Go(world.scenes->SwitchSceneBackward()));
    CHECK(world.scenes->CurSceneName() == "a");
    CHECK_FALSE(world.Go(world.scenes->SwitchSceneBackward()));

    // Two requests for the same scene are a single step
    const Task<bool> toB = world.scenes->SwitchSceneForward("b", {}), again = world.scenes->SwitchSceneForward("b", {});
    world.Run(60);
    CHECK((toB.Result() && again.Result()));
    // One step back returns to a and the next finds nothing. Had both requests been stored, that
    // second step would still have somewhere to go.
    CHECK(world.Go(world.scenes->SwitchSceneBackward()));
    CHECK(world.scenes->CurSceneName() == "a");
    CHECK_FALSE(world.Go(world.scenes->SwitchSceneBackward()));
}

TEST_CASE("the focus returns to the scenes that lost it") {
    World world;
    world.Go(world.scenes->SwitchScene("a"));
    recorded.clear();
    world.scenes->PushToLostFocus();
    world.scenes->PushToLostFocus();  // no scene has it any more
    CHECK(TakeRecorded() == "a no focus");
    // Pops undo pushes in reverse order. The first matches the push that found no focused scene
    // and so does nothing; the second gives the focus back to a.
    world.scenes->PopFromLostFocus();
    CHECK(TakeRecorded().empty());
    world.scenes->PopFromLostFocus();
    CHECK(TakeRecorded() == "a focus");
    world.scenes->PushToLostFocus();
    world.scenes->DestroyScene("a").RunDetached();
    // The scene remembered by this push is gone, so its entry is used up without an error. Errors
    // starts after it and counts just the pop that has no push left.
    world.scenes->PopFromLostFocus();
    Errors errors;
    world.scenes->PopFromLostFocus();
    CHECK(errors.lines.size() == 1);
}

TEST_CASE("auto-destroy scenes make room for others, the one shown longest ago first") {
    World world("MaxScenesInMemory = 2 function extern_IsAutoDestroy(name) return name ~= 'a' end");
    world.files["d"] = SceneFile("d");
    // Showing b again makes c the one shown longest ago among the scenes that may be destroyed.
    // Loading d therefore removes c, while a stays although it was shown first, because the script
    // exempts it.
    for (const char* name : {"a", "b", "c", "b"}) world.Go(world.scenes->SwitchScene(name));
    CHECK(world.Go(world.scenes->LoadScene("d")));
    CHECK(world.scenes->LoadedScenes() == std::vector<std::string>{"a", "b", "d"});
}

TEST_CASE("the scene that is about to appear isn't destroyed with the unused ones") {
    // The hook runs while the old scene is being left and the next one is loaded but not yet
    // active, so by activity alone the next one would look unused.
    World world("function extern_IsAutoDestroy() return true end",
                "function extern_OnDeactivate() this.ScenesManager:DestroyUnusedScenes() end");
    // On the last switch, from a to b, both must survive the hook, and c, which is neither, must
    // be gone.
    for (const char* name : {"a", "b", "c", "a", "b"}) CHECK(world.Go(world.scenes->SwitchScene(name)));
    CHECK(world.scenes->LoadedScenes() == std::vector<std::string>{"a", "b"});
}

TEST_CASE("the player stays if the scene that is about to appear is destroyed by its name") {
    World world("", "function extern_OnDeactivate() this.ScenesManager:DestroyScene('b') end");
    CHECK(world.Go(world.scenes->SwitchScene("a")));
    const Errors errors;
    CHECK_FALSE(world.Go(world.scenes->SwitchScene("b")));
    CHECK(errors.lines.size() == 1);
    CHECK(world.scenes->CurSceneName() == "a");
    // Leaving a runs the same hook again, but b is not the target this time, so the switch
    // succeeds.
    CHECK(world.Go(world.scenes->SwitchScene("c")));
}

TEST_CASE("components are initialised in order of their rank, before they are created") {
    World world;
    // Lower ranks go first, so y with 1 precedes x with 4. Equal ranks keep the order of the file,
    // which puts z after x, and z is initialised even though it is marked off.
    world.files["b"] = SceneFile("b", R"({"path":"b/x","has":[{"is":"Test.Ranked","rank":4}]}
{"path":"b/y","has":[{"is":"Test.Ranked","rank":1}]}
{"path":"b/z","off":true,"has":[{"is":"Test.Ranked","rank":4}]})");
    world.Go(world.scenes->LoadScene("b"));
    CHECK(TakeRecorded() == "y, x, z, b init");
}

TEST_CASE("a loading screen shows the progress of each picture") {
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
    // Reports the awaited picture as still decoding and the others as ready, so the test decides
    // which picture holds up the load.
    gfx::SetSprites(
        [](std::string_view) { return std::make_shared<const gfx::Sprite>(); }, {},
        [&](std::string_view name) { return name == awaited ? gfx::SpriteState::Decoding : gfx::SpriteState::Ready; });
    Page::pictures = {"items:a", "items:b", "items:c"};
    const Task<bool> loading = world.scenes->LoadScene("a", LoadingScreenType::Progress);
    world.Run();
    // The values fit four equal parts, one of them done before any picture and one for each of the
    // three pictures. Waiting for the first gives 1/4, and waiting for the third gives 3/4.
    CHECK(bar->progress() == doctest::Approx(0.25));
    awaited = "items:c";
    world.Run();
    CHECK(bar->progress() == doctest::Approx(0.75));
    awaited.clear();
    CHECK(world.Go(loading));
    CHECK(bar->progress() == doctest::Approx(1));
    Page::pictures.clear();
    ResManagerProvider::Get(ResourceType::Sprite)->UnLoadAllResources({}, true);
    // The callback set above refers to the local `awaited`, so it must be replaced before this
    // test returns.
    gfx::SetSprites({});
}

TEST_CASE("a close-up stays above its scene until it may close, and then returns the focus") {
    struct Frame : Component, ICloseupHandler {
        void SetActive(bool isActive) override { recorded.push_back(isActive ? "frame" : "no frame"); }
        void SetRect(Camera&, Vector2, Vector2) override {}
        static void Describe() { Class<Frame>("Test.Frame").bases<Component>(); }
    };
    World world("function extern_IsFade() return true end");
    DescribeTypes({Frame::Describe});
    const Ref<Object> holder = &Object::Make("frames");
    Frame& frame = holder->Add<Frame>();
    world.scenes->RegisterCloseupHandler("default", &frame);
    world.Go(world.scenes->SwitchScene("a"));
    recorded.clear();

    Object& board = Object::Make("board", &world.Get("a").Host());
    board.Add<Canvas>();
    board.Add<Pointer>();
    // Tells whether scene a still receives touches, by looking for its board among the hits.
    const auto takesTouches = [&] { return std::ranges::count(FindHits({}), &board) > 0; };
    CHECK(takesTouches());

    bool mayClose = false;
    const auto open = [&](const char* scene) {
        // The callback decides whether the close-up may close: a forced close is accepted at once,
        // an ordinary one just when mayClose is set.
        return world.Go(world.scenes->OpenCloseup(scene, [&](bool isForced) { return isForced || mayClose; }, {}));
    };
    CHECK(open("b"));
    // Scene a loses the focus but is not deactivated, since it stays visible below the close-up.
    CHECK(TakeRecorded() == "b init, frame, a no focus, b on, b focus");
    CHECK_FALSE(takesTouches());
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
    recorded.clear();
    // This click is refused. The log was emptied before it, so the comparison below also proves
    // that it changed nothing.
    frame.OnClickClose();
    CHECK(world.scenes->IsCloseup());
    mayClose = true;
    frame.OnClickClose();
    CHECK(TakeRecorded() == "no frame, b no focus, b off, a focus");
    CHECK(takesTouches());
    CHECK(world.scenes->CurSceneName() == "a");

    {
        Errors errors;
        const Task<bool> leaving = world.scenes->SwitchScene("c");
        // The switch to c is still under way here, and waiting for the refused close-up also lets
        // it finish.
        CHECK_FALSE(open("b"));  // would stay above the next scene
        CHECK(leaving.Result());
        CHECK(world.Go(world.scenes->SwitchScene("a")));
    }

    mayClose = false;
    CHECK(open("b"));
    // mayClose is false again, so the close-up goes without the consent an ordinary close needs,
    // and a gets the focus back.
    world.scenes->DestroyScene("b").RunDetached();  // a close-up can't stay open without its scene
    CHECK_FALSE(world.scenes->IsCloseup());
    CHECK(world.Get("a").InFocus());

    CHECK(open("b"));
    // The scene below is destroyed and loaded anew while the close-up is open, so the one that
    // lost the focus no longer exists when the close-up is forced shut. The new a must still get
    // the focus through a normal switch.
    world.scenes->DestroyScene("a").RunDetached();
    CHECK(world.Go(world.scenes->LoadScene("a")));
    world.scenes->ForceCloseCloseup();
    CHECK(world.Go(world.scenes->SwitchScene("a")));
    CHECK(world.Get("a").InFocus());

    Destroy(*holder);  // a destroyed frame frees its id for the next one
    const Ref<Object> other = &Object::Make("frames");
    world.scenes->RegisterCloseupHandler("default", &other->Add<Frame>());
    CHECK(open("b"));
    Destroy(*other);
}
