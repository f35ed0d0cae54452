/*
 * Checks how layout groups share out their space and how a spinner animates, with objects built by
 * hand instead of a whole game. The layout tests fill a group of 200 by 100 with children, call
 * RebuildLayout and read the sizes that result. Nothing is laid out before that call, so the
 * children and weights have to be set first. The spinner test copies small templates below the
 * page's root and runs the frame handlers itself.
 */
#include "game/hud/layout_groups.h"

#include <doctest/doctest.h>

#include "game/startup/registration.h"
#include "platform/base/frame.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/template.h"
#include "platform/ui/image.h"
#include "tests/platform/empty_page.h"

using namespace pond;
using namespace Game::UI;

namespace {

struct Group200 : EmptyPage {
    Object& group = Object::Make("group", root);

    Group200() {
        DescribeProgram();
        group.SetSize({200, 100});
    }
    // The size goes to the object and also to its LayoutItem, so the group's starting point is the
    // same whichever of the two it reads.
    Object& Child(Vector2 size) const {
        Object& child = Object::Make("child", &group);
        child.SetSize(size);
        auto& layout = child.Add<LayoutItem>();
        layout.SetWidth(size.x);
        layout.SetHeight(size.y);
        return child;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Group200, "a picture wider than its column is scaled down in both directions") {
    group.Add<AspectRatioVerticalLayoutGroup>();
    // The wide picture is halved to fit 200, so its height drops from 200 to 100. The narrow one
    // already fits and isn't enlarged.
    const Object &wide = Child({400, 200}), &narrow = Child({100, 50});
    RebuildLayout(group);
    CHECK(wide.Size() == Vector2(200, 100));
    CHECK(narrow.Size() == Vector2(100, 50));
}

TEST_CASE_FIXTURE(Group200, "the free width of a row is distributed by weight") {
    auto& bar = group.Add<ProgressHorizontalLayoutGroup>();
    const Object &first = Child({10, 20}), &second = Child({10, 20}), &third = Child({30, 20});
    // The children take 10 + 10 + 30 = 50 of 200, which leaves 150 to share. The weights are 1, 3
    // and the default 1, so one part is 30, and the widths become 10 + 30, 10 + 90 and 30 + 30.
    bar.SetWeights({1, 3});
    RebuildLayout(group);
    CHECK(first.Size().x == 40);
    CHECK(second.Size().x == 100);
    CHECK(third.Size().x == 60);  // without a weight: 1
}

TEST_CASE_FIXTURE(Group200, "a spinner cycles through its pictures or turns a single one, without jumps") {
    // The frames are pasted into the JSON as they are, so callers pass them with their quotes and
    // commas.
    const auto make = [this](const std::string& frames) -> Object& {
        const auto file = Template::Parse("spinner", R"({"path":"spinner","has":[{"is":"Game.Image"},)"
                                                     R"({"is":"Game.ImageSpinner","loopTime":0.1,"frames":[)" +
                                                         frames + "]}]}");
        return Object::Copy(file->Root(), root);
    };
    const Object &cycling = make(R"("a:0","a:1","a:0")"), &turning = make(R"("a:0")");
    std::set<std::string> seen;
    for (int i = 0; i < 9; i++) {
        const Frame frame(0.5, 0.5);  // each counts as a sixtieth of a second
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunUpdates();
        seen.insert(cycling.Get<Image>()->Sprite());
    }
    CHECK(seen == std::set<std::string>{"a:0", "a:1"});
    // Nine sixtieths are 0.15 seconds, or one and a half loops of 0.1 seconds: -540 degrees, which
    // is the same as -180. Frames that counted as half a second would give 45 whole turns and end
    // at 0.
    CHECK(turning.Rotation() == doctest::Approx(-180));
}
