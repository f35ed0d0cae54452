// Drags as movements, which roll on when the finger has gone: for scripts that move a map or a picture.
//
//     local drag = DragHelper(true, false, 0, true, 0.135)     -- sideways only, in units of the scene, with inertia
//     drag.onMove = function(by) ... end
//
// It hears drags that began on a scene, not those on widgets: lists scroll by themselves (platform/ui/scroll_view.h).
#pragma once
#include "engine/scenes/touch/input_manager.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

class DragHelper final : public Owner {
  public:
    static constexpr float Slowest = 5;  // units a second: what is slower has come to rest

    // `scale`: units for a pixel; 0: those of a scene 768 high. `decelerationRate`: what a second leaves of the speed.
    DragHelper(bool axisX, bool axisY, float scale, bool inertia, float decelerationRate);

    Func<bool> isEnabledFunc;  // none: always
    Action<> onDragBegin, onDragEnd, onMoveEnd;
    Action<Vector2> onMove;

    bool Active() const { return active_; }
    void SetActive(bool active);
    bool IsDrag() const { return isDrag_; }
    bool IsMove() const { return isMove_; }  // under a finger or by itself
    Vector2 Velocity() const { return velocity_; }
    bool IsEnabled() const { return active_ && (!isEnabledFunc || isEnabledFunc()); }
    bool ValidateVelocity() const { return std::max(std::abs(velocity_.x), std::abs(velocity_.y)) > Slowest; }
    void StopMoving();  // without a callback
    void Dispose();     // hears nothing more
    static void Describe();

  private:
    void Begin();
    void Drag(const InputSystem::DragEventData& drag);
    void End();
    Task<> Roll();
    Vector2 AlongAxes(Vector2 value) const { return {axisX_ ? value.x : 0, axisY_ ? value.y : 0}; }

    bool axisX_, axisY_, inertia_;
    float scale_, decelerationRate_;
    bool active_ = true, isDrag_ = false, isMove_ = false, isRolling_ = false;
    Vector2 velocity_;
};

}  // namespace DeduzUrazod
