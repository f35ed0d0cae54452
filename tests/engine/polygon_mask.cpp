/*
 * Checks the polygon that limits where a picture can be touched. The first test gives IsInPolygon
 * plain shapes and points, chosen so that a horizontal ray often runs through a corner. The second
 * loads a picture with a mask from a template and looks for hits across it, first stretched and
 * then mirrored, so it covers the way from the stored path to the polygon on the page.
 */
#include "engine/ui/components/polygon_raycast_mask.h"

#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/ui/components/small_helpers.h"
#include "platform/objects/template.h"
#include "platform/types/types.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;
using UI::IsInPolygon;

TEST_CASE("a point is inside a polygon even if a ray from it meets a corner") {
    // At height 0.5 a ray from the diamond's middle leaves through a corner, which two edges share
    // and which must count once. The hook's corner at (0.5, 0.5) has both edges on the same side,
    // so a ray only touches it there and must not change sides.
    const Vector2 square[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    const Vector2 diamond[] = {{0.5f, 0}, {1, 0.5f}, {0.5f, 1}, {0, 0.5f}};
    const Vector2 hook[] = {{0, 0}, {1, 0}, {1, 1}, {0.5f, 0.5f}, {0, 1}};
    struct {
        std::span<const Vector2> polygon;
        Vector2 point;
        bool isInside;
    } const cases[] = {
        {square, {0.5f, 0.5f}, true},  {square, {0.25f, 0.33f}, true}, {square, {1.5f, 0.5f}, false},
        {diamond, {0.5f, 0.5f}, true}, {diamond, {0.1f, 0.1f}, false}, {diamond, {-1, 0.5f}, false},
        {hook, {0.25f, 0.5f}, true},   {hook, {0.5f, 0.75f}, false},   {hook, {-0.5f, 0.5f}, false},
    };
    for (const auto& [polygon, point, isInside] : cases) {
        CAPTURE(fmt::format("{} {} of {}", point.x, point.y, polygon.size()));
        CHECK(IsInPolygon(polygon, point) == isInside);
    }
}

TEST_CASE("a picture is only touched inside its polygon, which is stretched and mirrored with it") {
    EmptyPage page;
    DescribeTypes({DescribeEngineEffects, DescribeComponents});
    // The polygon covers the left tenth of the picture. 20 of its 100 pixels on each side never stretch.
    const auto file = Template::Parse(
        "tab",
        R"({"path":"tab","size":[300,100],"has":[{"is":"Game.Image","takesPointer":true},)"
        R"({"is":"DeduzUrazod.UI.PolygonRaycastMask","polyPath":[{"x":0,"y":0},{"x":0.1,"y":0},{"x":0.1,"y":1},{"x":0,"y":1}]}]})");
    Object& tab = Object::Copy(file->Root(), page.root);
    auto picture = std::make_shared<gfx::Sprite>();
    picture->size = {100, 100};
    picture->border = {20, 20, 20, 20};
    tab.Get<Image>()->SetPicture(picture);
    const auto isHit = [](float x) { return !FindHits({x, 0}).empty(); };
    CHECK(isHit(-145));
    // The path's 0.1 is pixel 10, which lies in the fixed border of 20, so the edge stays at -150
    // + 10 = -140. Stretching the whole picture evenly would put it at -120, and -135 would be a
    // hit.
    CHECK_FALSE(isHit(-135));
    const auto& mask = *tab.Get<UI::PolygonRaycastMask>();
    CHECK(mask.Polygon().at(1).x == doctest::Approx(-140));
    tab.Add<UI::FlipImage>();
    CHECK_FALSE(isHit(-145));
    CHECK(isHit(145));
    CHECK(mask.Polygon().at(1).x == doctest::Approx(140));
    // The path point is mirrored as well: 1 - 0.1 = 0.9.
    CHECK(mask.GetPathPoint(1).x == doctest::Approx(0.9));
}
