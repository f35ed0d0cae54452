/*
 * Slides a panel between its place and a point beyond the screen's edge. Show and Hide check the
 * state and switch the object on before the slide or off after it; Slide does the moving, and
 * WayOut computes the distance. The panel takes no input on the way, and calls made meanwhile are
 * dropped, not queued.
 */
#include "game/hud/rect_transform_anim.h"

#include "platform/base/cleanup.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::UI {

Task<> RectTransformAnim::Show(bool forced, Handler handler) {
    if (isShown_ || moves_) co_return;
    Host().SetActive(true);
    co_await Slide(true, forced, handler);
}

Task<> RectTransformAnim::Hide(bool forced, Handler handler) {
    if (!isShown_ || moves_) co_return;
    co_await Slide(false, forced, handler);
    Host().SetActive(false);
}

// Calls onFinish even if Show or Hide had nothing to do.
Task<> RectTransformAnim::Animate(Handler handler, bool isShown, bool forced, Action<> onFinish) {
    co_await (isShown ? Show(forced, handler) : Hide(forced, handler));
    onFinish();
}

void RectTransformAnim::SetInteractable(bool isInteractable) const {
    // Without a Group on the object, this does nothing.
    if (auto* group = Host().Get<Group>()) group->SetTakesPointer(isInteractable);
}

Task<> RectTransformAnim::Slide(bool isShown, bool forced, Handler handler) {
    isShown_ = isShown;
    const Vector2 out = WayOut(), from = isShown ? out : Vector2(), to = isShown ? Vector2() : out;
    SetInteractable(false);
    moves_ = true;
    // Runs whenever Slide ends, also if the animation is cut short, so the panel arrives and
    // moves_ can't stay set. A forced slide relies on it for the whole move.
    const Cleanup arrived([this, to] {
        if (!StillExists()) return;
        MoveAway(to);
        moves_ = false;
        SetInteractable(true);
    });
    MoveAway(from);
    Tween sliding{.seconds = forced ? 0 : 0.2f, .ease = Ease::OutSine, .target = &Host()};
    sliding.step = [panel = Ref<RectTransformAnim>(this), from, to](float t) { panel->MoveAway(Lerp(from, to, t)); };
    // Without a handler, the panel's own animations_ play the slide.
    if (!forced) co_await (handler ? handler->Play(sliding) : animations_.Play(sliding));
}

void RectTransformAnim::MoveAway(Vector2 offset) {
    // Applies only the difference to the previous offset, which keeps moves made by others. A
    // panel at 100 goes to 400 for an offset of 300; if something shifts it to 410, an offset of 0
    // brings it to 110.
    Host().SetAnchoredPosition(Host().AnchoredPosition() + offset - away_);
    away_ = offset;
}

Vector2 RectTransformAnim::WayOut() const {
    const Vector2 half = TheScreen().CanvasSize() / 2;
    // The signs of shiftVector_ choose the edges, measured from the screen's centre.
    const Vector2 edge{std::copysign(half.x, shiftVector_.x), std::copysign(half.y, shiftVector_.y)};
    const Object* parent = Host().Parent();
    const Vector2 offset = (parent ? parent->ToLocal(edge + shiftVector_) : edge + shiftVector_) - Home();
    // An axis without a shift stays put. With a canvas height of 2000, a shift of (0, 300), no
    // parent and Home() at (0, 800), the offset is (0, 500), from 1000 + 300 - 800.
    return {shiftVector_.x == 0 ? 0 : offset.x, shiftVector_.y == 0 ? 0 : offset.y};
}

void RectTransformAnim::Describe() {
    Class<RectTransformAnim> c("Game.UI.RectTransformAnim");
    c.bases<Component>();
    c.field("shiftVector", &RectTransformAnim::shiftVector_).hidden();
    c.method("Animate", &RectTransformAnim::Animate);
    // Scripts pass the handler before forced, the reverse of the C++ Show, and get onFinish
    // through Animate.
    c.method("Show", +[](RectTransformAnim& panel, Handler handler, bool forced, Action<> onFinish) {
        return panel.Animate(handler, true, forced, std::move(onFinish));
    });
    c.method("Hide", +[](RectTransformAnim& panel, Handler handler, bool forced, Action<> onFinish) {
        return panel.Animate(handler, false, forced, std::move(onFinish));
    });
    c.property("Active", &RectTransformAnim::Active);
    c.property("DefaultLocalPosition", &RectTransformAnim::Home);
    c.property("ShiftedLocalPosition", +[](const RectTransformAnim& panel) { return panel.Home() + panel.WayOut(); });
    c.method("SetInteractable", &RectTransformAnim::SetInteractable);
    c.method("SetVisible", +[](RectTransformAnim& panel, bool isVisible) { panel.Host().SetActive(isVisible); });
}

}  // namespace Game::UI
