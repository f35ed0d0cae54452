/*
 * Exercises the engine's events, its callback counter and its coroutine starter through their
 * public calls. Listeners append to strings or counters, and an Errors object collects logged
 * lines, so a test can compare both what ran and what was refused. Several checks take the lines
 * out with std::exchange, so that the next check starts from an empty log. The last tests run the
 * same kind of events from a Lua script, count callbacks with MultipleEventsHandler, and step
 * coroutines frame by frame until they end or are cancelled.
 */
#include "engine/core/events.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include <thread>

#include "engine/application/descriptions.h"
#include "engine/core/coroutine_starter.h"
#include "engine/core/multiple_events_handler.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/objects/object.h"
#include "platform/types/types.h"
#include "tests/logged.h"

using namespace DeduzUrazod;
using namespace DeduzUrazod::Events;

// Not in an anonymous namespace, so that log messages can name the method.
struct EventsTestLabel : Owner {
    std::string shown;
    void Show(int number) { shown += std::to_string(number); }
    void Fail(int) { throw std::runtime_error("broken"); }
    // Log lines about a listener contain this text followed by the method's name, as in "label
    // (Label) Show".
    std::string ToString() const override { return "label (Label)"; }
};
// A derived event is logged under its own name, while a plain TavroEvent<int> appears as
// "TavroEvent`1", with the number of its type arguments.
struct EventsTestPressed : TavroEvent<int> {};

namespace {

using Lines = std::vector<std::string>;

}  // namespace

TEST_CASE("an event logs which listener was added twice or wasn't found") {
    Errors errors;
    auto label = Make<EventsTestLabel>();
    TavroEvent<int> event;
    TavroEventThreadSafe<int, std::string> safe;
    EventsTestPressed pressed;
    event.AddListener({*label, &EventsTestLabel::Show});
    // The second registration is refused and logged, so Invoke(7) below leaves "7" and not "77".
    event.AddListener({*label, &EventsTestLabel::Show});
    CHECK(std::exchange(errors.lines, {}) == Lines{"TavroEvent`1: Can't add listener label (Label) Show"});
    event.Invoke(7);
    CHECK(label->shown == "7");

    event.RemoveListener({*label, &EventsTestLabel::Show});
    // The listener is already gone here. Passing true keeps the failed removal out of the log,
    // unlike the two removals below.
    event.RemoveListener({*label, &EventsTestLabel::Show}, true);
    CHECK(errors.lines.empty());
    pressed.RemoveListener({*label, &EventsTestLabel::Show});
    safe.RemoveListener([](int, const std::string&) {});
    // The lambda has no owner to print, which leaves two spaces before the word "lambda".
    CHECK(std::exchange(errors.lines, {}) == Lines{"EventsTestPressed: Can't remove listener label (Label) Show",
                                                   "TavroEventThreadSafe`2: Can't remove listener  lambda"});
    event.AddListener({});
    CHECK(event.IsEmpty());
}

TEST_CASE("a listener that throws ends the invocation, and the next one calls all listeners again") {
    TavroEvent<int, int> event;
    std::string received;
    event.AddListener([&](int a, int b) { received += fmt::format("{}{}", a, b); });
    event.AddListener([&](int a, int) {
        if (a == 1) throw std::runtime_error("broken");
    });
    event.AddListener([&](int, int) { received += "!"; });
    CHECK_THROWS_WITH(event.Invoke(1, 2), "broken");
    CHECK(received == "12");
    // The exception removed nobody: all three listeners are still there, and this time they append
    // "34" and "!" to the earlier "12".
    event.Invoke(3, 4);
    CHECK(received == "1234!");
}

TEST_CASE("invocations may be nested and concurrent, and each calls the listeners that existed when it began") {
    TavroEventThreadSafe<int> event;
    std::atomic<int> calls = 0, sum = 0;
    event.AddListener([&](int value) {
        // The nested call runs both listeners with 1 before the outer one goes on with 0. That
        // makes 2 + 2 calls and a sum of 1 + 0.
        if (value == 0) event.Invoke(1);
        ++calls;
    });
    event.AddListener([&](int value) {
        sum += value;
        ++calls;
    });
    event.Invoke(0);
    CHECK(calls == 4);
    CHECK(sum == 1);

    calls = sum = 0;
    std::vector<std::thread> threads;
    for (int i = 1; i <= 4; ++i) {
        threads.emplace_back([&event, i] {
            for (int round = 0; round < 1000; ++round) event.Invoke(i);
        });
    }
    for (std::thread& thread : threads) thread.join();
    // 4 threads x 1000 rounds x 2 listeners are 8000 calls, and the second listener adds 1000 x (1
    // + 2 + 3 + 4). A lost call would lower both numbers.
    CHECK(calls == 8000);
    CHECK(sum == 10'000);
}

TEST_CASE("a one-time event calls late listeners at once and refuses to fire twice") {
    Errors errors;
    auto label = Make<EventsTestLabel>();
    const Action<int> show(*label, &EventsTestLabel::Show);
    TavroOneTimeEvent<int> event;
    event.RemoveListener(show);
    event.AddListener(show);
    // Runs while the event is firing. The late listener is called at once with the same value,
    // hence "11", and the nested Invoke is refused and logged, so 2 reaches nobody.
    event.AddListener([&](int value) {
        event.AddListener(show);
        event.Invoke(value + 1);
    });
    event.Invoke(1);
    CHECK(label->shown == "11");
    CHECK(event.Fired());
    CHECK(event.IsEmpty());
    CHECK(std::exchange(errors.lines, {}) == Lines{"TavroOneTimeEvent`1: Invoke method has already been called once"});

    event.Reset();
    event.AddListener(show);
    event.AddListener({*label, &EventsTestLabel::Fail});
    event.AddListener([&](int) { label->shown += "never"; });
    // After Reset() the event may fire again. The failing listener keeps the third one from
    // running, yet the event counts as fired.
    CHECK_THROWS_WITH(event.Invoke(5), "broken");
    CHECK(label->shown == "115");
    CHECK(event.Fired());
    // The value 5 is passed to the late listener at once, so its exception reaches the caller of
    // AddListener(). It is logged as well, which gives the second of the two equal lines.
    CHECK_THROWS_WITH(event.AddListener({*label, &EventsTestLabel::Fail}), "broken");
    CHECK(errors.lines == Lines(2, "TavroOneTimeEvent`1: broken label (Label) Fail"));
    event.AddListener({});
    CHECK(event.IsEmpty());
}

TEST_CASE("scripts can offer events of their own") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeLua, DescribeCore});
    const Errors errors;
    LuaState state("test");
    // Script events take arguments of any number, so hear() gets no count from "shop". The log
    // names the type without a backtick and number, as it has no type arguments.
    state.Run(R"(
        import("Game", "DeduzUrazod.Events")
        local heard = ""
        local function hear(item, count) heard = heard .. item .. (count or "") .. " " end
        local sold = TavroEvent()
        sold:AddListener(hear)
        sold:Invoke("rose", 3)
        sold:RemoveListener(hear)
        assert(sold.IsEmpty)
        sold:Invoke("tulip")
        local opened = TavroOneTimeEvent()
        opened:Invoke("shop")
        opened:AddListener(hear)
        assert(opened.Fired and heard == "rose3 shop ", heard)
        opened:Invoke("shop")
    )",
              "events");
    CHECK(errors.lines == Lines{"TavroOneTimeEvent: Invoke method has already been called once"});
}

TEST_CASE("MultipleEventsHandler finishes once all callbacks have been called") {
    int finished = 0;
    MultipleEventsHandler handler([&] { ++finished; });
    SUBCASE("nothing to wait for") {
        handler.Begin();
        handler.End();
        CHECK(finished == 1);
        handler.End();
        CHECK(finished == 2);
    }
    SUBCASE("all are called before End(), or the last one after it") {
        // Begin() makes the handler usable for another round. With early set, End() finds nothing
        // left to wait for and finishes; otherwise bare() does so after it.
        for (bool early : {true, false}) {
            handler.Begin();
            std::string seen;
            auto both =
                handler.AddEvent<int, std::string>([&](int n, const std::string& s) { seen = s + char('0' + n); });
            auto bare = handler.AddEvent();
            both(1, "x");
            if (early) bare();
            handler.End();
            if (!early) bare();
            CHECK(seen == "x1");
            CHECK(finished == (early ? 1 : 2));
        }
    }
    SUBCASE("every call counts, except for one that throws") {
        // Two callbacks are expected. The throwing call doesn't count, the first bare() leaves one
        // open, and the second and third calls each finish.
        auto fails = handler.AddEvent([] { throw std::runtime_error("broken"); });
        auto bare = handler.AddEvent();
        CHECK_THROWS(fails());
        bare();
        CHECK(finished == 0);
        bare();
        bare();
        CHECK(finished == 2);
    }
}

TEST_CASE("tasks without an owner run on the newest CoroutineStarter until all are stopped or it is destroyed") {
    struct Routine {
        // StartCoroutine() supplies the Owner, so callers pass only the number of frames.
        static Task<bool> Count(Owner&, int frames) {
            for (int i = 0; i < frames; ++i) co_await NextFrame();
            co_return true;
        }
    };
    CHECK_THROWS_AS(CoroutineStarter::StartCoroutine(&Routine::Count, 1).RunDetached(), GoneError);
    DescribeTypes({DescribeBase, DescribeObjects, DescribeCore});
    Object& object = Object::Make("starter");
    object.Add<CoroutineStarter>();
    Task<bool> done = CoroutineStarter::StartCoroutine(&Routine::Count, 1);
    Task<bool> stopped = CoroutineStarter::StartCoroutine(&Routine::Count, 9);
    RunFrame();
    CHECK(done.Result());
    // Cancels the tasks started so far, but the starter stays usable: a task started afterwards
    // runs until the object is destroyed.
    CoroutineStarter::StopAllCoroutines();
    Task<bool> gone = CoroutineStarter::StartCoroutine(&Routine::Count, 9);
    CHECK_THROWS_AS(stopped.Result(), Cancelled);
    CHECK(!gone.IsDone());
    Destroy(object);
    CHECK_THROWS_AS(gone.Result(), Cancelled);
    FreeDestroyed();
}
