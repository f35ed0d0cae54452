/*
 * Feeds made-up touches into the platform's input and checks which gesture events come out, for
 * the scene and for the interface. The Fingers fixture builds an 800 x 800 screen with a widget,
 * subscribes to both sets of events and writes their names to one list in the order of arrival.
 * Input changes take effect when Fingers::Run() plays a frame, so tests alternate between the two.
 * Later tests build on this to check DragHelper, cancelled touches, disabled input and access from
 * Lua.
 */
#include "engine/application/descriptions.h"
#include "engine/core/app_global.h"
#include "engine/core/run_end.h"
#include "engine/scenes/touch/input_manager.h"
#include "engine/scripting/lua_script_helper.h"
#include "engine/ui/components/drag_helper.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/scenes.h"
#include "platform/types/types.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"
#include "tests/logged.h"

#include <doctest/doctest.h>

using namespace DeduzUrazod;
using InputSystem::InputManager;

namespace {

// Plays touches on a screen whose left half is a widget, and records the resulting events.
struct Fingers : Owner {
    // Names of the events since the list was last cleared. Those over the widget start with "ui ",
    // those of the scene have no prefix.
    std::vector<std::string> recorded;
    Frame frame{0, 0};

    Fingers() {
        DescribeTypes(
            {DescribeBase, DescribeObjects, DescribeUi, DescribeScripting, DescribeEngineEffects, DescribeScenes});
        AppGlobal::InitAppVars();
        TheScreen().SetPixels({800, 800});
        Object& canvas = Object::Make("canvas");
        canvas.Add<Canvas>();
        Object& widget = Object::Make("widget", &canvas);
        // The anchors span half the width and the full height, and the size adds nothing to that,
        // so touches with x below 400 are on the widget.
        widget.SetAnchors({0, 0}, {0.5f, 1});
        widget.SetSizeDelta({0, 0});
        widget.Add<Pointer>();
        Object::Make("input").Add<InputManager>();
        Listen(InputManager::Events().scene, "");
        Listen(InputManager::Events().ui, "ui ");
    }
    ~Fingers() override {
        while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
        // Has to come after the scenes are destroyed, and before the screen gets its usual size
        // back for other tests.
        Run();  // takes the last release from the input
        TheScreen().SetPixels(Screen::reference);
    }
    void Listen(InputSystem::GestureEvents& events, const std::string& who) {
        // Makes a handler that ignores its argument. The text is copied into it, because `who` and
        // `what` are gone when the event arrives.
        const auto say = [this, who](const char* what) {
            return [this, text = who + what](const auto&) { recorded.push_back(text); };
        };
        events.pointerDown.Add(*this, say("down"));
        events.pointerPress.Add(*this, say("press"));
        events.pointerUp.Add(*this, say("up"));
        events.click.Add(*this, say("click"));
        events.doubleClick.Add(*this, say("double"));
        events.dragBegin.Add(*this, say("begin"));
        events.drag.Add(*this, say("drag"));
        events.dragEnd.Add(*this, say("end"));
        events.pinchBegin.Add(*this, say("pinch begin"));
        events.pinch.Add(*this, say("pinch"));
        events.pinchEnd.Add(*this, say("pinch end"));
    }
    void Run(double seconds = 0.01) {
        Frame next(seconds, seconds);
        // The input must begin its frame first, so that the updates see the touches set since the
        // previous call.
        TheInput().BeginFrame();
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunEarlyUpdates();
        next.Animate();
    }
    // "a500" presses finger a at x = 500, "a600" moves it there, "a" lifts it, ".." waits. Each word takes a frame.
    std::string Play(std::string_view steps) {
        // The last x of each finger that is down. It tells a move from a press, and gives the
        // place where the finger is lifted.
        std::map<char, float> down;
        size_t at = 0;
        while (at < steps.size()) {
            // For the last word find() returns npos, which is cut down to the length of the text;
            // `at` then ends up beyond it and stops the loop.
            const size_t end = std::min(steps.find(' ', at), steps.size());
            const std::string word(steps.substr(at, end - at));
            at = end + 1;
            const char finger = word[0];
            // Must be tested before the finger is used, as ".." would otherwise be read as a
            // finger named '.' with an unreadable position.
            if (word == "..") {
                Run(0.3);
                continue;
            }
            if (word.size() == 1) {
                TheInput().Release(finger, {down[finger], 400});
                down.erase(finger);
            } else {
                const float x = std::stof(word.substr(1));
                if (down.contains(finger))
                    TheInput().Move(finger, {x, 400});
                else
                    TheInput().Press(finger, {x, 400});
                down[finger] = x;
            }
            Run();
        }
        // One more frame without new input, so that events that follow from the last word are
        // still recorded.
        Run();
        const std::string all = fmt::format("{}", fmt::join(std::exchange(recorded, {}), ", "));
        // Steps may leave fingers down, as in "a500 b600 a490 b". They are lifted and two seconds
        // pass, so the next sequence can't continue a gesture or become a double tap. What this
        // raises is dropped.
        for (const auto& [finger, x] : down) TheInput().Release(finger, {x, 400});
        Run(1);
        Run(1);
        recorded.clear();
        return all;
    }
};

}  // namespace

TEST_CASE("touches become gestures, whose events have a fixed order") {
    // The cases mark out the limits: 10 units are no drag but 50 are, and a wait of 0.3 seconds
    // separates two taps. A pinch begins when the first finger moves, even by 1, but not when only
    // the second does. A drag begun on the widget stays with the interface, while "press" follows
    // the place under the finger.
    struct {
        const char* what;
        const char* steps;
        const char* events;
    } const cases[] = {
        {"a tap", "a500 a", "down, up, click"},
        {"two quick taps", "a500 a a500 a", "down, up, click, down, up, double, click"},
        {"three quick taps", "a500 a a500 a a500 a", "down, up, click, down, up, double, click, down, up, click"},
        {"two slow taps", "a500 a .. a500 a", "down, up, click, down, up, click"},
        {"a move too short for a drag", "a500 a510 a", "down, press, up, click"},
        {"a drag", "a500 a550 a560 a", "down, begin, drag, press, press, drag, up, drag, end"},
        {"a tap on a widget", "a100 a", "ui down, ui up, ui click"},
        {"a drag that leaves the widget", "a300 a500 a", "ui down, ui begin, ui drag, press, ui up, ui drag, ui end"},
        {"two fingers", "a500 b600 a490 b", "down, press, pinch begin, pinch, pinch end"},
        {"a pinch whose first finger is lifted last", "a500 b600 a501 b700 b .. .. a",
         "down, press, pinch begin, pinch, pinch, pinch end, down, up"},
        {"a second finger while the first one rests", "a500 b600 b700 b a", "down, press, press, press, up, click"},
        {"a tap of one thumb before the other is lifted", "a500 b600 a501 a .. .. b",
         "down, press, pinch begin, pinch, pinch end, down, up, click"},
    };
    Fingers fingers;
    for (const auto& [what, steps, events] : cases) {
        CAPTURE(std::string(what));
        CHECK(fingers.Play(steps) == std::string(events));
    }
}

TEST_CASE("while input is disabled, touches do nothing, and still do nothing afterwards until they rest") {
    Fingers fingers;
    TheInput().Press('a', {500, 400});
    fingers.Run();
    fingers.recorded.clear();
    AppGlobal::SetInputEnabled(false);
    TheInput().Move('a', {700, 400});
    fingers.Run();
    AppGlobal::SetInputEnabled(true);
    // The finger moves in this frame too, so nothing is reported yet. Only the next frame, in
    // which it rests, brings a new "down".
    TheInput().Move('a', {500, 400});
    fingers.Run();
    CHECK(fingers.recorded.empty());
    fingers.Run();
    CHECK(fingers.recorded == std::vector<std::string>{"down"});
    TheInput().Release('a', {500, 400});
}

TEST_CASE("a drag follows the finger along its axis, and moves on until it is slow or touched") {
    Fingers fingers;
    // Moves along x only and doubles the distance. The last number is the share of the speed that
    // is left after one second of gliding.
    const auto made = Make<DragHelper>(true, false, 2.0f, true, 0.135f);
    DragHelper& drag = *made;
    Vector2 moved;
    int ends = 0;
    drag.onMove = [&](Vector2 by) { moved = moved + by; };
    drag.onMoveEnd = [&] { ends++; };
    const auto press = [&] {
        TheInput().Press('a', {450, 400});
        fingers.Run();
    };
    const auto moveTo = [&](float x, double seconds) {
        TheInput().Move('a', {x, 300});
        fingers.Run(seconds);
    };
    const auto lift = [&](float x) {
        TheInput().Release('a', {x, 300});
        fingers.Run();
        fingers.Run();
    };

    press();
    for (const float x : {500.0f, 550.0f, 600.0f}) moveTo(x, 0.01);
    CHECK(drag.IsDrag());
    // From 450 to 600 are 150 units, doubled to 300. The finger's way from 400 to 300 on the other
    // axis is ignored.
    CHECK(moved == Vector2{300, 0});
    const float speed = drag.Velocity().x;
    moveTo(600, 0);  // a frame without time keeps the speed
    CHECK(drag.Velocity() == Vector2{speed, 0});
    lift(600);
    CHECK_FALSE(drag.IsDrag());
    CHECK(drag.IsMove());
    const float released = drag.Velocity().x;
    for (int i = 0; i < 100; ++i) fingers.Run();
    // 100 frames of 0.01 seconds make the one second after which 0.135 of the speed remains.
    CHECK(drag.Velocity().x == doctest::Approx(released * 0.135f).epsilon(0.01));

    SUBCASE("until it is slow") {
        // Five more seconds reduce the speed to less than a ten-thousandth of this, and onMoveEnd
        // must come exactly once.
        for (int i = 0; i < 500; ++i) fingers.Run();
        CHECK(ends == 1);
        CHECK_FALSE(drag.IsMove());
    }
    SUBCASE("until it is touched") {
        press();
        const float there = moved.x;
        fingers.Run();
        // The touch stops the gliding, but this doesn't count as the end of the move, so onMoveEnd
        // isn't called.
        CHECK(moved.x == there);
        CHECK(ends == 0);
        lift(450);
    }
    SUBCASE("or until a script stops it") {
        DescribeTypes({DescribeLua, DescribeEngineEffects, DescribeComponents});
        // Sets the member through the type description, as an assignment in a script would.
        SetMember(typeOf<DragHelper>, &drag, "IsMove", false);
        const float there = moved.x;
        fingers.Run();
        CHECK(moved.x == there);
    }
}

TEST_CASE("a script's drag helper works until the run ends, even if the script has forgotten it") {
    Fingers fingers;
    DescribeTypes({DescribeLua, DescribeEngineEffects, DescribeComponents});
    int moves = 0;
    LuaState state("drags");
    state.Set("count", Action<>([&moves] { ++moves; }));
    state.Run("import('Game', 'DeduzUrazod') DragHelper(true, false, 1, false, 0.1).onMove = function() count() end",
              "drags");
    // Without this the helper could still be there merely because the garbage hadn't been
    // collected yet.
    state.CollectGarbage();
    fingers.Play("a450 a550 a600 a");
    CHECK(moves > 0);
    // Ends the helper's life. The same gesture then calls nothing, although the Lua state still
    // exists.
    EndRun();
    moves = 0;
    fingers.Play("a450 a550 a600 a");
    CHECK(moves == 0);
}

TEST_CASE("a drag that is cancelled leaves the scene where it is") {
    Fingers fingers;
    float moved = 0;
    InputManager::Events().scene.drag.Add(fingers, [&](const auto& drag) { moved += drag.delta.x; });
    TheInput().Press('a', {500, 400});
    fingers.Run();
    TheInput().Move('a', {700, 400});
    fingers.Run();
    TheInput().Cancel('a');
    fingers.Run();
    fingers.Run();
    // Only the 200 units of the real move count: cancelling adds no further distance and takes
    // none back, but the drag still gets its "end".
    CHECK(moved == 200);
    CHECK(fingers.recorded.back() == "end");
}

TEST_CASE("a touch that is cancelled doesn't click") {
    Fingers fingers;
    TheInput().Press('a', {500, 400});
    fingers.Run();
    TheInput().Cancel('a');
    fingers.Run();
    fingers.Run();
    CHECK(fingers.recorded == std::vector<std::string>{"down", "up"});
}

TEST_CASE("scripts can listen to gestures, and query those of the current frame") {
    Fingers fingers;
    LuaScriptHelper script;
    Errors errors;
    CHECK(script.DoScript(R"(
        import("Game", "DeduzUrazod.InputSystem") import("Game", "Game")
        recorded = ""
        InputManager.Events.OnClickEvent:Add(function(position) recorded = recorded .. "click " end)
        InputManager.Events.OnDragEvent:Add(function(drag)
            local now = InputManager.Instance.CurrentEvent
            assert(now:ContainsEvent(InputManagerEvent.Drag) and now:HasEvents())
            assert(now.HasPointerOverUi == (drag.ScreenPosition.x < 400))
            assert(now:GetScreenPosition(InputManagerEvent.Drag) == drag.ScreenPosition)
            assert(now.DragEventData.Delta == drag.Delta and now.PinchEventData == nil)
            assert(now:ToString():find("Drag", 1, true) and now:ToString():find(", drag: " .. drag:ToString(), 1, true))
            recorded = recorded .. string.format("%d ", drag.Delta.x)
            first = first or drag
            assert(first.Delta.x == 60)
        end))",
                          "gestures"));
    // The moves are 60, 10 and -180, and lifting the finger adds a drag of 0. At 390 the finger is
    // over the widget, which tests both values of HasPointerOverUi. The handler asserts before it
    // records, so a failed assertion would also leave its number out. `first` shows that a kept
    // drag event isn't overwritten by later ones.
    fingers.Play("a500 a .. a500 a560 a570 a390 a");
    CHECK(errors.lines.empty());
    CHECK(script.LuaObject->Get("recorded").To<std::string>() == "click 60 10 -180 0 ");
}
