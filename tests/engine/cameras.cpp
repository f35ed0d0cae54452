/*
 * Tests cameras, their effects and an item that fits the view, through C++ calls and Lua scripts.
 * Studio builds a small scene and copies two cameras from a template. To judge the effects,
 * PaintCanvases fills a new draw list each time, and the tests look for grey materials or dark
 * quads in it.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/scenes/camera_effects.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/flashlight.h"
#include "engine/scenes/items/scene_item.h"
#include "engine/scripting/lua_script_helper.h"
#include "platform/objects/template.h"
#include "platform/render/material.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/painter.h"
#include "tests/logged.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;

namespace {

// Two cameras, and a picture that the first one shows.
struct Studio : EmptyPage {
    gfx::Recorder device;
    Ref<Object> cameras;

    Studio() {
        // The template below names its components as text, so their types have to be described
        // first.
        DescribeTypes({DescribeScripting, DescribeEngineEffects, DescribeScenes});
        gfx::SetDevice(&device);
        const auto picture = gfx::MakeSprite(gfx::Pixels(4, 4));
        gfx::SetSprites([picture](std::string_view) { return picture; });
        Object& scene = Object::Make("scene");
        scene.Add<Canvas>().PutInScene();
        Object& seen = Object::Make("picture", &scene);
        seen.SetSize({4, 4});
        seen.Add<Image>().SetSprite("picture");
        // The tests build on these numbers: top has half the size of main, and its layers value 32
        // is 1 << 5, the bit of layer 5.
        cameras = &Object::Copy(
            Template::Parse("cameras", R"({"path":"cameras","has":[{"is":"DeduzUrazod.CameraTools.CameraManager",)"
                                       R"("cameras":["main","top"]}]}
{"path":"cameras/main","has":[{"is":"Game.Camera","size":100},{"is":"DeduzUrazod.CameraTools.CameraEffects"},)"
                                       R"({"is":"DeduzUrazod.CameraTools.GrayscaleEffect"},)"
                                       R"({"is":"DeduzUrazod.CameraTools.FlashlightEffect"}]}
{"path":"cameras/top","has":[{"is":"Game.Camera","size":50,"layers":32}]})")
                ->Root(),
            nullptr);
    }
    ~Studio() {
        // The objects go first, while the sprites and the device still exist. The device is a
        // member of this struct, so the global pointer to it must be cleared before it is
        // destroyed.
        Clear();
        gfx::SetSprites(nullptr);
        gfx::SetDevice(nullptr);
    }
};

}  // namespace

TEST_CASE("a camera stays inside its scene, at whole units") {
    struct {
        // With half the view at 3.5, the center may lie from 3.5 to 6.5 in a scene of 10. So 3.2
        // becomes 3.5 and is rounded inward to 4, and 7 becomes 6.5 and then 6. A view of 16
        // doesn't fit into 10 at all; there the lower edge decides, 0 + 8 = 8. The last scene
        // starts at 5, so 5 + 2 = 7.
        float at, half, from, length, kept;
    } const cases[] = {
        {3.2f, 3.5f, 0, 10, 4}, {7, 3.5f, 0, 10, 6}, {5, 3.5f, 0, 10, 5}, {0, 8, 0, 10, 8}, {0, 2, 5, 9, 7}};
    for (const auto& [at, half, from, length, kept] : cases) {
        const Vector2 position =
            CameraManager::ValidateCameraPosition({at, at}, {half, half}, {from, from, length, length});
        CHECK(position == Vector2(kept, kept));
    }
}

TEST_CASE("scripts access cameras by name, and enable effects on them") {
    Studio studio;
    LuaScriptHelper script;
    std::vector<std::string> wrong;
    // Puts the imports and check before each script. check raises a Lua error on a mismatch, which
    // ends up in the log, so no lines means that all checks held.
    const auto run = [&](std::string_view lua) {
        Errors errors;
        script.DoScript(std::string(R"(import("Game", "DeduzUrazod.CameraTools") import("Game", "Game")
            local cameras = CameraManager
            local function check(what, is, wanted) if is ~= wanted then error(what .. ": " .. tostring(is)) end end )") +
                            std::string(lua),
                        "cameras");
        return errors.lines;
    };
    // The steps depend on each other. 20 units under main are 10 under top, as 50 / 100 = 0.5,
    // which must be checked before AdjustToMainCamera makes top as large as main. The last check
    // goes through main and so needs it active again.
    CHECK(run(R"(
        check("active", cameras.ActiveCameraName, "main")
        check("layer", cameras.GetCameraLayer("top"), 5)
        check("by layer", cameras.GetCameraForLayer(5), cameras.GetCamera("top"))
        local position, scale = cameras.TransformPosition("main", "top", Vector2(20, 0))
        check("position", math.floor(position.x + 0.5), 10)
        check("scale", scale, 0.5)
        cameras.SetCameraFlip("top", true, false)
        check("mirrored", cameras.GetCameraFlip("top"), Vector2(-1, 1))
        check("not mirrored", cameras.GetActiveCameraFlip(), Vector2(1, 1))
        cameras.AdjustToMainCamera("top")
        check("size", cameras.GetCamera("top").Size, 100)
        cameras.SetActiveCamera("top")
        check("active layer", cameras.GetActiveCameraLayer(), 5)
        cameras.SetMainCameraAsActive()
        check("there and back", cameras.WorldToScreenPoint("main", cameras.ScreenToWorldPoint(Vector2(0, 0))), Vector2(0, 0))
        )")
              .empty());
    CHECK(run(R"(check("unknown", cameras.GetCameraLayer("none"), -1))") ==
          std::vector<std::string>{"CameraManager: There is no registered camera with name 'none'!"});

    CHECK(run(R"(import("Game", "DeduzUrazod.Scene")
        SceneTools.SetLayer(cameras.GetCamera("top").Host, "Closeup"))")
              .empty());
    CHECK(CameraManager::GetCamera("top")->Host().Layer() == 5);
    CHECK(run(R"(import("Game", "DeduzUrazod.Scene")
        SceneTools.SetLayer(cameras.GetCamera("top").Host, "Cellar"))") ==
          std::vector<std::string>{"SetLayer for 'top': There is no layer with name 'Cellar'!"});
    CHECK(CameraManager::GetCamera("top")->Host().Layer() == 5);

    // Paints anew and counts the batches drawn in grey. The scene has one picture, so the tests
    // expect 0 or 1.
    const auto greys = [] {
        gfx::DrawList list;
        PaintCanvases(list);
        return std::ranges::count_if(list.batches, [](const gfx::Batch& batch) {
            return batch.material && batch.material->HasKeyword("EFFECT_GRAYSCALE");
        });
    };
    CHECK(greys() == 0);
    CHECK(run(R"(CameraEffects.GetInstance("main"):GetEffect("GrayscaleEffect").Enabled = true)").empty());
    CHECK(greys() == 1);
    // Reaches the same effect as GetInstance does above, so this switches off what that switched
    // on.
    CHECK(run(R"(CameraEffects.GetEffect("main", "GrayscaleEffect").Enabled = false)").empty());
    CHECK(greys() == 0);
    CHECK(run(R"(CameraEffects.GetInstance("top"))").size() == 1);

    gfx::Material tinted("UI/UI Base");
    tinted.Set("_OverlayColor", Color(0, 1, 0, 0.5f));
    // Pure green turns into its share of brightness, 0.59, in all three color channels, and alpha
    // stays.
    CameraEffects::GetEffect<GrayscaleEffect>("main")->Change(tinted);
    CHECK(tinted.Get("_OverlayColor") == gfx::Material::Numbers{0.59f, 0.59f, 0.59f, 0.5f});
}

TEST_CASE("a flashlight darkens what a camera shows, except inside its circle") {
    Studio studio;
    auto* light = CameraEffects::GetEffect<FlashlightEffect>("main");
    REQUIRE(light);
    light->SetPosition({40, 0});
    light->SetRadius(10);
    const auto darkAt = [](Vector2 point) {
        gfx::DrawList list;
        PaintCanvases(list);
        for (size_t i = 4; i < list.vertices.size(); i += 4) {  // the first quad is the picture
            const gfx::Vertex* quad = &list.vertices[i];
            float turns = 0;
            // A point is inside a quad if it is on the same side of all four edges, so the sum is
            // 4 or -4, depending on the winding.
            for (int k = 0; k < 4; ++k) {
                const gfx::Vertex &a = quad[k], &b = quad[(k + 1) % 4];
                turns += (b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x) > 0 ? 1 : -1;
            }
            if (std::abs(turns) == 4) return quad[0].color >> 24 > 100;
        }
        return false;
    };
    // The size of main, 100, is half the height it shows, so 200 units fill the canvas.
    const float unit = TheScreen().CanvasSize().y / 200;  // a unit of the scene on the screen
    CHECK_FALSE(darkAt({0, 0}));
    light->SetEnabled(true);
    CHECK(darkAt({0, 5}));
    // The circle reaches from 30 to 50 units, so 42 is in the light, while the point at 0 above is
    // outside.
    CHECK_FALSE(darkAt({42 * unit, 1}));
}

TEST_CASE("an item with a size fitter covers the camera's view whenever it is enabled") {
    Studio studio;
    Object& object = Object::Make("shade");
    object.SetSize({20, 10});
    object.Add<SceneItemRect>();
    object.Add<SceneSizeFitter>();
    // Compares two opposite corners in world space, which covers both position and size.
    const auto covers = [&object] {
        const Rect seen = CameraManager::GetCameraWorldRect(*CameraManager::ActiveCamera());
        const Rect own = object.Rectangle();
        return (object.ToWorld({own.x, own.y}) - Vector2(seen.x, seen.y)).Length() < 0.01f &&
               (object.ToWorld({own.XMax(), own.YMax()}) - Vector2(seen.XMax(), seen.YMax())).Length() < 0.01f;
    };
    CHECK(covers());
    CameraManager::ActiveCamera()->Host().SetWorldPosition({300, 40});
    // The fitter doesn't follow a moving camera, so the item has to be switched off and on to fit
    // again.
    CHECK_FALSE(covers());
    object.SetActive(false);
    object.SetActive(true);
    CHECK(covers());
}
