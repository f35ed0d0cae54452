/*
 * Plays fingers, mouse and keys frame by frame and checks what buttons, drags, lists, sliders,
 * text fields and masks make of them. Hand is the fixture: its Press, Move and Release queue an
 * event in the shared input and then run a whole frame, so the next line can check the effect.
 * Input, pointers and scenes outlive a case, so Hand's destructor lifts the fingers and destroys
 * the scenes before the next one. The seconds given to Step decide whether two taps fall inside or
 * outside the span in which the second is treated as part of a double tap.
 */
#include "platform/ui/pointers.h"

#include <doctest/doctest.h>

#include "platform/base/frame.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "platform/ui/camera.h"
#include "platform/ui/drop_down.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/text_input.h"
#include "tests/platform/empty_page.h"

using namespace pond;

namespace {

struct Hand : EmptyPage {
    // Cancels both ids that the cases use, whether they are down or not. The step after it lets
    // the pointers handle that while the objects still stand; the last step lets a frame pass
    // after the scenes are gone.
    ~Hand() {
        for (int finger : {0, 1}) TheInput().Cancel(10 + finger);
        Step();
        while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
        Step();
    }
    // The order matters: the input turns queued events into touches before the pointers read them,
    // the handlers run after the pointers have reported, and the layouts come last, so that a
    // check after Step sees positions that include what handlers changed.
    void Step(double seconds = 0.02) {
        // Lives until the end of the method, so that everything below belongs to one frame of this
        // length.
        Frame frame(seconds, seconds);
        TheInput().BeginFrame();
        ThePointers().Update();
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunUpdates();
        UpdateLayouts();
    }
    // Cases give positions in world units, but the input takes pixels.
    static Vector2 Pixel(Vector2 world) { return TheScreen().ToPixels(world); }
    // The input gets ids from 10 upwards, which differ from the finger indexes that touches
    // report: id 10 arrives as finger 0.
    void Press(Vector2 at, int finger = 0) {
        TheInput().Press(10 + finger, Pixel(at));
        Step();
    }
    void Move(Vector2 to, int finger = 0) {
        TheInput().Move(10 + finger, Pixel(to));
        Step();
    }
    // The release has its own position, which may differ from that of the last move. Such a jump
    // counts as a movement, so it can begin a drag or scroll a list by itself.
    void Release(Vector2 at, int finger = 0) {
        TheInput().Release(10 + finger, Pixel(at));
        Step();
    }
    // Takes two default frames, 0.04 seconds, so a second Tap right after it is a quick one; cases
    // that want separate taps put a longer Step between them.
    void Tap(Vector2 at) {
        Press(at);
        Release(at);
    }

    // Makes a child that can be hit, with T beside its Pointer. The position is relative to the
    // parent. Among siblings, one made later lies over those made earlier, which the cases with
    // covers and hidden buttons depend on.
    template <class T>
    T& Make(Object& parent, const std::string& name, Vector2 at, Vector2 size) {
        Object& object = Object::Make(name, &parent);
        object.SetSize(size);
        object.SetLocalPosition(at);
        object.Add<Pointer>();
        return object.Add<T>();
    }
};

// Counts the clicks of one button. The handler captures this object's address, so a Clicks must
// stay in place for as long as the button can be clicked.
struct Clicks {
    int count = 0;
    explicit Clicks(Button& button) {
        button.OnClick.Add(button, [this] { ++count; });
    }
};

// The log of every DragWitness, shared by several cases, so each of them clears it before its
// first gesture.
std::string recorded;
// Writes down the calls it gets as words with a space after each, so that one comparison checks
// which calls came, how many and in which order. A drop also names the dragged object, since the
// receiver of the drop is another one as a rule.
struct DragWitness : Component, DragHandler, DropHandler, PointerClickHandler {
    void OnDragBegin(PointerEvent&) override { recorded += "begin "; }
    void OnDrag(PointerEvent&) override { recorded += "drag "; }
    void OnDragEnd(PointerEvent&) override { recorded += "end "; }
    void OnDrop(PointerEvent& event) override { recorded += "drop(" + event.dragged->Name() + ") "; }
    void OnPointerClick(PointerEvent& event) override { recorded += fmt::format("click{} ", event.clickCount); }
    static void Describe() { Class<DragWitness>("Test.DragWitness").bases<Component>(); }
};

}  // namespace

TEST_CASE("a tap within one frame becomes a press and a release, one frame each") {
    Hand hand;
    // These positions are pixels, because they go to the input directly. All four events wait in
    // the queue, and the frames below take them out: a press that already moved, its release at
    // the last position, then the second press, which gets finger 0 again.
    TheInput().Press(10, {5, 5});
    TheInput().Move(10, {6, 5});
    TheInput().Release(10, {7, 5});
    TheInput().Press(10, {9, 9});
    hand.Step();
    REQUIRE(TheInput().Touches().size() == 1);
    CHECK(TheInput().Touches()[0].phase == TouchPhase::Began);
    hand.Step();
    CHECK(TheInput().Touches()[0].phase == TouchPhase::Ended);
    CHECK(TheInput().Touches()[0].position == Vector2(7, 5));
    hand.Step();
    CHECK(TheInput().Touches()[0].phase == TouchPhase::Began);
    CHECK(TheInput().Touches()[0].finger == 0);
    hand.Step();
    CHECK(TheInput().Touches()[0].phase == TouchPhase::Stationary);
}

TEST_CASE("a mouse that moves on after a release doesn't touch anything") {
    Hand hand;
    TheInput().PressMouse({5, 5});
    hand.Step();
    TheInput().ReleaseMouse({5, 5});
    TheInput().MoveMouse({9, 9});  // in the same frame
    hand.Step();
    CHECK(TheInput().Touches()[0].phase == TouchPhase::Ended);
    hand.Step();
    CHECK(TheInput().Touches().empty());
}

// Both subcases at the end run the whole case from its beginning, so the count is 3 before either
// of them.
TEST_CASE("a button is clicked when the finger is released on it") {
    Hand hand;
    Button& button = hand.Make<Button>(*hand.root, "button", {0, 0}, {100, 100});
    Clicks clicks(button);
    hand.Press({0, 0});
    CHECK(button.GetState() == Control::State::Pressed);
    // The shrinking is animated, so it takes some time before the scale differs from 1.
    hand.Step(0.1);
    CHECK(button.Host().Scale().x < 1);
    hand.Release({0, 0});
    CHECK(clicks.count == 1);
    hand.Step(0.2);
    CHECK(button.Host().Scale().x == doctest::Approx(1));

    // Leaving the button before the release gives up the click.
    hand.Press({0, 0});
    hand.Move({300, 0});
    hand.Release({300, 0});
    CHECK(clicks.count == 1);

    hand.Press({49, 49});  // at the edge, which shrinks away from the finger while pressed
    hand.Step(0.1);
    hand.Release({49, 49});
    CHECK(clicks.count == 2);

    // The button reaches to x = 50, so 54 is outside, though the finger has moved by just 5 units
    // and hasn't begun a drag.
    hand.Press({49, 0});
    hand.Move({54, 0});
    hand.Release({54, 0});  // beside the button
    CHECK(clicks.count == 2);
    hand.Tap({49, 0});  // quickly after that one
    CHECK(clicks.count == 3);

    Group& group = hand.root->Add<Group>();
    SUBCASE("disabled itself") { button.SetInteractable(false); }
    SUBCASE("in a disabled group") { group.SetUsable(false); }
    // Checked without a step in between: the state follows from the button and its groups at once.
    CHECK(button.GetState() == Control::State::Disabled);
    hand.Tap({0, 0});
    CHECK(clicks.count == 3);
}

// Tries 600 widths from 100 to about 321.6, with the finger on the left border computed for each.
// Rounding decides whether such a point hits, so the case counts the presses that did and expects
// one click for each.
TEST_CASE("a tap at the very edge of a button clicks it, however long it takes") {
    Hand hand;
    Button& button = hand.Make<Button>(*hand.root, "button", {13.7f, -7.3f}, {101.3f, 77.7f});
    Clicks clicks(button);
    int presses = 0;
    for (int i = 0; i < 600; ++i) {
        button.Host().SetWidth(100 + static_cast<float>(i) * 0.37f);
        const Vector2 edge = button.Host().ToWorld({button.Host().Rectangle().x, 0});
        hand.Press(edge);
        if (button.GetState() == Control::State::Pressed) ++presses;
        // Holds the finger for 0 to 7 more frames, so the release meets the button at different
        // stages of its shrinking.
        for (int frame = 0; frame < i % 8; ++frame) hand.Step(0.0133);
        hand.Release(edge);
        // A long pause, so that the next round isn't a quick second tap.
        hand.Step(1);
    }
    // Makes sure that the comparison below means something: with no hits at all it would also
    // hold.
    CHECK(presses > 100);
    CHECK(clicks.count == presses);
}

TEST_CASE("a finger at the outer edge of a button's label holds the button while it shrinks") {
    Hand hand;
    Button& button = hand.Make<Button>(*hand.root, "button", {0, 0}, {100, 100});
    // The label reaches from y = -80 to -40 and the button itself from -50 to 50, so the finger at
    // -79 touches only the label. As a child it shrinks with the button, and any scale below 79/80
    // pulls its edge away from the finger.
    hand.Make<Pointer>(button.Host(), "label", {0, -60}, {100, 40});
    Clicks clicks(button);
    hand.Press({0, -79});
    for (int i = 0; i < 20; i++) {
        hand.Step();
        CHECK(button.GetState() == Control::State::Pressed);
    }
    hand.Release({0, -79});
    CHECK(clicks.count == 1);
}

TEST_CASE("only a part of a button can shrink, and a finger at its edge still holds the button") {
    Hand hand;
    Button& button = hand.root->Add<Button>();
    button.Host().SetSize({100, 100});
    Pointer& picture = hand.Make<Pointer>(button.Host(), "picture", {0, 0}, {100, 100});
    // Sets the member by its described name. The button then scales the picture and leaves its own
    // object at 1.
    SetMember(typeOf<Button>, &button, "target", &picture.Host());
    Clicks clicks(button);
    hand.Press({49, 0});
    for (int i = 0; i < 20; i++) {
        hand.Step();
        CHECK(button.GetState() == Control::State::Pressed);
    }
    CHECK(picture.Host().Scale().x < 1);
    CHECK(button.Host().Scale().x == 1);
    hand.Release({49, 0});
    CHECK(clicks.count == 1);
}

TEST_CASE("objects over a button block taps, unless their group lets them through") {
    Hand hand;
    Button& button = hand.Make<Button>(*hand.root, "button", {0, 0}, {100, 100});
    Clicks clicks(button);
    Pointer& cover = hand.Make<Pointer>(*hand.root, "cover", {0, 0}, {500, 500});
    hand.Tap({0, 0});
    CHECK(clicks.count == 0);
    // The group lets touches pass through the cover, and what lies below gets them.
    Group& group = cover.Host().Add<Group>();
    group.SetTakesPointer(false);
    hand.Tap({0, 0});  // the second tap of a double tap was meant for the cover
    CHECK(clicks.count == 0);
    hand.Step(0.5);
    hand.Tap({0, 0});
    CHECK(clicks.count == 1);
    // A group higher up applies to its descendants too, so now the button itself lets the taps
    // through and isn't clicked.
    Group& above = hand.root->Add<Group>();
    above.SetTakesPointer(false);
    hand.Tap({0, 0});
    CHECK(clicks.count == 1);
    // Cuts the button off from the group on the root, so it takes touches again.
    button.Host().Add<Group>().SetIgnoresParents(true);
    hand.Step(0.5);
    hand.Tap({0, 0});
    CHECK(clicks.count == 2);

    // A canvas with a higher order covers everything.
    Object& top = Object::Make("top");
    top.Add<Canvas>().SetSorting(0, 5);
    hand.Make<Pointer>(top, "veil", {0, 0}, {50, 50});
    // The veil covers -25 to 25 and the button -50 to 50. This tap hits the veil; the one at (40,
    // 40) passes beside it and still hits the button.
    hand.Tap({0, 0});
    CHECK(clicks.count == 2);
    hand.Step(0.5);
    hand.Tap({40, 40});
    CHECK(clicks.count == 3);
}

TEST_CASE("while a finger presses a button all others are ignored, and a click is reported once") {
    Hand hand;
    Button& a = hand.Make<Button>(*hand.root, "a", {0, 0}, {100, 100});
    Button& b = hand.Make<Button>(*hand.root, "b", {200, 0}, {100, 100});
    Clicks clicksA(a), clicksB(b);
    // Finger 0 holds a, so the complete tap of finger 1 on b has no effect. Once a is released, b
    // can be clicked as usual.
    hand.Press({0, 0}, 0);
    hand.Press({200, 0}, 1);
    hand.Release({200, 0}, 1);
    CHECK(clicksB.count == 0);
    hand.Release({0, 0}, 0);
    CHECK(clicksA.count == 1);
    hand.Tap({200, 0});
    CHECK(clicksB.count == 1);
}

TEST_CASE("a drag keeps its target, ends with a drop and isn't a click") {
    Hand hand;
    // Registers the type of the test, which the platform doesn't know by itself.
    DescribeTypes({DragWitness::Describe});
    DragWitness& from = hand.Make<DragWitness>(*hand.root, "from", {0, 0}, {100, 100});
    hand.Make<DragWitness>(*hand.root, "to", {200, 0}, {100, 100});
    recorded.clear();
    hand.Press({0, 0});
    // 5 units are too few to begin a drag, which takes 10. The next move to 150 brings both the
    // beginning and the first drag.
    hand.Move({5, 0});
    CHECK(recorded == "");
    hand.Move({150, 0});
    hand.Move({200, 0});
    // An empty subcase, so the case also runs once without hiding the object.
    SUBCASE("") {}
    SUBCASE("also after it was hidden") { from.Host().SetActive(false); }
    hand.Release({200, 0});
    CHECK(recorded == "begin drag drag drop(from) end ");

    // Undoes the hiding of the subcase above; the rest of the case needs the object to be hit.
    from.Host().SetActive(true);
    recorded.clear();
    hand.Press({0, 0});
    hand.Move({20, 0});
    hand.Release({20, 0});
    // Dropped on itself: the finger is still over the object, and a drag that began is not turned
    // back into a click.
    CHECK(recorded == "begin drag drop(from) end ");

    recorded.clear();
    hand.Press({0, 0});
    // No move came before, so the jump of the release has to yield the beginning, the drag and the
    // drop in one frame.
    hand.Release({200, 0});
    CHECK(recorded == "begin drag drop(from) end ");

    recorded.clear();
    hand.Press({0, 0});
    hand.Move({50, 0});
    // Switching the pointers off ends the drag at the next update without a drop. The release that
    // follows meets no drag any more.
    ThePointers().SetEnabled(false);
    hand.Step();
    hand.Release({200, 0});
    ThePointers().SetEnabled(true);
    CHECK(recorded == "begin drag end ");
}

TEST_CASE("a drag that ends while another finger presses a button goes back") {
    Hand hand;
    DescribeTypes({DragWitness::Describe});
    hand.Make<DragWitness>(*hand.root, "from", {0, 0}, {100, 100});
    hand.Make<DragWitness>(*hand.root, "to", {200, 0}, {100, 100});
    hand.Make<Button>(*hand.root, "button", {0, 300}, {100, 100});
    recorded.clear();
    hand.Press({0, 0}, 0);
    hand.Move({200, 0}, 0);
    // From here on finger 1 holds a button and other fingers are ignored. The drag of finger 0
    // still gets its end, but no drop, although it's over an object that accepts one.
    hand.Press({0, 300}, 1);
    hand.Release({200, 0}, 0);
    CHECK(recorded == "begin drag end ");
    hand.Release({0, 300}, 1);
}

TEST_CASE("two quick clicks on an object are a double click") {
    Hand hand;
    DescribeTypes({DragWitness::Describe});
    hand.Make<DragWitness>(*hand.root, "cell", {0, 0}, {100, 100});
    recorded.clear();
    hand.Tap({0, 0});
    hand.Tap({0, 0});
    // After one second the count starts again at 1.
    hand.Step(1);
    hand.Tap({0, 0});
    CHECK(recorded == "click1 click2 click1 ");
}

TEST_CASE("a list follows the finger, continues to scroll, springs back, and takes over drags from its buttons") {
    int changes = 0;
    Hand hand;
    ScrollView& list = hand.Make<ScrollView>(*hand.root, "list", {0, 0}, {300, 400});
    Object& content = Object::Make("content", &list.Host());
    // The content hangs from the top edge of the list: at the beginning its y is 200, half the
    // height of the list. It is 600 higher than the list, so it scrolls until y is 800.
    // Position().y is 1 at the top and 0 at the end.
    content.SetAnchors({0, 1}, {1, 1});
    content.SetPivot({0.5f, 1});
    content.SetSizeDelta({0, 1000});
    list.SetContent(&content);
    Button& button = hand.Make<Button>(content, "button", {0, -100}, {200, 100});
    Clicks clicks(button);
    list.OnChanged.Add(list, [&](Vector2) { ++changes; });
    CHECK(list.Position().y == 1);

    // The press lands on the button, whose centre is at 200 - 100 = 100. When the drag begins the
    // list takes it over, so the release below isn't a click.
    hand.Press({0, 100});
    hand.Move({0, 150});
    hand.Move({0, 250});
    CHECK(content.LocalPosition().y == doctest::Approx(200 + 150 - 10));  // the drag began after 10 pixels
    hand.Release({0, 250});
    CHECK(clicks.count == 0);
    CHECK(changes > 0);
    hand.Step();
    CHECK(content.LocalPosition().y > 305);  // continues to scroll
    // Six seconds are enough for the scrolling to die out; after that the position must stay
    // exactly the same from frame to frame.
    for (int i = 0; i < 300; ++i) hand.Step();
    const float resting = content.LocalPosition().y;
    hand.Step();
    CHECK(content.LocalPosition().y == resting);

    hand.Press({0, 100});
    hand.Move({0, 50});
    hand.Move({0, 0});
    // One second without movement takes the speed out of the drag, so the release has nothing to
    // continue with.
    for (int i = 0; i < 50; ++i) hand.Step();
    const float held = content.LocalPosition().y;
    hand.Release({0, 0});
    hand.Step();
    CHECK(content.LocalPosition().y == doctest::Approx(held));  // the finger had stopped

    // Two fingers on one list: the one that began to drag last moves it. Finger 0 then changes
    // nothing, neither by moving nor by its release, and finger 1 goes on from where the content
    // was, 10 units for 10.
    hand.Press({0, 100}, 0);
    hand.Move({0, 50}, 0);
    hand.Press({0, -150}, 1);
    hand.Move({0, -100}, 1);  // takes over
    const float taken = content.LocalPosition().y;
    hand.Move({0, 51}, 0);
    CHECK(content.LocalPosition().y == doctest::Approx(taken));
    hand.Release({0, 51}, 0);
    hand.Move({0, -90}, 1);
    CHECK(content.LocalPosition().y == doctest::Approx(taken + 10));
    hand.Release({0, -90}, 1);

    const float still = content.LocalPosition().y;
    hand.Press({0, 0});
    hand.Release({0, -60});  // a flick within one slow frame
    // Of the 60 units the first 10 begin the drag, which leaves 50.
    CHECK(content.LocalPosition().y < still - 49);

    list.SetPosition({0, 0});
    // Covers the full height of the content, so every press in this part lands on a button.
    Button& large = hand.Make<Button>(content, "large", {0, -500}, {200, 1000});
    Clicks taps(large);
    hand.Press({0, 0});
    hand.Move({0, -50});
    hand.Move({0, -150});
    hand.Release({0, -150});
    // The list is still moving from the release before, and a press on a moving list stops it
    // instead of reaching the button. The next tap finds it at rest and clicks, however soon it
    // comes.
    hand.Tap({0, 0});  // only stops the list
    CHECK(taps.count == 0);
    hand.Tap({0, 0});
    CHECK(taps.count == 1);

    hand.Press({0, 0}, 0);
    hand.Move({0, -50}, 0);  // the list takes over from the button, which is no longer held
    const float first = content.LocalPosition().y;
    hand.Press({0, 0}, 1);
    hand.Move({0, -50}, 1);
    // Again 50 - 10 = 40. If the button still counted as held, the second finger would be ignored
    // and the content would stay at first.
    CHECK(content.LocalPosition().y == doctest::Approx(first - 40));
    hand.Release({0, -50}, 0);
    hand.Release({0, -50}, 1);
    CHECK(taps.count == 1);
    Destroy(large.Host());

    list.SetPosition({0, 0});
    CHECK(list.Position().y == doctest::Approx(0));
    CHECK(content.LocalPosition().y == doctest::Approx(800));
    Object& row = hand.Make<Button>(content, "row", {0, -500}, {200, 100}).Host();
    // PositionOf finds the scroll position that puts the row at a given part of the list: 1 at the
    // top, 0 at the bottom. The list reaches from -200 to 200 and the row is 100 high, so its
    // centre is at 200 - 50 = 150, at 0, or at -150.
    for (const auto& [part, middle] : {std::pair(1.0f, 150), {0.5f, 0}, {0.0f, -150}}) {
        list.SetPosition(list.PositionOf(row, part));
        CHECK(row.RectangleIn(list.Host()).Center().y == doctest::Approx(middle));
    }
    Destroy(row);
    list.SetPosition({0, 0});
    hand.Press({0, -100});
    hand.Move({0, 0});
    // The finger has moved 190 units since the drag began, and the content must follow by less
    // than 90 of them.
    hand.Move({0, 100});  // beyond the end, the content follows only partly
    CHECK(content.LocalPosition().y > 800);
    CHECK(content.LocalPosition().y < 890);
    list.SetEnabled(false);  // during the drag
    // A disabled list ignores the rest of the drag, so the content isn't pulled any further.
    hand.Move({0, 200});
    CHECK(content.LocalPosition().y < 890);
    list.SetEnabled(true);
    hand.Release({0, 200});
    // Two seconds for the spring to bring the content back to its end.
    for (int i = 0; i < 100; ++i) hand.Step();
    CHECK(content.LocalPosition().y == doctest::Approx(800));

    hand.Press({0, -100}, 0);
    hand.Move({0, 0}, 0);
    hand.Move({0, 100}, 0);
    const float pulled = content.LocalPosition().y;
    hand.Press({0, 0}, 1);
    // These 10 units are used up by beginning the drag, so the content has to stay where finger 0
    // had pulled it, without a jump to the end or to the new finger.
    hand.Move({0, 10}, 1);  // takes over beyond the end
    CHECK(content.LocalPosition().y == doctest::Approx(pulled));
    hand.Release({0, 10}, 1);
    hand.Release({0, 100}, 0);

    list.SetPosition({0, 0});
    const Tween tween = list.TweenTo({0, 1}, 1, Ease::Linear);
    // The case calls the steps itself instead of playing the tween, which keeps the moments exact:
    // half of the way from 0 to 1 is 0.5.
    tween.step(0.5f);
    CHECK(list.Position().y == doctest::Approx(0.5));
    hand.Press({0, 0});
    hand.Move({0, 50});
    const float dragged = list.Position().y;
    // A step that still applied would lift the position to 0.6 or 0.7. The drag went towards the
    // end, so whatever speed is left after the release can only lower it.
    tween.step(0.6f);
    hand.Release({0, 50});
    tween.step(0.7f);
    CHECK(list.Position().y <= dragged);  // the player has taken over
}

TEST_CASE("a slider jumps to the finger, and its fill ends at the knob") {
    Hand hand;
    // The track reaches from -124 to 124. The knob starts 24 from its left edge, at -100, and
    // keeps the same distance on the right, so the finger's way from -100 to 100 stands for 0 to
    // 10.
    auto file = Template::Parse(
        "slider",
        R"({"path":"track","size":[248,26],"has":[{"is":"Pointer"},{"is":"Slider","fill":"fill","knob":"knob","maximum":10}]}
{"path":"track/fill","anchors":[0,0,0,1],"pos":[23,0],"size":[40,-6]}
{"path":"track/knob","anchors":[0,0.5,0,0.5],"pos":[24,0],"size":[48,48]}
)");
    Object& track = Object::Copy(file->Root(), hand.root);
    Slider& slider = *track.Get<Slider>();
    float value = -1;
    slider.OnChanged.Add(slider, [&](float changed) { value = changed; });
    hand.Press({50, 0});
    // (50 + 100) / 200 * 10 = 7.5.
    CHECK(value == doctest::Approx(7.5));
    // The height of the finger doesn't matter during the drag: (20 + 100) / 200 * 10 = 6.
    hand.Move({20, 100});
    CHECK(slider.Value() == doctest::Approx(6));
    // Far beyond the track the value stops at the maximum.
    hand.Move({900, 0});
    hand.Release({900, 0});
    CHECK(slider.Value() == 10);
    const Object &fill = *track.Find("fill"), &knob = *track.Find("knob");
    CHECK(knob.LocalPosition() == Vector2(100, 0));
    // The fill keeps its left edge, -124 + 23 - 20 = -121, and grows to the right until the centre
    // of the knob.
    CHECK(fill.Rectangle().x + fill.LocalPosition().x == doctest::Approx(-121));
    CHECK(fill.Rectangle().XMax() + fill.LocalPosition().x == doctest::Approx(100));
    // The value was 10, so a lower maximum cuts it down, and the listener hears of that as of a
    // change by the finger.
    slider.SetMaximum(5);
    CHECK(value == 5);
}

TEST_CASE("objects seen through a camera follow the finger on the screen") {
    Hand hand;
    Object& scene = Object::Make("scene");
    scene.Add<Canvas>().PutInScene();
    scene.SetWorldPosition({0, 0});
    auto& list = hand.Make<ScrollView>(scene, "list", {2000, 0}, {100, 100});
    Object& content = Object::Make("content", &list.Host());
    content.SetSize({100, 500});
    list.SetContent(&content);
    Object& object = Object::Make("camera");
    // The camera looks at the list, so the middle of the screen, where the finger is, shows the
    // point at 2000.
    object.SetWorldPosition({2000, 0});
    object.Add<Camera>().SetSize(1536);  // everything is half as large

    const Vector2 before = content.LocalPosition();
    hand.Press({0, 0});
    hand.Move({0, 10});  // begins the drag
    hand.Move({0, 30});
    // The finger went 20 units on the screen after the drag had begun. At half size that is 40 in
    // the scene, and the content must move by 40 to stay under the finger.
    CHECK(content.LocalPosition() - before == Vector2(0, 40));
    hand.Release({0, 40});
}

TEST_CASE("a toggle changes with a tap, and without an event from code") {
    Hand hand;
    Toggle& toggle = hand.Make<Toggle>(*hand.root, "toggle", {0, 200}, {100, 50});
    int changes = 0;
    // Switching on adds 1 and switching off adds 10, so 11 means one of each; an event from
    // SetOnQuietly would make it 12.
    toggle.OnChanged.Add(toggle, [&](bool on) { changes += on ? 1 : 10; });
    hand.Tap({0, 200});
    hand.Tap({0, 200});
    toggle.SetOnQuietly(true);
    CHECK(changes == 11);
    CHECK(toggle.IsOn());
}

TEST_CASE("a drop-down opens above everything, accepts one choice, and closes with a tap outside") {
    Hand hand;
    auto file = Template::Parse(
        "drop",
        R"({"path":"drop","size":[200,50],"has":[{"is":"Pointer"},{"is":"DropDown","list":"list","row":"@row","label":"label","options":["one","two","three"]}]}
{"path":"drop/label","has":[{"is":"Text"}]}
{"path":"drop/list","pos":[0,-100],"size":[200,150],"has":[{"is":"Column"}]}
{"path":"@row","size":[200,50],"has":[{"is":"Pointer"},{"is":"Button","label":"label"}]}
{"path":"@row/label","has":[{"is":"Text"}]}
)");
    DropDown& drop = *Object::Copy(file->Root(), hand.root).Get<DropDown>();
    const Text& label = *drop.Host().Find("label")->Get<Text>();
    Button& below = hand.Make<Button>(*hand.root, "below", {0, -100}, {300, 300});
    // Moves this button behind the drop-down. It reaches from y = -250 to 50, so it lies under the
    // whole open list and beyond it.
    below.Host().SetIndex(0);
    Clicks clicks(below);
    CHECK(label.GetText() == "one");
    hand.Tap({0, 0});
    REQUIRE(drop.IsOpen());
    hand.Step();
    // The list reaches from -25 down to -175 with three rows of 50, so -150 is the middle of the
    // third, which has the value 2.
    hand.Tap({0, -150});
    CHECK(!drop.IsOpen());
    CHECK(drop.Value() == 2);
    CHECK(label.GetText() == "three");
    hand.Step(0.5);
    hand.Tap({0, 0});
    // Below the end of the list, but over the other button: the tap closes the list and goes no
    // further.
    hand.Tap({0, -200});
    CHECK(!drop.IsOpen());
    CHECK(clicks.count == 0);
    hand.Tap({0, -200});  // the second tap doesn't reach what is below
    CHECK(clicks.count == 0);
    hand.Step(0.5);
    hand.Tap({0, -200});
    CHECK(clicks.count == 1);
}

TEST_CASE("a double tap doesn't press what the first tap brought under the finger") {
    Hand hand;
    Button& button = hand.Make<Button>(*hand.root, "button", {0, 0}, {100, 100});
    Text& price = Object::Make("price", &button.Host()).Add<Text>();
    price.SetText("Open for 3");
    Clicks clicks(button);
    button.OnClick.Add(button, [&] {
        // The counting handler was added first, so the count is already 1 when this one runs for
        // the first click.
        if (clicks.count == 1) price.SetText("Sell for 2");
    });
    // The second and third tap come quickly and find another text on the button than the first one
    // did, so they are dropped.
    for (int tap = 0; tap < 3; tap++) hand.Tap({0, 0});
    CHECK(clicks.count == 1);
    hand.Step(0.4);
    for (int tap = 0; tap < 3; tap++) hand.Tap({0, 0});  // this button does the same each time
    CHECK(clicks.count == 4);
    hand.Step(0.4);
    button.OnClick.Add(button, [&] { button.IgnoreSecondTap(); });  // a button that sells ignores the next taps
    // The text stays the same now, so quick taps would count again; the call in the handler is
    // what holds them back.
    for (int tap = 0; tap < 3; tap++) hand.Tap({0, 0});
    CHECK(clicks.count == 5);
    // The first tap may take long, and bring another button into the same place.
    hand.Step(0.4);
    hand.Press({0, 0});
    // Holds the finger as long as the pause that otherwise separates taps. The next tap is still
    // too early, so the time has to count from the release and not from the press.
    hand.Step(0.4);
    hand.Release({0, 0});
    button.Host().SetActive(false);
    Clicks play(hand.Make<Button>(*hand.root, "play", {0, 0}, {100, 100}));
    hand.Tap({0, 0});
    CHECK(play.count == 0);
    hand.Step(0.4);
    hand.Tap({0, 0});
    CHECK(play.count == 1);
}

TEST_CASE(
    "who taps on and on doesn't press the button that comes under the finger meanwhile, until they have seen it") {
    Hand hand;
    hand.Make<Button>(*hand.root, "mail", {0, 0}, {200, 100});
    Button& buy = hand.Make<Button>(*hand.root, "buy", {0, 0}, {100, 100});
    Clicks clicks(buy);
    // The button for buying lies over the other one, but is hidden during the first tap.
    buy.Host().SetActive(false);
    hand.Tap({0, 0});
    buy.Host().SetActive(true);
    // Each round takes 0.14 seconds, so these six end 0.84 seconds after the button appeared, and
    // none may click it. The next four reach 1.4 seconds, and by then one has to get through,
    // although there was no longer pause between them.
    for (int tap = 0; tap < 6; tap++) {
        hand.Step(0.1);
        hand.Tap({0, 0});
    }
    CHECK(clicks.count == 0);
    for (int tap = 0; tap < 4; tap++) {
        hand.Step(0.1);
        hand.Tap({0, 0});
    }
    CHECK(clicks.count > 0);
}

TEST_CASE("a double tap on a close button doesn't reach the field below") {
    Hand hand;
    DescribeTypes({DragWitness::Describe});
    hand.Make<DragWitness>(*hand.root, "field", {0, 0}, {100, 100});
    Button& close = hand.Make<Button>(*hand.root, "close", {0, 0}, {100, 100});
    close.OnClick.Add(close, [&] { close.Host().SetActive(false); });
    recorded.clear();
    for (int tap = 0; tap < 2; tap++) hand.Tap({0, 0});
    CHECK(recorded.empty());
    hand.Step(0.4);
    hand.Tap({0, 0});
    // The tap that was held back doesn't count as the first of a double click.
    CHECK(recorded == "click1 ");
}

TEST_CASE("hits below a soft mask match what is visible, inside or outside of its edges") {
    Hand hand;
    auto& mask = hand.Make<SoftMask>(*hand.root, "mask", {0, 0}, {100, 100});
    Image& picture = hand.Make<Image>(mask.Host(), "picture", {0, 0}, {300, 300});
    // Asks for the hits at a point without a gesture. The mask covers -50 to 50 and the picture
    // -150 to 150, so x = 100 is on the picture but outside of the mask.
    const auto isHit = [&](float x) { return std::ranges::count(FindHits({x, 0}), &picture.Host()) > 0; };
    CHECK((isHit(0) && isHit(100)));  // without the effect, the mask doesn't apply
    const auto material = std::make_shared<gfx::Material>("UI/UI Base");
    picture.SetMaterial(material);
    // 1 shows the picture inside the mask, 2 outside of it.
    material->Set("_MaskInteraction", 1);
    CHECK((isHit(0) && !isHit(100)));
    material->Set("_MaskInteraction", 2);
    CHECK((!isHit(0) && isHit(100)));
}

TEST_CASE("hits below several soft masks need all of them to show the point") {
    Hand hand;
    auto& outer = hand.Make<SoftMask>(*hand.root, "outer", {0, 0}, {100, 100});
    // The masks overlap from 0 to 50. The five points below lie left of both, in the outer one, in
    // both, in the inner one, and right of both.
    auto& inner = hand.Make<SoftMask>(outer.Host(), "inner", {50, 0}, {100, 100});  // from 0 to 100
    Image& picture = hand.Make<Image>(inner.Host(), "picture", {0, 0}, {400, 300});
    const auto hits = [&](gfx::Material::Numbers interactions) {
        const auto material = std::make_shared<gfx::Material>("UI/UI Base");
        // The first number belongs to the nearest mask, the inner one, and the second to the outer
        // one; 0 ignores a mask. So {2, 1} means outside of the inner and inside of the outer
        // mask, which leaves the point at -25.
        material->Set("_MaskInteraction", interactions);
        picture.SetMaterial(material);
        std::string all;
        for (const float x : {-75, -25, 25, 75, 125})
            all += std::ranges::count(FindHits({x, 0}), &picture.Host()) > 0 ? 'x' : '-';
        return all;
    };
    CHECK(hits({1, 1}) == "--x--");
    CHECK(hits({2, 1}) == "-x---");
    CHECK(hits({1, 2}) == "---x-");
    CHECK(hits({0, 1}) == "-xx--");
    CHECK(hits({0, 0}) == "xxxxx");
}

TEST_CASE("typed text goes to the selected field, by its rules") {
    Hand hand;
    TextInput& line = hand.Make<TextInput>(*hand.root, "line", {0, 0}, {300, 60});
    line.SetLimit(5);
    // A filter sees one character at a time: 0 drops it, and another character replaces it.
    line.AddFilter([](const std::string&, int, char32_t c) { return c == 'x' ? 0 : c == 'a' ? U'ä' : c; });
    std::string ended;
    line.OnEnded.Add(line, [&](const std::string& text) { ended = text; });
    hand.Tap({0, 0});
    REQUIRE(line.IsFocused());
    CHECK(TheInput().IsKeyboardShown());
    TheInput().Type("xa€b");
    hand.Step();
    // Three characters, but six bytes in UTF-8: the limit of 5 counts characters.
    CHECK(line.GetText() == "ä€b");
    // Puts the cursor before the b, so Backspace removes the sign in the middle.
    TheInput().PressKey(Key::Left);
    hand.Step();
    TheInput().PressKey(Key::Backspace);
    hand.Step();
    CHECK(line.GetText() == "äb");
    // Goes in at the cursor. Two characters were there, so three fit and the rest is dropped.
    TheInput().Type("123456");
    hand.Step();
    CHECK(line.GetText() == "ä123b");
    hand.Tap({0, 500});
    CHECK(!line.IsFocused());
    CHECK(ended == "ä123b");
    line.Focus();
    // This field has one line and doesn't take the line break. If it did, Backspace would remove
    // that instead of the b.
    TheInput().Type("\n");
    TheInput().PressKey(Key::Backspace);
    hand.Step();
    CHECK(line.GetText() == "ä123");
    // Brings back the text from before the field was selected, and uses the key up, so that
    // nothing else reacts to the same press.
    TheInput().PressKey(Key::Escape);
    hand.Step();
    CHECK(line.WasCancelled());
    CHECK(line.GetText() == "ä123b");
    CHECK(!TheInput().WasPressed(Key::Escape));
    line.Focus();
    // Destroyed while selected: the keyboard has to go although nobody ended the input.
    Destroy(line.Host());
    hand.Step();
    CHECK(!TheInput().IsKeyboardShown());
}

TEST_CASE("a numeric field accepts nothing else") {
    Hand hand;
    TextInput& line = hand.Make<TextInput>(*hand.root, "line", {0, 0}, {300, 60});
    line.Focus();
    using enum TextInput::ContentType;
    // The same keys for all types. A minus is taken just at the start and a decimal point just
    // once, so -1.5 loses its second minus and the last point. Alphanumeric drops the ä as well.
    const struct {
        TextInput::ContentType type;
        const char* taken;
    } cases[] = {{Standard, "a-1.5-ä."}, {IntegerNumber, "-15"}, {DecimalNumber, "-1.5"}, {Alphanumeric, "a15"}};
    for (const auto& each : cases) {
        line.SetText("");
        line.SetContentType(each.type);
        TheInput().Type("a-1.5-ä.");
        hand.Step();
        CHECK(line.GetText() == each.taken);
    }
}
