/*
 * Turns the drag events of a scene into calls of onMove, and lets the movement coast after the
 * release. The constructor subscribes to the input events; Begin(), Drag() and End() follow one
 * gesture, and End() may start the coroutine Roll(), which slows the last speed down frame by
 * frame. They communicate through isMove_ and isRolling_: clearing the first suspends the
 * movement, clearing the second ends the coroutine.
 */
#include "engine/ui/components/drag_helper.h"

#include "engine/core/run_end.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {

using InputSystem::InputManager;

namespace {

using Helpers = std::vector<std::shared_ptr<DragHelper>>;

// Holds a strong reference to each helper made by a script. The vector itself is never deleted, so
// no static destructor touches it at exit.
Helpers& OfScripts() {
    static Helpers& all = *new Helpers;
    return all;
}
// The exchange empties the list first and destroys the helpers afterwards, so a Dispose() during
// their destruction finds no entry to erase.
const AtRunEnd cleanup(RunEnd::BeforeServices, [] { std::exchange(OfScripts(), {}); });

SharedObject MakeForScript(bool axisX, bool axisY, float scale, bool inertia, float decelerationRate) {
    OfScripts().push_back(Make<DragHelper>(axisX, axisY, scale, inertia, decelerationRate));
    return {OfScripts().back(), &typeOf<DragHelper>};
}

struct Description final : Class<DragHelper> {
    Description() : Class("DeduzUrazod.DragHelper") {
        Add(Member::Is::Constructor, "", describing::Plain(&MakeForScript));
    }
};

}  // namespace

DragHelper::DragHelper(bool axisX, bool axisY, float scale, bool inertia, float decelerationRate)
    : axisX_(axisX), axisY_(axisY), inertia_(inertia), scale_(scale), decelerationRate_(decelerationRate) {
    if (!axisX && !axisY) LogError("DragHelper: At least one axis must be enabled!");
    // On a screen 384 pixels high, this gives 768 / 384 = 2 units per pixel.
    if (scale_ <= 0) scale_ = 768 / TheScreen().Pixels().y;
    auto& touches = InputManager::Events().scene;
    // A touch halts the coasting: Roll() finds the flag cleared in the next frame and returns
    // without onMoveEnd. While the helper is disabled, the flag is kept.
    touches.pointerDown.Add(*this, [this](Vector2) { isRolling_ = isRolling_ && !IsEnabled(); });
    touches.dragBegin.Add(*this, [this](const auto&) { Begin(); });
    touches.drag.Add(*this, &DragHelper::Drag);
    touches.dragEnd.Add(*this, [this](Vector2) { End(); });
}

void DragHelper::Begin() {
    if (!IsEnabled()) return;
    isDrag_ = isMove_ = true;
    onDragBegin();
}

void DragHelper::Drag(const InputSystem::DragEventData& drag) {
    // StopMoving() in the middle of a drag clears isMove_, so the rest of the gesture is ignored,
    // and End() doesn't call onDragEnd.
    if (!isMove_ || !IsEnabled()) return;
    const Vector2 by = AlongAxes(drag.delta * scale_);
    const float seconds = ThisFrame().gameStep;
    // Smooths out uneven events: at a step of 0.02 s the new speed has a weight of 0.2, so 10
    // units (500 per second) raise a speed of 0 to 100. From 0.1 s on, it replaces the old one.
    if (inertia_ && seconds > 0)  // keeps the speed while the game is paused
        velocity_ = AlongAxes(Lerp(velocity_, by / seconds, std::min(seconds * 10, 1.0f)));
    onMove(by);
}

void DragHelper::End() {
    if (!isMove_ || !IsEnabled()) return;
    isDrag_ = false;
    isMove_ = inertia_ && ValidateVelocity();
    // A coroutine that is still waiting picks up the new velocity; starting a second one would
    // move everything twice per frame.
    if (isMove_ && !std::exchange(isRolling_, true)) Roll().RunDetached();
    onDragEnd();
}

Task<> DragHelper::Roll() {
    while (true) {
        co_await NextFrame();
        if (!isRolling_) co_return;
        // Being disabled suspends the coasting without slowing it, so it resumes at the same
        // speed.
        if (!isMove_ || !IsEnabled()) continue;
        const float seconds = ThisFrame().realStep;
        // The power makes the result independent of the frame rate. With a rate of 0.135, a speed
        // of 1000 falls to 135 after one second and drops below Slowest after about 2.65.
        velocity_ = velocity_ * std::pow(decelerationRate_, seconds);
        if (!ValidateVelocity()) break;
        onMove(velocity_ * seconds);
    }
    // Cleared before the callback, so that onMoveEnd already sees IsMove() as false.
    isMove_ = isRolling_ = false;
    onMoveEnd();
}

void DragHelper::SetActive(bool active) {
    active_ = active;
    if (!active) StopMoving();
}

void DragHelper::StopMoving() { isDrag_ = isMove_ = isRolling_ = false; }

void DragHelper::Dispose() {
    Destroy(*this);
    const auto own = std::ranges::find_if(OfScripts(), [this](const auto& one) { return one.get() == this; });
    if (own == OfScripts().end()) return;
    // Keeps the object alive until the function returns; otherwise erase() could run its
    // destructor while the list is being changed.
    const std::shared_ptr<DragHelper> last = std::move(*own);
    OfScripts().erase(own);
}

void DragHelper::Describe() {
    Description c;
    c.field("isEnabledFunc", &DragHelper::isEnabledFunc);
    c.field("onDragBegin", &DragHelper::onDragBegin);
    c.field("onDragEnd", &DragHelper::onDragEnd);
    c.field("onMove", &DragHelper::onMove);
    c.field("onMoveEnd", &DragHelper::onMoveEnd);
    c.property("Active", &DragHelper::Active, &DragHelper::SetActive);
    c.property("IsDrag", &DragHelper::IsDrag);
    // Unlike StopMoving(), setting this to false leaves isRolling_ alone, so a running Roll()
    // idles instead of ending.
    c.property("IsMove", &DragHelper::IsMove, +[](DragHelper& drag, bool isMove) { drag.isMove_ = isMove; });
    c.property("Velocity", &DragHelper::Velocity);
    c.method("StopMoving", &DragHelper::StopMoving);
    c.method("IsEnabled", &DragHelper::IsEnabled);
    c.method("ValidateVelocity", &DragHelper::ValidateVelocity);
    c.method("ApplyAxes", &DragHelper::AlongAxes);
    c.method("Dispose", &DragHelper::Dispose);
}

}  // namespace DeduzUrazod
