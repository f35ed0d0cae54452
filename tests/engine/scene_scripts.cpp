// The hooks that a scene's script receives, and the functions that it can call.
#include <cctype>

#include "engine/database/data_access.h"
#include "engine/extras/chapters/chapters_manager.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/location_messages.h"
#include "engine/scenes/touch/input_manager.h"
#include "platform/ui/canvas.h"
#include "tests/engine/scenes_world.h"

namespace {

// Restarts the services with these scripts, and with chapters.
std::shared_ptr<ChaptersManager> StartChapters(World& world, ScriptsInMemory scripts) {
    // Drops the services that the world has registered, so that the ones below take their place.
    // The scripts are registered before the managers are made.
    Container::Dispose();
    Container::Register<ILuaFileSystem>(
        std::make_shared<ZipLuaScriptsFileSystem>(std::make_shared<ScriptsInMemory>(std::move(scripts))));
    // The world's own pointer is replaced too, because its helpers and the tests reach the scenes
    // through it.
    world.scenes = Make<ScenesManager>();
    Container::Register(world.scenes);
    auto chapters = Make<ChaptersManager>();
    Container::Register<IChaptersManager>(chapters);
    // Whatever the old scenes recorded on their way out doesn't belong to the test.
    recorded.clear();
    return chapters;
}

// Replaces everything that its base class leaves to derived screens.
struct Cinema final : Page {
    using Page::SetItemOnCursor;
    void PlayClickEffect() override { Record("effect"); }
    void PlayBadClickSound() override { Record("bad"); }
    void PlayItemWrongApplySound() override { Record("wrong"); }
    void Complete() override { Record("complete"); }
    void SetAnimationPause(bool isPaused) override { Record(isPaused ? "paused" : "resumed"); }
    void LoadItemsState() override { Record("items"); }
    // This declaration alone would hide the base class's other overloads of the same name, which
    // is what the using declaration above prevents.
    void SetItemOnCursor(const Carried&, bool) override { Record("taken"); }
    void DropItemFromCursor(CursorItemDropTypes) override { Record("dropped"); }
    void OnUiClick(Vector2) override { Record("ui"); }
    void OnActionWithItemOnCursorWithUI() override { Record("used"); }
    // The script reads this value and the next one as properties. Lua prints them as "7.0 2.0",
    // because they arrive as floating point numbers.
    float CameraMaxSize() const override { return 7; }
    float GetViewportAspectRatio() const override { return 2; }
    static void Describe() { Class<Cinema>("Test.Cinema").bases<Page>(); }
};

// The class of the chapter "Test.Attic".
struct Attic final : ChapterBase {
    // Queues a scene before the base class runs the script's hook, which queues another. That is
    // why "b" is initialised before "a".
    void SetupLoadingQueue() override {
        Container::Get<IScenesManager>()->AddSceneToQueue("b");
        ChapterBase::SetupLoadingQueue();
    }
    void OnLoadingBegin() override { recorded.emplace_back("begins"); }
    void OnChapterStart() override { recorded.emplace_back("starts"); }
    void OnDestroy() override {
        recorded.emplace_back("ends");
        ChapterBase::OnDestroy();
    }
    static void Describe() {
        Class<Attic> c("Test.Attic");
        c.bases<ChapterBase>();
    }
};

}  // namespace

TEST_CASE("a scene receives messages that were sent while it was hidden, even in a later session") {
    World world("", "function extern_OnMessage(message, value) this:Record(message .. ' ' .. tostring(value)) end");
    // Reads the waiting messages of scene "a" as they are stored. A missing row gives "none", so
    // the empty text checked after delivery means that the row exists but holds nothing.
    const auto stored = [] {
        return DataRequesterLocal::Connection()
            .Read<std::string>(QueriesHolder::GetQuery("SceneMessagesGet", "a"))
            ->value_or("none");
    };
    {
        // The dispatcher lives until the end of this block. The one made after it has to find the
        // messages in the database, which stands for a later session.
        const auto messages = MakeLocationMessageDispatcher(*world.scenes);
        for (const char* gift : {"rose", "gift", "gift"}) messages->SendMessage("a", gift, {});
        // Removes one of the two equal gifts, as the stored list shows: a rose, a single gift and
        // the payment.
        messages->CancelMessage("a", "gift", false);
        messages->SendMessage("a", "paid", "5");
        CHECK(stored() == R"([["rose",null],["gift",null],["paid","5"]])");
    }
    const auto messages = MakeLocationMessageDispatcher(*world.scenes);
    world.Go(world.scenes->SwitchScene("a"));
    // Messages arrive in the order in which they were sent, after the scene has the focus and
    // before it is seen. A message without a value reaches the script as nil.
    CHECK(TakeRecorded() == "a init, a on, a focus, a rose nil, a gift nil, a paid 5, a is seen");
    CHECK(stored().empty());
    messages->SendMessage("a", "now", {});
    // The scene is shown now, so the message is delivered at once, without a frame in between.
    CHECK(TakeRecorded() == "a now nil");
    world.Go(world.scenes->SwitchScene("b"));
    messages->SendMessage("a", "later", {});
    // Scene "b" is the current one, so "later" was waiting for "a", and this throws it away before
    // "a" returns.
    messages->CancelMessages("a");
    recorded.clear();
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(!TakeRecorded().contains("later"));
}

TEST_CASE("a screen can replace the steps of its base class, also those that its script calls") {
    World world("", R"(
        import("Game", "DeduzUrazod")
        function extern_Solve()
            this:PlayBadClickSound() this:PlayItemWrongApplySound() this:Complete() this:SetAnimationPause(true)
            this:SetItemOnCursor(nil, true) this:DropItemFromCursor(CursorItemDropTypes.Drop)
            this:OnActionWithItemOnCursorWithUI()
            this:Record(this.CameraMaxSize .. " " .. this.ViewportAspectRatio)
        end)");
    DescribeTypes({Cinema::Describe});
    // Replaces the world's file for "a", so that the scene is built with the class above in place
    // of the usual page.
    world.files["a"] =
        R"({"path":"a","has":[{"is":"DeduzUrazod.ScenesManagerHelperBegin"},{"is":"Test.Cinema"},)"
        R"({"is":"DeduzUrazod.Scene.SceneItems.SceneItemsCollection"},{"is":"DeduzUrazod.ScenesManagerHelperEnd"}]})";
    world.Go(world.scenes->SwitchScene("a"));
    // The items' state is loaded before the script's first hook runs.
    CHECK(TakeRecorded() == "a items, a init, a on, a focus, a is seen");
    // A click that hits no item still plays the click effect, and a click on the user interface is
    // passed on separately.
    world.Get("a").Items()->onClickEvent.Raise(nullptr);
    InputSystem::InputManager::Events().ui.click.Raise({});
    CHECK(TakeRecorded() == "a effect, a ui");
    world.Get("a").Solve();
    // The entries follow the order of the calls in the script, so each call from Lua reached the
    // override in the derived class.
    CHECK(TakeRecorded() == "a bad, a wrong, a complete, a paused, a taken, a dropped, a used, a 7.0 2.0");
}

TEST_CASE("scripts can pause, group and cancel animations through the scene's handler") {
    World world("", R"(
        import("Game", "DeduzUrazod")
        local function glide(seconds) return LuaTween.valueFloat(this, function() end, 0, 1, seconds) end
        function extern_OnActivate()
            local handler = this.AnimationHandler
            handler:Register(glide(0.5), function(id, forced) this:Record('one ' .. tostring(forced)) end, false)
            handler:Register(glide(0.2), this, function(what, forced) this:Record('group ' .. tostring(forced)) end, true)
            handler:Register(glide(1), this, nil, true)
            handler:Register(glide(100), function(id, forced) this:Record('long ' .. tostring(forced)) end, true)
        end)");
    world.Go(world.scenes->LoadScene("a"));
    world.scenes->SceneSetActive("a", true);
    recorded.clear();
    // Twelve frames last more than 0.5 s but less than 1 s, so the first glide is over. The group
    // isn't, although its glide of 0.2 s is: the one of 1 s joined the same group, and the
    // callback waits for the last member.
    world.Run(12);
    CHECK(TakeRecorded() == "a one false");
    world.Get("a").SetAnimationPause(true);
    // Far more time than the group still needs, so silence here means that the pause really holds
    // the animations.
    world.Run(60);
    CHECK(TakeRecorded().empty());
    world.Get("a").SetAnimationPause(false);
    world.Run(12);
    // The time before and after the pause adds up to more than 1 s, and the group ends by itself,
    // hence "false".
    CHECK(TakeRecorded() == "a group false");
    world.scenes->SceneSetActive("a", false);
    // Deactivating the scene cancels the glide of 100 s. Its callback gets true for a forced end,
    // after the focus is lost and before the scene is off.
    CHECK(TakeRecorded() == "a no focus, a long true, a off");
}

TEST_CASE("scripts can group animations by a table, and ids begin at 0 again once all are cancelled") {
    World world("", R"(
        import("Game", "DeduzUrazod")
        local function check(what, is, wanted)
            if is ~= wanted then this:Record(what .. " " .. tostring(is)) end
        end
        local function glide(seconds) return LuaTween.valueFloat(this, function() end, 0, 1, seconds) end
        function extern_OnActivate()
            local handler, birds, fish = this.AnimationHandler, {}, {}
            local function flown(group, forced)
                check("group", group, birds)
                this:Record("flown " .. tostring(forced))
            end
            check("nothing", handler:Register(nil, nil, true), -1)
            check("first", handler:Register(glide(0.1), birds, flown, true), 0)
            handler:Register(glide(0.3), birds, nil, true)
            handler:Register(glide(100), fish, nil, true)
            check("birds", handler:IsGroupExists(birds), true)
            check("no such group", handler:IsGroupExists({}), false)
            handler:CancelGroup(fish)
            check("fish", handler:IsGroupExists(fish), false)
            handler:CancelGroup(fish)
        end
        function extern_ResetState()
            local handler = this.AnimationHandler
            local last = handler:Register(glide(100), function(id, forced)
                this:Record("again " .. id .. tostring(forced))
                handler:Register(glide(0.1), function(_, wasForced) this:Record("late " .. tostring(wasForced)) end, true)
            end, true)
            handler:CancelAll()
            check("old id", handler:IsAnimationExists(last), false)
        end
        function extern_Solve() check("id", this.AnimationHandler:Register(glide(1), nil, true), 0) end)");
    Errors errors;
    world.Go(world.scenes->LoadScene("a"));
    world.scenes->SceneSetActive("a", true);
    // The script's check function records mismatches and stays silent otherwise. Nothing but the
    // usual entries means that all its comparisons held, including the id -1 for registering nil
    // and 0 for the first real animation.
    CHECK(TakeRecorded() == "a init, a on, a focus");
    // The script registers nil and cancels the fish a second time after their group is gone. Two
    // messages are allowed for everything that it does on activation.
    CHECK(errors.lines.size() == 2);
    errors.lines.clear();
    world.Run(10);
    // Both birds, of 0.1 s and 0.3 s, are over by now, but the callback that came with the first
    // one runs a single time for the group. It receives the very table that the script used as the
    // key.
    CHECK(TakeRecorded() == "a flown false");
    // The reset cancels everything, and the callback of the cancelled animation registers another
    // one while that is going on. This logs an error, but the new animation is kept and ends
    // normally later.
    world.Get("a").ResetState();
    CHECK(errors.lines ==
          std::vector<std::string>{"AnimationHandler: Attempt to add animation '' during 'CancelAll'!"});
    world.Run(10);
    // Ids 0 and 1 went to the birds and 2 to the fish, while the nil took none, so the animation
    // of the reset has id 3. "true" tells that it was cancelled.
    CHECK(TakeRecorded() == "a again 3true, a late false");
    world.Get("a").Movements().CancelAll();
    // After everything has been cancelled the script expects id 0 for its next animation, and
    // would record any other.
    world.Get("a").Solve();
    CHECK(TakeRecorded().empty());
}

TEST_CASE("a scene's script can find, change and sort items, which it names by name, id or object") {
    World world("", R"(
        import("Game", "DeduzUrazod") import("Game", "DeduzUrazod.Scene.SceneItems") import("Game", "Game")
        local function check(what, is, wanted)
            if is ~= wanted then this:Record(what .. " " .. tostring(is)) end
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
            check("alone", cup.OrderInLayer, 0)
            this:GetItem("lid").OrderInLayer = 4
            this:SetItemTopOrder(cup)
            this:SetItemTopOrder(cup)
            check("order", cup.OrderInLayer, 5)
            check("highest", SortingOrderProvider.GetTopOrder("a"), 5)
            check("on top now", finger:CalcTouchedItem(Vector2(50, 50)), cup.Id)
            this:BringItemToFront("lid")
            this:BringItemToFront("lid", "SceneTop")
            check("layer", this:GetItem("lid").SortingLayer, Layer.OverUI)
            check("in front", finger:CalcTouchedItem(Vector2(50, 50)), this:GetItem("lid").Id)
            this:BringItemToDefault("lid")
            cup:SetDefaultOrderInLayer()
            check("on top again", finger:CalcTouchedItem(Vector2(50, 50)), this:GetItem("lid").Id)
            this:GetItem("lid").OrderInLayer = -1
            check("behind", finger:CalcTouchedItem(Vector2(50, 50)), cup.Id)
            this:GetItem("lid"):SetDefaultOrderInLayer()
            local polygons = items.Host:Get("DeduzUrazod.PolygonsCache")
            local isKnown, shape = polygons.Collection:TryGetValue(cup.Id)
            check("polygon", isKnown and shape.Name .. polygons.Collection.SortedList.Count, "cup2")
            check("by its id", polygons.Collection[cup.Id].Name, "cup")
            check("area", Polygon.CalcArea(shape.Paths), 10000.0)
            check("its order", shape.Polygon.OrderInLayer, cup.OrderInLayer)
            check("carried over", finger:IsIntersect(shape.Paths, this:GetItem("lid").Id), true)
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
        function extern_PlayItemWrongApplySound() this:Record("wrong") end)");
    // Makes a square of 100 units with a hot spot at (3, 4). The script's numbers follow from
    // this: with the item at (5, 7), its lower right corner, about which it is turned, is at (105,
    // 7). A quarter turn of the hot spot gives about (-4, 3), which the script sees as (-3, 3).
    const auto item = [](const char* name) {
        return fmt::format(R"({{"path":"a/{}","pivot":[0,0],"size":[100,100],"has":[)"
                           R"({{"is":"DeduzUrazod.Scene.SceneItems.SceneItemMask","defaultHotSpot":{{"x":3,"y":4}}}},)"
                           R"({{"is":"DeduzUrazod.Polygon","polyPaths":[[{{"x":0,"y":0}},{{"x":100,"y":0}},)"
                           R"({{"x":100,"y":100}},{{"x":0,"y":100}}]],"Area":10000}}]}})",
                           name);
    };
    // The cup is written before the lid, so the lid lies on top at first. Most of the script's
    // checks of order and touch start from there.
    world.files["a"] =
        R"({"path":"a","has":[{"is":"DeduzUrazod.ScenesManagerHelperBegin"},{"is":"Test.Page"},)"
        R"({"is":"DeduzUrazod.PolygonsCache"},{"is":"DeduzUrazod.PolygonsController"},)"
        R"({"is":"DeduzUrazod.Scene.SceneItems.SceneItemsCollection"},{"is":"DeduzUrazod.ScenesManagerHelperEnd"}]})"
        "\n" +
        item("cup") + "\n" + item("lid");
    // Sets how far a finger reaches, which the script needs when it asks what lies under a point.
    AppGlobal::CalcTouchPoly(1, 1);
    Errors errors;
    CHECK(world.Go(world.scenes->SwitchScene("a")));
    // No mismatch was recorded. "wrong" shows that a sound method called from the script ends up
    // in the script's own hook, while the bad click sound, which has none, leaves no entry.
    CHECK(TakeRecorded() == "a init, a on, a wrong, a focus, a is seen");
    // Neither the missing spoon, which the script looks up and hides, nor the sound that it plays
    // and stops logs an error.
    CHECK(errors.lines.empty());
    SceneItemAbstract& cup = *world.Get("a").Items()->Get("cup");
    world.Get("a").SetItemTopOrder(cup);
    // Even as the topmost item of its scene, the cup stays in a negative layer.
    CHECK(cup.Host().Get<Canvas>()->SortingLayer() < 0);  // below windows
}

TEST_CASE("a chapter is a folder of scripts that loads its scenes, and is destroyed with them") {
    World world;
    // A chapter needs a folder with _chapter.lua in it, so "pictures" is none. The folder "!old"
    // has such a file and would sort before "one", yet index 0 gives "one" below, so it is left
    // out too.
    const auto chapters = StartChapters(
        world, {{"Chapters/!old/_chapter.lua", ""},
                {"Chapters/pictures/readme.txt", ""},
                {"Chapters/one/_chapter.lua",
                 R"(import("Game", "DeduzUrazod")
                         function extern_SetupLoadingQueue()
                             Container.Get("DeduzUrazod.IScenesManager"):AddSceneToQueue("a")
                         end
                         function extern_OnStart() started = this.EntryCount end
                         function HowOften(word) return word .. " " .. started end)"},
                {"Chapters/words/_chapter.lua",
                 "function extern_OnInit() isReady = true end function extern_OnStart() assert(isReady) end"},
                {"Chapters/one/a.lua",
                 R"(function extern_OnInit() this:Record('in ' .. this.ChaptersManager.CurChapter.Name) end
                         function extern_OnActivate()
                             local called, words = this.ChaptersManager.CurChapter.LuaHelper:CallFunction("HowOften", "entry")
                             this:Record(words)
                         end)"}});
    {
        Errors errors;
        // There is nothing to continue from until a chapter has been loaded, so "next" fails
        // instead of starting with the first one.
        CHECK_FALSE(chapters->LoadNextChapter());
        CHECK_FALSE(chapters->LoadChapter("two"));
        CHECK(errors.lines ==
              std::vector<std::string>{
                  "ChaptersManager: Couldn't load next chapter because current chapter never been loaded!",
                  "ChaptersManager: There is no chapter with name: two"});
    }
    // The chapter is entered twice, to show that its counter survives the destruction in between.
    for (int entry = 1; entry <= 2; ++entry) {
        std::string loaded;
        // The listener writes to a local variable of this round, so it has to be removed before
        // the round ends.
        const auto listener =
            chapters->OnChapterLoaded.Add(*chapters, [&](const auto& chapter) { loaded = chapter->Name(); });
        CHECK(chapters->LoadChapter(0));
        world.Run(10);
        CHECK(loaded == "one");
        // The second entry comes from the scene's own hook, which reads the current chapter. The
        // chapter is therefore set before its scenes are initialised.
        CHECK(TakeRecorded() == "a init, a in one");
        CHECK(chapters->CurChapter()->EntryCount() == entry);
        world.Go(world.scenes->SwitchScene("a"));
        // The chapter's script stores the count in its OnStart hook, and the scene reads it
        // through HowOften. The hook still sees the old value: 0 on the first entry, when
        // EntryCount() gives 1 afterwards, and 1 on the second.
        CHECK(TakeRecorded() == fmt::format("a on, a entry {}, a focus, a is seen", entry - 1));
        chapters->CurChapter()->MarkSceneCompleted("a");
        CHECK(chapters->CurChapter()->IsSceneCompleted("a"));
        chapters->OnChapterLoaded.Remove(listener);
        // This takes the chapter's scenes with it. A few frames have to pass before they are gone,
        // and without a chapter the index is -1.
        chapters->DestroyCurChapter();
        world.Run();
        CHECK(world.scenes->LoadedScenes().empty());
        CHECK(chapters->CurChapterIndex() == -1);
        // Clears what the scene recorded while it was closed, so that the next round can compare
        // the same lines.
        recorded.clear();
    }
    {
        const Errors errors;
        // This chapter queues no scenes, which logs an error but doesn't keep it from starting.
        // Its OnStart asserts a value that OnInit sets, so it depends on the order of the two
        // hooks.
        CHECK(chapters->LoadChapter("words"));
        world.Run();
        CHECK(chapters->CurChapter()->EntryCount() == 1);
        CHECK(errors.lines == std::vector<std::string>{"ScenesManager: Scenes queue is empty. Nothing to load!"});
    }
    // The scene was entered once in each round, and the count is stored under the chapter's name
    // and its own. Clearing the chapter's data brings back the default of 0.
    CHECK(DataAccess::SceneValueGet("one", "a", "entryCount", 0).To<int>() == 2);
    chapters->ClearChapterData("one");
    CHECK(DataAccess::SceneValueGet("one", "a", "entryCount", 0).To<int>() == 0);
}

TEST_CASE("a chapter can have a class of its own, under the chapter's name") {
    World world;
    DescribeTypes({Attic::Describe});
    // The folder has the same name as the described class, and that is how the chapter comes to
    // use it. The class must be described before the chapter is loaded.
    const auto chapters = StartChapters(world, {{"Chapters/Test.Attic/_chapter.lua",
                                                 R"(import("Game", "DeduzUrazod")
                               function extern_SetupLoadingQueue()
                                   Container.Get("DeduzUrazod.IScenesManager"):AddSceneToQueue("a")
                               end)"}});
    CHECK(chapters->LoadChapter("Test.Attic"));
    world.Run(10);
    // "b" was queued by the class and "a" by the script, which the base class calls second. The
    // start comes after both scenes have been initialised.
    CHECK(TakeRecorded() == "begins, b init, a init, starts");
    chapters->DestroyCurChapter();
    CHECK(TakeRecorded() == "ends");
}

TEST_CASE("a scene's script receives all hooks") {
    std::string script = "import('Game', 'DeduzUrazod')";
    // Generates one function for each hook, which records the hook's name and its arguments. It
    // counts them with select("#", ...), because a nil at the end would otherwise be lost, and
    // entries such as "OnDragBegin nil" depend on it.
    for (const char* hook : {"OnActivate", "OnDeactivate", "OnFocus", "OnFocusLost", "OnDestroy", "BeforeFadeIn",
                             "AfterFadeOut", "ResetState", "Solve", "SetAnimationPause", "OnMessage", "OnClickItem",
                             "OnDragBegin", "OnDragEnd", "PlayClickEffect"})
        script += fmt::format(R"(
            function extern_{0}(...)
                local words = {{ "{0}" }}
                for i = 1, select("#", ...) do words[i + 1] = tostring((select(i, ...))) end
                this:Record(table.concat(words, " "))
            end)",
                              hook);
    // This hook returns true for a click that hits no item, which means that the script has dealt
    // with it. For a real item it returns false, and the usual handling goes on.
    World world("", script + " function extern_OnClick(item) return item == nil end");
    world.files["a"] =
        R"({"path":"a","has":[{"is":"DeduzUrazod.ScenesManagerHelperBegin"},{"is":"Test.Page"},)"
        R"({"is":"DeduzUrazod.Scene.SceneItems.SceneItemsCollection"},{"is":"DeduzUrazod.ScenesManagerHelperEnd"}]}
{"path":"a/cup","has":[{"is":"DeduzUrazod.Scene.SceneItems.SceneItemRect"}]})";
    const auto hooks = [] {
        // An entry is the scene's name of one letter, a space and the text, so line[2] is the
        // first letter of the text. Hooks begin with a capital, the page's own entries with a
        // small letter.
        std::erase_if(recorded,
                      [](const std::string& line) { return std::islower(line[2]); });  // hooks of the scene itself
        return TakeRecorded();
    };
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(hooks() == "a OnActivate, a OnFocus, a AfterFadeOut");
    Page& a = world.Get("a");
    SceneItemsCollection& items = *a.Items();
    const auto cup = items.Get("cup");
    // Leaves no entry: neither OnClickItem nor the click effect follows once the script has
    // returned true.
    items.onClickEvent.Raise({});  // the script handles this click completely
    items.onClickEvent.Raise(cup);
    items.onDragBeginEvent.Raise({});
    items.onDragEndEvent.Raise({});
    const std::string clicks = hooks();
    // Only the beginning and the end are compared, since the text that Lua gives for an object
    // isn't fixed.
    CHECK(clicks.starts_with("a OnClickItem "));
    CHECK(clicks.ends_with(", a PlayClickEffect, a OnDragBegin nil, a OnDragEnd nil"));
    a.SetAnimationPause(true);
    a.OnMessage("gift", {});
    a.ResetState();
    a.Solve();
    CHECK(hooks() == "a SetAnimationPause true, a OnMessage gift nil, a ResetState, a Solve");
    // Takes the focus away without hiding the scene, so the pair of calls gives OnFocusLost and
    // OnFocus but no deactivation.
    world.scenes->PushToLostFocus();
    items.onClickEvent.Raise(cup);  // ignored without focus
    world.scenes->PopFromLostFocus();
    CHECK(hooks() == "a OnFocusLost, a OnFocus");
    // Replaces the hook while the scene is running. The next focus already calls the new function,
    // so hooks must not be looked up once and kept.
    a.Script().LuaObject->Run("function extern_OnFocus() this:Record('Replaced') end", "test");
    world.scenes->PushToLostFocus();
    world.scenes->PopFromLostFocus();
    CHECK(hooks() == "a OnFocusLost, a Replaced");
    world.Go(world.scenes->SwitchScene("b"));
    // The task isn't awaited here, so the frames that follow have to carry it to its end.
    // OnDestroy comes last, after the hooks of leaving the scene.
    world.scenes->DestroyScene("a").RunDetached();
    world.Run();
    CHECK(hooks() == "a BeforeFadeIn, a OnFocusLost, a OnDeactivate, a OnDestroy");
}

namespace {

// The cameras of the game, on a screen that is half as wide as it is high.
Ref<Object> MakeCameras() {
    // The width is 768 / 1536 = 0.5 of the height. A camera's size is half of the height that it
    // shows, so a size of 500 shows 1000 units upwards and 500 sideways.
    TheScreen().SetPixels({768, 1536});
    AppGlobal::InitAppVars();
    // The layers are bit masks: -33 has every bit set but that of 32, so the two cameras share no
    // layer.
    return &Object::Copy(
        Template::Parse("cameras",
                        R"({"path":"cameras","has":[{"is":"DeduzUrazod.CameraTools.CameraManager",)"
                        R"("cameras":["main","_closeupCamera"]},{"is":"DeduzUrazod.InputSystem.InputManager"}]}
{"path":"cameras/main","has":[{"is":"Game.Camera","layers":-33}]}
{"path":"cameras/_closeupCamera","has":[{"is":"Game.Camera","layers":32}]}
{"path":"cameras/frame","has":[{"is":"DeduzUrazod.FullScreenCloseupHandler","blockerCollider":"."}]})")
            ->Root(),
        nullptr);
}

}  // namespace

TEST_CASE("a scene's script can zoom, and limit the area in which the player may pan") {
    World world("", R"(
        import("Game", "DeduzUrazod") import("Game", "Game")
        local function check(what, is, wanted)
            if is ~= wanted then this:Record(what .. " " .. tostring(is)) end
        end
        function extern_OnActivate()
            local camera = this.SceneCamera
            check("all", this.Scale, this.ScaleMin)
            check("visible", this.VisibleRect.width, 1000)
            this.Scale = 4
            check("size", camera.Size, 125)
            check("closest", this.ScaleMax, 2.5)
            check("focus", this:GetFocusPoint(), Vector2(100, 300))
            -- Sideways, only the middle keeps all of the scene's width visible.
            check("position", this:CalcCameraPosition(camera, this.Size), Vector2(500, 800))
            this.VisibleRect = Rect(0, 0, 600, 1000)
        end)");
    // The background spans 0 to 1000 both ways, which gives the script its visible width of 1000
    // and a camera size of 500 at the start. At a scale of 4 the size is 500 / 4 = 125.
    world.files["a"] = SceneFile("a", R"({"path":"a/background","pos":[500,500],"size":[1000,1000]})");
    // Ten characters, the class name with its closing quote, are replaced by themselves and a
    // focus point. This adds a field to the scene's component without writing the whole file
    // again.
    world.files["a"].replace(world.files["a"].find("Test.Page\""), 10, R"(Test.Page","focusPoint":{"x":100,"y":300})");
    // The cameras must exist before the scene is switched to, because its script uses the scene's
    // camera on activation.
    const Ref<Object> cameras = MakeCameras();
    const Errors errors;
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(errors.lines.empty());
    CHECK(TakeRecorded() == "a init, a on, a focus, a is seen");
    const Ref<Camera> camera = CameraManager::MainCamera();
    TheInput().Press('a', {700, 700});
    // The first step stays where the touch began, and the second drags 600 pixels to the left in a
    // single frame, which moves the camera to the right until it meets the limit.
    for (const float x : {700.0f, 100.0f}) {
        TheInput().Move('a', {x, 700});
        Frame next(0.01, 0.01);
        TheInput().BeginFrame();
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunEarlyUpdates();
        TheFrameHandlers().RunLateUpdates();
    }
    // The script has narrowed the visible area to 600. The centre can go as far as 600 - 62.5 =
    // 537.5, and the whole number below that is what remains.
    CHECK(camera->Host().WorldPosition().x == 537);  // half of the view, 62.5, fits beside it
    TheInput().Release('a', {100, 700});
    // The cameras are an object of their own outside the world's scenes, so the test destroys them
    // itself.
    Destroy(*cameras);
}

TEST_CASE("one finger pans a scene and two zoom it, within the limits of its script") {
    // The script allows a scale of up to 4, and allows dragging until Solve sets its flag.
    World world(
        "",
        "function extern_GetMaxSceneScale() return 4 end function extern_IsSceneDragEnabled() return not isHeld end "
        "function extern_Solve() isHeld = true end");
    world.files["a"] = SceneFile("a", R"({"path":"a/background","pos":[500,500],"size":[1000,1000]})");
    const Ref<Object> cameras = MakeCameras();
    world.Go(world.scenes->SwitchScene("a"));
    const Ref<Camera> camera = CameraManager::MainCamera();
    // Half of the background's height of 1000, so at first the scene is visible from top to bottom
    // but only half of its width.
    CHECK(camera->Size() == 500);
    CHECK(camera->Host().WorldPosition() == Vector2(500, 500));
    // One frame in the order of the game: input first, then the updates, the animations, and the
    // late updates at the end.
    const auto frame = [] {
        Frame next(0.01, 0.01);
        TheInput().BeginFrame();
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunEarlyUpdates();
        TheFrameHandlers().RunUpdates();
        next.Animate();
        TheFrameHandlers().RunLateUpdates();
    };
    // Press, move and release each get a frame of their own, so that the gesture is seen as a
    // drag. One more frame lets it settle before the camera is checked.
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
    // The screen's 1536 pixels show 1000 units, so 100 pixels are about 65.1 units. The finger
    // goes right and the camera left, from 500 to about 434.9.
    CHECK(camera->Host().WorldPosition().x == doctest::Approx(500 - 100 * 1000 / 1536.0));
    drag({300, 700}, {2000, 700});
    // The view is 500 units wide, so its centre can't come closer to the left edge than 250.
    CHECK(camera->Host().WorldPosition().x == 250);  // at the edge

    TheInput().Press('a', {300, 700});
    TheInput().Press('b', {400, 700});
    frame();
    // The fingers start 100 pixels apart and end 2650 apart, far more than the scale of 4 allows.
    // The size therefore stops at 500 / 4 = 125.
    for (float x = 450; x < 3000; x += 100) {
        TheInput().Move('b', {x, 700});
        frame();
    }
    CHECK(camera->Size() == 125);
    TheInput().Release('a', {300, 700});
    TheInput().Release('b', {3000, 700});
    frame();
    frame();
    // Sets the flag that makes the script refuse dragging, so the drag below must leave the camera
    // exactly where it was.
    world.Get("a").Solve();
    const Vector2 before = camera->Host().WorldPosition();
    drag({300, 700}, {200, 700});
    CHECK(camera->Host().WorldPosition() == before);

    // A close-up has a camera of its own, and leaves that of the scene below as it is
    CHECK(world.Go(world.scenes->OpenCloseup("b", {}, {})));
    frame();
    // The close-up brings its own camera to the front, while the scene's keeps the zoom of 125
    // from before.
    CHECK(CameraManager::ActiveCamera()->Host().Name() == "_closeupCamera");
    CHECK(camera->Size() == 125);
    Destroy(*cameras);
}

TEST_CASE("scripts can load, switch and destroy scenes, and are notified of the result") {
    World world("function extern_GetLoadingScreenType() return nil end", R"(
        import("Game", "DeduzUrazod")
        local scenes
        local function say(what) return function(ok) this:Record(what .. " " .. tostring(ok)) end end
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
                say("nameless")(scenes:SceneSetActive(nil, true))
            end)
        end)");
    Errors errors;
    // Activating "a" makes its script load "b" and switch to it, so the world ends up in "b". The
    // script returns early if it has been activated before, or coming back to "a" would start all
    // this again.
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(world.scenes->CurSceneName() == "b");
    const auto answers = [] {
        // Keeps the answers of the script's callbacks, which contain a truth value, nil, a count
        // of 1 or the current scene, and removes the usual entries of the scenes.
        std::erase_if(recorded, [](const std::string& line) {
            return std::ranges::none_of(std::array{"true", "false", "nil", " 1", "current"},
                                        [&](const char* end) { return line.contains(end); });
        });
        return TakeRecorded();
    };
    CHECK(answers() == "a loaded true, a b rests true, a on 1, a switched true");
    // The scene is in the background here, but its script can still be called, and it leads the
    // way back.
    world.Get("a").Solve();
    world.Run(10);
    // The callback of DestroyScene comes last, because destroying takes some frames while the
    // other answers are given at once. It is called without a result, hence "nil".
    CHECK(answers() == "a back true, a current a, a unknown false, a nameless false, a gone nil");
    // An unknown scene and a missing name are answered with false and log nothing.
    CHECK(errors.lines.empty());
}
