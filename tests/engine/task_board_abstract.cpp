/*
 * Tests the task board on a simple row of customers, each wishing for one item. The row is filled
 * from a string of one-letter keys, then the board marks and sorts the customers, serves one of
 * them, hides it with an animation and fits the container to those who are left.
 */
#include "engine/extras/tools/task_board_abstract.h"

#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "platform/types/describe.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;

namespace {

struct Wish {
    std::string key;
    bool isMarked = false;
    const std::string& Key() const { return key; }
    bool TaskMark() const { return isMarked; }
    void SetTaskMark(bool value, bool /*hidesIcon*/) { isMarked = value; }
};
struct Customer final : Component {
    Wish wish;
    Wish& BoardItem() { return wish; }
};
struct Queue final : TaskBoardAbstract<Customer, int> {
    // The width follows the number of open tasks, so it shrinks when one is finished.
    Vector2 GetLayoutSize() const override { return {100 * static_cast<float>(Tasks().size()), 50}; }
    // Makes one customer for each character: "abcd" gives four. The caption is a child without a
    // cell, so sorting has to leave it in first place.
    void Fill(Object& content, ScrollView& scroll, const char* wishes) {
        container_ = &content;
        taskScroll_ = &scroll;
        Object::Make("caption", &content);
        for (; *wishes; ++wishes) {
            Customer& customer = Object::Make({*wishes}, &content).Add<Customer>();
            customer.wish.key = {*wishes};
            visibleCells_.emplace_back(&customer);
        }
    }
    std::string Order() const {
        std::string names;
        for (const Object* child : Container().Children()) names += child->Name() + " ";
        return names;
    }
};

}  // namespace

TEST_CASE_FIXTURE(EmptyPage, "in a simple row of orders, those that can be filled stand first") {
    DescribeTypes({DescribeCore, DescribeLua, DescribeScripting, DescribeEngineEffects, DescribeScenes});
    Class<Customer>("Customer").bases<Component>();
    Class<Queue>("Queue").bases<Component>();
    Object& view = Object::Make("view", root);
    Object& content = Object::Make("content", &view);
    auto& queue = view.Add<Queue>();
    queue.Fill(content, view.Add<ScrollView>(), "abcd");
    queue.SetupInternal(&view.Add<AnimationHandler>(), std::make_shared<int>());

    queue.MarkTaskItems({"d", "b"});
    // The marked ones move ahead but keep their order in the row: b stands before d although d was
    // named first.
    CHECK(queue.Order() == "caption b d a c ");
    CHECK(queue.GetLockedCellsSummary() == std::set<std::string>{"a", "b", "c", "d"});
    CHECK(queue.GetLockedItems()[1]->key == "d");

    struct {
        std::string Key;
    } const dropped{"d"};
    Ref<Customer> served;
    // Finishing needs a customer who wishes for the dropped key: b wants something else, and the
    // container is no customer. A success removes the task and returns the customer in `served`.
    CHECK_FALSE(queue.TryFinishTask(*content.Find("b"), dropped, served));
    CHECK_FALSE(queue.TryFinishTask(content, dropped, served));
    CHECK(queue.TryFinishTask(*content.Find("d"), dropped, served));
    CHECK(served->wish.key == "d");
    CHECK(queue.Tasks().size() == 3);

    // Empty until the callback runs, which tells "not called yet" from a false argument.
    std::optional<bool> hidden;
    queue.BaseHideAnimation(served->Host(), [&](bool forced) { hidden = forced; }, 0.1f);
    RunFrame(0.05);
    CHECK(served->Host().GetPlacement().scale.x < 1);
    RunFrame(0.1);
    CHECK(hidden == false);
    // The scale is restored after hiding, so the object can be shown again at its normal size.
    CHECK(served->Host().GetPlacement().scale.x == 1);
    queue.UpdateLayoutSize();
    // Three tasks are left: 3 * 100 = 300.
    CHECK(content.Size() == Vector2(300, 50));
}
