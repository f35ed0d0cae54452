// Turns touches into events of objects: press, click, drag, drop. A component takes part by deriving from the handlers
// that it needs. An event goes to the first object with such a handler, from the one under the finger upwards.
//
// The rules of a phone apply everywhere: while a finger holds a button, all others are ignored; two fingers that leave
// one object in the same frame are one click; a drag is never a click, and stays with the object where it began; quick
// further taps only click what was already there at the first one.
#pragma once
#include <algorithm>
#include <map>
#include <vector>

#include "platform/input/input.h"
#include "platform/objects/object.h"

namespace pond {

// One finger, from its press to its release. Handlers may change the event.
struct PointerEvent {
    int pointer = 0;
    Vector2 position, delta, pressPosition;  // pixels
    Ref<Object> over;                        // the topmost object under it
    Ref<Object> pressOver;                   // the same when the finger went down
    Ref<Object> pressed;                     // received the press and will be clicked
    Ref<Object> lastPressed;
    Ref<Object> dragged;  // receives the drag events
    Ref<Object> entered;
    bool mayClick = false;
    bool isDragging = false;
    bool usesDragThreshold = true;
    bool wasCancelled = false;  // the touch was cancelled: its end causes no click or drop
    int clickCount = 0;         // 2 for a double click
    double clickTime = 0;       // when the finger went down

    Vector2 WorldPosition() const;  // on the canvases of the screen
    Vector2 WorldPressPosition() const;
    Vector2 PositionIn(const Object& object) const;  // in the object's space, even if a camera shows it
};

struct PointerEnterHandler {
    virtual ~PointerEnterHandler() = default;
    virtual void OnPointerEnter(PointerEvent& event) = 0;
    virtual void OnPointerExit(PointerEvent& event) = 0;
};
struct PointerPressHandler {
    virtual ~PointerPressHandler() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};
struct PointerClickHandler {
    virtual ~PointerClickHandler() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};
struct DragHandler {
    virtual ~DragHandler() = default;
    virtual void OnPotentialDrag(PointerEvent&) {}  // a finger went down and may start to drag
    virtual void OnDragBegin(PointerEvent& event) = 0;
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnDragEnd(PointerEvent& event) = 0;
};
struct DropHandler {
    virtual ~DropHandler() = default;
    virtual void OnDrop(PointerEvent& event) = 0;
};
// For the one selected object: a text field that is typed into.
struct SelectHandler {
    virtual ~SelectHandler() = default;
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
    virtual void OnUpdateSelected() {}  // once per frame
};
// A component that can hold the finger that presses it: all others are ignored meanwhile.
struct HoldsPointer {
    virtual ~HoldsPointer() = default;
    virtual bool HoldsPointerNow() const = 0;
};

class Pointers {
  public:
    void Update();  // once per frame

    bool IsEnabled() const { return enabled_; }
    void SetEnabled(bool enabled) { enabled_ = enabled; }  // disabling cancels everything without a click
    void SetDragThreshold(int pixels) { dragThreshold_ = pixels; }
    bool IsDragging() const {
        return std::ranges::any_of(pointers_, [](const auto& finger) { return finger.second.isDragging; });
    }

    Object* Selected() const { return selected_.Get(); }
    void Select(Object* object);

    // Returns everything that takes the pointer at this pixel of the screen, topmost first.
    std::vector<Object*> HitsAt(Vector2 position) const;
    bool IsOverWidget(Vector2 position) const { return !HitsAt(position).empty(); }

    // Whether anything there reacts to a press, click or drag.
    bool ReactsAt(Vector2 position) const;

    // Ends all presses and drags without a click or a drop.
    void CancelAll();

  private:
    void Handle(const Touch& touch);
    void Press(PointerEvent& event, double time);
    bool IsMeant(const PointerEvent& event, double time);
    void Release(PointerEvent& event, bool counts);  // `counts`: false if cancelled, so no click or drop follows
    void Drag(PointerEvent& event);
    void Enter(PointerEvent& event, Object* target);
    void Click(PointerEvent& event, Object* pressed);

    struct Tap {
        double time = -doubleTapSeconds;     // when it ended, since its effect is visible only then
        double clicked = -doubleTapSeconds;  // when the last one that counted ended
        Vector2 position;                    // pixels
        Ref<Object> taker;                   // null if none
    };

    std::map<int, PointerEvent> pointers_;  // by finger
    Tap lastTap_;
    std::vector<Object*> clicked_;  // in this frame
    Ref<Object> selected_;
    int holder_ = -1;  // the finger that holds a button, or -1
    int dragThreshold_ = 10;
    bool enabled_ = true;
};

Pointers& ThePointers();

}  // namespace pond
