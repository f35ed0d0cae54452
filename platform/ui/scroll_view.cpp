#include "platform/ui/scroll_view.h"

#include "platform/base/frame.h"
#include "platform/types/describe.h"

namespace pond {

namespace {

constexpr float give = 0.55f;        // fraction of the first pull beyond the end that content follows
constexpr float springTime = 0.08f;  // seconds in which the overshoot shrinks to about a third
constexpr float slowing = 0.135f;    // fraction of the speed that is left after a second
constexpr float slowest = 5;         // units per second; slower content stops

// Content that is pulled beyond its end follows less and less.
float Yield(float pulled, float room) {
    if (room <= 0) return 0;
    return std::copysign((1 - 1 / (std::abs(pulled) * give / room + 1)) * room, pulled);
}
// The inverse of Yield(): returns how far a finger must pull content to move it by `yielded`.
float Pull(float yielded, float room) {
    const float left = room - std::abs(yielded);
    return left > 0 ? yielded * room / (give * left) : yielded;
}

// Returns how far content of the length `size` must move from `at` to fill the room from `from` on, or to lie at its
// beginning if it is shorter.
float WayBack(float at, float size, float from, float room, bool beginsHigh) {
    if (size <= room) return beginsHigh ? from + room - size - at : from - at;
    return std::clamp(0.0f, from + room - size - at, from - at);
}

}  // namespace

void ScrollView::SetContent(Object* content) {
    content_ = content;
    Stop();
}

// Returns the content's rectangle in the viewport's space.
Rect ScrollView::ContentRect() const {
    const Rect own = content_->Rectangle();
    const Vector2 at = content_->LocalPosition();
    return {own.x + at.x, own.y + at.y, own.width, own.height};
}

Vector2 ScrollView::WayBack() const {
    const Rect view = Viewport().Rectangle(), content = ContentRect();
    return {pond::WayBack(content.x, content.width, view.x, view.width, false),
            pond::WayBack(content.y, content.height, view.y, view.height, true)};
}

Vector2 ScrollView::Position() const {
    if (!content_) return {0, 1};
    const Rect view = Viewport().Rectangle(), content = ContentRect();
    const float x = content.width - view.width, y = content.height - view.height;
    return {x > 0 ? (view.x - content.x) / x : 0, y > 0 ? (view.y - content.y) / y : 1};
}

void ScrollView::SetPosition(Vector2 position) {
    if (!content_) return;
    Stop();
    const Rect view = Viewport().Rectangle(), content = ContentRect();
    const float x = std::max(0.0f, content.width - view.width), y = std::max(0.0f, content.height - view.height);
    const Vector2 move{view.x - position.x * x - content.x, view.y - position.y * y - content.y};
    MoveContent(content_->LocalPosition() + Vector2(x > 0 ? move.x : 0, y > 0 ? move.y : 0));
}

Vector2 ScrollView::PositionOf(const Object& object, float part) const {
    if (!content_) return {0, 1};
    const Rect at = object.RectangleIn(*content_), all = content_->Rectangle();
    const Vector2 view = Viewport().Size(), room = all.Size() - view;
    const float x = at.x - all.x + part * (at.width - view.x), y = at.y - all.y + part * (at.height - view.y);
    return {room.x > 0 ? std::clamp(x / room.x, 0.0f, 1.0f) : 0, room.y > 0 ? std::clamp(y / room.y, 0.0f, 1.0f) : 1};
}

Tween ScrollView::TweenTo(Vector2 position, float seconds, Ease ease) {
    Tween scrolling{.seconds = seconds, .ease = ease, .target = this};
    scrolling.step = [this, from = Position(), position, isTaken = false](float t) mutable {
        isTaken = isTaken || IsDragged();
        if (!isTaken) SetPosition(Lerp(from, position, t));
    };
    return scrolling;
}

void ScrollView::MoveContent(Vector2 position) {
    const Vector2 before = content_->LocalPosition();
    content_->SetLocalPosition(horizontal_ ? Vector2(position.x, before.y) : Vector2(before.x, position.y));
    RaiseIfMoved();
}

void ScrollView::RaiseIfMoved() {
    const Vector2 position = Position();
    if (std::exchange(lastPosition_, position) != position) OnChanged.Raise(position);
}

// --- Dragging

// A touch that stops fast content isn't a click: the player can't have aimed at what is there.
void ScrollView::OnPotentialDrag(PointerEvent& event) {
    constexpr float fast = 300;  // units per second
    if (velocity_.Length() > fast) event.mayClick = false;
    Stop();
}

void ScrollView::OnDragBegin(PointerEvent& event) {
    if (!content_) return;
    pointer_ = event.pointer;
    grabbed_ = event.PositionIn(Viewport());
    const Vector2 back = WayBack(), room = Viewport().Size();
    contentGrabbed_ = content_->LocalPosition() + back - Vector2(Pull(back.x, room.x), Pull(back.y, room.y));
}

void ScrollView::OnDrag(PointerEvent& event) {
    if (event.pointer != pointer_ || !content_) return;
    const Vector2 moved = event.PositionIn(Viewport()) - grabbed_;
    const Vector2 before = content_->LocalPosition();
    content_->SetLocalPosition(contentGrabbed_ + moved);
    const Vector2 back = WayBack(), room = Viewport().Size();
    const Vector2 over = back + Vector2(Yield(-back.x, room.x), Yield(-back.y, room.y));
    const Vector2 wanted = content_->LocalPosition() + over;
    content_->SetLocalPosition(before);
    MoveContent(wanted);
    dragged_ = dragged_ + content_->LocalPosition() - before;
}

void ScrollView::OnDragEnd(PointerEvent& event) {
    if (event.pointer == pointer_) pointer_ = -1;
}

void ScrollView::OnDisabled() {
    pointer_ = -1;
    Stop();
}

void ScrollView::OnUpdate() {
    if (!content_) return;
    // A finger that rests before it is lifted doesn't set the content in motion.
    const Vector2 dragged = std::exchange(dragged_, {});
    if (IsDragged() || dragged != Vector2()) {
        const float seconds = std::max(ThisFrame().realStep, 0.001f);
        velocity_ = Lerp(velocity_, dragged / seconds, std::min(1.0f, seconds * 20));
    }
    if (!IsDragged()) Roll(ThisFrame().realStep);
    RaiseIfMoved();
}

void ScrollView::Roll(float seconds) {
    const Vector2 back = WayBack();
    Vector2 move;
    for (float Vector2::* axis : {&Vector2::x, &Vector2::y}) {
        if (std::abs(back.*axis) > 0.01f) {
            velocity_.*axis = 0;
            const float left = std::exp(-seconds / springTime);
            move.*axis = std::abs(back.*axis) < 0.5f ? back.*axis : back.*axis * (1 - left);
        } else if (velocity_.*axis != 0) {
            velocity_.*axis *= std::pow(slowing, seconds);
            if (std::abs(velocity_.*axis) < slowest) velocity_.*axis = 0;
            move.*axis = velocity_.*axis * seconds;
        }
    }
    if (move != Vector2()) MoveContent(content_->LocalPosition() + move);
}

void ScrollView::Describe() {
    Class<ScrollView> c("Game.ScrollView");
    c.bases<Component>();
    c.field("OnChanged", &ScrollView::OnChanged);
    c.property("Position", &ScrollView::Position, &ScrollView::SetPosition);
    c.method("Stop", &ScrollView::Stop);
    c.field("content", &ScrollView::content_).hidden();
    c.field("viewport", &ScrollView::viewport_).optional().hidden();
    c.parts<&ScrollView::horizontal_>();
}

}  // namespace pond
