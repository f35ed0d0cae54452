/*
 * Tests how windows open, close, queue, animate and receive input, using object templates held in
 * strings. The Screens fixture registers a window manager, builds the layer for it and supplies
 * the templates by path. Tests then open windows, send input in canvas coordinates and advance
 * time themselves, because nothing moves on between calls to Step. Results are read from two
 * places: recorded, to which windows and tasks append text, and Ids, which lists the windows that
 * the manager still holds.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/core/run_end.h"
#include "engine/ui/windows/dialogs.h"
#include "engine/ui/windows/window_stack.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/redraw.h"
#include "platform/objects/template.h"
#include "platform/outside/environment.h"
#include "platform/render/sprites.h"
#include "platform/types/describe.h"
#include "platform/ui/image.h"
#include "platform/ui/painter.h"
#include "tests/logged.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;

namespace {

// Shared by all tests and cleared when a Screens is constructed, not when it is destroyed, so a
// test can still read it after the screens are gone.
std::string recorded;

struct WinTest final : WindowAbstract {
    // The number selects the behaviour, after it has been logged: 0 closes the window while it is
    // still being initialised, a negative one throws, and others just open. Initialize(7, "x")
    // appends "7x ".
    void Initialize(int number, const std::optional<std::string>& text = {}) {
        recorded += fmt::format("{}{} ", number, text.value_or(""));
        if (number == 0) Close();
        if (number < 0) throw std::runtime_error("it can't be shown");
    }
    bool CloseOnBackClick() const override { return true; }
    static void Describe() {
        Class<WinTest> c("Test.WinTest");
        c.bases<WindowAbstract>();
        // Opening by name finds the method through this registration, which is also where the
        // arguments are matched with its parameters.
        c.method("Initialize", &WinTest::Initialize);
    }
};

// Finishes when the test says so.
struct Curtain final : Component, IWindowAnimator {
    // Static because the manager creates the animator and the test has no reference to it. Each
    // start overwrites it, so it belongs to the animation that started last.
    static inline Action<bool> finish;
    void StartOpenAnimation(const Action<bool>& onFinish) override { finish = onFinish; }
    void StartCloseAnimation(const Action<bool>& onFinish) override { finish = onFinish; }
    static void Describe() {
        Class<Curtain> c("Test.Curtain");
        c.bases<Component>();
    }
};

constexpr std::string_view layer = R"({"path":"ui","has":[{"is":"Game.Canvas"},
 {"is":"DeduzUrazod.WindowsManagerObjHelper","backPanel":"windows/backPanel","windows":"windows"}]}
{"path":"ui/windows","anchors":[0,0,1,1]}
{"path":"ui/windows/backPanel","anchors":[0,0,1,1],"has":[{"is":"Game.Group"},{"is":"DeduzUrazod.BackPanel"},{"is":"Game.Pointer"}]})";
constexpr std::string_view window =
    R"({"path":"WinTest","size":[200,200],"has":[{"is":"Test.WinTest"},{"is":"Game.Group"},{"is":"Game.Pointer"}]})";
// This template brings its own animator, which must win over a registered one.
constexpr std::string_view still =
    R"({"path":"WinStill","has":[{"is":"Test.WinTest"},{"is":"Game.Group"},{"is":"DeduzUrazod.WindowAnimatorEmpty"}]})";
constexpr std::string_view dialog =
    R"({"path":"Win2BtnDlg","size":[200,200],"has":[{"is":"DeduzUrazod.Windows.Win2BtnDlg","btnOk":"btnOk","btnCancel":"btnCancel","msgText":"message"},{"is":"Game.Group"},{"is":"Game.Pointer"}]}
{"path":"Win2BtnDlg/message","has":[{"is":"Game.Text","text":"Hello"}]}
{"path":"Win2BtnDlg/btnOk","pos":[50,0],"size":[40,40],"has":[{"is":"Game.Pointer"},{"is":"Game.Button","label":"btnOk/ok"}]}
{"path":"Win2BtnDlg/btnOk/ok","has":[{"is":"Game.Text","text":"OK"}]}
{"path":"Win2BtnDlg/btnCancel","pos":[-50,0],"size":[40,40],"has":[{"is":"Game.Pointer"},{"is":"Game.Button"}]})";
// Returns the template of the dialog with one button.
std::string Message() {
    // Reuses the two-button template. The digit is replaced in the paths and in the class name,
    // and the component's reference to the cancel button is cut out. The object of that button
    // stays in the template.
    std::string text(dialog);
    // The search can resume at the same position, because the text there now reads "Win1" and no
    // longer matches.
    for (size_t at = 0; (at = text.find("Win2", at)) != text.npos;) text[at + 3] = '1';
    const std::string_view cancel = R"("btnCancel":"btnCancel",)";
    return text.erase(text.find(cancel), cancel.size());
}

// Joins an object that is split over two lines, by removing the line break and the space after a
// comma. Breaks between objects follow a brace, not a comma, and are kept, so each line holds one
// complete object.
std::string OneLineEach(std::string_view text) {
    std::string lines(text);
    for (size_t at = 0; (at = lines.find(",\n ", at)) != lines.npos;) lines.erase(at + 1, 2);
    return lines;
}

struct Screens : EmptyPage {
    std::shared_ptr<IWindowsManager> windows = Make<WindowsManager>();

    Screens() {
        DescribeTypes({DescribeLua, DescribeScripting, DescribeEngineEffects, DescribeScenes, DescribeEngineWindows,
                       WinTest::Describe, Curtain::Describe});
        Template::SetReader([](const std::string& path) -> std::optional<std::string> {
            if (path == "ui") return OneLineEach(layer);
            if (path.ends_with("win_prefabs/WinTest.template")) return std::string(window);
            if (path.ends_with("win_prefabs/WinStill.template")) return std::string(still);
            if (path.ends_with("win_prefabs/Win1BtnDlg.template")) return Message();
            if (path.ends_with("win_prefabs/Win2BtnDlg.template")) return std::string(dialog);
            // Other paths have no template, which is how the test for an unknown window gets its
            // failure.
            return std::nullopt;
        });
        recorded.clear();
        Container::Register(windows);
        Object::Copy(Template::Load("ui")->Root(), nullptr);
        Step();
    }
    ~Screens() {
        Clear();
        EndRun();
        Template::SetReader({});
    }
    // Runs one frame in a fixed order: input, updates with the pointers between the early and the
    // normal ones, animations, layouts. Pointers therefore work with the layout that the previous
    // step left. Nothing is drawn here; a test that needs drawing calls PaintCanvases itself.
    static void Step(double seconds = 0.02) {
        Frame frame(seconds, seconds);
        TheInput().BeginFrame();
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunEarlyUpdates();
        ThePointers().Update();
        TheFrameHandlers().RunUpdates();
        frame.Animate();
        UpdateLayouts();
    }
    // Press and release fall into separate frames, so that the pointers see both states.
    static void Tap(Vector2 at, double frame = 0.02) {
        TheInput().Press(10, TheScreen().ToPixels(at));
        Step(frame);
        TheInput().Release(10, TheScreen().ToPixels(at));
        Step(frame);
    }
    // Passes the time in many short frames rather than a single long one. Wait(0.25) makes 13
    // steps, which is 0.26 seconds.
    static void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.02) Step();
    }
    static void Back() {
        TheInput().PressKey(Key::Escape);
        Step();
        TheInput().ReleaseKey(Key::Escape);
        Step();
    }
    // Lists the newest window first, each id followed by a space. Ids count the opened windows and
    // are unrelated to the number given to Initialize.
    std::string Ids(const std::string& name) const {
        std::string ids;
        for (const auto& each : windows->GetWindows(name)) ids += fmt::format("{} ", each->Id());
        return ids;
    }
    static Task<> Ask(Owner&) {
        // If the window is destroyed without an answer, the task ends at this await and records
        // nothing.
        const bool answer = co_await Open<Win2BtnDlg>()->Result();
        recorded += answer ? "yes " : "no ";
    }
};

// The window is 200 units wide and high around the centre, so it reaches from -100 to 100: 80 lies
// within it and 300 beside it.
constexpr Vector2 outside{300, 300}, inside{0, 80};

}  // namespace

TEST_CASE("a window can be opened by class, or by name with or without arguments") {
    Screens screens;
    const Ref<WinTest> window = Open<WinTest>(7, "x");
    REQUIRE(window);
    CHECK(window->Id() == 1);
    // 8.0 is accepted for an int parameter and surplus arguments are ignored. The next call leaves
    // out the text, so only "9 " is logged.
    Open("WinTest", {8.0, "y", "more than it reads"});
    Open("WinTest", {9});
    CHECK(recorded == "7x 8y 9 ");
    CHECK(screens.Ids("WinTest") == "3 2 1 ");
    const Errors errors;
    CHECK_FALSE(Open("WinNothing"));
    CHECK(errors.lines.size() == 1);
    CHECK_FALSE(Open<WinTest>(0));  // it closed itself
    CHECK(screens.Ids("WinTest") == "3 2 1 ");
}

TEST_CASE("a window is neither drawn nor animated before its pictures are loaded") {
    Screens screens;
    auto state = gfx::SpriteState::Decoding;
    int found = 0;
    // The first callback looks a sprite up and counts how often drawing asks for one; the last
    // reports the loading state, which the test changes through the captured variable.
    gfx::SetSprites([&](auto) {
        ++found;
        return nullptr;
    }, {}, [&](auto) { return state; });
    TheEnvironment().isWatched = true;
    const auto addPicture = [](WindowAbstract& window) { window.Host().Add<Image>().SetSprite("win:large"); };
    const Ref<WindowAbstract> window = screens.windows->OpenWith("WinTest", addPicture);
    const auto paint = [&] {
        screens.Step();
        gfx::DrawList list;
        PaintCanvases(list);
    };
    paint();
    CHECK(found == 0);
    CHECK(window->OpenCloseAnimation());
    SUBCASE("they are loaded") {
        screens.Wait(0.25);  // until the shade no longer fades
        state = gfx::SpriteState::Ready;
        // Cleared so that the check below can only be met by a request made during this paint.
        redrawWanted = false;
        paint();
        CHECK(redrawWanted);
        CHECK(found == 1);
        CHECK_FALSE(window->OpenCloseAnimation());
    }
    SUBCASE("they take too long") {
        // The state remains Decoding here, so it is the elapsed time alone that makes the window
        // appear. Waiting doesn't draw, hence a single lookup.
        screens.Wait(1);
        paint();
        CHECK(found == 1);
        CHECK_FALSE(window->OpenCloseAnimation());
    }
    SUBCASE("it closes first") {
        window->Close();
        state = gfx::SpriteState::Ready;
        paint();
        CHECK(found == 0);
        CHECK(screens.Ids("WinTest") == "");
    }
    // The callbacks refer to local variables of this test and must be gone before those are.
    gfx::SetSprites({});
}

// Doctest runs the whole body again for each subcase, so every one starts with two fresh windows.
// The checks after the subcases expect the upper window to be closed.
TEST_CASE("only the topmost window receives the back key and taps outside it") {
    Screens screens;
    Open<WinTest>(1);
    Open<WinTest>(2);
    SUBCASE("back key") { screens.Back(); }
    SUBCASE("tap") {
        screens.Tap(outside);  // the second half of the double tap that opened it
        CHECK(screens.Ids("WinTest") == "2 1 ");
        screens.Wait(0.5);
        screens.Tap(outside);
    }
    SUBCASE("a press in the window that ends outside is no tap") {
        screens.Wait(0.5);
        for (const Vector2 end : {outside, Vector2(0, 9999)}) {  // the second one is off the screen
            TheInput().Press(10, TheScreen().ToPixels(inside));
            screens.Step();
            TheInput().Release(10, TheScreen().ToPixels(end));
            screens.Step();
            CHECK(screens.Ids("WinTest") == "2 1 ");
        }
        screens.Tap(inside);
        CHECK(screens.Ids("WinTest") == "2 1 ");
        // Both windows are still open here, so the common checks below don't apply.
        return;
    }
    CHECK(screens.Ids("WinTest") == "1 ");
    screens.Wait(0.5);
    screens.Tap(outside);
    CHECK(screens.Ids("WinTest") == "");
    CHECK_FALSE(screens.windows->IsModalWindowOpened());
    for (int i = 0; i < 10; i++) screens.Step();  // until it has faded out
    CHECK_FALSE(screens.windows->Layer()->Find("backPanel")->IsActive());
}

TEST_CASE("a hand that rests beside a window doesn't close it when the other one has used it") {
    Screens screens;
    Open<WinTest>(1);
    screens.Wait(0.5);
    // Tap uses pointer 11's neighbour, 10, so both pointers are down at the same time.
    TheInput().Press(11, TheScreen().ToPixels(outside));
    screens.Step();
    screens.Tap(inside);
    TheInput().Release(11, TheScreen().ToPixels(outside));
    screens.Step();
    CHECK(screens.Ids("WinTest") == "1 ");
}

TEST_CASE("if a window's object is destroyed, the window below receives input again") {
    Screens screens;
    Open<WinTest>(1);
    // This bypasses Close, and the manager must drop the window at once, without a step in
    // between.
    Destroy(Open<WinTest>(2)->Host());
    CHECK(screens.Ids("WinTest") == "1 ");
    screens.Back();
    CHECK_FALSE(screens.windows->IsModalWindowOpened());
}

TEST_CASE("windows that are destroyed with all screens notify nobody") {
    {
        // The inner block destroys the screens before the check. The callback would have appended
        // "closed " to recorded.
        Screens screens;
        Open<WinTest>(1)->OnClosed.Add([] { recorded += "closed "; });
    }
    CHECK(recorded == "1 ");
}

TEST_CASE("the caller of a question can await its answer") {
    Screens screens;
    screens.Ask(*screens.root).RunDetached();
    SUBCASE("yes") {
        screens.Tap({50, 0});
        CHECK(recorded == "yes ");
    }
    SUBCASE("no") {
        screens.Tap({-50, 0});
        CHECK(recorded == "no ");
    }
    SUBCASE("back key") {
        screens.Back();
        CHECK(recorded == "no ");
    }
    SUBCASE("destroying the window cancels the task without an answer") {
        screens.windows->DestroyAllWindows();
        // Gives the task a frame in which it could still wrongly record an answer.
        screens.Step();
        CHECK(recorded == "");
    }
    CHECK(screens.Ids("Win2BtnDlg") == "");
}

TEST_CASE("a dialog keeps the texts of its template if it isn't given others") {
    const Screens screens;
    // The expected text is the message, a space and the label of the OK button. An empty Value
    // keeps the template's text in the one-button dialog, but in the two-button dialog it empties
    // the message once arguments are given, hence " Yes".
    const struct {
        std::string name;
        std::vector<Value> arguments;
        std::string texts;
    } cases[] = {
        {"Win1BtnDlg", {}, "Hello OK"},    {"Win1BtnDlg", {Value(), "Yes"}, "Hello Yes"},
        {"Win1BtnDlg", {"Bye"}, "Bye OK"}, {"Win1BtnDlg", {"Bye", Value(), Value(), "later"}, "Bye OK"},
        {"Win2BtnDlg", {}, "Hello OK"},    {"Win2BtnDlg", {Value(), "Yes"}, " Yes"},
    };
    for (const auto& each : cases) {
        CAPTURE(each.texts);
        const Ref<WindowAbstract> window = Open(each.name, each.arguments);
        REQUIRE(window);
        const auto text = [&](const char* part) { return window->Host().Find(part)->Get<Text>()->GetText(); };
        CHECK(text("message") + " " + text("ok") == each.texts);
    }
}

TEST_CASE("a popup closes when anything else opens, and a tap outside also closes the window below") {
    Screens screens;
    OpenPopUp<WinTest>(1);
    CHECK_FALSE(screens.windows->IsModalWindowOpened());
    OpenPopUp<WinTest>(2);
    CHECK(screens.Ids("WinTest") == "2 ");
    Open<WinTest>(3);
    CHECK(screens.Ids("WinTest") == "3 ");
    // Opening a popup leaves the ordinary window below it open, while the reverse order closed
    // popup 2.
    OpenPopUp<WinTest>(4);
    CHECK(screens.Ids("WinTest") == "4 3 ");
    screens.Wait(0.5);
    screens.Tap(outside);
    CHECK(screens.Ids("WinTest") == "");
    OpenPopUp<WinTest>(5);
    screens.Back();
    CHECK(screens.Ids("WinTest") == "");
}

TEST_CASE("queued windows wait until no other is open, in order of priority, and may open others while they close") {
    Screens screens;
    screens.windows->SetWindowPriority("WinTest", 5);
    screens.windows->PushWindow("Win2BtnDlg");
    screens.windows->PushWindowInScenes("WinTest", {"garden"}, {1});
    // Both WinTest entries outrank the dialog that was queued earlier. The current scene isn't
    // "garden", so the entry restricted to it is passed over and the one with argument 2 is shown.
    screens.windows->PushWindowExcludeScenes("WinTest", {"garden"}, {2});
    CHECK(screens.windows->TryShowWindow());
    CHECK(recorded == "2 ");
    CHECK_FALSE(screens.windows->TryShowWindow());  // another window is open
    screens.windows->GetWindow("WinTest")->OnClosed.Add(*screens.root, [] { Open<WinTest>(3); });
    screens.Back();
    CHECK(recorded == "2 3 ");
    // This is the window that logged 3; it was the second to be opened, so its id is 2.
    CHECK(screens.Ids("WinTest") == "2 ");
    screens.Back();
    CHECK(screens.windows->TryShowWindow());
    CHECK(screens.windows->GetWindow("Win2BtnDlg"));
    screens.Back();
    // Only the entry for "garden" is left, and it stays in the queue until it is removed below.
    CHECK_FALSE(screens.windows->TryShowWindow());
    CHECK(screens.windows->RemoveWindowFromQueue("WinTest"));
    CHECK_FALSE(screens.windows->IsWindowInQueue("WinTest"));
}

TEST_CASE("a registered animator opens and closes the windows that have none of their own") {
    Screens screens;
    // Registering isn't part of the interface, so the concrete class is needed; the cast throws if
    // the manager is of another type.
    dynamic_cast<WindowsManager&>(*screens.windows).RegisterAnimator<Curtain>();
    const Ref<WinTest> window = Open<WinTest>(1);
    screens.Step();
    CHECK(window->OpenCloseAnimation());
    Curtain::finish(false);
    CHECK_FALSE(window->OpenCloseAnimation());
    window->Close();
    screens.Step();
    // A closing window still counts as open until its animator reports the end.
    CHECK(screens.Ids("WinTest") == "1 ");
    Curtain::finish(false);
    CHECK(screens.Ids("WinTest") == "");
    // The static callback would otherwise outlive the screens it came from.
    Curtain::finish = {};

    const Ref<WindowAbstract> still = Open("WinStill", {2});  // its template has chosen none
    screens.Step();
    CHECK_FALSE(still->OpenCloseAnimation());
    still->Close();
    // No step is needed before this check, as the empty animator finishes immediately.
    CHECK(screens.Ids("WinStill") == "");
}

TEST_CASE("a script can keep taps outside from closing a window, until another one closes") {
    Screens screens;
    Open<WinTest>(1);
    Open<WinTest>(2);
    screens.Wait(0.5);
    screens.windows->DisableBackClicks(true);
    screens.Tap(outside);
    CHECK(screens.Ids("WinTest") == "2 1 ");
    // The back key still works while such taps are disabled. Closing window 2 with it lifts the
    // block, so the following tap closes window 1.
    screens.Back();
    screens.Tap(outside);
    CHECK(screens.Ids("WinTest") == "");
}

TEST_CASE("a window that can't be initialised logs an error and requests a restart") {
    Screens screens;
    const Errors errors;
    CHECK_FALSE(Open<WinTest>(-1));
    CHECK_FALSE(Open("WinTest", {"no number"}));
    CHECK_FALSE(Open("WinTest"));
    // Each of the three failures logs two lines, so index 0 belongs to the first and index 2 to
    // the second. The third fails because the number has no default.
    REQUIRE(errors.lines.size() == 6);
    CHECK(errors.lines[0].contains("it can't be shown"));
    CHECK(errors.lines[2].contains("has no 'Initialize' that takes (System.String)"));
    TheInput().SetInputInterceptor(nullptr);  // closes the dialog that informs the player
}
