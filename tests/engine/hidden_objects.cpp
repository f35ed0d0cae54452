/*
 * Plays whole hidden-object searches without a real game: templates, scripts and the list of tasks
 * are made up in memory. Visit registers the services and enters a scene whose root carries a
 * TestSearch, whose clicks come from Tap() and whose list is kept as text in Line objects. Most
 * tests then compare the list, the number of items found and what the scene's Lua hooks have
 * recorded. Deactivate(), ResetState() and Activate(), in this order, start a search afresh within
 * the same scene. The remaining tests cover the random generator, the inventory, the text of a
 * task and the panels.
 */
#include "engine/application/descriptions.h"
#include "engine/extras/hidden_objects/abstract_ho_location.h"
#include "engine/extras/hidden_objects/inventory.h"
#include "engine/extras/hidden_objects/items_random_generator.h"
#include "engine/extras/hidden_objects/search_panel.h"
#include "engine/extras/hidden_objects/ui_panels.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/chapters.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/scenes_service.h"
#include "engine/texts/locale_manager.h"
#include "platform/base/frame.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "tests/database.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

// Keeps the state of a line in its text: "-" is inactive, an empty one is active but has no name
// yet, and a found one ends with " found".
struct Line final : ITask {
    std::string text = "-";
    Action<> done;
    void SetMarked(Action<> onMarked) override {
        text += " found";
        // The callback is only kept, not called, so a test can look at the list between finding an
        // item and striking out its line.
        done = std::move(onMarked);
    }
    bool IsMarked() const override { return text.ends_with(" found"); }
    void ResetToDefault() override { text.clear(); }
};

// A list of two lines, and a third one that isn't shown. The test calls `done` when a line has been struck out.
struct TestSearch : AbstractHoLocation, IHintsManager {
    // One line more than TaskListSize() reports, so that a search that used too many lines would
    // be seen in the third one and not write past the array.
    std::array<Line, 3> lines;
    std::set<int> hinted;

    using AbstractHoLocation::GetLocalizedName;
    std::string List() const { return lines[0].text + ", " + lines[1].text; }
    int TaskListSize() const override { return 2; }
    // How many tasks may be open at once, which can differ from the number of lines, as the first
    // test shows with 3.
    int TaskListLimit() const override { return limit; }
    int limit = 2;
    ITask& GetTask(int index) override { return lines[index]; }
    void SetTaskActive(int index, bool isActive) override { lines[index].text = isActive ? "" : "-"; }
    // A group shows how many of its items are left, as in "birds 2"; with 0 left the name stands
    // alone.
    void SetTaskData(int index, const std::string& name, int left) override {
        lines[index].text = left > 0 ? fmt::format("{} {}", name, left) : name;
    }
    // Reaches from -100 to 100 on both axes. The positions in the tests below are chosen around
    // these borders.
    Rect VisibleArea() const override { return {-100, -100, 200, 200}; }
    int GetSpecifiedSetIndex() const override { return specifiedSet; }
    // -1 asks for no particular set. Other values select items by the number at the end of their
    // names.
    int specifiedSet = -1;
    IHintsManager& HintsManager() override { return *this; }
    bool IsHinted(int id) const override { return hinted.contains(id); }
    void CreateHintAnimation(SceneItemAbstract& item) override { hinted.insert(item.ItemId()); }
    void CancelHintAnimation(SceneItemAbstract& item) override { hinted.erase(item.ItemId()); }

    SceneItemAbstract& Item(const std::string& name) { return *Items()->Get(name); }
    bool IsItemShown(const std::string& name) { return Item(name).IsShown(); }
    // An empty name raises the event with a null item, which is how a click beside all items
    // arrives.
    void Tap(const std::string& name) { Items()->onClickEvent.Raise(name.empty() ? nullptr : Items()->Get(name)); }
    static void Describe() {
        Class<TestSearch> c("Test.Search");
        c.bases<AbstractHoLocation>();
    }
};

// The settings of a game's own hidden objects, and a search that replaces some of the steps.
struct Clue final : Component, IHOSettings {
    // The two getters return references, so the empty text has to live as long as the component.
    const std::string none;
    const std::string& GroupName() const override { return none; }
    const std::string& SetName() const override { return none; }
    int Difficulty() const override { return 9; }
    static void Describe() {
        Class<Clue> c("Test.Clue");
        c.bases<Component, IHOSettings>();
    }
};
struct Relic final : HiddenObjectBase {
    using HiddenObjectBase::HiddenObjectBase;
};
struct OwnSearch final : TestSearch {
    std::string steps;
    // Returning another class here replaces the object behind the item, which the test recognises
    // by casting to Relic.
    std::shared_ptr<HiddenObjectBase> MakeHiddenObject(SceneItemAbstract& item, const IHOSettings& settings) override {
        return std::make_shared<Relic>(item, &settings);
    }
    int GetAmountOfItemsToFind() const override { return 2; }
    void HideUnusedItems() override {}
    void OnPreprocessSearchList() override { IncludeToSearchList("map", true); }
    void OnAddToSearchList(const std::string& name, int index) override { steps += fmt::format("{}={} ", name, index); }
    // Only the map can be picked by beginning to drag it. The hat needs a tap.
    bool IsItemMovable(const Ref<SceneItemAbstract>& item) override { return item->Name() == "map"; }
    void SuccessClickChecker() override { steps += "good "; }
    void RandomClickChecker() override { steps += "random "; }
    // Ignores the suggested id, so the hint goes to the hat even though the map is first in the
    // list.
    std::optional<int> ModifyHintObject(std::optional<int>) override { return Item("hat").ItemId(); }
    void AllObjectsFound() override { steps += "all "; }
    static void Describe() {
        Class<OwnSearch> c("Test.OwnSearch");
        c.bases<TestSearch>();
    }
};

// Returns the template of an item of 20 x 20 units. `settings` continue the component with its settings.
std::string Thing(const std::string& name, int x, int y, const std::string& settings = "",
                  const char* settingsClass = "DeduzUrazod.HiddenObjects.HOSettingsBase") {
    // Doubled braces are literal ones for fmt. `settings` is placed right after the class name
    // inside the same JSON object, so it must be empty or start with a comma. The polygon is the
    // same 20 x 20 square as the item, centred on its position, with an area of 400. The line
    // break at the end separates it from the next object.
    return fmt::format(R"({{"path":"search/{}","pos":[{},{}],"size":[20,20],"has":[)"
                       R"({{"is":"DeduzUrazod.Scene.SceneItems.SceneItemRect"}},)"
                       R"({{"is":"DeduzUrazod.Polygon","polyPaths":[[{{"x":-10,"y":-10}},{{"x":-10,"y":10}},)"
                       R"({{"x":10,"y":10}},{{"x":10,"y":-10}}]],"Area":400}},)"
                       R"({{"is":"{}"{}}}]}})"
                       "\n",
                       name, x, y, settingsClass, settings);
}

// Owns everything a search needs. The types are described and the services registered before
// Enter() loads the scene, because loading creates components by their described names and runs
// the script.
struct Visit : GameDatabase {
    Frame frame{0, 0};
    std::shared_ptr<ScenesManager> scenes;
    // Set by Enter(), and dangling once the scene is destroyed, until Enter() is called again.
    TestSearch* search = nullptr;

    Visit(const std::string& things, const std::string& script, const std::string& searchClass = "Test.Search") {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeLua, DescribeCore, DescribeResources,
                       DescribeScripting, DescribeEngineEffects, DescribeScenes, DescribeHiddenObjects,
                       TestSearch::Describe, Clue::Describe, OwnSearch::Describe});
        const std::string root = R"({"path":"search","has":[{"is":"DeduzUrazod.ScenesManagerHelperBegin"},)"
                                 R"({"is":")" +
                                 searchClass +
                                 R"("},{"is":"DeduzUrazod.Scene.SceneItems.SceneItemsCollection"},)"
                                 R"({"is":"DeduzUrazod.PolygonsCache"},{"is":"DeduzUrazod.ScenesManagerHelperEnd"}]})";
        // Gives the same text whatever path is asked for. The texts are captured by value, since
        // the reader is used long after the constructor's parameters are gone.
        Template::SetReader([=](const std::string&) { return std::optional(root + "\n" + things); });
        // The scene's script is found under the scene's name. The script of the scenes manager
        // exists too, but is empty.
        Container::Register<ILuaFileSystem>(std::make_shared<ZipLuaScriptsFileSystem>(std::make_shared<ScriptsInMemory>(
            ScriptsInMemory{{"scenes_manager.lua", ""}, {"scenes/search.lua", script}})));
        Container::Register<IChaptersManager>(std::make_shared<GameChaptersManager>());
        Container::Register<IUIPanelsHandler>(std::make_shared<UIPanelsHandler>());
        scenes = Make<ScenesManager>();
        Container::Register<IScenesManager>(scenes);
        Enter();
    }
    ~Visit() {
        while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
        // The reader is global, so it is taken away for the tests that follow, after the last
        // scene is gone.
        Template::SetReader(nullptr);
    }
    void Enter() {
        const Task<bool> there = scenes->SwitchScene("search");
        // 30 frames are 1.5 seconds of game time, in which loading has to finish. If it doesn't,
        // REQUIRE ends the test before the missing scene is used.
        Run(30);
        REQUIRE(there.Result());
        search = dynamic_cast<TestSearch*>(scenes->GetSceneObject("search").Get());
    }
    void Run(int frames, double seconds = 0.05) {
        for (int i = 0; i < frames; ++i) {
            Frame next(seconds, seconds);
            TheFrameHandlers().RunFirstUpdates();
            TheFrameHandlers().RunUpdates();
            next.Animate();
            next.Finish();
        }
    }
    // Returns and clears what the script has recorded.
    std::string TakeRecorded() {
        std::string recorded;
        // Needs a script that defines take(), as recordsHooks does.
        search->Script().CallFunction("take", Into(recorded));
        return recorded;
    }
};

// record() defines a global function with the hook's name that appends a word. take() returns the
// words so far and starts again, so each check sees only what happened since the one before.
const std::string recordsHooks = R"(
    local recorded = ""
    function take() local all = recorded recorded = "" return all end
    local function record(name, what) _G[name] = function() recorded = recorded .. what .. " " end end
    record("extern_OnBadClick", "bad") record("extern_OnPenaltyForBadClicks", "penalty")
    record("extern_SearchComplete", "complete") record("extern_AllObjectsFound", "all")
)";

}  // namespace

TEST_CASE("the list shows items in order, and the search ends when the last line is struck out") {
    const std::string together = R"(,"groupName":"Birds")";
    // Five items but three tasks: the two birds share one because of their group, and the script
    // excludes the cup. The group is listed in lower case, whatever its case in the settings.
    Visit visit(Thing("glove", 0, 0) + Thing("bird1", 40, 0, together) + Thing("bird2", 80, 0, together) +
                    Thing("hat", 0, 40) + Thing("cup", 0, 80),
                recordsHooks + R"(
        function extern_OnPreprocessSearchList()
            for _, name in ipairs{ "glove", "birds", "hat" } do this:IncludeToSearchList(name, true) end
            this:ExcludeFromSearchList("cup")
        end)");
    TestSearch& search = *visit.search;
    CHECK(search.List() == "glove, birds 2");
    search.Tap("hat");  // not in the list yet
    CHECK(visit.TakeRecorded() == "bad ");
    search.Tap("bird2");
    // One bird is enough to lower the number, but the task stays open until the second is found.
    CHECK(search.List() == "glove, birds 1");
    CHECK(!search.IsItemShown("bird2"));
    search.Tap("glove");
    CHECK(search.List() == "glove found, birds 1");
    // Only now does the line become free for the hat, which couldn't be picked before.
    search.lines[0].done();
    CHECK(search.List() == "hat, birds 1");
    search.Tap("bird1");
    search.Tap("hat");
    // The glove, the birds together, and the hat. Finding the last one runs the "complete" hook at
    // once, while "all" waits until both lines have been struck out.
    CHECK(search.ItemsFound() == 3);
    CHECK(visit.TakeRecorded() == "complete ");
    search.lines[0].done();
    CHECK(visit.TakeRecorded() == "");
    search.lines[1].done();
    CHECK(visit.TakeRecorded() == "all ");

    // With three open tasks but two lines, the hat can be picked although the list doesn't show
    // it.
    search.limit = 3;  // more than the list can show
    search.Deactivate();
    search.ResetState();
    search.Activate();
    CHECK(search.List() == "glove, birds 2");
    search.Tap("hat");
    CHECK(search.ItemsFound() == 1);
}

TEST_CASE("scripts can pass hidden objects as items, and complete a task while the item's animation starts") {
    // The script marks the task as completed from within the hook that starts the animation.
    // PickItem() must cope with that and still count the cup once, while the hidden hat isn't
    // counted.
    Visit visit(Thing("cup", 0, 0) + Thing("hat", 0, 40), R"(
        function extern_StartItemFoundAnim(item) this:MarkTaskCompleted(item) end
        function find()
            this:PickItem(this:GetHiddenObject("cup"))
            this:HideItem(this:GetHiddenObject("hat"))
        end)");
    visit.search->Script().CallFunction("find");
    CHECK(visit.search->ItemsFound() == 1);
    CHECK(!visit.search->IsItemShown("hat"));
}

TEST_CASE("a game can have its own settings for hidden objects, and replace the steps of a search") {
    Visit visit(Thing("map", 500, 0, "", "Test.Clue") + Thing("hat", 0, 0), "", "Test.OwnSearch");
    auto& search = dynamic_cast<OwnSearch&>(*visit.search);
    CHECK(search.GetHoItemDifficulty("map") == 9);
    CHECK(std::dynamic_pointer_cast<Relic>(search.GetHiddenObject("map")));
    CHECK(search.List() == "map, hat");  // although the map is outside the visible area
    CHECK(search.ShowHint(1));
    CHECK(search.hinted == std::set{search.Item("hat").ItemId()});
    search.Tap("");
    // The hat isn't movable, so this drag leaves it in the list. The next one picks the map.
    search.Items()->onDragBeginEvent.Raise(search.Items()->Get("hat"));
    search.Items()->onDragBeginEvent.Raise(search.Items()->Get("map"));
    CHECK(search.List() == "map found, hat");
    search.Tap("hat");
    for (auto& line : search.lines) line.done();
    // Two items were found, one by dragging and one by tapping, but SuccessClickChecker() ran only
    // once.
    CHECK(search.steps == "map=0 hat=1 random good all ");
}

TEST_CASE("a scene's script can choose, animate, hint at and store what is found") {
    std::string things =
        Thing("map", 0, 0) + Thing("cup", 40, 0) + Thing("hat", 0, 40) + Thing("decoy", 40, 40, R"(,"difficulty":3)");
    // Turns every item into a sprite with an image. The loop ends because the replacement doesn't
    // contain the text that is searched for.
    for (const std::string from = "SceneItemRect\"}"; things.contains(from);)
        things.replace(things.find(from), from.size(), R"(SceneItemSprite"},{"is":"Game.Image"})");
    // The map is included by hand, and the script's generator fills the other places, asking for
    // difficulty 0. That leaves out the decoy with its 3 and takes the cup and the hat. The hook
    // for the animation completes an item only when AnimationHelper calls back.
    Visit visit(things, R"(
        import("Game", "DeduzUrazod.HiddenObjects") import("Game", "Game.Helpers")
        local generator = ItemsRandomGenerator(function(name) return this:GetHoItemDifficulty(name) end)
        local recorded = ""
        local function record(what) recorded = recorded .. what .. " " end
        function take() local all = recorded recorded = "" return all end

        function extern_OnPreprocessSearchList() this:IncludeToSearchList("map", true) end
        function extern_GetAmountOfItemsToFind() return 3 end
        function extern_GetRandomItems(there, foundBefore, count)
            local chosen = {}
            for _, name in each(generator:FillListWithRandomItems(there, count, 0, nil)) do chosen[#chosen + 1] = name end
            return chosen
        end
        function extern_ModifyHintObject(id) return id and this:GetItem("map").Id end
        function extern_StartItemFoundAnim(item)
            AnimationHelper.ItemFoundAnim(this.AnimationHandler, item, function(found, forced)
                this:CompleteItemFoundAnim(found, forced)
                record(found.Name .. tostring(found.Active))
            end)
        end
        function extern_SearchComplete() record(this.ItemsFound .. "/" .. this.ItemsToFindTotal) end
        function extern_AllObjectsFound() this:SerializeFoundItems() this:Complete() record(this.CompletionCount) end)");
    TestSearch& search = *visit.search;
    CHECK(search.lines[0].text == "map");
    CHECK(search.ItemsToFind().size() == 3);
    // Two hints are wanted, but the script turns every id into the map's, so a single item ends up
    // with a hint.
    CHECK(search.ShowHint(2));
    CHECK(search.hinted == std::set{search.Item("map").ItemId()});
    // The decoy isn't among the items to find, so this tap doesn't add to the total below.
    search.Tap("decoy");
    search.Tap("map");
    // The hint disappears as soon as the map is picked, while the map itself stays visible until
    // its animation has ended.
    CHECK(search.hinted.empty());
    CHECK(search.IsItemShown("map"));
    visit.Run(30);
    // "false" is the item's Active after CompleteItemFoundAnim(), so completing it has switched it
    // off.
    CHECK(visit.TakeRecorded() == "mapfalse ");
    search.lines[0].done();
    for (const char* name : {"cup", "hat"}) search.Tap(name);
    // No frame has passed since the two taps, so their animations haven't ended and recorded
    // nothing. The search is complete nevertheless, as this depends on finding and not on
    // animating.
    CHECK(visit.TakeRecorded() == "3/3 ");
    for (auto& line : search.lines) line.done();
    CHECK(visit.TakeRecorded() == "1 ");
}

TEST_CASE("everything at the end of a search is stored in one commit") {
    Visit visit(Thing("cup", 0, 0), "function extern_AllObjectsFound() this:Complete() this:Complete() end");
    visit.search->Tap("cup");
    // Taken after the tap, so that only what happens when the line is struck out is counted.
    const int before = DataRequesterLocal::Connection().Commits();
    visit.search->lines[0].done();
    // Both calls of Complete() have taken effect, although they share one commit.
    CHECK(visit.search->CompletionCount() == 2);
    CHECK(DataRequesterLocal::Connection().Commits() == before + 1);
}

TEST_CASE("the names of items are among the scene's items or its other texts, and may depend on how many are left") {
    const Visit visit(Thing("duck", 0, 0), "");
    LocaleManager::Initialize([](const std::string& path) {
        // "ducks" is in both files with different texts, which shows that the scene's items win
        // over its other texts.
        return std::optional(path.ends_with("items.txt") ? "ducks = Ducks\nducks_1 = Duck\n"
                                                         : "hat = Hat\nducks = All\n");
    });
    LocaleManager::Instance()->LoadSceneStrings("search", "scenes/search");
    CHECK(visit.search->GetLocalizedName("ducks", 1) == "Duck");
    // There is no "ducks_2", so the name without a number is used. For 1 above, the more exact
    // "ducks_1" was found.
    CHECK(visit.search->GetLocalizedName("ducks", 2) == "Ducks");
    CHECK(visit.search->GetLocalizedName("hat", 0) == "Hat");
    // The strings belong to a global object and would otherwise remain for other tests.
    LocaleManager::DestroyObject();
}

TEST_CASE("too many wrong clicks in a short time are penalised, unless an item is found in between") {
    Visit visit(Thing("cup", 0, 0), recordsHooks);
    // Clicks beside all items, letting the given time pass after each click, and returns what the
    // hooks recorded.
    const auto miss = [&](int times, double seconds) {
        for (int i = 0; i < times; ++i) {
            visit.search->Tap("");
            visit.Run(1, seconds);
        }
        return visit.TakeRecorded();
    };
    // The fourth click comes three seconds after the first and brings the penalty, whose hook runs
    // before the one for the click itself.
    CHECK(miss(4, 1) == "bad bad bad penalty bad ");
    // The first of these clicks comes one second after the penalty. No second penalty follows,
    // although the last four clicks then span three seconds again, so a penalty makes the count
    // start anew.
    CHECK(miss(4, 2) == "bad bad bad bad ");
    CHECK(miss(1, 0) == "bad ");  // the last four clicks took six seconds
    visit.search->Tap("cup");
    CHECK(visit.TakeRecorded() == "complete ");
    // Together with the miss just before the cup was found, these would be four clicks at the same
    // moment. Finding it has cleared the earlier ones.
    CHECK(miss(3, 0) == "bad bad bad ");
}

TEST_CASE("items outside the visible area aren't searched for, and only one of several alternatives is shown") {
    const std::string alternative = R"(,"setName":"snail")";
    // An edge at 90 ends exactly at the border of 100 and counts as visible; the item at 91 ends
    // at 101 and doesn't. snail_3 lies outside altogether, so just two snails are left to choose
    // from.
    Visit visit(Thing("far", 91, 0) + Thing("edge", 90, 0) + Thing("snail_1", 0, 0, alternative) +
                    Thing("snail_2", 0, 50, alternative) + Thing("snail_3", 200, 50, alternative),
                "");
    std::set<std::string> seen;
    for (int i = 0; i < 20; ++i) {
        TestSearch& search = *visit.search;
        CHECK(!search.IsItemShown("far"));
        CHECK(!search.IsItemShown("snail_3"));
        CHECK(search.IsItemShown("snail_1") != search.IsItemShown("snail_2"));
        // The edge and one snail.
        CHECK(search.ItemsToFindTotal() == 2);
        seen.insert(search.IsItemShown("snail_1") ? "1" : "2");
        search.Deactivate();
        search.ResetState();
        search.Activate();
    }
    // With equal chances, 20 rounds would show the same snail each time about once in half a
    // million runs.
    CHECK(seen.size() == 2);
}

TEST_CASE("an item isn't searched for if another one covers too much of it") {
    const std::string snail = R"(,"setName":"snail")", cup = R"(,"setName":"cup")";
    // Both items are 20 wide, so at x = 15 the cup covers 5 x 20 = 100 of the snail's 400 units,
    // or 25 percent. At 14 it is 30 percent, which is still accepted, and at 13 it is 35 percent,
    // which isn't. The limit lies between the last two.
    for (const auto& [x, count] : {std::pair(15, 2), std::pair(14, 2), std::pair(13, 1)}) {
        Visit visit(Thing("snail_1", 0, 0, snail) + Thing("cup_1", x, 0, cup), "");
        CHECK(visit.search->ItemsToFindTotal() == count);
        CHECK(visit.search->IsItemShown("cup_1"));
    }
    // A part of the cup with a polygon of its own lies where the cup covers the snail.
    const std::string handle = R"({"path":"search/cup_1/handle","pos":[-5,0],"size":[10,20],"has":[)"
                               R"({"is":"DeduzUrazod.Polygon","polyPaths":[[{"x":-5,"y":-10},{"x":-5,"y":10},)"
                               R"({"x":5,"y":10},{"x":5,"y":-10}]],"Area":200}]})";
    // The handle covers the same 140 units as the cup. They must still count as covered: if two
    // overlapping polygons cancelled each other out, the snail would be searched for again.
    const Visit visit(Thing("snail_1", 0, 0, snail) + Thing("cup_1", 13, 0, cup) + handle, "");
    CHECK(visit.search->ItemsToFindTotal() == 1);
}

TEST_CASE("an item that is disabled isn't chosen from several alternatives") {
    const std::string snail = R"(,"setName":"snail")";
    Visit visit(Thing("snail_1", 0, 0, snail) + Thing("snail_2", 0, 50, snail), "");
    TestSearch& search = *visit.search;
    // Starting the search afresh doesn't enable the item again, so each of the 20 rounds has only
    // snail_2 to choose.
    search.Item("snail_1").Disable();
    for (int i = 0; i < 20; ++i) {
        search.Deactivate();
        search.ResetState();
        search.Activate();
        CHECK(search.IsItemShown("snail_2"));
    }
}

TEST_CASE("items use the requested set of positions, or random ones if it doesn't exist") {
    const std::string snail = R"(,"setName":"snail")", cup = R"(,"setName":"cup")";
    // The number at the end of a name is its set. Set 3 would have a cup but no snail.
    Visit visit(Thing("snail_1", 0, 0, snail) + Thing("snail_2", 0, 50, snail) + Thing("cup_1", 50, 0, cup) +
                    Thing("cup_2", 50, 50, cup) + Thing("cup_3", -50, 50, cup),
                "");
    TestSearch& search = *visit.search;
    Errors errors;
    const auto reenter = [&](int set) {
        // Has to be set before Activate(), which chooses the items.
        search.specifiedSet = set;
        search.Deactivate();
        search.ResetState();
        search.Activate();
    };
    for (const auto& [set, shownCup] : {std::pair(2, "cup_2"), std::pair(1, "cup_1")}) {
        reenter(set);
        CHECK(search.IsItemShown(fmt::format("snail_{}", set)));
        CHECK(search.IsItemShown(shownCup));
        CHECK(search.ItemsToFindTotal() == 2);
    }
    CHECK(errors.lines.empty());
    // No item ends in 7. This is logged once, and the search still gets one snail and one cup.
    reenter(7);
    CHECK(errors.lines.size() == 1);
    CHECK(search.ItemsToFindTotal() == 2);
}

TEST_CASE("items below a panel aren't searched for") {
    struct Panel : IUIPanel {
        std::vector<PolygonPoints> GetPolygon() const override {
            // The lower half of the visible area. "above" spans 1 to 21 and stays clear of it,
            // "below" is covered entirely, and "half" spans -10 to 10 and is covered by 50
            // percent, which is too much.
            return {{{-100, -100}, {-100, 0}, {100, 0}, {100, -100}}};
        }
    } panel;
    // outline() passes every corner of the panel through a Lua function and returns the third
    // corner of the first polygon, as indexes start at 0.
    Visit visit(Thing("above", 0, 11) + Thing("below", 0, -40) + Thing("half", 40, 0), R"(
        import("Game", "DeduzUrazod") import("Game", "Game")
        function outline()
            local panels = Container.Get("DeduzUrazod.HiddenObjects.IUIPanelsHandler")
            return panels:GetCurrentUIPolygon(function(corner) return Vector2(corner.x + 0.5, 7) end)[0][2]
        end)");
    const auto panels = Container::Get<IUIPanelsHandler>();
    const auto reenter = [&] {
        visit.search->Deactivate();
        visit.search->ResetState();
        visit.search->Activate();
        return visit.search->ItemsToFind();
    };
    panels->OnPanelShow(panel);
    // Showing the panel a second time must not count twice: a single OnPanelHide() below is enough
    // to bring the covered items back.
    panels->OnPanelShow(panel);
    CHECK(reenter() == std::vector<std::string>{"above"});
    Vector2 corner;
    CHECK(visit.search->Script().CallFunction("outline", Into(corner)));
    // The function returned 100.5 for this corner, so polygons keep whole numbers.
    CHECK(corner == Vector2(100, 7));
    panels->OnPanelHide(panel);
    CHECK(reenter().size() == 3);
}

TEST_CASE("items that were found before are searched for last, even in the next session") {
    Visit visit(Thing("a", 0, 0) + Thing("b", 40, 0) + Thing("c", 80, 0),
                "function extern_GetAmountOfItemsToFind() return 1 end");
    std::set<std::string> found;
    for (int i = 0; i < 3; ++i) {
        // The search has one item only, so each visit adds one name, and three different ones show
        // that those already found were put last.
        found.insert(visit.search->ItemsToFind().at(0));
        // Without this the next visit wouldn't know what was found. It is kept in the database,
        // which outlives the scene.
        visit.search->SerializeFoundItems();
        const Task<> gone = visit.scenes->DestroyScene("search");
        visit.Run(5);
        visit.Enter();
    }
    CHECK(found.size() == 3);
    // By now all three have been found before, and the search still gets an item instead of being
    // empty.
    CHECK(visit.search->ItemsToFindTotal() == 1);
}

TEST_CASE("the scene's script may choose the items to find") {
    // With a count of 3 and indexes that start at 0, this is the last of the three names.
    const Visit visit(Thing("a", 0, 0) + Thing("b", 40, 0) + Thing("c", 80, 0),
                      "function extern_GetRandomItems(there, found, count) return { there[count - 1] } end");
    CHECK(visit.search->ItemsToFind() == std::vector<std::string>{"c"});
}

TEST_CASE("a negative number of items means as many as there are besides those that the script has included") {
    const Visit visit(Thing("a", 0, 0) + Thing("b", 40, 0) + Thing("c", 80, 0), R"(
        function extern_OnPreprocessSearchList() this:IncludeToSearchList("b", true) end
        function extern_GetAmountOfItemsToFind() return -1 end)");
    // Three items less the included one make two. The included item takes one of these two places,
    // so only one more is chosen.
    CHECK(visit.search->ItemsToFindTotal() == 2);
    CHECK(visit.search->ItemsToFind().front() == "b");
}

TEST_CASE("a hint shows an item that is in the list and has no hint yet") {
    Visit visit(Thing("a", 0, 0) + Thing("b", 40, 0) + Thing("c", 80, 0), "");
    CHECK(visit.search->ShowHint(1));
    CHECK(visit.search->hinted.size() == 1);
    // The list has two lines, one of them already with a hint, so asking for five adds just one.
    CHECK(visit.search->ShowHint(5));
    CHECK(visit.search->hinted.size() == 2);
    CHECK(!visit.search->ShowHint(1));
    visit.search->Tap(visit.search->ItemsToFind().at(0));
    // Finding an item also cancels its hint.
    CHECK(visit.search->hinted.size() == 1);
}

TEST_CASE("the camera first moves to a hint that isn't visible") {
    // The scene is 1024 x 768. The camera shows 384 x 768 of it, and starts at its centre.
    Visit visit(Thing("bell", 80, 60) + R"({"path":"search/eye","has":[{"is":"Game.Camera"},)"
                                        R"({"is":"DeduzUrazod.CameraTools.CameraManager","cameras":["eye"]}]})"
                                        "\n",
                "");
    TestSearch& search = *visit.search;
    const Object& eye = CameraManager::MainCamera()->Host();
    CHECK(eye.WorldPosition().x == 512);
    // Reports success although no hint is visible yet. The hint is created only when the camera
    // has arrived.
    CHECK(search.ShowHint(1));
    CHECK(search.hinted.empty());
    CHECK(!search.ShowHint(1));  // the camera is still moving
    visit.Run(10);
    CHECK(search.hinted.size() == 1);
    // The camera would have to go further left to centre the bell, but stops at half its width of
    // 384, where its view begins at the scene's edge.
    CHECK(eye.WorldPosition().x == 192);
}

TEST_CASE("a random choice follows the requested difficulties, and uses the nearest ones if there are none") {
    // Difficulties are rounded: 0, 2, 2 and 3. The 1.5 has to become 2, otherwise "b" would be the
    // nearest to 1 below.
    const std::map<std::string, float> difficulties{{"a", 0.4f}, {"b", 1.5f}, {"c", 1.6f}, {"d", 3}};
    const ItemsRandomGenerator generator([&](const std::string& name) { return difficulties.at(name); });
    const auto choose = [&](int count, int fallback, const ItemsRandomGenerator::Mix& mix) {
        std::vector<std::string> chosen;
        generator.FillListWithRandomItems({"a", "b", "c", "d"}, chosen, count, fallback, mix);
        return fmt::format("{}", fmt::join(chosen, ""));
    };
    // With -1 the easiest come first. More items are asked for than exist, so all are returned.
    CHECK(choose(9, -1, {}) == "abcd");
    CHECK(choose(1, 3, {}) == "d");
    // 0 and 2 are equally far from 1, and the lower one wins.
    CHECK(choose(1, 1, {}) == "a");  // easier items first
    // From 9 the nearest are 3, then the two with 2 in their given order, then 0.
    CHECK(choose(4, 9, {}) == "dbca");
    // One item of difficulty 2 and one of 3. The first is chosen at random, the second can only be
    // "d".
    const std::string mixed = choose(2, -1, {{2, 1}, {3, 1}});
    CHECK((mixed == "bd" || mixed == "cd"));
    // The mix asks for one item only. The other two places are filled from the easiest upwards.
    CHECK(choose(3, -1, {{3, 1}}).starts_with("da"));

    std::vector<std::string> chosen;
    // This difficulty is far beyond the range of an int, and must still lead to a choice.
    ItemsRandomGenerator([](const std::string&) { return 1e30f; }).FillListWithRandomItems({"huge"}, chosen, 1, 0);
    CHECK(chosen.size() == 1);
}

TEST_CASE("the inventory holds each name once, and restores the stored ones in the next run") {
    GameDatabase database;
    Inventory::Initialize();
    const auto names = [] {
        std::string all;
        for (const Inventory::Item& item : Inventory::Instance()->Items()) all += item->Name() + " ";
        return all;
    };
    const auto lamp = std::make_shared<InventoryItem>("lamp"), torch = std::make_shared<InventoryItem>("torch");
    std::string recorded;
    Inventory::Events()->OnRemoveItem.Add(
        [&](const std::string& name, int index) { recorded = fmt::format("{} {}", name, index); });
    Inventory& inventory = *Inventory::Instance();
    // The second argument says whether the change is stored. "can" is only kept in memory, which
    // matters at the end of the test.
    inventory.Add("Key", true);
    inventory.Add("can", false);
    inventory.Add("rope", true);
    CHECK(names() == "Key can rope ");
    // Names are compared without regard to case, and the event reports the item's own spelling
    // with the index it had.
    inventory.Remove("ROPE", true);
    CHECK(recorded == "rope 2");
    inventory.Insert(1, lamp);
    // Swaps the places of the two items, so the lamp is at 0 when the torch replaces it.
    CHECK(inventory.Exchange("key", "LAMP"));
    CHECK(inventory.Replace("lamp", torch));
    CHECK(recorded == "lamp 0");
    CHECK(names() == "torch Key can ");
    inventory.Remove(1);  // without storing it
    {
        Errors errors;
        // These eight calls are all refused with one log line each: a duplicate, a null item, an
        // unknown name, two indexes past the end, a replacement that would create a duplicate, an
        // exchange with an unknown item, and a second Initialize(). Inserting at 2 fails although
        // there are two items, so Insert() can't append.
        inventory.Add("CAN", true);
        inventory.Add(nullptr);
        inventory.Remove("axe", true);
        inventory.Remove(2);
        inventory.Insert(2, lamp);
        CHECK(!inventory.Replace("torch", std::make_shared<InventoryItem>("CAN")));
        CHECK(!inventory.Exchange("torch", "axe"));
        Inventory::Initialize();
        CHECK(errors.lines.size() == 8);
    }
    CHECK(names() == "torch can ");
    inventory.Destroy();
    CHECK(!Inventory::Instance());
    Container::Dispose();
    Inventory::Initialize();
    // The stored changes were adding the key and the rope and removing the rope. The key's own
    // removal, the can and the torch weren't stored, so only the key returns.
    CHECK(names() == "Key ");
}

TEST_CASE("a quest item is copied above the interface, with its polygon where the active camera shows it") {
    // copy() sends the item through the script, so the check covers both the InventoryItem members
    // that Lua sees and the constructor that copies an item.
    Visit visit(Thing("cup", 0, 0), R"(import("Game", "DeduzUrazod.HiddenObjects")
        function copy(item)
            assert(item.Name == "cup" or item.ResourceKey.GroupName == "attic_quest_items")
            return InventoryItem(item)
        end)");
    // Replaces the reader that Visit has set, which is possible because the search scene is
    // already loaded.
    Template::SetReader([](const std::string&) {
        return std::optional<std::string>(
            R"({"path":"attic_quest_items","has":[{"is":"DeduzUrazod.ScenesManagerHelperBegin"},{"is":"Game.Canvas"},)"
            R"({"is":"DeduzUrazod.LocationScene"},{"is":"DeduzUrazod.Scene.SceneItems.SceneItemsCollection"},)"
            R"({"is":"DeduzUrazod.ScenesManagerHelperEnd"}]}
{"path":"attic_quest_items/lamp","pos":[50,25],"size":[20,20],"has":[)"
            R"({"is":"Game.Image","sprite":"attic_quest_items:lamp"},)"
            R"({"is":"DeduzUrazod.Scene.SceneItems.SceneItemSprite"},)"
            R"({"is":"DeduzUrazod.Polygon","polyPaths":[[{"x":10,"y":5}],[{"x":-51,"y":0}]]}]})");
    });
    const Task<bool> there = visit.scenes->LoadScene("attic_quest_items", {});
    visit.Run(30);
    REQUIRE(there.Result());
    // The sizes of the two cameras, 200 and 100, give the factor of 2 in the polygons below.
    Object& cameras = Object::Copy(
        Template::Parse("cameras", R"({"path":"cameras","has":[{"is":"DeduzUrazod.CameraTools.CameraManager",)"
                                   R"("cameras":["main","_topCamera"]}]}
{"path":"cameras/main","has":[{"is":"Game.Camera","size":200}]}
{"path":"cameras/_topCamera","has":[{"is":"Game.Camera","size":100}]})")
            ->Root(),
        nullptr);

    const auto attic = visit.scenes->GetSceneObject("attic_quest_items");
    SceneItemAbstract& lamp = *attic->Host().Get<SceneItemsCollection>()->Get("lamp");
    const auto copyOf = [&](const Inventory::Item& item) {
        Inventory::Item copy;
        REQUIRE(visit.search->Script().CallFunction("copy", Into(copy), item));
        return copy;
    };
    const Inventory::Item copy = copyOf(std::make_shared<InventoryItem>(lamp));
    SceneItemAbstract& shown = *copy->SceneItem();
    CHECK(&shown != &lamp);
    CHECK(shown.IsShown());
    CHECK(!lamp.IsShown());  // its scene is inactive
    CHECK(shown.Position() == lamp.Position());
    CHECK(shown.Sorting().SortingLayer() == Layer::OverUI);
    CHECK(shown.Sorting().OrderInLayer() == 10);

    const auto shape = [&] { return copy->PolygonePaths(); };
    using Shape = std::vector<PolygonPoints>;
    // The lamp is at (50, 25), so the point (10, 5) lies at (60, 30) and doubles to (120, 60). The
    // point (-51, 0) lies at (-1, 25) and becomes (-2, 50).
    CHECK(shape() == Shape{{{120, 60}}, {{-2, 50}}});
    shown.SetPosition({50.3f, 25.3f});
    // (-51 + 50.3) x 2 is -1.4, which becomes -1. Rounding down would give -2.
    CHECK(shape() == Shape{{{120, 60}}, {{-1, 50}}});  // fractions are truncated, also below zero
    shown.SetPosition({50, 25});
    shown.SetAngleSelf({0, 0}, 90);
    // A quarter turn anticlockwise makes (-5, 10) of (10, 5), which lies at (45, 35) and doubles
    // to (90, 70).
    CHECK(shape() == Shape{{{90, 70}}, {{100, -52}}});

    Errors errors;
    // This item is made from a name alone and has no scene item to copy. Copying still returns an
    // item, and the two requests that can't be met are logged instead of throwing.
    const Inventory::Item cup = copyOf(std::make_shared<InventoryItem>("cup"));
    CHECK(!cup->SceneItem());
    CHECK(cup->PolygonePaths().empty());
    CHECK(errors.lines == std::vector<std::string>{"InventoryItem: Can't clone not quest item \"cup\".",
                                                   "InventoryItem: Can't get polygone paths from item \"cup\"."});
    Destroy(cameras);
}

TEST_CASE("the name of a found object fades before the next one replaces it, unless a new search begins") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeLua, DescribeScripting, DescribeEngineEffects,
                   DescribeScenes, DescribeHiddenObjects});
    const auto file = Template::Parse("entry", R"({"path":"entry","has":[{"is":"Game.Text"},)"
                                               R"({"is":"DeduzUrazod.HiddenObjects.TaskTextBase","text":"."}]})");
    Object& entry = Object::Copy(file->Root(), nullptr);
    auto& task = *entry.Get<TaskTextBase>();
    int replaced = 0;
    // Marks the task, lets frames of 0.1 seconds pass, and resets it as a new search would. The
    // transparency is read before the reset, which restores it.
    const auto markFor = [&](int frames) {
        task.SetMarked([&] { ++replaced; });
        for (int i = 0; i < frames; ++i) {
            Frame next(0.1, 0.1);
            next.Animate();
            next.Finish();
        }
        const float alpha = entry.Get<Text>()->GetColor().a;
        task.ResetToDefault();
        return alpha;
    };
    CHECK(markFor(1) == doctest::Approx(0.6));
    // The reset came during the fade, so the callback is dropped. The total of 1 further down
    // shows that it doesn't come later either.
    CHECK(replaced == 0);
    // The name loses 0.4 in a frame, from 1 to 0.6 and 0.2. The third frame ends the fade and runs
    // the callback.
    CHECK(markFor(3) == doctest::Approx(0.2));
    CHECK(replaced == 1);
    CHECK(entry.Get<Text>()->GetColor().a == 1);
    Destroy(entry);
}

TEST_CASE("a panel switches between contents, and their items can be added and removed") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeLua, DescribeScripting, DescribeEngineEffects,
                   DescribeScenes, DescribeHiddenObjects});
    // The contents are children of the panel, and "list" already holds an item. "@find" stands
    // outside the panel and serves as the prefab that AddItem("find") copies.
    const auto file = Template::Parse(
        "panel", R"({"path":"panel","has":[{"is":"DeduzUrazod.HiddenObjects.TaskPanel","prefabs":"."},)"
                 R"({"is":"DeduzUrazod.HiddenObjects.PanelItemsPrefabsContainer","itemPrefabList":["@find"]}]}
{"path":"panel/list","has":[{"is":"DeduzUrazod.HiddenObjects.PanelContentBase"}]}
{"path":"panel/list/first","has":[{"is":"DeduzUrazod.HiddenObjects.PanelInventoryItem"}]}
{"path":"panel/finds","has":[{"is":"DeduzUrazod.HiddenObjects.PanelContentBase"}]}
{"path":"@find","has":[{"is":"Game.Image"},{"is":"DeduzUrazod.HiddenObjects.PanelInventoryItem","icon":"."}]}
)");
    Object& root = Object::Make("root");
    TaskPanel& panel = *Object::Copy(file->Root(), &root).Get<TaskPanel>();
    const auto shown = [&](const char* name) { return panel.GetContent(name)->Host().IsActive(); };
    CHECK((!shown("list") && !shown("finds")));
    panel.SwitchToContent("list");
    // Shows a content in addition to the current one, whereas SwitchToContent() also hides the
    // others.
    panel.SetContentActive("finds", true);
    CHECK((shown("list") && shown("finds")));
    panel.SwitchToContent("finds");
    CHECK((!shown("list") && shown("finds")));

    PanelContentBase& finds = *panel.GetContent("finds");
    CHECK(panel.GetContent("list")->Count() == 1);
    const int first = finds.AddItem("find")->ItemId(), second = finds.AddItem("find")->ItemId();
    CHECK((first == 0 && second == 1));
    finds.RemoveItem(first);
    // Ids aren't positions: the second item keeps its id of 1 although it is now the only one.
    CHECK(finds.ItemsCollection() == std::vector{finds.GetItem(second)});
    const int group = finds.AddGroup();
    finds.AddItemToGroup("find", group);
    finds.ClearGroup(group);
    // Clearing the group removed the item in it, but not the one that was added outside of it.
    CHECK(finds.Count() == 1);
    finds.Clear();
    // Clear() makes the ids of items start at 0 again. Those of groups go on, so an old group id
    // can't match a new group by accident.
    CHECK(finds.AddItem("find")->ItemId() == 0);
    CHECK(finds.AddGroup() == group + 2);
    {
        Errors errors;
        // An unknown content, prefab, group and item. Each is logged and otherwise ignored, so
        // "finds" is still shown afterwards.
        panel.SwitchToContent("shop");
        finds.AddItem("nothing");
        finds.AddItemToGroup("find", 99);
        finds.RemoveItem(7);
        CHECK(errors.lines.size() == 4);
    }
    CHECK(shown("finds"));

    PanelInventoryItem& cell = *finds.AddItem<PanelInventoryItem>("find");
    cell.EnablePreview(false);
    CHECK(cell.Host().IsActive());  // otherwise the drag would end
    cell.SetInventoryItem(std::make_shared<InventoryItem>("lamp"));
    CHECK(cell.Host().Get<Image>()->IsEnabled());

    LuaState script("panel");
    script.Set("panel", Ref<TaskPanel>(&panel));
    // TryGetContent() returns two values in Lua, the success and the content. The click handler
    // receives the cell, from which it reads the item's name.
    script.Run(R"(
        import("Game", "DeduzUrazod.HiddenObjects")
        local isThere, finds = panel:TryGetContent("finds")
        cell = finds:AddItem("find")
        local events = PanelInventoryItemEvents()
        events.OnClickEvent = function(touched, position) clicked = touched.InventoryItem.Name .. position.x end
        cell:SetInventoryItem(InventoryItem("lamp"), events)
    )",
               "panel");
    // The position is left at its default, and only the start of the text is compared, so the way
    // Lua prints the number doesn't matter.
    PointerEvent touch;
    script.Get("cell").To<Ref<PanelInventoryItem>>()->OnPointerClick(touch);
    CHECK(script.Get("clicked").To<std::string>().starts_with("lamp"));
    // Taking the item away switches the cell off, unlike EnablePreview(false) above.
    script.Run("cell:SetInventoryItem(nil) assert(not cell.Active and cell.InventoryItem == nil)", "panel");
    Destroy(root);
}
