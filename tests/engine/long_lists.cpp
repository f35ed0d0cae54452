/*
 * Checks that a scroll view over many rows keeps objects for just the rows in and beside its view,
 * and reuses them while scrolling. The row callback of the Players fixture names a row by its
 * index, so names tell which rows are shown and `filled` tells which ones were written. A test
 * changes the list or its position, usually runs Step so that the frame handlers and layouts catch
 * up, and then compares the names. Scripts drive the same list through Lua.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/ui/components/optimized_scroll_view.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/objects/frame_handlers.h"
#include "platform/ui/graphic.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;
using UI::OptimizedScrollView;

namespace {

// A view with a height of 450 onto rows of 90 with gaps of 10.
struct Players : EmptyPage {
    OptimizedScrollView* list;
    ScrollView* scroll;
    std::vector<std::string> filled;

    Players() {
        DescribeTypes({DescribeEngineEffects, DescribeComponents});
        Object& view = Object::Make("view", root);
        view.SetSize({300, 450});
        scroll = &view.Add<ScrollView>();
        Object& content = Object::Make("content", &view);
        content.SetAnchors({0, 1}, {1, 1});
        content.SetPivot({0.5f, 1});
        list = &content.Add<OptimizedScrollView>();
        scroll->SetContent(&content);
        Object& row = Object::Make("row", root);
        row.SetSize({200, 90});
        row.Add<Pointer>();
        list->SetPadding({0, 20, 0, 30});
        list->SetGap(10);
        // The callback keeps `this`, so the fixture must stay at its address for as long as the
        // list can fill rows.
        list->SetRows<Pointer>(*row.Get<Pointer>(), [this](Pointer& shown, int index) {
            shown.Host().SetName(fmt::format("{}", index));
            filled.push_back(shown.Host().Name());
        });
        Step();
    }
    static void Step() {
        Frame frame(0.02, 0.02);
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunUpdates();
        TheFrameHandlers().RunLateUpdates();
        UpdateLayouts();
    }
    // Scrolls to this distance from the top.
    void ScrollBy(float units) {
        // The content's pivot is its top edge and the view's origin is its centre, so 450 / 2 =
        // 225 brings the two top edges together.
        list->Host().SetLocalPosition({0, 225 + units});
        filled.clear();
        Step();
    }
    // Needs at least one active row, because front() and back() of an empty list are undefined.
    // Tests of an empty list look at ActiveRows() itself.
    std::string Shown() const {
        return fmt::format("{}-{}", list->ActiveRows().front()->Name(), list->ActiveRows().back()->Name());
    }
};

}  // namespace

TEST_CASE("a long list only has the visible rows, and fills new ones") {
    Players players;
    players.list->SetListSize(100);
    players.Step();
    // 100 rows of 90, 99 gaps of 10 and the paddings of 20 and 30 make 9000 + 990 + 50 = 10040.
    CHECK(players.list->Host().Size().y == 10040);
    CHECK(players.Shown() == "0-5");
    // Row 3 starts at 20 + 3 * 100 = 320, and its centre lies 45 below that.
    CHECK(players.list->ActiveRows()[3]->GetPlacement().position.y == -(320 + 45));

    players.ScrollBy(120);
    // The view now covers 120 to 570. Rows 1 to 5 are in it, and one more row is kept on either
    // side, here 0 and 6.
    CHECK(players.Shown() == "0-6");
    CHECK(players.filled == std::vector<std::string>{"6"});
    players.ScrollBy(220);
    CHECK(players.Shown() == "1-7");
    CHECK(players.filled == std::vector<std::string>{"7"});
    players.ScrollBy(10040 - 450);
    CHECK(players.list->ActiveRows().back()->Name() == "99");
    CHECK(players.list->Host().Children().size() <= 8);

    players.filled.clear();
    // Setting the same size again must not refill rows, while Refresh fills every active one.
    players.list->SetListSize(100);
    CHECK(players.filled.empty());
    players.list->Refresh();
    CHECK(players.filled.size() == players.list->ActiveRows().size());
}

TEST_CASE("scripts scroll a long list by the share of it that lies below the view") {
    Players players;
    players.list->SetListSize(100);
    players.Step();
    LuaState script("list");
    script.Set("list", Ref<OptimizedScrollView>(players.list));
    // Position 1 is the top and 0 the end. 0.5 scrolls by half of 10040 - 450, so the view covers
    // 4795 to 5245: rows 47 to 52, with 46 and 53 beside them.
    const std::tuple<double, const char*> cases[] = {{0, "94-99"}, {0.5, "46-53"}, {1, "0-5"}};
    for (const auto& [position, rows] : cases) {
        script.Set("position", position);
        script.Run("list.NormalizedPosition = position", "test");
        players.Step();
        CHECK(players.Shown() == rows);
        CHECK(script.Run("return list.NormalizedPosition", "test")[0].To<double>() == doctest::Approx(position));
    }
    script.Run("frame = list:GetQueueFrame() assert(frame.x == 0 and frame.y == 6)", "test");

    script.Run("rows = list.AllPrefabs rows[7]:Destroy() rows[2]:Destroy()", "test");
    players.Step();
    std::set<std::string> shown;
    for (const Object* row : players.list->Host().Children()) {
        // Rows that aren't needed stay among the children but are inactive, so they have to be
        // skipped.
        if (row->IsActive()) shown.insert(row->Name());
    }
    CHECK(shown == std::set<std::string>{"0", "1", "2", "3", "4", "5"});
    players.list->SetListSize(1);
    script.Run("assert(list.ActivePrefabs.Count == 1 and list.AllPrefabs.Count > 5)", "test");

    // Paddings that are huge or not a number must not keep the list from recovering once a normal
    // one is set. The script's global `padding` lasts from one run to the next.
    for (const char* number : {"1e38", "-1e38", "0 / 0"}) {
        script.Run(fmt::format("padding = list.Padding padding.top = {} list.Padding = padding", number), "test");
        players.Step();
    }
    script.Run("padding.top = 0 list.Padding = padding", "test");
    players.Step();
    CHECK(players.Shown() == "0-0");
}

TEST_CASE("a long list scrolls to a row, even if requested before it has a size") {
    Players players;
    players.scroll->Host().SetSize({300, 0});
    players.list->SetListSize(100);
    players.list->ScrollTo(50);
    CHECK(players.list->ActiveRows().empty());
    players.scroll->Host().SetSize({300, 450});
    players.Step();
    // Row 50 starts at 20 + 5000 = 5020. The extra row above the view is 48, so the end of row 49,
    // at 5010, is still visible.
    CHECK(players.Shown() == "48-55");
    players.list->ScrollTo(98);  // too few rows follow it
    // Row 98 starts at 9820, but scrolling ends at 10040 - 450 = 9590, which is position 0.
    CHECK(players.scroll->Position().y == doctest::Approx(0));

    players.list->SetListSize(3);  // shorter than the view
    players.Step();
    CHECK(players.Shown() == "0-2");
    players.list->SetListSize(0);
    CHECK(players.list->ActiveRows().empty());
}
