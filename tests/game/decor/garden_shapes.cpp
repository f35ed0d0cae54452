// Gardens, and the edges of other screens, on displays of every shape.
#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "game/decor/decor_locations_manager.h"
#include "game/decor/ui_decor_location.h"
#include "game/tutorial/tutorial.h"
#include "platform/render/sprites.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"
#include "platform/ui/pointers.h"
#include "tests/game/full_game.h"

using namespace Game;

namespace {

// Starts the whole game and brings it to the main screen, where the gardens are. The tests change
// the size of the display, which is shared by all games in the process.
struct GardenScreen : FullGame {
    GardenScreen() {
        // The switch runs on its own, so the constructor has to let game time pass before a test
        // looks for objects of the new scene.
        Container::Get<IScenesManager>()->SwitchScene("main_screen").RunDetached();
        Wait(2);
    }
    // Puts back the size for the tests that follow, since TheScreen outlives this game.
    ~GardenScreen() { TheScreen().SetPixels(Screen::reference); }
    // Searches again at each call, because the garden on the screen changes with NextLocation. The
    // current scene must contain a garden: the result is dereferenced without a check.
    UiDecorLocation& Garden() const {
        const auto scene = Container::Get<IScenesManager>()->CurSceneObject();
        return *scene->Host().GetInChildren<UiDecorLocation>();
    }
    // Returns whether the middle of the object isn't covered.
    static bool CanTouch(const Object& object) {
        const Vector2 pixel = TheScreen().ToPixels(object.ToWorld(object.Rectangle().Center()));
        const std::vector<Object*> hits = ThePointers().HitsAt(pixel);
        // The first hit is the one that would receive the touch. It may be a part of the object,
        // or something around it that takes touches on its behalf, so both directions count. No
        // hit at all means false.
        return !hits.empty() && (hits[0]->IsWithin(object) || object.IsWithin(*hits[0]));
    }
};

// Searches the vertices that the recording device holds, so a picture has to be drawn first. With
// any other device the cast throws std::bad_cast. The point must be in the coordinates of the
// vertices: the caller passes canvas units measured from the middle, not pixels of the display.
bool IsPainted(Vector2 pixel) {
    const auto& vertices = dynamic_cast<const gfx::Recorder&>(gfx::TheDevice()).vertices;
    for (size_t quad = 0; quad < vertices.size(); quad += 4) {
        // Corners 0 and 2 of a quad lie opposite each other. Sorting their coordinates gives a
        // valid rectangle for mirrored pictures too, whose first corner is on the other side.
        const auto [left, right] = std::minmax(vertices[quad].x, vertices[quad + 2].x);
        const auto [low, high] = std::minmax(vertices[quad].y, vertices[quad + 2].y);
        const bool isClear = vertices[quad].color >> 24 < 255;  // such as the shade behind windows
        if (!isClear && Rect{left, low, right - left, high - low}.Contains(pixel)) return true;
    }
    return false;
}

}  // namespace

TEST_CASE("panels at an edge avoid the notch, even after the device was rotated") {
    // One area for each orientation: the first leaves a tenth free at the top, the second a tenth
    // at the left. They are set before the game starts, so that its first layout already uses
    // them.
    TheEnvironment().answers["phone.SafeArea"] =
        R"([{"width": 1, "height": 0.9}, {"x": 0.1, "width": 0.9, "height": 1}])";
    const GardenScreen game;
    // World coordinates begin in the middle of the canvas, so its upper edge is at half its
    // height. The result is the gap between that edge and the top of the panel.
    const auto above = [](const char* name) {
        const Object& panel = *app::FindVisible(name);
        return TheScreen().CanvasSize().y / 2 - panel.ToWorld({0, panel.Rectangle().YMax()}).y;
    };
    CHECK(above("topBar") == doctest::Approx(0.1f * TheScreen().CanvasSize().y));
    // Held sideways, the notch is at the left and the full height is usable, so the gap must close
    // again.
    TheScreen().SetPixels({1536, 768});
    CHECK(above("topBar") == doctest::Approx(0));
}

TEST_CASE("screens reach the edges of the tallest and the widest devices") {
    TheEnvironment().remote["event_merge_miner"] = R"({"active": 1, "start_level": 1})";
    FullGame game("WinMergeMinerIntro");
    const auto enter = [&game](const std::string& scene) {
        Container::Get<IScenesManager>()->SwitchScene(scene).RunDetached();
        game.Wait(2);
    };
    Container::Get<ITutorial>()->SetCompleted("*");  // or its texts cover the lower edge
    game.Wait(0.6);
    // Raises the event directly, so this step doesn't depend on whether a touch would reach the
    // button.
    app::FindVisible("btnOk")->Get<Button>()->OnClick.Raise();
    game.Wait(3);
    for (const std::string scene : {"merge_miner", "boardgame_ms", "merge_game", "main_screen"}) {
        CAPTURE(scene);
        // The button of the intro may already have led to the first scene, and then there is no
        // need to switch.
        if (!app::FindVisible(scene)) enter(scene);
        REQUIRE(app::FindVisible(scene));
        for (const Vector2 size : {Vector2(904, 2316), Vector2(2640, 1080)}) {
            CAPTURE(size.x);
            TheScreen().SetPixels(size);
            // The layout has to adapt to the new size before the picture is taken, and IsPainted
            // reads what Picture has drawn.
            game.Wait(0.1);
            game.app->Picture();
            // One unit inside the canvas. With a canvas of 1000 by 2000, edge is (499, 999), and
            // the side (-1, 0.3) becomes the point (-499, 299.7) at the left edge, somewhat off
            // the middle.
            const Vector2 edge = TheScreen().CanvasSize() / 2 - Vector2(1, 1);
            for (const Vector2 side : {Vector2(-1, 0.3f), Vector2(1, 0.3f), Vector2(0.3f, -1), Vector2(0.3f, 1)})
                CHECK(IsPainted(edge * side));
        }
        // The next scene is entered at the usual size again, and the last round leaves that size
        // to other tests.
        TheScreen().SetPixels(Screen::reference);
    }
}

// Pictures keep their proportions: if they didn't match those of their place, the picture would be too narrow.
TEST_CASE("pictures that continue mirrored beside a screen leave no gap") {
    const FullGame game;
    // The height of each place, for a width of 1152.
    const std::pair<std::string, float> heights[] = {{"merge_miner_1:scenery", 1712},  {"merge_miner_1:gate", 520},
                                                     {"merge_miner_win:scenery", 700}, {"merge_miner_win:sides", 1000},
                                                     {"golden_pass_win:scenery", 700}, {"golden_pass_win:sides", 1000},
                                                     {"boardgame_ms:blanket", 1712},   {"loading:calm", 1712}};
    for (const auto& [name, height] : heights) {
        CAPTURE(name);
        const auto picture = gfx::FindSprite(name);
        REQUIRE(picture);
        // Only the proportions count, so a picture may be stored at another resolution: 576 by 856
        // would fit a place of 1152 by 1712.
        CHECK(picture->size.x / picture->size.y == doctest::Approx(1152 / height));
    }
}

TEST_CASE("a double tap on a garden's sign starts the work there, even if the garden moves under the finger") {
    for (const Vector2 size : {Vector2(1080, 2520), Vector2(2400, 1080)}) {
        CAPTURE(size.x);
        GardenScreen game;
        Container::Get<ITutorial>()->SetCompleted("*");
        TheScreen().SetPixels(size);
        game.Wait(0.5);
        const Object& sign = *app::FindVisible("stage_path/actionSpot");
        // Calculated once, before the first tap. The second tap goes to the same pixel, although
        // the first may have set the garden in motion.
        const Vector2 pixel = TheScreen().ToPixels(sign.ToWorld(sign.Rectangle().Center()));
        for (int tap = 0; tap < 2; tap++) {
            TheInput().Press(1, pixel);
            game.Wait(0.03);
            TheInput().Release(1, pixel);
            game.Wait(0.15);
        }
        game.Wait(0.5);
        // A second tap that cancelled the work would bring the play button back.
        CHECK_FALSE(app::FindVisible("btnPlay"));
    }
}

TEST_CASE("the garden's buttons work while a thumb moves at the edge of the screen") {
    GardenScreen game;
    const Vector2 edge{8, TheScreen().Pixels().y * 0.6f};
    // Pointer 7 stays down until the end of the test, so the button is clicked while another
    // finger is held and has moved.
    TheInput().Press(7, edge);
    game.Wait(1);
    TheInput().Move(7, edge + Vector2(6, 60));
    game.Wait(1);
    app::FindVisible("btnCollections")->Get<Button>()->Click();
    game.Wait(1);
    CHECK(app::FindVisible("WinCollections"));
    TheInput().Release(7, edge);
}

TEST_CASE("all signs of all gardens can be tapped on every screen shape, and so can their stages") {
    GardenScreen game;
    const Object& events = *app::FindVisible("eventsAnim");  // as large as the buttons of all live events
    // Subtracted from the centre of the buttons, it gives the middle of their left edge.
    const Vector2 half = {events.Size().x / 2, 0};
    const auto gardens = Container::Get<IDecorLocationsManager>();
    const Vector2 sizes[] = {{768, 1536},  {1080, 2400}, {1080, 1920}, {904, 2316}, {1536, 2048},
                             {1812, 2176}, {2076, 2152}, {1280, 800},  {2400, 1080}};
    // There is no current location after the last garden, which ends the loop.
    while (gardens->CurrentLocation()) {
        CAPTURE(gardens->CurrentLocation()->ResId);
        while (!gardens->IsCurrentLocationFinished()) {
            // Collected again after each completed stage. The position in this list serves as the
            // stage number below, so the order of the children must be that of the stages.
            const std::vector<UiDecorStage*> stages = game.Garden().Host().GetAllInChildren<UiDecorStage>();
            std::optional<int> next;
            for (int stage = 0; stage < std::ssize(stages); stage++) {
                if (!stages[stage]->Active()) continue;
                CAPTURE(stage);
                next = stage;
                for (const Vector2 size : sizes) {
                    CAPTURE(size.x);
                    TheScreen().SetPixels(size);
                    game.Wait(0.05);
                    const Object& sign = stages[stage]->ActionSpot().Host();
                    CHECK(game.CanTouch(sign));
                    const Rect seen = sign.RectangleIn(game.Garden().Host());
                    // The garden is centred, so the sign may reach half the canvas width to either
                    // side. With a half width of 540, a sign from -500 to -380 gives 500 and fits.
                    CHECK(std::max(-seen.x, seen.XMax()) <= TheScreen().CanvasSize().x / 2);
                    const Rect aside = events.RectangleIn(game.Garden().Host());
                    constexpr float price = 30;  // above the sign
                    // The sign either ends to the left of the event buttons, or stays below them
                    // together with its price. The inner parentheses are needed because doctest
                    // can't take an || apart.
                    CHECK((seen.XMax() < aside.x || seen.YMax() + price < aside.y));
                    game.Garden().OnClickActionSpot(stage);
                    game.Wait(0.6);
                    const Vector2 left = TheScreen().ToPixels(events.ToWorld(events.Rectangle().Center() - half));
                    CHECK(left.x >= TheScreen().Pixels().x);  // the buttons have slid out completely
                    // The device is rotated meanwhile, and back.
                    for (const Vector2 held : {Vector2(size.y, size.x), size}) {
                        // For 1080 by 2400 this is first 2400 by 1080 and then the original size,
                        // while the stage stays open. Both of its buttons must be uncovered each
                        // time.
                        TheScreen().SetPixels(held);
                        game.Wait(0.3);
                        CHECK(game.CanTouch(stages[stage]->ActionSpot().Icon()));
                        CHECK(game.CanTouch(stages[stage]->RestoreSpot()));
                    }
                    // The second call closes the stage again. The next size begins with the check
                    // of the sign, which needs the garden as it was before.
                    game.Garden().OnClickActionSpot(stage);
                    game.Wait(0.6);
                }
            }
            // An unfinished garden without an active sign ends the test here, instead of repeating
            // the loop for good.
            REQUIRE(next);
            gardens->CompleteStage(*next);
            // The stage was completed through the manager and not on the screen, so the signs are
            // brought up to date before they are collected again.
            game.Garden().UpdateStages();
        }
        gardens->NextLocation();
        game.Wait(0.5);
    }
}
