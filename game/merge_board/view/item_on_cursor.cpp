/*
 * Places the dragged item from three parts: the finger's position, a lift above it and a lean
 * towards a twin. Take(), Follow() and LeanTo() change these inputs, and UpdatePosition() combines
 * them. Release() stops both animations before it reads the final position and clears the state.
 */
#include "game/merge_board/view/item_on_cursor.h"

namespace Game::MergeGames {
namespace {

constexpr float height = 68;  // above the finger, which would cover the item
constexpr float foot = -38;   // lower end of an item, where its shadow is

}  // namespace

void ItemOnCursor::Take(int cell, Object& item, Object& shadow, const PointerEvent& pointer) {
    item_ = &item;
    shadow_ = &shadow;
    cell_ = cell;
    pointer_ = pointer.pointer;
    finger_ = pointer.WorldPosition();
    // The item's offset from the finger. It fades out during the lift, so that the item doesn't
    // jump when it is taken.
    grabbed_ = item.WorldPosition() - finger_;
    Tween lifting{.seconds = 0.12f, .target = item_};
    lifting.step = [this](float t) {
        lift_ = t;
        UpdatePosition();
    };
    animations_.Register(lifting);
}

void ItemOnCursor::Follow(const PointerEvent& pointer) {
    finger_ = pointer.WorldPosition();
    UpdatePosition();
}

bool ItemOnCursor::LeanTo(std::optional<Vector2> twin) {
    if (twin == twin_) return false;
    // Has to be read before twin_ changes, so that the new lean starts from the present one, even
    // halfway through.
    leanBefore_ = Lean();
    twin_ = twin;
    leans_.CancelAll();
    Tween leaning{.seconds = 0.12f, .ease = Ease::OutQuad, .target = item_};
    leaning.step = [this](float t) {
        leaning_ = t;
        UpdatePosition();
    };
    leans_.Register(leaning);
    return true;
}

Vector2 ItemOnCursor::PositionWithoutLean() const {
    const float lift = Eased(Ease::OutQuad, lift_);
    // At lift_ 0.5, OutQuad gives 0.75: a quarter of the grab offset is left, and the item is 51
    // above the finger.
    return finger_ + grabbed_ * (1 - lift) + Vector2(0, height * lift);
}

Vector2 ItemOnCursor::Lean() const {
    constexpr float pull = 0.45f;  // share of the distance
    return Lerp(leanBefore_, twin_ ? (*twin_ - PositionWithoutLean()) * pull : Vector2(), leaning_);
}

void ItemOnCursor::UpdatePosition() {
    constexpr float liftedScale = 1.15f;
    item_->SetWorldPosition(PositionWithoutLean() + Lean());
    item_->SetScale(Lerp(1, liftedScale, Eased(Ease::OutBack, lift_)));
    // Goes from -38 to -106 with the lift, and back to -38 as the item leans to a twin.
    shadow_->SetAnchoredPosition({0, foot - height * lift_ * (twin_ ? 1 - leaning_ : 1)});
}

ItemOnCursor::Dropped ItemOnCursor::Release() {
    animations_.CancelAll();
    leans_.CancelAll();
    const Dropped dropped{cell_, item_->WorldPosition(), item_->Scale().x};
    shadow_->SetAnchoredPosition({0, foot});
    item_->SetActive(false);
    item_ = nullptr;
    cell_ = -1;
    lift_ = 0;
    // leaning_ can keep its value: without a twin or an earlier lean, Lean() is zero anyway.
    twin_.reset();
    leanBefore_ = {};
    return dropped;
}

}  // namespace Game::MergeGames
