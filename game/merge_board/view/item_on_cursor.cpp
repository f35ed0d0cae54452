#include "game/merge_board/view/item_on_cursor.h"

namespace Game::MergeGames {

void ItemOnCursor::Take(int cell, UiBoardItem& item, const PointerEvent& pointer) {
    item_ = &item;
    cell_ = cell;
    pointer_ = pointer.pointer;
    finger_ = pointer.WorldPosition();
    grabbed_ = item.Host().WorldPosition() - finger_;
    Tween lifting{.seconds = 0.12f, .target = item_};
    lifting.step = [this](float t) {
        lift_ = t;
        Place();
    };
    animations_.Register(lifting);
}

void ItemOnCursor::Follow(const PointerEvent& pointer) {
    finger_ = pointer.WorldPosition();
    Place();
}

void ItemOnCursor::Place() {
    constexpr float liftedScale = 1.15f;
    item_->Host().SetWorldPosition(finger_ + grabbed_ * (1 - Eased(Ease::OutQuad, lift_)));
    item_->Host().SetScale(Lerp(1, liftedScale, Eased(Ease::OutBack, lift_)));
}

ItemOnCursor::Dropped ItemOnCursor::LetGo() {
    animations_.CancelAll();
    const Dropped dropped{cell_, item_->Host().WorldPosition(), item_->Host().Scale().x};
    item_->Hide();
    item_ = nullptr;
    cell_ = -1;
    lift_ = 0;
    return dropped;
}

}  // namespace Game::MergeGames
