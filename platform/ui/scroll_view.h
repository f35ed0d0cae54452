// A viewport for larger content, which follows the finger along one axis, rolls on and springs back.
#pragma once
#include "platform/base/animations.h"
#include "platform/base/event.h"
#include "platform/ui/pointers.h"

namespace pond {

class ScrollView : public Component, public DragHandler, public UpdateHandler {
  public:
    Event<Vector2> OnChanged;  // the new position, even if it was changed by code or a tween

    const Ref<Object>& Content() const { return content_; }
    void SetContent(Object* content);
    Object& Viewport() const { return viewport_ ? *viewport_ : Host(); }
    bool IsHorizontal() const { return horizontal_; }
    bool IsDragged() const { return pointer_ != -1; }

    // 0 to 1; x is 0 at the left end, y is 1 at the top.
    Vector2 Position() const;
    void SetPosition(Vector2 position);
    // Returns the position at which `object`, a part of the content, is in the middle of the view, or as close to it as
    // possible. With `part` 0 it is at the view's lower or left edge instead, with 1 at the upper or right one.
    Vector2 PositionOf(const Object& object, float part = 0.5f) const;
    // Returns a tween from the current position. It has no further effect once the player drags the content.
    Tween TweenTo(Vector2 position, float seconds, Ease ease);
    void Stop() { velocity_ = dragged_ = {}; }

    void OnPotentialDrag(PointerEvent& event) override;
    void OnDragBegin(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent& event) override;
    static void Describe();

  protected:
    void OnUpdate() override;
    void OnDisabled() override;

  private:
    Rect ContentRect() const;
    Vector2 WayBack() const;  // how far the content must move if it was pulled beyond its end
    void MoveContent(Vector2 position);
    void Roll(float seconds);
    void RaiseIfMoved();

    Ref<Object> content_, viewport_;
    bool horizontal_ = false;
    int pointer_ = -1;  // drags the content: the last of several fingers
    Vector2 grabbed_, contentGrabbed_;
    Vector2 velocity_;
    Vector2 dragged_;  // in this frame
    Vector2 lastPosition_{0, 1};
};

}  // namespace pond
