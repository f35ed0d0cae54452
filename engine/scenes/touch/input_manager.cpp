/*
 * Turns the touches of each frame into clicks, drags and pinches. A state machine runs one
 * follower per frame, for the idle, one-finger, drag or pinch state; it records what happened in
 * the frame's event object and raises it to listeners, with screen pixels converted to world
 * points. Recording comes before raising, and values still to be raised are copied, because a
 * listener may reset the input. The rest describes the events to scripts.
 */
#include "engine/scenes/touch/input_manager.h"

#include <fmt/format.h>

#include "engine/core/app_global.h"
#include "engine/scenes/camera_manager.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/pointers.h"

namespace DeduzUrazod::InputSystem {
namespace {

constexpr auto NameOf(InputManagerEvent event) {
    switch (event) {
        case InputManagerEvent::DragBegin: return "DragBegin";
        case InputManagerEvent::Drag: return "Drag";
        case InputManagerEvent::DragEnd: return "DragEnd";
        case InputManagerEvent::Click: return "Click";
        case InputManagerEvent::DoubleClick: return "DoubleClick";
        case InputManagerEvent::PointerDown: return "PointerDown";
        case InputManagerEvent::PointerPressed: return "PointerPressed";
        case InputManagerEvent::PointerUp: return "PointerUp";
        case InputManagerEvent::PinchBegin: return "PinchBegin";
        case InputManagerEvent::Pinch: return "Pinch";
        case InputManagerEvent::PinchEnd: return "PinchEnd";
        default: return "None";
    }
}

Ref<InputManager>& TheInstance() {
    static Ref<InputManager> instance;
    return instance;
}

}  // namespace

// --- Events of this frame

void CurrentInputEvent::Add(InputManagerEvent event, Vector2 position) {
    // If a kind is added twice in a frame, the list holds both positions and GetScreenPosition()
    // finds the earlier one. EndDrag() therefore clears the list before it adds its last Drag.
    flags_ |= static_cast<int>(event);
    positions_.emplace_back(event, position);
}

Vector2 CurrentInputEvent::GetScreenPosition(InputManagerEvent event) const {
    const auto found = std::ranges::find(positions_, event, &std::pair<InputManagerEvent, Vector2>::first);
    if (found != positions_.end()) return found->second;
    LogError("CurrentInputEvent: Can't get screen position for event {}", NameOf(event));
    return {};
}

Vector2 CurrentInputEvent::GetPosition(InputManagerEvent event) const {
    // For a missing event the conversion is skipped, so the result is (0, 0) itself and not the
    // world point under that pixel.
    return ContainsEvent(event) ? CameraManager::ScreenToWorldPoint(GetScreenPosition(event))
                                : GetScreenPosition(event);
}

// --- InputManager

Ref<InputManager> InputManager::Instance() { return TheInstance(); }

InputManagerEvents& InputManager::Events() {
    static InputManagerEvents& events = *new InputManagerEvents;
    return events;
}

void InputManager::OnCreated() { TheInstance() = this; }
void InputManager::OnDestroyed() { ResetInput(); }

Vector2 InputManager::PointerPosition() const { return CameraManager::ScreenToWorldPoint(screenPosition_); }

// Raises nothing: a gesture cut off here gets no DragEnd, PinchEnd or PointerUp. The finger ids
// may stay, because the idle state sets them before they are used again.
void InputManager::ResetInput() {
    TheInput().Reset();
    state_ = State::Idle;
    current_ = {};
}

void InputManager::OnUpdate() {
    if (!AppGlobal::InputEnabled()) {
        if (state_ != State::Idle || current_.HasEvents()) ResetInput();
        return;
    }
    // Comes before the touch is handled, so that a tap at or after the timeout counts as a first
    // one. With a timeout of 0.5, a click at 10.0 is forgotten from 10.5 on.
    if (tapped_ && ThisFrame().game - *tapped_ >= AppGlobal::DoubleClickTimeout) tapped_.reset();
    if (current_.HasEvents()) current_ = {};
    isOverUi_.reset();
    switch (state_) {
        case State::Idle: return WaitForTouch();
        case State::OneTouch: return FollowTouch();
        case State::Drag: return FollowDrag();
        case State::Pinch: return FollowPinch();
    }
}

bool InputManager::IsOverUi() {
    if (!isOverUi_) isOverUi_ = ThePointers().IsOverWidget(TheInput().PointerPosition());
    return *isOverUi_;
}

std::optional<Touch> InputManager::Find(int finger) {
    const Touch* touch = TheInput().Find(finger);
    return touch ? std::optional(*touch) : std::nullopt;
}

// Treats a touch that disappeared as lifted where it began.
Touch InputManager::TrackedTouch() const {
    // The distance from down_ is then 0, so with a positive drag distance FollowTouch() ends a
    // lost touch as a tap.
    return Find(finger_).value_or(Touch{.finger = finger_, .position = down_, .phase = TouchPhase::Ended});
}

void InputManager::Add(InputManagerEvent event, Vector2 position, const Event<Vector2>& raised) {
    current_.Add(event, position);
    raised.Raise(CameraManager::ScreenToWorldPoint(position));
}

void InputManager::GoIdle() {
    state_ = State::Idle;
    finger_ = secondFinger_ = -1;
}

// --- One finger

void InputManager::WaitForTouch() {
    const std::vector<Touch>& touches = TheInput().Touches();
    if (touches.size() != 1) return static_cast<void>(TryPinch(-1));
    const Touch touch = touches[0];
    // Only a new finger clears the way. One left over from a pinch arrives as Stationary and keeps
    // it, so with a drag distance of 10, lifting it after a pinch of 30 pixels raises PointerUp
    // but no Click.
    if (touch.phase == TouchPhase::Began) pinchWay_ = 0;
    if (touch.phase != TouchPhase::Began && touch.phase != TouchPhase::Stationary) return;
    beganOverUi_ = IsOverUi();
    finger_ = touch.finger;
    screenPosition_ = touch.position;
    // Undoes this frame's movement: a touch at (105, 200) with a delta of (5, 0) is taken to start
    // at (100, 200).
    down_ = touch.position - touch.delta;
    state_ = State::OneTouch;
    Add(InputManagerEvent::PointerDown, down_, Events().Of(beganOverUi_).pointerDown);
}

void InputManager::FollowTouch() {
    const Touch touch = TrackedTouch();
    screenPosition_ = touch.position;
    // Measures the straight line from the start, not the path: (100, 200) to (103, 204) is 5
    // pixels. Exactly the drag distance is already far.
    const bool isFar = (touch.position - down_).Length() >= AppGlobal::TouchDragDistance();
    const GestureEvents& now = Events().Of(IsOverUi());
    switch (touch.phase) {
        case TouchPhase::Moved:
        case TouchPhase::Stationary:
            // Tried before the drag, so that a moving finger with a second one beside it pinches
            // instead of dragging. A second finger isn't looked for while the first one rests.
            if (touch.phase == TouchPhase::Moved && TryPinch(finger_)) return;
            if (isFar) BeginDrag(touch);
            return Add(InputManagerEvent::PointerPressed, touch.position, now.pointerPress);
        case TouchPhase::Ended:
            if (!isFar) return Tap(touch.position);
            BeginDrag(touch);
            return EndDrag(touch);
        case TouchPhase::Canceled:  // by a call or a system dialog: doesn't click
            GoIdle();
            return Add(InputManagerEvent::PointerUp, touch.position, now.pointerUp);
        default: return;
    }
}

void InputManager::Tap(Vector2 released) {
    const GestureEvents& now = Events().Of(IsOverUi());
    const Vector2 position = down_;
    GoIdle();
    Add(InputManagerEvent::PointerUp, released, now.pointerUp);
    if (pinchWay_ >= AppGlobal::TouchDragDistance()) return;  // the last finger of a pinch doesn't tap
    // The second tap clears the time, so a third one starts a new pair. With a timeout of 0.5,
    // taps at 10.0, 10.2 and 10.4 raise Click, then DoubleClick and Click, then Click. The
    // distance between the taps doesn't matter.
    const bool isSecond = tapped_.has_value();
    tapped_ = isSecond ? std::nullopt : std::optional(ThisFrame().game);
    if (isSecond) Add(InputManagerEvent::DoubleClick, position, now.doubleClick);
    Add(InputManagerEvent::Click, position, now.click);
}

// --- Drags

void InputManager::AddDrag(Vector2 position, Vector2 delta) {
    current_.Add(InputManagerEvent::Drag, position);
    current_.drag_ = DragEventData{position, CameraManager::ScreenToWorldPoint(position), delta, beganOverUi_};
}

void InputManager::BeginDrag(const Touch& touch) {
    state_ = State::Drag;
    lastDrag_ = touch.position;
    current_.Add(InputManagerEvent::DragBegin, down_);
    // Reports the starting position with the whole way since then as the delta, so that the deltas
    // add up to the full movement: down at x = 100, then seen at 112 and 120, gives 12 and 8.
    AddDrag(down_, touch.position - down_);
    const GestureEvents& events = Events().Of(beganOverUi_);
    // A copy, because a dragBegin listener may call ResetInput(), which empties current_ before
    // the second event is raised.
    const DragEventData drag = *current_.drag_;
    events.dragBegin.Raise(drag);
    events.drag.Raise(drag);
}

void InputManager::FollowDrag() {
    // TrackedTouch() is about to report down_. Without this line, a drag from x = 100 to 150 would
    // end with a delta of -50 instead of 0.
    if (!Find(finger_)) lastDrag_ = down_;  // cancelled: nothing moves back
    const Touch touch = TrackedTouch();
    screenPosition_ = touch.position;
    // A second finger closes the drag with all its events before the pinch begins. EndDrag()
    // forgets the finger, hence the -1 afterwards.
    if (TheInput().Touches().size() > 1) {
        EndDrag(touch);
        TryPinch(-1);
        return;
    }
    if (touch.phase == TouchPhase::Ended) return EndDrag(touch);
    if (touch.phase != TouchPhase::Moved && touch.phase != TouchPhase::Stationary) return;
    const GestureEvents& events = Events().Of(beganOverUi_);
    if (touch.phase == TouchPhase::Moved)
        AddDrag(touch.position, touch.position - std::exchange(lastDrag_, touch.position));
    // Empty for a resting finger, which raises only pointerPress, since OnUpdate() has cleared the
    // last frame's drag. Copied because a pointerPress listener may reset the input.
    const std::optional<DragEventData> drag = current_.drag_;
    Add(InputManagerEvent::PointerPressed, touch.position, events.pointerPress);
    if (drag) events.drag.Raise(*drag);
}

void InputManager::EndDrag(const Touch& touch) {
    const GestureEvents& events = Events().Of(beganOverUi_);
    // A swipe that begins and ends in one frame has already recorded a Drag at its starting point,
    // which GetScreenPosition() would find first. Clearing also removes DragBegin from
    // CurrentEvent(), though its listeners have been called.
    current_.Begin();
    AddDrag(touch.position, touch.position - lastDrag_);
    const DragEventData drag = *current_.drag_;
    GoIdle();
    Add(InputManagerEvent::PointerUp, touch.position, events.pointerUp);
    events.drag.Raise(drag);
    Add(InputManagerEvent::DragEnd, touch.position, events.dragEnd);
}

// --- Two fingers

bool InputManager::TryPinch(int firstFinger) {
    const std::vector<Touch>& touches = TheInput().Touches();
    if (touches.size() < 2) return false;
    // Keeps the finger already followed as the first one; if it isn't found, the first touch
    // listed takes its place. Fingers beyond the second are ignored.
    const Touch first = Find(firstFinger).value_or(touches[0]);
    const auto second = std::ranges::find_if(touches, [&](const Touch& touch) { return touch.finger != first.finger; });
    finger_ = first.finger;
    secondFinger_ = second->finger;
    screenPosition_ = first.position;
    pinchDistance_ = (second->position - first.position).Length();
    pinchCenter_ = (first.position + second->position) / 2;
    beganOverUi_ = IsOverUi();
    state_ = State::Pinch;
    pinchWay_ += first.delta.Length() + second->delta.Length();
    // Takes a drag that ended in this frame out of the flags and positions. Begin() leaves drag_
    // alone, so Drag() still returns it.
    current_.Begin();
    current_.Add(InputManagerEvent::Pinch, pinchCenter_);
    current_.Add(InputManagerEvent::PinchBegin, pinchCenter_);
    const PinchEventData pinch{pinchCenter_, CameraManager::ScreenToWorldPoint(pinchCenter_), 0, beganOverUi_};
    current_.pinch_ = pinch;
    const GestureEvents& events = Events().Of(beganOverUi_);
    events.pinchBegin.Raise(pinch);
    events.pinch.Raise(pinch);
    return true;
}

void InputManager::FollowPinch() {
    const std::optional<Touch> first = Find(finger_), second = Find(secondFinger_);
    // The pinch ends only when a finger is gone from the list, at the last known center.
    // WaitForTouch() picks up the remaining finger once it rests, with a PointerDown of its own.
    if (!first || !second) {
        GoIdle();
        return Add(InputManagerEvent::PinchEnd, pinchCenter_, Events().Of(beganOverUi_).pinchEnd);
    }
    screenPosition_ = first->position;
    if (first->phase != TouchPhase::Moved && second->phase != TouchPhase::Moved) return;
    // Adds the lengths of both fingers' paths, so 20 pixels out and 20 back count as 40, although
    // the distance ends unchanged.
    pinchWay_ += first->delta.Length() + second->delta.Length();
    pinchCenter_ = (first->position + second->position) / 2;
    const float distance = (second->position - first->position).Length();
    // Fingers at x = 100 and 300 that move to 100 and 320 give a center of 210 and a distance of
    // 220 - 200 = 20. Closing fingers give a negative one.
    const PinchEventData pinch{pinchCenter_, CameraManager::ScreenToWorldPoint(pinchCenter_),
                               distance - std::exchange(pinchDistance_, distance), beganOverUi_};
    current_.Add(InputManagerEvent::Pinch, pinchCenter_);
    current_.pinch_ = pinch;
    // Goes to the group under the pointer now, while pinchBegin and pinchEnd go to the group where
    // the pinch began.
    Events().Of(IsOverUi()).pinch.Raise(pinch);
}

// --- Scripts

namespace {

std::string ToText(Vector2 vector) { return fmt::format("({:.1f}, {:.1f})", vector.x, vector.y); }
std::string ToText(const DragEventData& drag) {
    return fmt::format("pos: {} dPos: {}", ToText(drag.worldPosition), ToText(drag.delta));
}
std::string ToText(const PinchEventData& pinch) {
    return fmt::format("center: {} dist: {}", ToText(pinch.worldCenter), pinch.distance);
}
std::string ToText(const CurrentInputEvent& now) {
    std::string kinds;
    // Relies on the kinds being consecutive powers of two that end with PinchEnd. Names follow
    // that order, not the order of events: the end of a drag reads "Drag, DragEnd, PointerUp".
    for (int flag = 1; flag <= static_cast<int>(InputManagerEvent::PinchEnd); flag *= 2) {
        const auto kind = static_cast<InputManagerEvent>(flag);
        if (now.ContainsEvent(kind)) kinds += (kinds.empty() ? "" : ", ") + std::string(NameOf(kind));
    }
    const bool isOverUi = InputManager::Instance()->IsOverUi();
    std::string text = fmt::format("type: {}, overUI: {}", kinds.empty() ? "None" : kinds, isOverUi ? "True" : "False");
    if (now.Drag()) text += ", drag: " + ToText(*now.Drag());
    if (now.Pinch()) text += ", pinch: " + ToText(*now.Pinch());
    return text;
}

// Publishes one member of GestureEvents twice, for scenes and for widgets. The lambdas return a
// reference, so the binding receives the event itself and not a copy.
template <auto Kind>
void DescribeEvent(Class<InputManagerEvents>& c, const char* inScene, const char* overUi) {
    c.property(inScene, +[](InputManagerEvents& events) -> auto& { return events.scene.*Kind; });
    c.property(overUi, +[](InputManagerEvents& events) -> auto& { return events.ui.*Kind; });
}

void DescribeEvents() {
    Copied<DragEventData> drag("DeduzUrazod.InputSystem.DragEventData");
    drag.property("ScreenPosition", &DragEventData::position);
    drag.property("Position", &DragEventData::worldPosition);
    drag.property("Delta", &DragEventData::delta);
    drag.property("DragStartedOverUi", &DragEventData::startedOverUi);
    drag.method("ToString", +[](const DragEventData& drag) { return ToText(drag); });
    Copied<PinchEventData> pinch("DeduzUrazod.InputSystem.PinchEventData");
    pinch.property("CenterScreenPosition", &PinchEventData::center);
    pinch.property("Center", &PinchEventData::worldCenter);
    pinch.property("Distance", &PinchEventData::distance);
    pinch.property("PinchStartedOverUi", &PinchEventData::startedOverUi);
    pinch.method("ToString", +[](const PinchEventData& pinch) { return ToText(pinch); });

    Class<InputManagerEvents> c("DeduzUrazod.InputSystem.InputManagerEvents");
    DescribeEvent<&GestureEvents::dragBegin>(c, "OnDragBeginEvent", "OnUiDragBeginEvent");
    DescribeEvent<&GestureEvents::drag>(c, "OnDragEvent", "OnUiDragEvent");
    DescribeEvent<&GestureEvents::dragEnd>(c, "OnDragEndEvent", "OnUiDragEndEvent");
    DescribeEvent<&GestureEvents::pointerDown>(c, "OnPointerDownEvent", "OnUiPointerDownEvent");
    DescribeEvent<&GestureEvents::pointerPress>(c, "OnPointerPressEvent", "OnUiPointerPressEvent");
    DescribeEvent<&GestureEvents::pointerUp>(c, "OnPointerUpEvent", "OnUiPointerUpEvent");
    DescribeEvent<&GestureEvents::click>(c, "OnClickEvent", "OnUiClickEvent");
    DescribeEvent<&GestureEvents::doubleClick>(c, "OnDoubleClickEvent", "OnUiDoubleClickEvent");
    DescribeEvent<&GestureEvents::pinchBegin>(c, "OnPinchBeginEvent", "OnUiPinchBeginEvent");
    DescribeEvent<&GestureEvents::pinch>(c, "OnPinchEvent", "OnUiPinchEvent");
    DescribeEvent<&GestureEvents::pinchEnd>(c, "OnPinchEndEvent", "OnUiPinchEndEvent");
}

void DescribeCurrentEvent() {
    Enumeration<InputManagerEvent> kind("DeduzUrazod.InputSystem.InputManagerEvent");
    // Steps through 0, 1, 2, 4 and so on up to 1024. Doubling alone would never get past None,
    // which is 0.
    for (int flag = 0; flag <= static_cast<int>(InputManagerEvent::PinchEnd); flag = flag ? 2 * flag : 1)
        kind.value(NameOf(static_cast<InputManagerEvent>(flag)), static_cast<InputManagerEvent>(flag));

    Class<CurrentInputEvent> c("DeduzUrazod.InputSystem.CurrentInputEvent");
    c.method("HasEvents", &CurrentInputEvent::HasEvents);
    c.method("ContainsEvent", &CurrentInputEvent::ContainsEvent);
    c.method("GetScreenPosition", &CurrentInputEvent::GetScreenPosition);
    c.method("GetPosition", &CurrentInputEvent::GetPosition);
    c.property("DragEventData", &CurrentInputEvent::Drag);
    c.property("PinchEventData", &CurrentInputEvent::Pinch);
    c.property("HasPointerOverUi", +[](CurrentInputEvent&) { return InputManager::Instance()->IsOverUi(); });
    c.method("ToString", +[](const CurrentInputEvent& now) { return ToText(now); });
}

}  // namespace

void InputManager::Describe() {
    DescribeEvents();
    DescribeCurrentEvent();
    Class<InputManager> c("DeduzUrazod.InputSystem.InputManager");
    c.bases<Component>();
    c.staticProperty("Instance", &InputManager::Instance);
    c.staticProperty("Events", &InputManager::Events);
    // This switch belongs to the whole application, not to the manager. After a script turns it
    // off, the next update cancels the gestures in progress.
    c.property("Enabled", +[](InputManager&) { return AppGlobal::InputEnabled(); },
               +[](InputManager&, bool isEnabled) { AppGlobal::SetInputEnabled(isEnabled); });
    c.property("CurrentEvent", &InputManager::CurrentEvent);
    c.property("PointerPosition", &InputManager::PointerPosition);
    c.property("ScreenPosition", &InputManager::ScreenPosition);
    c.method("ResetInput", &InputManager::ResetInput);
}

}  // namespace DeduzUrazod::InputSystem
