/*
 * Scrolls a view until an object lies in the middle of the part that isn't covered. PositionOf()
 * gives the target as a share of the scrollable height, and ScrollTo() glides there but gives way
 * once the position is no longer the one it set.
 */
#include "game/mining/screen/board_scroll.h"

namespace Game::MergeMiner {

float BoardScroll::PositionOf(const Object& object) const {
    const Object& content = *view_->Content();
    const float room = content.Size().y - view_->Viewport().Size().y;
    if (room <= 0) return 0;
    const float middle = object.RectangleIn(content).Center().y - content.Rectangle().y;
    // With content 2000 high, a viewport of 1000, 200 covered and the object's middle at 1200,
    // this gives (1200 - 400) / 1000 = 0.8.
    return std::clamp(middle - (view_->Viewport().Size().y - covered_) / 2, 0.0f, room) / room;
}

float BoardScroll::TopIn(const Object& other) const { return view_->Viewport().RectangleIn(other).YMax() - covered_; }

void BoardScroll::ScrollTo(const Object& object, Action<bool> onFinish) {
    animations_.CancelAll();
    const float from = view_->Position().y, to = PositionOf(object);
    // Shared by the steps and the finish; empty once something else has moved the view.
    const auto last = std::make_shared<std::optional<float>>(from);
    Tween scrolling{.seconds = 0.5f, .ease = Ease::OutQuint, .target = view_};
    scrolling.step = [view = view_, from, to, last](float t) {
        constexpr float still = 0.001f;
        if (*last && std::abs(view->Position().y - **last) > still) last->reset();
        if (!*last) return;
        view->SetPosition({0, Lerp(from, to, t)});
        *last = view->Position().y;
    };
    animations_.Register(scrolling, {owner_, [last, onFinish](bool forced) { onFinish(forced || !*last); }});
}

}  // namespace Game::MergeMiner
