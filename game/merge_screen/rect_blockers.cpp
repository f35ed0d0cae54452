/*
 * Covers blocked areas of the board with one view each and removes a view when its area is opened.
 * Setup() needs the finished cells, from which it takes size and position. Taps are passed on
 * through events, and whoever opens the blocker then calls ShowOpened() with one of its cells.
 */
#include "game/merge_screen/rect_blockers.h"

#include "platform/base/cleanup.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::MergeGames {

void RectBlockers::Setup(const Board& board, const std::vector<Ref<Cell>>& cells) {
    for (const auto& blocker : board.RectBlockers()) {
        UiRectBlocker& view = Object::Copy(*blockerPrefab_, &Host());
        // The first and last index must be opposite corners of the area. With cells of 100 set 100
        // apart, 3 by 2 cells give a diagonal of 200 by 100 and thus a cover of 300 by 200.
        const Cell& first = *cells.at(static_cast<size_t>(blocker->BlockedCellIndexes.front()));
        const Cell& last = *cells.at(static_cast<size_t>(blocker->BlockedCellIndexes.back()));
        const Vector2 diagonal = last.Center() - first.Center();
        view.Setup(blocker, {*this, [this, &view] { OnClick.Raise(view); }},
                   {*this, [this, &view] { OnUnlock.Raise(view); }});
        view.Host().SetSize(first.Host().Size() + Vector2(std::abs(diagonal.x), std::abs(diagonal.y)));
        view.Host().SetWorldPosition(first.Center() + diagonal / 2);
        view.SetVisibleUnlockButton(false);
        views_.emplace_back(&view);
    }
}

void RectBlockers::UpdateButtons(int playerLevel) {
    for (const auto& view : views_) view->SetVisibleUnlockButton(playerLevel >= view->Blocker().Level);
}

// Takes the view off the list at once, so a second call for the same area finds nothing, and
// UpdateButtons() no longer reaches it.
Ref<UiRectBlocker> RectBlockers::TakeCover(int cell) {
    const auto found =
        std::ranges::find_if(views_, [&](const auto& view) { return view->Blocker().IsCellBlocked(cell); });
    if (found == views_.end()) return nullptr;
    // Copied first, because erasing invalidates the iterator.
    const Ref<UiRectBlocker> view = *found;
    views_.erase(found);
    return view;
}

Task<> RectBlockers::ShowOpened(int cell, Ref<ItemsAnimator> animator) {
    const Ref<UiRectBlocker> view = TakeCover(cell);
    if (!view) co_return;
    OnOpening.Raise(true);
    // Listeners get the closing `false` even if an animation throws, but not from an object that
    // no longer exists.
    const Cleanup opened([this] {
        if (StillExists()) OnOpening.Raise(false);
    });
    const Ref<Object> cover = &view->Host();
    animator->BurstRect(view->Blocker().Level, cover->WorldPosition());
    for (const int covered : view->Blocker().BlockedCellIndexes) animator->FadeIn(covered);
    const Ref<Group> group = cover->Get<Group>();
    // The fading cover no longer catches taps meant for the cells beneath.
    group->SetTakesPointer(false);
    Tween opening{.seconds = 0.4f, .ease = Ease::OutCubic, .target = cover};
    opening.step = [cover, group](float t) {
        cover->SetScale(1 + 0.15f * t);
        group->SetAlpha(1 - t);
    };
    co_await animations_.Play(opening);
    // The cover may have been destroyed while the tween was playing.
    if (cover) Destroy(*cover);
    co_await animations_.Play({.seconds = 0.6f});  // until the items have faded in
}

void RectBlockers::Describe() {
    Class<RectBlockers> c("Game.MergeGames.MergeGame.RectBlockers");
    c.bases<Component>();
    c.field("blockerPrefab", &RectBlockers::blockerPrefab_).hidden();
}

}  // namespace Game::MergeGames
