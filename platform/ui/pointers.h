// Touches become events of objects: pressed, clicked, dragged, dropped on. A component takes part by deriving from the
// handlers that it wants; an event goes to the first object, from the one under the finger upwards, that has such a
// handler.
//
// The rules of a phone hold everywhere: while a finger holds a button, no other finger is heard; two fingers that leave
// one object in the same frame are one click; a drag is no click, and it stays with the object where it began; quick
// taps click nothing that only the first of them has brought there.
#pragma once
#include "platform/input/input.h"
#include "platform/objects/object.h"

// One finger from its press to its release. Handlers may change it.
struct PointerEvent {
    int pointer = 0;
    Vector2 position, delta, pressPosition;  // pixels
    Ref<Object> over;                        // the topmost object under it
    Ref<Object> pressOver;                   // the same when it went down
    Ref<Object> pressed;                     // who took the press and will be clicked
    Ref<Object> lastPressed;
    Ref<Object> dragged;  // who gets its drags
    Ref<Object> entered;
    bool mayClick = false;
    bool isDragging = false;
    bool usesDragThreshold = true;
    bool wasTaken = false;  // something came between the player and the game: no click or drop follows from its end
    int clickCount = 0;     // 2 for a double click
    double clickTime = 0;   // when its finger came

    Vector2 WorldPosition() const;  // on the canvases of the screen
    Vector2 WorldPressPosition() const;
    Vector2 PositionIn(const Object& object) const;  // in its own space, also when a camera shows it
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
    virtual void OnPotentialDrag(PointerEvent&) {}  // it went down and may become a drag
    virtual void OnDragBegin(PointerEvent& event) = 0;
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnDragEnd(PointerEvent& event) = 0;
};
struct DropHandler {
    virtual ~DropHandler() = default;
    virtual void OnDrop(PointerEvent& event) = 0;
};
// The one selected object: a line that is typed into.
struct SelectHandler {
    virtual ~SelectHandler() = default;
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
    virtual void OnUpdateSelected() {}  // once a frame
};
// A component that holds the finger that presses it, if it can be pressed now.
struct HoldsPointer {
    virtual ~HoldsPointer() = default;
    virtual bool HoldsPointerNow() const = 0;
};

class Pointers {
  public:
    void Update();  // once a frame

    bool IsEnabled() const { return enabled_; }
    void SetEnabled(bool enabled) { enabled_ = enabled; }  // switched off, all that is going on ends without a click
    void SetDragThreshold(int pixels) { dragThreshold_ = pixels; }

    Object* Selected() const { return selected_.Get(); }
    void Select(Object* object);

    // Everything that takes the pointer at this place of the screen, topmost first.
    std::vector<Object*> HitsAt(Vector2 position) const;
    bool IsOverWidget(Vector2 position) const { return !HitsAt(position).empty(); }

    // Whether something there hears a finger.
    bool AnswersAt(Vector2 position) const;

    // Ends what all fingers do, without a click or a drop.
    void CancelAll();

  private:
    void Handle(const Touch& touch);
    void Press(PointerEvent& event, double time);
    bool IsMeant(const PointerEvent& event, double time);
    void Release(PointerEvent& event, bool counts);  // else it was taken away: no click, no drop
    void Drag(PointerEvent& event);
    void Enter(PointerEvent& event, Object* target);
    void Click(PointerEvent& event, Object* pressed);

    struct Tap {
        double time = -quickTap;     // when it was over: what came of it is seen only then
        double clicked = -quickTap;  // the same of the last one that was meant
        Vector2 position;            // pixels
        Ref<Object> taker;           // null: nobody
    };

    std::map<int, PointerEvent> pointers_;  // by finger
    Tap lastTap_;
    std::vector<Object*> clicked_;  // in this frame
    Ref<Object> selected_;
    int holder_ = -1;  // the finger that holds a button
    int dragThreshold_ = 10;
    bool enabled_ = true;
};

Pointers& ThePointers();
