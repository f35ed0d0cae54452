// Recognises gestures on scenes: clicks, double clicks, drags and pinches. Widgets don't need this; they receive their
// events from platform/ui/pointers.h.
//
//     InputManager::Events().scene.click.Add(*this, &Board::OnClick);       // receives a world position
//
// Each gesture raises an event before the frame's other updates, and remains in CurrentEvent() until the next frame.
// Gestures that began over a widget go to `ui`, all others to `scene`. The first scene contains the only manager.
#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "platform/base/event.h"
#include "platform/input/input.h"
#include "platform/objects/component.h"

namespace DeduzUrazod::InputSystem {

enum class InputManagerEvent {
    None = 0,
    DragBegin = 1,
    Drag = 2,
    DragEnd = 4,
    Click = 8,
    DoubleClick = 16,
    PointerDown = 32,
    PointerPressed = 64,
    PointerUp = 128,
    PinchBegin = 256,
    Pinch = 512,
    PinchEnd = 1024
};

// Positions are given in screen pixels and, as `worldPosition`, in the world of the active camera.
struct DragEventData {
    Vector2 position, worldPosition;
    Vector2 delta;  // pixels since the last event
    bool startedOverUi = false;
};
struct PinchEventData {
    Vector2 center, worldCenter;
    float distance = 0;  // pixels by which the fingers moved apart since the last event
    bool startedOverUi = false;
};

struct GestureEvents {
    Event<DragEventData> dragBegin, drag;
    Event<Vector2> dragEnd;
    Event<Vector2> pointerDown, pointerPress, pointerUp, click, doubleClick;
    Event<PinchEventData> pinchBegin, pinch;
    Event<Vector2> pinchEnd;
};
struct InputManagerEvents {
    GestureEvents scene, ui;
    const GestureEvents& Of(bool isUi) const { return isUi ? ui : scene; }
};

// The events of this frame.
class CurrentInputEvent {
  public:
    bool HasEvents() const { return flags_ != 0; }
    bool ContainsEvent(InputManagerEvent event) const { return (flags_ & static_cast<int>(event)) != 0; }
    // Log an error and return (0, 0) if the event didn't occur in this frame.
    Vector2 GetScreenPosition(InputManagerEvent event) const;
    Vector2 GetPosition(InputManagerEvent event) const;
    const std::optional<DragEventData>& Drag() const { return drag_; }
    const std::optional<PinchEventData>& Pinch() const { return pinch_; }

  private:
    friend class InputManager;
    void Begin() {
        flags_ = 0;
        positions_.clear();
    }
    void Add(InputManagerEvent event, Vector2 position);

    int flags_ = 0;
    std::vector<std::pair<InputManagerEvent, Vector2>> positions_;
    std::optional<DragEventData> drag_;
    std::optional<PinchEventData> pinch_;
};

class InputManager final : public Component, public UpdateHandler {
  public:
    static Ref<InputManager> Instance();
    static InputManagerEvents& Events();

    const CurrentInputEvent& CurrentEvent() const { return current_; }
    Vector2 ScreenPosition() const { return screenPosition_; }  // of the last touch
    Vector2 PointerPosition() const;                            // the same in the world
    bool IsOverUi();                                            // whether the last touch is over a widget
    void ResetInput();                                          // cancels all gestures in progress
    int ExecutionOrder() const override { return -100; }
    static void Describe();

  protected:
    void OnCreated() override;
    void OnUpdate() override;
    void OnDestroyed() override;

  private:
    enum class State { Idle, OneTouch, Drag, Pinch };
    static std::optional<Touch> Find(int finger);
    Touch TrackedTouch() const;
    void Add(InputManagerEvent event, Vector2 position, const Event<Vector2>& raised);
    void GoIdle();

    void WaitForTouch();
    void FollowTouch();
    void FollowDrag();
    void FollowPinch();
    void Tap(Vector2 released);
    void BeginDrag(const Touch& touch);
    void EndDrag(const Touch& touch);
    bool TryPinch(int firstFinger);
    void AddDrag(Vector2 position, Vector2 delta);

    CurrentInputEvent current_;
    State state_ = State::Idle;
    int finger_ = -1, secondFinger_ = -1;
    Vector2 screenPosition_, down_, lastDrag_, pinchCenter_;
    float pinchDistance_ = 0;
    float pinchWay_ = 0;  // pixels by which the fingers moved in pinches since one came down alone
    bool beganOverUi_ = false;
    std::optional<bool> isOverUi_;  // cached for this frame
    std::optional<double> tapped_;  // time of a click that may become a double click
};

}  // namespace DeduzUrazod::InputSystem
