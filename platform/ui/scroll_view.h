// A window onto content that is larger than itself. It follows the finger, rolls on and springs back.
#pragma once
#include "platform/base/animations.h"
#include "platform/base/event.h"
#include "platform/ui/pointers.h"

class ScrollView : public Component, public DragHandler, public UpdateHandler {
  public:
    Event<Vector2> OnChanged;  // the new position, also when code or a tween moved it

    Object* Content() const { return content_.Get(); }
    void SetContent(Object* content);
    Object& Viewport() const { return viewport_ ? *viewport_ : Host(); }
    bool IsHorizontal() const { return horizontal_; }

    // From 0 to 1; x 0 is the left end, y 1 the top.
    Vector2 Position() const;
    void SetPosition(Vector2 position);
    // Where `place`, which lies in its content, is in the middle of the view, as far as the content reaches. 0 in place of
    // the half: at the view's lower or left edge; 1: at the upper or right one.
    Vector2 PositionOf(const Object& place, float part = 0.5f) const;
    Tween WayTo(Vector2 position, float seconds, Ease ease);  // from where it is
    void Stop() { velocity_ = {}; }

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
    Vector2 WayBack() const;  // from where it hangs over
    void MoveContent(Vector2 position);
    void Roll(float seconds);
    void Notice();

    Ref<Object> content_, viewport_;
    bool horizontal_ = false, vertical_ = true;
    bool isDragged_ = false;
    Vector2 grabbed_, contentGrabbed_;
    Vector2 velocity_;
    Vector2 lastPosition_{0, 1};
};
