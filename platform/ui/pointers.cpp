/*
 * Carries each frame's touches through one PointerEvent per finger, which is kept after the
 * release so that the next press can count as a repeated click. Update decides which fingers are
 * heeded, and Handle finds the topmost object under one and calls Press, Enter, Drag or Release by
 * phase. Press chooses the objects that get the later events, and Release clears them again.
 * Handlers run in the midst of these steps and may change the event or the selection, so the order
 * of assignments and calls matters.
 */
#include "platform/ui/pointers.h"

#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/ui/camera.h"
#include "platform/ui/canvas.h"

namespace pond {

namespace {

// Seconds between two presses, not between releases.
constexpr double doubleClickTime = 0.3;

enum class To { Active, Everybody };

// Calls the handlers of an object's components.
template <class H, class... A, class... G>
void Send(To whom, Object* object, void (H::*handler)(A...), G&... arguments) {
    if (!object) return;
    // Works on a copy, since a handler may add or remove components. Activity is checked just
    // before each call, so a handler can switch off a later one. An exception is logged and the
    // remaining components still get the event.
    const std::vector<Component*> components = object->Components();
    for (Component* component : components) {
        H* wanted = whom == To::Everybody || component->IsActive() ? dynamic_cast<H*>(component) : nullptr;
        if (!wanted) continue;
        try {
            (wanted->*handler)(arguments...);
        } catch (...) {
            LogCurrentException(component->ToString(), component);
        }
    }
}
template <class H, class... A, class... G>
void Send(Object* object, void (H::*handler)(A...), G&... arguments) {
    Send(To::Active, object, handler, arguments...);
}

template <class H>
bool Handles(const Object& object) {
    return std::ranges::any_of(
        object.Components(), [](Component* component) { return component->IsActive() && dynamic_cast<H*>(component); });
}

// Returns the first object with such a handler, from this one upwards.
template <class H>
Object* FindHandler(Object* object) {
    while (object && !Handles<H>(*object)) object = object->Parent();
    return object;
}

Object* TakerOfClicks(Object* over) { return FindHandler<PointerClickHandler>(over); }

}  // namespace

Vector2 PointerEvent::WorldPosition() const { return TheScreen().ToWorld(position); }
Vector2 PointerEvent::WorldPressPosition() const { return TheScreen().ToWorld(pressPosition); }
// If a camera shows the object, the inverse matrix first leads from the screen back to the
// object's world. Without such a matrix the position is used as it is.
Vector2 PointerEvent::PositionIn(const Object& object) const {
    return object.ToLocal(ToScreen(object).value_or(Matrix2D()).Inverse().Apply(WorldPosition()));
}

Pointers& ThePointers() {
    static Pointers& pointers = *new Pointers;
    return pointers;
}

void Pointers::Update() {
    DeferredFrees untilReturn;
    if (!enabled_) return CancelAll();
    Send(Selected(), &SelectHandler::OnUpdateSelected);
    // A finger that held a button when the frame began shuts out the others for the whole frame,
    // even if it lifts now. If none did, one that starts to hold in this loop shuts out those
    // after it.
    const int holderBefore = holder_;
    const std::vector<Touch> touches = TheInput().Touches();
    for (const Touch& touch : touches) {
        const int holder = holderBefore != -1 ? holderBefore : holder_;
        const bool isRelease = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
        if (holder == -1 || holder == touch.finger)
            Handle(touch);
        else if (isRelease)
            Release(pointers_[touch.finger], false);  // ignored, but what it dragged must go back
    }
    clicked_.clear();
}

void Pointers::Handle(const Touch& touch) {
    const bool isPress = touch.phase == TouchPhase::Began;
    const bool isRelease = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
    PointerEvent& event = pointers_[touch.finger];
    event.pointer = touch.finger;
    // Must come before the position is overwritten. At a press the stored position is that of an
    // earlier touch.
    event.delta = isPress ? Vector2() : touch.position - event.position;
    event.position = touch.position;
    const auto hits = HitsAt(touch.position);
    event.over = hits.empty() ? nullptr : hits.front();
    if (isPress) Press(event, touch.came);
    if (isRelease) {
        const bool counts = touch.phase == TouchPhase::Ended;
        if (counts && event.delta != Vector2()) Drag(event);  // a flick may begin and end within one slow frame
        return Release(event, counts);
    }
    Enter(event, event.over.Get());
    if (event.delta != Vector2()) Drag(event);
}

// Returns false for a quick further tap if the first one has changed what is there: the tap was meant for the old
// content. After a second of tapping, the player has seen the change.
bool Pointers::IsMeant(const PointerEvent& event, double time) {
    constexpr float near = 80;
    constexpr double seen = 1;
    const float distance = (event.WorldPosition() - TheScreen().ToWorld(lastTap_.position)).Length();
    // Taps that are late or far away always count. If the last tap that counted ended at 10.0, a
    // press at 11.0 passes as well.
    if (time - lastTap_.time >= doubleTapSeconds || time - lastTap_.clicked >= seen || distance > near) return true;
    const std::vector<Object*> hits = HitsAt(lastTap_.position);
    if (TakerOfClicks(hits.empty() ? nullptr : hits.front()) == lastTap_.taker.Get()) return true;
    // Prolongs the wait from this ignored tap, but leaves `clicked` alone, so that the waiting
    // ends after a second.
    lastTap_.time = time;
    return false;
}

void Pointers::Press(PointerEvent& event, double time) {
    Object* over = event.over.Get();
    event.mayClick = IsMeant(event, time);
    event.isDragging = event.wasCancelled = false;
    event.usesDragThreshold = true;
    event.pressPosition = event.position;
    event.pressOver = event.over;
    if (selected_ && FindHandler<SelectHandler>(over) != Selected()) Select(nullptr);
    Enter(event, over);

    Object* pressed = FindHandler<PointerPressHandler>(over);
    if (pressed) Send(pressed, &PointerPressHandler::OnPointerDown, event);
    if (!pressed) pressed = FindHandler<PointerClickHandler>(over);
    // Presses of one object by the same finger at 5.0, 5.2 and 5.4 count 1, 2 and 3.
    const bool isAgain = pressed && event.lastPressed.Get() == pressed && time - event.clickTime < doubleClickTime;
    event.clickCount = isAgain ? event.clickCount + 1 : 1;
    event.clickTime = time;
    event.pressed = event.lastPressed = pressed;

    // Asked after OnPointerDown, so that its handler can still decide whether to hold.
    auto* holding = pressed ? pressed->Get<HoldsPointer>() : nullptr;
    if (holding && holding->HoldsPointerNow()) holder_ = event.pointer;
    event.dragged = FindHandler<DragHandler>(over);
    Send(event.dragged.Get(), &DragHandler::OnPotentialDrag, event);
}

void Pointers::Release(PointerEvent& event, bool counts) {
    if (holder_ == event.pointer) holder_ = -1;
    event.wasCancelled = !counts;
    Object* pressed = event.pressed.Get();
    const bool mayClick = std::exchange(event.mayClick, false) && counts;
    const double now = ThisFrame().real;
    // Noted before any handler runs, since those may change what takes clicks here.
    if (mayClick) lastTap_ = {now, now, event.pressPosition, TakerOfClicks(event.pressOver.Get())};
    // Inactive components are told too, so that one switched off during the press still learns of
    // its end.
    Send(To::Everybody, pressed, &PointerPressHandler::OnPointerUp, event);
    if (mayClick && pressed && FindHandler<PointerClickHandler>(event.over.Get()) == pressed)
        Click(event, pressed);
    else if (counts && event.isDragging)
        Send(FindHandler<DropHandler>(event.over.Get()), &DropHandler::OnDrop, event);
    // Cleared only after the click or drop, whose handlers can still read the event. OnDragEnd
    // likewise runs while `dragged` is set.
    event.pressed = nullptr;
    if (event.isDragging) Send(To::Everybody, event.dragged.Get(), &DragHandler::OnDragEnd, event);
    event.isDragging = false;
    event.dragged = nullptr;
    Enter(event, nullptr);
}

void Pointers::Click(PointerEvent& event, Object* pressed) {
    Object* over = event.over.Get();
    // Compares the topmost objects under the fingers, not the buttons that were pressed.
    if (std::ranges::find(clicked_, over) != clicked_.end()) return;
    clicked_.push_back(over);
    Send(pressed, &PointerClickHandler::OnPointerClick, event);
}

void Pointers::Drag(PointerEvent& event) {
    if (!event.dragged) return;
    if (!event.isDragging) {
        const Vector2 moved = event.position - event.pressPosition;
        const float threshold = event.usesDragThreshold ? static_cast<float>(dragThreshold_) : 0;
        const float distance = moved.Length();
        if (distance < threshold) return;
        event.isDragging = true;
        // Begins the drag at the edge of the tolerance, since a fast finger is far beyond it by the end of this frame.
        const Vector2 now = event.position;
        // With a threshold of 10 and a finger 50 to the right, the drag begins at 10 and OnDrag
        // then sees 50. The maximum avoids a division by 0.
        event.position = event.pressPosition + moved * (threshold / std::max(distance, 1.0f));
        Send(event.dragged.Get(), &DragHandler::OnDragBegin, event);
        event.position = now;
    }
    // A button within a dragged list is let go at once. Without `pressed`, Release neither clicks
    // it nor tells it again.
    if (event.pressed && event.pressed != event.dragged) {
        Send(event.pressed.Get(), &PointerPressHandler::OnPointerUp, event);
        event.pressed = nullptr;
        if (holder_ == event.pointer) holder_ = -1;
    }
    event.mayClick = false;
    Send(event.dragged.Get(), &DragHandler::OnDrag, event);
}

// Leaves the old objects, from the inside out, then enters the new ones. Ancestors common to both aren't notified.
void Pointers::Enter(PointerEvent& event, Object* target) {
    Object* left = event.entered.Get();
    if (left == target) return;
    event.entered = target;
    // Moving from C in A/B/C to D in A/D leaves C and B, then enters D. A lies around both, so the
    // loops stop there.
    for (Object* object = left; object && !(target && target->IsWithin(*object)); object = object->Parent()) {
        Send(object, &PointerEnterHandler::OnPointerExit, event);
    }
    for (Object* object = target; object && !(left && left->IsWithin(*object)); object = object->Parent()) {
        Send(object, &PointerEnterHandler::OnPointerEnter, event);
    }
}

void Pointers::CancelAll() {
    for (auto& [finger, event] : pointers_) Release(event, false);
}

void Pointers::Select(Object* object) {
    if (object == Selected()) return;
    Object* before = Selected();
    // Set before the handlers run. If OnDeselect selects something else, the check below keeps
    // `object` from a belated OnSelect.
    selected_ = object;
    Send(before, &SelectHandler::OnDeselect);
    if (selected_.Get() == object) Send(object, &SelectHandler::OnSelect);
}

std::vector<Object*> Pointers::HitsAt(Vector2 position) const { return FindHits(TheScreen().ToWorld(position)); }

// Looks upwards from the topmost hit like Press, so a button covered by an unrelated object
// doesn't count.
bool Pointers::ReactsAt(Vector2 position) const {
    const std::vector<Object*> hits = HitsAt(position);
    Object* over = hits.empty() ? nullptr : hits.front();
    return FindHandler<PointerPressHandler>(over) || FindHandler<PointerClickHandler>(over) ||
           FindHandler<DragHandler>(over);
}

}  // namespace pond
