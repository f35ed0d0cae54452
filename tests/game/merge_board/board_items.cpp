// The states of an item: webs, bubbles, emitters and boxes, and how they are stored.
#include <doctest/doctest.h>

#include "tests/game/merge_board/merge_content.h"
#include "tests/logged.h"

using namespace Game::MergeGames;

// GetData returns nothing for an item in its default state, shown here as "none". Items with an
// emitter or a locked box do have data from the start.
TEST_CASE("an item is stored without its default state") {
    TestContent content;
    const auto data = [](const BoardItemState& item) { return item.GetData().value_or("none"); };
    CHECK(data({}) == "none");
    CHECK(data(content.Item("a1")) == "none");
    CHECK(data(content.Webbed("a1")) == "{\"l\":1}");
    CHECK(data(content.Item("e1")) == "{\"ic\":5}");
    CHECK(data(content.Item("e1", "{}")) == "{}");
    CHECK(data(content.Item("p1")) == "{\"ic\":2,\"bl\":1}");
    Errors errors;
    // Cut off, of the wrong type, not an object, and too large for an int: each one gives the item
    // its fresh state and one error.
    for (const char* damaged : {"{\"ic\":", "{\"ic\":\"x\"}", "[]", "{\"ic\":99999999999}"}) {
        CHECK(data(content.Item("e1", damaged)) == "{\"ic\":5}");
    }
    CHECK(errors.lines.size() == 4);

    content["e1"].Emitter->Cycles[0].Time = 0;  // "ctf" is only stored for a cycle without a time limit
    // The text has to come back character by character, so the order of the fields counts too. The
    // first time stamp doesn't fit into 32 bits and must not be cut.
    const char* all =
        "{\"l\":1,\"bts\":5000000000,\"bt\":2,\"est\":1,\"et\":2,\"ic\":3,\"esc\":4,\"emlt\":5,\"bl\":1,\"bc\":1,"
        "\"but\":6,\"bdt\":-1,\"ctf\":2147483647,\"mtr\":7}";
    CHECK(data(content.Item("e1", all)) == all);
}

TEST_CASE("a bubble lasts a minute, an opened blocker leaves a web") {
    TestContent content;
    BoardItemState item = content.Item("a1");
    CHECK_FALSE(item.Bubble.GetRemainingTime(100));
    item.Bubble = {BubbleType::UnlockByDiamonds, 100};
    // The clock is 10 before the start of the bubble, and the time left is still limited to 60. At
    // 130 half of the minute is over, and after its end the values stay at 0 and 1.
    CHECK(item.Bubble.GetRemainingTime(90)->Seconds == 60);
    CHECK(item.Bubble.GetRemainingTime(130)->Fill == 0.5f);
    CHECK(item.Bubble.GetRemainingTime(161)->Seconds == 0);
    CHECK(item.Bubble.GetRemainingTime(161)->Fill == 1);

    std::shared_ptr<BlockerInfo> info;
    // The text is an item's key, a dot and a number. Without a key, as in ".3", opening leaves an
    // empty cell instead of an item in a web.
    CHECK(BlockerInfo::TryCreate("a3.2", info, content));
    CHECK(info->ToString() == "\"a3.2\"");
    item = BoardItemState::Blocked(info);
    item.OpenBlocker(*content.settings);
    CHECK(item.Key == "a3");
    CHECK(item.IsLocked());
    CHECK(BlockerInfo::TryCreate(".3", info, content));
    item = BoardItemState::Blocked(info);
    item.OpenBlocker(*content.settings);
    CHECK_FALSE(item.IsActive());
    CHECK_FALSE(item.Blocker);
    // An empty text is valid and means no blocker, so the call succeeds and clears the pointer
    // left from before.
    CHECK(BlockerInfo::TryCreate("", info, content));
    CHECK_FALSE(info);
    // These have no number, zero, no digits, one part too many, and an unknown item.
    for (const char* text : {"a3", "a3.0", "a3.x", "a3.1.1", "x1.1"})
        CHECK_FALSE(BlockerInfo::TryCreate(text, info, content));
}

TEST_CASE("emitters go through their cycles") {
    constexpr int64_t now = 1'000'000;
    TestContent content;
    const auto drop = [&](EmitterState& emitter, int64_t at, bool boost = false) {
        const auto item = emitter.TryDropItem(*content.settings, at, boost);
        return item ? item->Key : std::string("nothing");
    };
    const auto left = [](const EmitterState& emitter, int64_t at) { return emitter.GetRemainingTime(at); };

    // Items one by one: the time window begins with the first item. Items left at its end are kept.
    auto& emitter = *content["e1"].Emitter;
    emitter.AddCycle(3, 60);
    EmitterState plant = content.Item("e1").Emitter;
    CHECK(left(plant, now)->Seconds == 600);
    CHECK(drop(plant, now) == "a1");
    // The window of 600 began with the item at now, so nothing comes at 601 although four items
    // are left.
    CHECK(drop(plant, now + 601) == "nothing");
    CHECK(left(plant, now + 600)->Seconds == 0);
    CHECK(plant.StartNextCycle());
    // The four items kept from the first cycle stand in place of the second one's three; they
    // aren't added up to seven.
    CHECK(plant.ItemsLeft() == 4);
    for (int i = 0; i < 4; i++) CHECK(drop(plant, now + 700) == "a1");
    CHECK(plant.IsRecharging());
    // The window of 60 began with the first item of this cycle, at 700, so half of it is over at
    // 730. The next start goes back to cycle 0, as there are two.
    CHECK(left(plant, now + 730)->Fill == 0.5f);
    CHECK(plant.StartNextCycle());
    CHECK(plant.GetCycle()->Index == 0);

    // Some time after its first item the emitter starts all over, whatever its state.
    emitter.CycleResetDelay = 1000;
    CHECK(drop(plant, now + 800) == "a1");
    CHECK(plant.StartNextCycle());
    // The delay of 1000 counts from the first item, at 800, and isn't moved by the cycle started
    // since. The reset is due at 1800 exactly and gives back all five items. It then needs a new
    // first item, so the next call does nothing even much later.
    CHECK_FALSE(plant.ResetCycle(now + 1799));
    CHECK(plant.ResetCycle(now + 1800));
    CHECK(plant.ItemsLeft() == 5);
    CHECK_FALSE(plant.ResetCycle(now + 9999));

    // The energy boost raises an item's level where possible.
    CHECK(drop(plant, now, true) == "a2");
    emitter.DropList = {*BoardItemCount::TryCreate("a5", 1, content)};
    CHECK(drop(plant, now, true) == "a5");
    content["f1"].Emitter->DropList = emitter.DropList = {*BoardItemCount::TryCreate("a1", 1, content)};
    EmitterState spilling = content.Item("f1").Emitter;
    // With the same drop list as the plant, this emitter gives a1 in spite of the boost, so the
    // boost also depends on the emitter.
    CHECK(drop(spilling, now, true) == "a1");

    // A temporary emitter: the last cycle has no time window, and then the emitter is used up.
    EmitterState basket = content.Item("t2").Emitter;
    for (int i = 0; i < 2; i++) CHECK(drop(basket, now) == "a5");
    CHECK(basket.IsRecharging());
    CHECK(basket.StartNextCycle());
    CHECK(left(basket, now + 30)->Seconds == 30);
    CHECK(drop(basket, now + 30) == "a5");
    // With the last item gone there is nothing to wait for, so the time is over at once. The
    // following start succeeds but leaves no cycle.
    CHECK(left(basket, now + 30)->Seconds == 0);
    CHECK(basket.StartNextCycle());
    CHECK_FALSE(basket.GetCycle());
    CHECK(drop(basket, now + 31) == "nothing");

    // If no item can be chosen, none is used up.
    emitter.DropList.clear();
    const Errors errors;
    CHECK(drop(plant, now) == "nothing");
    // Five after the reset, less the two boosted items; the failed attempt took none.
    CHECK(plant.ItemsLeft() == 3);
    CHECK(errors.lines.size() == 1);
}

// The lambda looks 30 seconds after now and gives -1 if no timer is shown. So 600 becomes 570, the
// box's hour 3570 and the bubble's minute 30.
TEST_CASE("an item shows the timer that is running") {
    constexpr int64_t now = 1'000'000;
    TestContent content;
    const auto seconds = [&](const BoardItemState& item) {
        const auto timer = item.GetTimer(now + 30);
        return timer ? timer->Seconds : -1;
    };
    BoardItemState bubble = content.Item("e1"), plant = content.Item("e1"), box = content.Item("p1");
    CHECK(seconds(plant) == -1);  // the timer only shows while the emitter rests
    for (int i = 0; i < 5; i++) plant.Emitter.TryDropItem(*content.settings, now, false);
    CHECK(seconds(plant) == 570);
    CHECK(seconds(box) == -1);
    box.Box.Unlock(now);
    CHECK(seconds(box) == 3570);
    bubble.Bubble = {BubbleType::UnlockByAds, now};
    CHECK(seconds(bubble) == 30);
}

TEST_CASE("the story's box gives what the story needs, then its own items in turn") {
    // Stands in for the story's progress: the days are a plain list, and the search gives -1
    // beyond its end.
    struct Story : IBoxItemsSource {
        std::vector<std::vector<BoardItem>> days;
        int last = 0;
        int SearchGameDayTaskEmitters(int start) override { return start < static_cast<int>(days.size()) ? start : -1; }
        std::vector<BoardItem> ReadGameDayTaskEmitters(int day) override { return days.at(day); }
        int GetBoxDayTask() override { return last; }
        void SetBoxDayTask(int day) override { last = day; }
        std::optional<BoardItem> GetItemFromItemsBox(int) override { return {}; }
    } story;
    TestContent content;
    // Empties a new box each time. TryDropItem changes inBox, which ends the loop at 0; "e1+1"
    // means that e1 came out and one item remains.
    const auto unpack = [&] {
        BoxState box = content.Item("q1").Box;
        std::string text;
        for (int inBox = 1; inBox > 0;) {
            const auto item = box.TryDropItem(story, 1, inBox);
            text += fmt::format("{}+{} ", item ? item->Key : "nothing", inBox);
        }
        return text;
    };
    story.days = {{}, {*BoardItem::TryCreate("e1", content), *BoardItem::TryCreate("f1", content)}, {}};
    CHECK(unpack() == "e1+1 f1+0 ");
    CHECK(story.last == 1);
    const Errors errors;
    // Day 2 exists but needs nothing, which gives an error and an empty box. After it no day is
    // left, and the box turns to its own items.
    CHECK(unpack() == "nothing+0 ");
    CHECK(errors.lines.size() == 1);
    CHECK(unpack() == "e1+2 e1+1 f1+0 ");
    CHECK(story.last == 2);
    content["q1"].Box->ItemsCount = 1;
    // The box gives both e1 and f1 even with a count of 1, so the count is no upper limit.
    CHECK(unpack() == "e1+1 f1+0 ");
}

TEST_CASE("a stored emitter survives changes of its cycles") {
    TestContent content;
    for (const char* unlimited : {R"({"ic":1,"ctf":2147483647})", R"({"ic":2,"ctf":2147483647})"}) {
        EmitterState plant = content.Item("e1", unlimited).Emitter;  // now has a time limit
        CHECK(plant.TryDropItem(*content.settings, 1000, false));
        // The window of 600 from today's content applies and begins with the item dropped at 1000,
        // which leaves 500 at 1100.
        CHECK(plant.GetRemainingTime(1100)->Seconds == 500);
    }
    content["e1"].Emitter->Cycles = {{.ItemsCount = 0}};  // must not start its next cycle in each frame
    CHECK(content.Item("e1").Emitter.GetRemainingTime(1000)->Seconds > 0);
    content["t2"].Emitter->Cycles = {{.ItemsCount = 4}};  // had two cycles with time limits
    CHECK(content.Item("t2", R"({"ic":3})").Emitter.GetRemainingTime(1000)->Seconds > 0);
    // More items than the cycle has are stored here, and the emitter falls back to the cycle's
    // four.
    CHECK(content.Item("t2", R"({"emlt":900})").Emitter.ItemsLeft() == 4);
}

TEST_CASE("a stored item survives changes of the content") {
    TestContent content;
    CHECK(content.Item("t2", "{\"ic\":1,\"esc\":2}").Emitter.ItemsLeft() == 2);  // t2 only has two cycles
    CHECK_FALSE(content.Item("a1", "{\"bl\":1}").Box.IsLocked());                // a1 isn't a box any more
    // The item is read while p2 still is a box, then p2 stops being one. Raising the level has to
    // drop the lock, or the item would stay locked without a box to open.
    BoardItemState box = content.Item("p1", "{\"bl\":1}");
    content["p2"].Box = nullptr;
    box.IncLevel(*content.settings);
    CHECK_FALSE(box.Box.IsLocked());
}
