/*
 * Checks the dialogs and ads drawn by the program itself, by tapping their buttons and running
 * frames. A tap is a press and a release at the place FindButton returns, and the listener gets
 * its answer in a later frame. Input, screen and environment are shared by the tests, so a dialog
 * or touch left behind would disturb the next one.
 */
#include "platform/system_ui/system_ui.h"

#include <doctest/doctest.h>

#include "platform/base/frame.h"
#include "platform/input/input.h"
#include "platform/outside/environment.h"
#include "platform/types/types.h"
#include "platform/ui/canvas.h"

using namespace pond;

namespace pond {
// Declared within pond so that it names the function defined there; the last test passes it to
// DescribeTypes.
void DescribeSystemUi();
}

using namespace system_ui;

namespace {

// Ends the test if the button isn't shown, so a tap also checks that its dialog or ad is the one
// in front. Runs no frame itself.
void Tap(std::string_view button) {
    const auto position = FindButton(button);
    REQUIRE(position);
    TheInput().Press(1, *position);
    TheInput().Release(1, *position);
}

void RunSeconds(double seconds) {
    // Adding 0.1 ten times gives slightly less than 1, so RunSeconds(1) runs 11 frames. Durations
    // in these tests need some room for that.
    for (double t = 0; t < seconds; t += 0.1) RunFrame(0.1);
}

// The events of an ad, one letter each: Opened, Rewarded, Closed, Failed.
std::string Take(std::string& recorded) { return std::exchange(recorded, ""); }

}  // namespace

TEST_CASE("a dialog is answered by a tap on one of its buttons, in the next frame") {
    TheScreen().SetPixels({1080, 2160});
    std::vector<DialogAnswer> answers;
    auto listen = [&](DialogAnswer answer) { answers.push_back(answer); };
    ShowDialog({.title = "Leave?", .message = "The flowers stay.", .yes = "Leave", .no = "Stay"}, listen);
    ShowDialog({.message = "No network."}, listen);  // above the first one
    CHECK_FALSE(FindButton("Stay"));

    TheInput().Press(1, *FindButton("OK"));
    TheInput().Release(1, {3, 3});  // released outside of the button
    RunFrame();
    CHECK(answers.empty());
    Tap("OK");
    CHECK(answers.empty());
    RunFrame();
    CHECK(answers == std::vector{DialogAnswer::Yes});
    Tap("Stay");
    RunFrame();
    CHECK(answers.back() == DialogAnswer::No);

    ShowDialog({.message = "Sure?", .no = "No"}, listen);
    // Escape gives Closed, not No, even though the dialog has a No button.
    TheInput().PressKey(Key::Escape);
    RunFrame();
    CHECK(answers.back() == DialogAnswer::Closed);
}

TEST_CASE("a dialog blocks the game's input and is drawn over it") {
    TheInput().Press(7, {100, 100});
    TheInput().BeginFrame();
    ShowDialog({.message = "Wait"});
    TheInput().BeginFrame();
    REQUIRE(TheInput().Find(0));
    // The touch began before the dialog. It is canceled rather than dropped, so the game learns
    // that it is over.
    CHECK(TheInput().Find(0)->phase == TouchPhase::Canceled);
    TheInput().Press(8, {100, 100});
    TheInput().Type("a");
    TheInput().BeginFrame();
    CHECK(TheInput().Touches().empty());
    CHECK(TheInput().TypedText().empty());

    gfx::Recorder device;
    gfx::DrawList list;
    RunSeconds(0.5);
    Paint(device, list);
    REQUIRE(list.batches.size() == 2);
    CHECK(list.vertices[0].x == -TheScreen().CanvasSize().x / 2);  // a shade that covers the screen
    // Vertices 0 to 3 are the shade, and this is the first one after them.
    CHECK(list.vertices[4].color == 0xFFFFFFFF);
    // The tap takes the dialog off the screen at once: no frame runs before the next Paint, which
    // draws nothing.
    Tap("OK");
    list.Clear();
    Paint(device, list);
    CHECK(list.batches.empty());
    TheInput().Press(8, {100, 100});
    TheInput().BeginFrame();
    CHECK(TheInput().Find(0));
    TheInput().Release(8, {100, 100});
    TheInput().BeginFrame();
}

TEST_CASE("an ad pays if it was watched to its end") {
    std::string recorded;
    // Uses the event's value as an index, so the letters must stay in the order of the enum.
    auto listen = [&](AdEvent event) { recorded += "ORCF"[static_cast<int>(event)]; };
    ShowAd(AdKind::Rewarded, listen);
    CHECK(recorded.empty());
    RunSeconds(0.3);
    CHECK(Take(recorded) == "O");
    Tap("Skip");
    RunSeconds(5);
    CHECK(Take(recorded) == "C");

    // Both kinds are watched to the end, but an interstitial gives no reward.
    for (auto [kind, events] : {std::pair(AdKind::Rewarded, "ORC"), std::pair(AdKind::Interstitial, "OC")}) {
        ShowAd(kind, listen);
        RunSeconds(5);
        Tap("Close");
        RunFrame();
        CHECK(Take(recorded) == events);
    }
}

TEST_CASE("the settings file can answer for the player") {
    DescribeTypes({DescribeBase, DescribeSystemUi});
    // The dialog answers itself after 2 seconds: it is still shown after the first wait and gone
    // after the second. The list for ads is used up one entry per ShowAd, in the order of the loop
    // below; "RewardedLate" pays after the ad has closed, hence "OCR".
    TheEnvironment().answers = {{"dialogs.Show", R"({"after": 2, "answer": "No"})"},
                                {"ads.Show", R"(["Rewarded", "RewardedLate", "Closed", "Failed"])"}};
    std::string recorded;
    // The comparison is appended as a character: "\1" for No and a zero character for another
    // answer.
    ShowDialog({.message = "Sure?", .no = "No"}, [&](DialogAnswer answer) { recorded += answer == DialogAnswer::No; });
    RunSeconds(1);
    CHECK(FindButton("No"));
    RunSeconds(1.5);
    CHECK_FALSE(FindButton("No"));
    CHECK(Take(recorded) == "\1");
    for (auto events : {"ORC", "OCR", "OC", "F"}) {
        ShowAd(AdKind::Rewarded, [&](AdEvent event) { recorded += "ORCF"[static_cast<int>(event)]; });
        RunSeconds(6);
        CHECK(Take(recorded) == events);
        CHECK_FALSE(FindButton("Close"));
    }
}
