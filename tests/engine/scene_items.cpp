/*
 * Builds small scenes from template text and checks how their items are touched, moved, hidden,
 * animated, carried on the cursor and pressed. The fixture makes a root with a scene, the polygon
 * components and a collection, adds a square for each requested item, and then initialises the
 * components in the order that the game needs. Touch tests ask the polygon controller for an id
 * and look it up in the polygon cache. Tests that depend on time or input open a frame of their
 * own and run the frame handlers by hand. The destructor destroys the loaded scenes, so that
 * nothing reaches the next test.
 */
#include "engine/application/descriptions.h"
#include "engine/core/app_global.h"
#include "engine/database/data_access.h"
#include "engine/effects/tavro_sprite.h"
#include "engine/scenes/items/frame_animation.h"
#include "engine/scenes/items/game_cursor.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/items/layout_position.h"
#include "engine/scenes/items/polygons.h"
#include "engine/scenes/items/scene_item_button.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/touch/input_manager.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "tests/database.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

struct Items : GameDatabase {
    // A frame without any duration that lasts as long as the fixture. Tests in which time has to
    // pass open a shorter-lived one on top of it.
    Frame frame{0, 0};
    Ref<Object> root;

    // Creates squares of 100 units at these lower left corners. Later ones lie above earlier ones.
    explicit Items(const std::vector<std::pair<std::string, Vector2>>& squares) {
        DescribeTypes(
            {DescribeBase, DescribeObjects, DescribeUi, DescribeScripting, DescribeEngineEffects, DescribeScenes});
        AppGlobal::CalcTouchPoly(1, 1);  // a finger covers 24 units around its centre
        std::string text =
            R"({"path":"root","has":[{"is":"DeduzUrazod.LocationScene"},{"is":"DeduzUrazod.PolygonsController"},)"
            R"({"is":"DeduzUrazod.PolygonsCache"},{"is":"DeduzUrazod.Scene.SceneItems.SceneItemsCollection"}]})";
        for (const auto& [name, position] : squares) {
            // Doubled braces come out of fmt::format as single ones. Each square is a line of its
            // own, and a name with a slash, such as "left out/Inside", puts it below another
            // square.
            text += fmt::format(
                "\n"
                R"({{"path":"root/{}","pivot":[0,0],"pos":[{},{}],"has":[)"
                R"({{"is":"DeduzUrazod.Scene.SceneItems.SceneItemMask"}},{{"is":"DeduzUrazod.Polygon","polyPaths":)"
                R"([[{{"x":0,"y":0}},{{"x":100,"y":0}},{{"x":100,"y":100}},{{"x":0,"y":100}}]],"Area":10000}}]}})",
                name, position.x, position.y);
        }
        root = &Object::Copy(Template::Parse("items", text)->Root(), nullptr);
        // Two loops instead of one, so that every component knows its scene before the first one
        // is initialised.
        for (auto* component : root->GetAllInChildren<IRequireSceneInstance>())
            component->SetSceneInstance(*root->Get<LocationScene>());
        for (auto* component : root->GetAllInChildren<IComponentInitOrder>()) component->OrderedInit();
    }
    // Each Destroy has to take its scene off the list, or the loop would not end. The list is read
    // anew each time because it shrinks.
    ~Items() {
        while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
    }
    // The name must exist, because the result is dereferenced without a check. Case doesn't
    // matter: "A" finds "a".
    SceneItemAbstract& Get(const std::string& name) { return *root->Get<SceneItemsCollection>()->Get(name); }
    // Gives the name of the item that a touch at this position would reach, or an empty string if
    // the controller's answer isn't in the cache.
    std::string Touch(Vector2 position) {
        const PolygonData* data =
            root->Get<PolygonsCache>()->Find(root->Get<PolygonsController>()->CalcTouchedItem(position));
        return data ? data->name : "";
    }
};

}  // namespace

TEST_CASE("a finger touches the topmost item under its centre, or else the one it covers most") {
    Items items({{"below", {0, 0}}, {"above", {50, 0}}, {"hidden", {300, 0}}, {"cover", {300, 0}}});
    CHECK(items.Touch({20, 50}) == "below");
    CHECK(items.Touch({60, 50}) == "above");
    // At x = 48 the centre lies within "below", from 0 to 100, but just left of "above", which
    // begins at 50.
    CHECK(items.Touch({48, 50}) == "below");   // although the finger covers more of the other one
    // The item ends at x = 150, so it is 10 units away and within the finger's reach of 24. At x =
    // 200 the distance is 50, and nothing is touched.
    CHECK(items.Touch({160, 50}) == "above");  // just beside it
    CHECK(items.Touch({200, 50}).empty());
    CHECK(items.Touch({350, 50}) == "cover");
    // A disabled item lets touches through to the one beneath it.
    items.Get("cover").SetDisabled(true);
    CHECK(items.Touch({350, 50}) == "hidden");
    // The item now spans 500 to 600. The old place gives "below" again, so the cached polygon has
    // followed the move.
    items.Get("above").SetPosition({500, 0});
    CHECK(items.Touch({60, 50}) == "below");
    CHECK(items.Touch({550, 50}) == "above");

    auto& controller = *items.root->Get<PolygonsController>();
    controller.SetEventsEnabled(false);
    CHECK(items.Touch({550, 50}).empty());
    int calls = 0;
    // The listed names can be touched although events are switched off, and clicking one of them
    // runs the callback. Names are matched without regard to case.
    CHECK(controller.SetAllowedPolygonNames([&calls] { ++calls; }, {"ABOVE"}));
    InputSystem::InputManager::Events().scene.click.Raise({550, 50});
    InputSystem::InputManager::Events().scene.click.Raise({20, 50});
    // The second click landed on "below", which isn't among the allowed names.
    CHECK(calls == 1);
    CHECK(items.Touch({550, 50}) == "above");
    CHECK(items.Touch({20, 50}).empty());
}

namespace {

struct Corners final : ClickableObjectsCollectionTemplate<Polygon> {
    std::string touched;
    // Returning false keeps a polygon out of the collection, but not the children of its object:
    // "Inside" is still found.
    bool CustomProcessing(Polygon& corner) override { return corner.Host().Name() != "left out"; }
    // Contains comes first because Get logs an error for an unknown id, such as the -1 that is
    // raised below.
    void OnClick(int id) override { touched += "click " + (Contains(id) ? Get(id)->Host().Name() : "none") + " "; }
    void OnDragBegin(int) override { touched += "drag "; }
    void OnDragEnd(int) override { touched += "end "; }
    static void Describe() {
        Class<Corners> c("Test.Corners");
        c.bases<Component>();
    }
};

}  // namespace

TEST_CASE("a collection finds objects of its class by name or id, and learns which one is touched") {
    Items items({{"left out", {0, 0}}, {"left out/Inside", {200, 0}}, {"last", {500, 0}}});
    DescribeTypes({Corners::Describe});
    auto& corners = items.root->Add<Corners>();
    CHECK(corners.Objects().size() == 2);
    CHECK_FALSE(corners.Contains("left out"));
    const Ref<Polygon> inside = corners.Get("INSIDE");
    REQUIRE(inside);
    CHECK(corners.Get(inside->Host().Id()) == inside);

    auto& controller = *items.root->Get<PolygonsController>();
    controller.onClickEvent.Raise(inside->Host().Id());
    controller.onClickEvent.Raise(-1);
    controller.onDragBeginEvent.Raise(-1);
    controller.onDragEndEvent.Raise(-1);
    CHECK(corners.touched == "click Inside click none drag end ");

    // The collection forgets a destroyed object, so the same name that worked above now gives null
    // and an error.
    Destroy(inside->Host());
    const Errors errors;
    CHECK_FALSE(corners.Get("inside"));
    CHECK_FALSE(corners.Get(7));
    CHECK(errors.lines == std::vector<std::string>{"Corners: There is no object with name inside!",
                                                   "Corners: There is no object with id 7!"});
}

TEST_CASE("items can rotate about a point without changing their position, and can be reset") {
    Items items({{"a", {100, 0}}});
    SceneItemAbstract& a = items.Get("A");
    const Vector2 position = a.Position();
    // The point lies 100 units to the left of the item. A quarter turn takes the offset (100, 0)
    // to (0, 100), so the object ends up at the position plus (-100, 100), while Position() stays
    // as it was.
    a.SetAngle(position - Vector2(100, 0), 90);
    CHECK(a.Position() == position);
    CHECK((a.Host().WorldPosition() - (position + Vector2(-100, 100))).Length() < 0.01f);
    a.SetCenterPosition({0, 0});
    CHECK(a.CenterPosition().Length() < 0.01f);
    a.ResetToDefault();
    CHECK(a.Position() == position);
    CHECK(a.Host().Rotation() == 0);
    // With the pivot at the lower left corner, the centre of a 100 unit square is 50 units further
    // along both axes.
    CHECK((a.CenterPosition() - (position + Vector2(50, 50))).Length() < 0.01f);
}

TEST_CASE("polygons of items have whole coordinates, even if the items are moved and rotated") {
    Items items({{"a", {100.7f, 50.2f}}});
    // Gives the second corner, which is (100, 0) within the item. It reads the cache on each call,
    // so it sees the polygon after every change.
    const auto corner = [&items] { return items.root->Get<PolygonsCache>()->All()[0].paths[0][1]; };
    // The sum is (200.7, 50.2), and the fractions are cut off.
    CHECK(corner() == Vector2(200, 50));
    items.Get("a").SetPosition({-0.5f, -100});
    // -0.5 + 100 is 99.5, which becomes 99.
    CHECK(corner() == Vector2(99, -100));
    items.Get("a").SetPosition({100, 100});
    items.Get("a").SetAngle({100, 100}, 90);
    // The quarter turn takes the corner to (100, 200) on paper, but the computed values fall just
    // short of that.
    CHECK(corner() == Vector2(99, 199));  // slightly less before it is truncated
}

TEST_CASE("hidden and disabled items stay so after a reset") {
    Items items({{"a", {0, 0}}, {"b", {0, 0}}});
    items.Get("a").Hide();
    items.Get("b").Disable();
    // Disabling twice has to leave the item disabled, not switch it back.
    items.Get("b").Disable();
    CHECK(DataAccess::SceneValueGet({}, "root", "a", {}, "item_vis").To<bool>() == false);
    CHECK(DataAccess::SceneValueGet({}, "root", "b", {}, "item_dis").To<bool>());
    // This shows the item for the moment without changing the stored value, so the reset hides it
    // again.
    items.Get("a").SetShown(true);
    items.root->Get<LocationScene>()->ResetState();
    CHECK(!items.Get("a").IsShown());
    CHECK(items.Get("b").Disabled());
}

TEST_CASE("an item that is no longer highlighted keeps its colours when its picture changes") {
    const Items items({});
    Object& cup = Object::Make("cup", items.root.Get());
    auto& picture = cup.Add<TavroSprite>();
    auto& item = cup.Add<SceneItemSprite>();
    item.SetHighlightIntensity(1.4f);
    CHECK(picture.GetMaterial());
    item.SetHighlightIntensity(0);
    item.SetSprite("full");
    // A highlight gives the picture a material of its own. Once the intensity is back at 0,
    // changing the sprite must not bring that material back.
    CHECK_FALSE(picture.GetMaterial());
    CHECK(item.HighlightIntensity() == 0);
}

TEST_CASE("frame animations follow their playlist, and one without frames ends at once") {
    struct {
        const char* what;
        const char* fields;
        // Numbers count through the playlist from 0: block "a" has frames 0 to 2 and "b" has 3 and
        // 4. There and back within one block keeps counting, up to 5 for three frames played
        // twice, and so does an endless block. If the whole playlist goes there and back, the
        // numbers themselves run backwards, with the last frame shown twice.
        std::vector<int> frames;  // after each 0.1 s; -1 after the end
    } const cases[] = {
        {"once", R"("playlist":[{"Name":"a","Fps":10}])", {1, 2, -1}},
        {"there and back", R"("playlist":[{"Name":"a","Fps":10,"Loops":2,"PingPong":true}])", {1, 2, 3, 4, 5, -1}},
        {"backwards and again", R"("Loops":2,"Reverse":true,"playlist":[{"Name":"a","Fps":10}])", {1, 0, 2, 1, 0, -1}},
        {"quickly", R"("playlist":[{"Name":"a","Fps":20}])", {2, -1}},
        {"for ever", R"("playlist":[{"Name":"a","Fps":10,"Loops":0}])", {1, 2, 3, 4}},
        {"two blocks", R"("playlist":[{"Name":"a","Fps":10},{"Name":"b","Fps":10}])", {1, 2, 3, 4, -1}},
        {"the whole there and back",
         R"("Loops":2,"PingPong":true,"playlist":[{"Name":"a","Fps":10},{"Name":"b","Fps":10}])",
         {1, 2, 3, 4, 4, 3, 2, 1, 0, -1}},
        {"without frames, once", R"("playlist":[{"Name":"none","Fps":10}])", {-1}},
        {"without frames, for ever", R"("Loops":0,"playlist":[{"Name":"none","Fps":10}])", {0, 0}},
    };
    Items items({});
    for (const auto& [what, fields, frames] : cases) {
        CAPTURE(std::string(what));
        // The fields of the case are pasted behind the blocks, so they can set the playlist as
        // well as the options of the whole animation.
        const auto made = Template::Parse(
            "frames",
            fmt::format(
                R"({{"path":"f","has":[{{"is":"Game.Image"}},{{"is":)"
                R"("DeduzUrazod.Scene.SceneItems.SceneItemAnimation",)"
                R"("blocks":[{{"name":"a","group":"g","frames":["1","2","3"]}},{{"name":"b","group":"g","frames":["4","5"]}},{{"name":"none"}}],{}}}]}})",
                fields));
        auto& animation = *Object::Copy(made->Root(), items.root.Get()).Get<SceneItemAnimation>();
        // The fixture initialised its components before this object existed, so it has to be done
        // by hand.
        animation.OrderedInit();
        int ends = 0;
        animation.OnComplete = [&ends] { ++ends; };
        animation.Play();
        for (const int frame : frames) {
            // Slightly more than 0.1 s, so that rounding can't leave a step just short of the next
            // frame. Over the ten steps of the longest case this adds up to 0.001 s, far less than
            // a frame.
            Frame next(0.1001, 0.1001);
            TheFrameHandlers().RunFirstUpdates();
            TheFrameHandlers().RunUpdates();
            CHECK((animation.IsPlaying() ? animation.CurrentFrame() : -1) == frame);
        }
        // The comparison counts as 1 or 0: a case that ends must call OnComplete exactly once, and
        // an endless one not at all.
        CHECK(ends == (frames.back() == -1));
        // Removes the animation before the next case runs the same handlers, and before the
        // counter that its callback refers to goes out of scope.
        Destroy(animation.Host());
    }
}

TEST_CASE("an item on the cursor is shown above everything, and is restored when it returns") {
    // The least that an inventory item needs here: it takes its name from the scene item that it
    // stands for.
    struct Thing : IInventoryItem {
        Ref<SceneItemAbstract> shown;
        explicit Thing(SceneItemAbstract& item) : shown(&item) {}
        const std::string& Name() const override { return shown->Name(); }
        bool IsQuestItem() const override { return false; }
        Ref<SceneItemAbstract> SceneItem() const override { return shown; }
    };
    struct Cursor : Owner, IGameCursor {
        std::shared_ptr<IInventoryItem> held;
        std::shared_ptr<IInventoryItem> ItemOnCursor() const override { return held; }
        bool HasCursorItemFromInventory() const override { return false; }
        bool HasCursorOver(CursorOverType type) const override { return type == CursorOverType::Scene; }
        void SetItem(std::shared_ptr<IInventoryItem> item) override { held = std::move(item); }
        void RemoveItem() override { held = nullptr; }
    };
    struct Kitchen : LocationScene {
        // Mutable because GameCursor() is const but has to hand out a cursor that can be changed.
        mutable Cursor cursor;
        IGameCursor* GameCursor() const override { return &cursor; }
        static void Describe() { Class<Kitchen>("Test.Kitchen").bases<LocationScene>(); }
    };
    Items items({{"cup", {0, 0}}, {"pot", {300, 0}}});
    DescribeTypes({Kitchen::Describe});
    Kitchen& kitchen = items.root->Add<Kitchen>();
    SceneItemAbstract& cup = items.Get("cup");
    const auto thing = std::make_shared<Thing>(cup);
    const Vector2 before = cup.Position();

    kitchen.SetItemOnCursor(thing, true);
    CHECK(kitchen.ItemOnCursor() == thing);
    LuaState script("cursor");
    // Passed as the base class, so that the script uses the properties that any location scene
    // offers.
    script.Set("kitchen", Ref<LocationScene>(&kitchen));
    script.Run(R"(
        local cursor = kitchen.GameCursor
        assert(cursor.ItemOnCursor.Name == "cup" and cursor:HasCursorOver(0) and not cursor:HasCursorOver(2))
        assert(not kitchen.InventoryView)
    )",
               "test");
    CHECK(cup.Sorting().SortingLayer() == Layer::OverUI);
    // Moves the cup away from its origin, so that the check after its return has something to
    // prove.
    cup.SetPosition({500, 500});
    {
        Errors errors;
        kitchen.SetItemOnCursor(thing, true);
        CHECK(errors.lines ==
              std::vector<std::string>{"Method 'SetItemOnCursor' in scene 'root' called with the same item!"});
    }
    kitchen.SetItemOnCursor(std::make_shared<Thing>(items.Get("pot")), true);  // the first one is returned
    CHECK(cup.Position() == before);
    CHECK(cup.Sorting().SortingLayer() == Layer::Main);

    SceneItemAbstract& pot = items.Get("pot");
    pot.SetPosition({500, 500});
    // The pot goes back to (300, 0), where it was before it was taken, and is hidden there.
    kitchen.DropItemFromCursor(CursorItemDropTypes::DropToOriginAsInactive);
    CHECK(!kitchen.ItemOnCursor());
    CHECK(!pot.IsShown());
    CHECK(pot.Position() == Vector2(300, 0));
    std::string recorded;
    kitchen.SetItemOnCursor(thing, [&](const auto&) { recorded += "set "; },
                            [&](const auto&) { recorded += "dropped"; });
    cup.SetPosition({500, 500});
    // A plain drop leaves the item where it is, at (500, 500), unlike the drop to its origin
    // above.
    kitchen.DropItemFromCursor(CursorItemDropTypes::Drop);
    CHECK(recorded == "set dropped");
    CHECK(cup.Position() == Vector2(500, 500));
}

TEST_CASE("a scene's button looks pressed only while the touch that began on it is still inside") {
    Items items({});
    const auto file =
        Template::Parse("button", R"({"path":"b","pivot":[0,0],"size":[100,100],"has":[{"is":"Game.Image"},)"
                                  R"({"is":"DeduzUrazod.Scene.SceneItems.SceneItemButton",)"
                                  R"("highlighted":"lit","pressed":"down"},{"is":"DeduzUrazod.Polygon","polyPaths":)"
                                  R"([[{"x":0,"y":0},{"x":100,"y":0},{"x":100,"y":100},{"x":0,"y":100}]]}]}
{"path":"b/lit"}
{"path":"b/down"})");
    auto& button = *Object::Copy(file->Root(), items.root.Get()).Get<SceneItemButton>();
    LocationScene& scene = *items.root->Get<LocationScene>();
    // The cache was filled before the button was copied into the scene. Without a second run,
    // touches wouldn't find the button's polygon.
    items.root->Get<PolygonsCache>()->OrderedInit();
    button.SetSceneInstance(scene);
    button.OrderedInit();
    scene.Activate();
    Object::Make("input").Add<InputSystem::InputManager>();
    // Runs one whole frame and then tells which pictures are visible, so calling it twice isn't
    // the same as calling it once. The names are joined, so two pictures shown at once would give
    // something like "owndown" and fail the check.
    const auto shown = [&] {
        Frame next(0.01, 0.01);
        // The input has to be taken in before the handlers run, or they would see the state of the
        // previous frame.
        TheInput().BeginFrame();
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunEarlyUpdates();
        TheFrameHandlers().RunUpdates();
        std::string pictures = button.Host().Get<Image>()->IsEnabled() ? "own" : "";
        for (const Object* picture : button.Host().Children()) pictures += picture->IsActive() ? picture->Name() : "";
        return pictures;
    };
    // The button covers 0 to 100, so the first point is its middle and the second lies 150 units
    // beyond its edge.
    const Vector2 on = TheScreen().ToPixels({50, 50}), beside = TheScreen().ToPixels({250, 50});
    CHECK(shown() == "own");
    TheInput().Press('a', on);
    CHECK(shown() == "down");
    TheInput().Move('a', beside);
    CHECK(shown() == "own");
    TheInput().Move('a', on);
    CHECK(shown() == "down");
    TheInput().Release('a', on);
    // The touch is over but its last position is still on the button, which therefore looks
    // highlighted rather than normal.
    CHECK(shown() == "lit");
    scene.LoseFocus();  // a window opened
    CHECK(shown() == "own");
    scene.GainFocus();
    CHECK(shown() == "lit");

    shown();
    TheInput().Press('a', beside);
    shown();
    TheInput().Move('a', on);
    CHECK(shown() == "own");  // the touch began elsewhere
    TheInput().Release('a', on);
    CHECK(shown() == "lit");
    // A fixed state wins over touches. As there is no picture for it, the button falls back to its
    // own.
    button.SetFixedState(SceneItemButton::State::Disabled);  // the button has no picture for this state
    TheInput().Press('a', on);
    CHECK(shown() == "own");
    button.ResetFixedState();
    // The touch is still down, but it began while the state was fixed, so the button is
    // highlighted and not pressed.
    CHECK(shown() == "lit");
    TheInput().Release('a', on);
    // A last frame, so that the release is handled before the test ends.
    shown();
}
