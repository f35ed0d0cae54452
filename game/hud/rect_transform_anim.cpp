#include "game/hud/rect_transform_anim.h"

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

Task<> RectTransformAnim::Animate(Handler handler, bool isShown, bool forced, Action<> onFinish) {
    co_await (isShown ? Show(forced, handler) : Hide(forced, handler));
    onFinish();
}

void RectTransformAnim::SetInteractable(bool isInteractable) const {
    if (auto* group = Host().Get<Group>()) group->SetTakesPointer(isInteractable);
}

Task<> RectTransformAnim::Slide(bool isShown, bool forced, Handler handler) {
    isShown_ = isShown;
    const Vector2 home = Host().AnchoredPosition() - away_, out = home + WayOut();
    const Vector2 from = isShown ? out : home, to = isShown ? home : out;
    const Ref<Object> panel = &Host();
    SetInteractable(false);
    moves_ = true;
    away_ = to - home;
    panel->SetAnchoredPosition(from);
    Tween sliding{.seconds = forced ? 0 : 0.2f, .ease = Ease::OutSine, .target = panel};
    sliding.step = [panel, from, to](float t) { panel->SetAnchoredPosition(Lerp(from, to, t)); };
    if (!forced) co_await (handler ? handler->Play(sliding) : animations_.Play(sliding));
    panel->SetAnchoredPosition(to);
    moves_ = false;
    SetInteractable(true);
}

Vector2 RectTransformAnim::WayOut() const {
    const Vector2 half = TheScreen().CanvasSize() / 2;
    const Vector2 edge{std::copysign(half.x, shiftVector_.x), std::copysign(half.y, shiftVector_.y)};
    const Vector2 offset = Host().Parent()->ToLocal(edge + shiftVector_) - Host().LocalPosition() + away_;
    return {shiftVector_.x == 0 ? 0 : offset.x, shiftVector_.y == 0 ? 0 : offset.y};
}

void RectTransformAnim::Describe() {
    Class<RectTransformAnim> c("Game.UI.RectTransformAnim");
    c.bases<Component>();
    c.field("shiftVector", &RectTransformAnim::shiftVector_).hidden();
    c.method("Animate", &RectTransformAnim::Animate);
    c.method("Show", +[](RectTransformAnim& panel, Handler handler, bool forced, Action<> onFinish) {
        return panel.Animate(handler, true, forced, std::move(onFinish));
    });
    c.method("Hide", +[](RectTransformAnim& panel, Handler handler, bool forced, Action<> onFinish) {
        return panel.Animate(handler, false, forced, std::move(onFinish));
    });
    c.property("Active", &RectTransformAnim::Active);
    c.method("SetInteractable", &RectTransformAnim::SetInteractable);
    c.method("SetVisible", +[](RectTransformAnim& panel, bool isVisible) { panel.Host().SetActive(isVisible); });
}

}  // namespace Game::UI
