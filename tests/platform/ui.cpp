/*
 * Tests how the canvas gets its size from the screen, and how rows, columns and grids arrange what
 * is in them. The cases build a small tree of objects with Box, let UpdateLayouts or RebuildLayout
 * do the work, and compare rectangles that RectOf measures from the upper left of the parent. The
 * expected positions follow from paddings, gaps and sizes, so a change of one number in a setup
 * moves the others.
 */
#include <doctest/doctest.h>

#include "platform/base/frame.h"
#include "platform/types/describe.h"
#include "platform/ui/controls.h"
#include "platform/ui/layout.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/text_input.h"
#include "tests/platform/empty_page.h"

using namespace pond;

namespace {

struct Page : EmptyPage {
    Frame frame{0, 0};
};

Object& Box(Object& parent, const std::string& name, Vector2 size, Vector2 position = {}) {
    Object& box = Object::Make(name, &parent);
    box.SetSize(size);
    box.SetLocalPosition(position);
    return box;
}

// Returns x from the left, y from the top, width, height.
std::string RectOf(const Object& object) {
    // The object needs a parent. Rectangles are relative to the origin of their own object, so the
    // local position is added, and as y points upwards, the distance from the top is the
    // difference of the upper edges.
    const Rect outer = object.Parent()->Rectangle();
    const Rect own = object.Rectangle();
    const Vector2 at = object.LocalPosition();
    return fmt::format("{} {} {} {}", own.x + at.x - outer.x, outer.YMax() - own.YMax() - at.y, own.width, own.height);
}

// Would like to be 300 wide but can do with 100, which gives a row something to take away.
struct Soft : Component, Measured {
    float PreferredSize(Axis axis) override { return axis == Axis::Horizontal ? 300 : 40; }
    float MinimumSize(Axis axis) override { return axis == Axis::Horizontal ? 100 : 40; }
    static void Describe() { Class<Soft>("Test.Soft").bases<Component>(); }
};

}  // namespace

TEST_CASE("a canvas expands to the shape of the screen, one canvas unit being one world unit") {
    Page page;
    CHECK(page.root->Size() == Vector2(768, 1536));
    // The height stays at 1536 and the width grows. On the narrower screen below the width stays
    // at 768, so one pixel is two units and 1000 pixels become 2000.
    TheScreen().SetPixels({1536, 1536});  // wider
    CHECK(page.root->Size() == Vector2(1536, 1536));
    TheScreen().SetPixels({384, 1000});  // taller
    CHECK(page.root->Size() == Vector2(768, 2000));
    // The world has its origin in the middle of the screen, pixels have theirs in the lower left
    // corner.
    CHECK(TheScreen().ToWorld({0, 0}) == Vector2(-384, -1000));
    CHECK(TheScreen().ToPixels({384, 1000}) == Vector2(384, 1000));
}

TEST_CASE("a notch scales the page down only if it would reach its centre") {
    Page page;
    const Rect belowNotch{0, 0, 1, 0.9375f};
    TheScreen().SetSafeArea(belowNotch);
    // The notch takes 1/16 of the height, and the same is left free at the other end to keep the
    // page centred. So 7/8 of the height must be 1536, which makes about 1755 in all.
    CHECK(page.root->Size().y * (1 - 2 * 0.0625f) == doctest::Approx(1536));
    TheScreen().SetPixels({768, 2048});
    // Here 7/8 of 2048 are 1792, more than the 1536 needed, so nothing is scaled.
    CHECK(page.root->Size() == Vector2(768, 2048));
    // The screen is shared with other tests, so the area is put back.
    TheScreen().SetSafeArea({0, 0, 1, 1});
}

TEST_CASE("rows and columns arrange their children by layout items, gaps and alignment") {
    Page page;
    Object& row = Box(*page.root, "row", {400, 100});
    auto& arrangement = row.Add<Row>();
    arrangement.SetGap(10);
    // The order is left, top, right, bottom, which leaves 350 by 80 for the children.
    arrangement.SetPadding({20, 5, 30, 15});
    Object& a = Box(row, "a", {50, 40});
    Object& b = Box(row, "b", {60, 30});
    Object& c = Box(row, "c", {70, 20});

    SUBCASE("centred") {
        UpdateLayouts();
        // The children and two gaps take 200 of 350. Half of the rest, 75, goes to the left: 20 +
        // 75 = 95. In height, a gets 5 + (80 - 40) / 2 = 25.
        CHECK(RectOf(a) == "95 25 50 40");
        CHECK(RectOf(b) == "155 30 60 30");
        CHECK(RectOf(c) == "225 35 70 20");
    }
    SUBCASE("inactive ones take no room, free ones keep their place") {
        a.SetActive(false);
        b.Add<LayoutItem>().SetFree(true);
        arrangement.SetAlignment(Alignment::BottomRight);
        UpdateLayouts();
        // A free child stays where Box had put it, in the centre of the row, and c is aligned as
        // if it were alone: 400 - 30 - 70 = 300.
        CHECK(RectOf(b) == "170 35 60 30");
        CHECK(RectOf(c) == "300 65 70 20");
    }
    SUBCASE("flexible ones share the remaining room") {
        a.Add<LayoutItem>().SetWide(1);
        auto& layout = b.Add<LayoutItem>();
        layout.SetWide(3);
        layout.SetTall(1);
        UpdateLayouts();
        // What c and the gaps leave, 350 - 70 - 20 = 260, is shared 1 to 3, whatever the widths of
        // a and b were. SetTall also stretches b to the full 80.
        CHECK(RectOf(a) == "20 25 65 40");
        CHECK(RectOf(b) == "95 5 195 80");
        CHECK(RectOf(c) == "300 35 70 20");
    }
    SUBCASE("flexible ones shrink if there is no room") {
        DescribeTypes({Soft::Describe});
        a.Add<Soft>();
        UpdateLayouts();
        // With 300 for a, the row would need 450, which is 100 too many. Only a can shrink, so it
        // gets 200, still above its minimum.
        CHECK(RectOf(a) == "20 25 200 40");
        CHECK(RectOf(b) == "230 30 60 30");
        CHECK(RectOf(c) == "300 35 70 20");
    }
    SUBCASE("along the row only") {
        a.SetLocalPosition({0, 30});
        arrangement.SetAlongOnly(true);
        UpdateLayouts();
        // The x is arranged as usual, but the y is kept: 30 above the centre puts the upper edge
        // of a at 50 - 20 - 30 = 0.
        CHECK(RectOf(a) == "95 0 50 40");
        CHECK(RectOf(c) == "225 40 70 20");
    }
    SUBCASE("reversed") {
        arrangement.SetReversed(true);
        UpdateLayouts();
        CHECK(RectOf(c) == "95 35 70 20");
    }
    SUBCASE("a destroyed child leaves at once") {
        Destroy(a);
        RebuildLayout(row);
        // Only b, c and one gap count, 140 together, so b begins at 20 + (350 - 140) / 2 = 125.
        CHECK(RectOf(b) == "125 30 60 30");
    }
}

TEST_CASE("a column grows with its content, through all levels") {
    Page page;
    Object& window = Box(*page.root, "window", {600, 0});
    // Held at its top, the window grows downwards.
    window.SetAnchors({0.5f, 1}, {0.5f, 1});
    window.SetPivot({0.5f, 1});
    auto& column = window.Add<Column>();
    // Only the height follows the content, the width of 600 stays.
    column.SetFits(false, true);
    column.SetPadding({10, 10, 10, 10});
    Object& row = Box(window, "row", {0, 0});
    row.Add<Row>();
    Box(row, "one", {100, 50});
    UpdateLayouts();
    CHECK(window.Size() == Vector2(600, 70));
    CHECK(RectOf(row) == "250 10 100 50");
    Object& two = Box(row, "two", {100, 90});
    UpdateLayouts();
    // The row is as tall as its tallest child, 90, and the padding adds 20. The window must see
    // the new size of the row in the same update.
    CHECK(window.Size() == Vector2(600, 110));
    CHECK(RectOf(row) == "200 10 200 90");
    CHECK(RectOf(two) == "100 0 100 90");
    two.SetActive(false);
    // Only the row is named, but the window above it has to shrink as well.
    RebuildLayout(row);
    CHECK(window.Size().y == 70);
}

TEST_CASE("a column shrinks again with its content, whatever stretches in it") {
    Page page;
    Object& column = Box(*page.root, "column", {0, 0});
    column.Add<Column>().SetFits(true, true);
    Object& line = Box(column, "line", {0, 4});
    // The line is as wide as the column, and the column as wide as its content. If the stretched
    // width counted as content, the column would remain at 300 when one shrinks to 100.
    line.Add<LayoutItem>().SetWide(1);
    Object& one = Box(column, "one", {300, 50});
    for (float width : {300.0f, 100.0f}) {
        one.SetWidth(width);
        RebuildLayout(one);
        CHECK(column.Size() == Vector2(width, 54));
        CHECK(line.Size() == Vector2(width, 4));
    }
}

TEST_CASE("the size of a row that fits its content is stable, whatever the fractions") {
    Page page;
    Object& row = Box(*page.root, "row", {38, 37.51f});
    row.Add<Row>().SetFits(true, true);
    Object& one = Box(row, "one", {10, 10});
    // The sizes run from 0.37 by 1000 to about 184.6 by 2, and each starts from the previous
    // result, so rounding errors would have a chance to add up.
    for (int i = 1; i < 500; ++i) {
        const Vector2 size(static_cast<float>(i) * 0.37f, 1000 / static_cast<float>(i));
        one.SetSize(size);
        RebuildLayout(one);
        CHECK(row.Size() == size);
    }
}

TEST_CASE("a grid fills row by row from the upper left") {
    Page page;
    Object& grid = Box(*page.root, "grid", {400, 400});
    auto& cells = grid.Add<Grid>();
    // The cell decides the size, so the children's own 1 by 1 is ignored.
    cells.SetCell({96, 90});
    cells.SetGap({4, 10});
    cells.SetColumns(3);
    cells.SetAlignment(Alignment::TopLeft);
    for (int i = 0; i < 4; ++i) Box(grid, fmt::format("{}", i), {1, 1});
    UpdateLayouts();
    CHECK(RectOf(*grid.Children()[0]) == "0 0 96 90");
    // Two cells and two gaps precede it: 2 * (96 + 4) = 200.
    CHECK(RectOf(*grid.Children()[2]) == "200 0 96 90");
    CHECK(RectOf(*grid.Children()[3]) == "0 100 96 90");
    cells.SetAlignment(Alignment::Top);
    UpdateLayouts();
    // Three columns are 296 wide, so 52 remain on either side. The incomplete last row is centred
    // by itself: (400 - 96) / 2 = 152.
    CHECK(RectOf(*grid.Children()[0]) == "52 0 96 90");
    CHECK(RectOf(*grid.Children()[3]) == "152 100 96 90");
    cells.SetAlignment(Alignment::TopLeft);
    // With 0 the grid takes as many columns as fit: four need 4 * 96 + 3 * 4 = 396 of 400.
    cells.SetColumns(0);
    UpdateLayouts();
    CHECK(RectOf(*grid.Children()[3]) == "300 0 96 90");
}
