#include "game/hud/rect_transform_anim.h"

#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::UI {

Task<> RectTransformAnim::Show(bool forced) {
    if (isShown_ || moves_) co_return;
    Host().SetActive(true);
    co_await Slide(true, forced);
}

Task<> RectTransformAnim::Hide(bool forced) {
    if (!isShown_ || moves_) co_return;
    co_await Slide(false, forced);
    Host().SetActive(false);
}

Task<> RectTransformAnim::Slide(bool isShown, bool forced) {
    isShown_ = isShown;
    const Vector2 home = Host().AnchoredPosition() - away_, out = home + WayOut();
    const Vector2 from = isShown ? out : home, to = isShown ? home : out;
    const Ref<Object> panel = &Host();
    if (const Ref<Group> group = panel->Get<Group>()) group->SetTakesPointer(false);
    moves_ = true;
    away_ = to - home;
    panel->SetAnchoredPosition(from);
    Tween sliding{.seconds = forced ? 0 : 0.2f, .ease = Ease::OutSine, .target = panel};
    sliding.step = [panel, from, to](float t) { panel->SetAnchoredPosition(Lerp(from, to, t)); };
    if (!forced) co_await animations_.Play(sliding);
    panel->SetAnchoredPosition(to);
    moves_ = false;
    if (const Ref<Group> group = panel->Get<Group>()) group->SetTakesPointer(true);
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
}

}  // namespace Game::UI
