// Turns drags into movements that continue after the finger is lifted, for scripts that move a map or a picture.
//
//     drag = DragHelper(true, false, 0, true, 0.135)  -- sideways only, in units of the scene, with inertia
//     drag.onMove = function(by) ... end
//     function extern_OnDestroy() drag:Dispose() end
//
// One that a script creates works until Dispose() or the end of the run, even if nothing refers to it. Only receives
// drags that began on a scene, not those on widgets: lists scroll by themselves (platform/ui/scroll_view.h).
#pragma once
#include <algorithm>
#include <cstdlib>

#include "engine/scenes/touch/input_manager.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

class DragHelper final : public Owner {
  public:
    static constexpr float Slowest = 5;  // units per second; anything slower stops

    // `scale` is in units per pixel; 0 stands for a scene with a height of 768. `decelerationRate` is the fraction of
    // the speed that remains after a second.
    DragHelper(bool axisX, bool axisY, float scale, bool inertia, float decelerationRate);

    Func<bool> isEnabledFunc;  // if empty, always enabled
    Action<> onDragBegin, onDragEnd, onMoveEnd;
    Action<Vector2> onMove;

    bool Active() const { return active_; }
    void SetActive(bool active);
    bool IsDrag() const { return isDrag_; }
    bool IsMove() const { return isMove_; }  // dragged, or moving on by itself
    Vector2 Velocity() const { return velocity_; }
    bool IsEnabled() const { return active_ && (!isEnabledFunc || isEnabledFunc()); }
    bool ValidateVelocity() const { return std::max(std::abs(velocity_.x), std::abs(velocity_.y)) > Slowest; }
    void StopMoving();  // without calling onMoveEnd
    void Dispose();     // destroys this object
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
