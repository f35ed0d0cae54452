/*
 * Plays the mine's own board animations as tasks whose result tells whether they were cut short.
 * Opening, waiting and freeing run on the movements of one cell, while figures of removed items
 * run apart from all cells. Setup() has to come first, because the other methods use the resources
 * and figures that it stores as plain pointers.
 */
#include "game/mining/view/mine_animator.h"

#include "platform/types/describe.h"

// The header declares this instantiation extern, so the template's code comes from here; without
// this line, linking would fail.
template class Game::MergeGames::CellMovements<Game::MergeMiner::Board, Game::MergeMiner::UiBoardCell>;

namespace Game::MergeMiner {

void MineAnimator::Setup(Board& board, const std::vector<Ref<UiBoardCell>>& cells, const ResourceManager& resources,
                         const SkeletonAnimContainer& figures) {
    constexpr float moveTime = 0.3f, dropTime = 0.7f, growTime = 0.3f;
    resources_ = &resources;
    figures_ = &figures;
    Begin(board, cells, moveTime, dropTime, growTime);
}

// In icon view, a copy has neither an idle figure nor a task mark.
void MineAnimator::SetupCopy(UiBoardItem& copy) {
    copy.Setup(*resources_, *figures_);
    copy.SetIconView(true);
}

// Plays a figure as an animation of the cell, or independently of all cells if that is -1. Its template may have a
// position relative to the item's middle. Returns at once if there is no such figure.
Task<bool> MineAnimator::PlayFigure(int cell, std::string name, Vector2 position, float seconds) {
    if (!figures_->Find(name)) co_return false;
    position = position + figures_->Find(name)->Host().LocalPosition();
    const Ref<Skeleton> figure = &effects_->Play(*figures_->Find(name), ToScreen(position));
    const Tween passing{.seconds = seconds > 0 ? seconds : figure->Length("start")};
    // This tween has no step: it only takes up the time in which the figure plays by itself.
    const bool forced = co_await (cell < 0 ? collected_ : cells_[cell]->Movements).Play(passing);
    if (forced || seconds > 0) figure->Host().SetActive(false);
    co_return forced;
}

Task<bool> MineAnimator::Open(int cell, float delay) {
    Settle(cell);
    cells_[cell]->Item().Hide();
    const Busy busy(*this, cell);
    // With a delay of 0.2 and the drop time of 0.7, the landing takes 0.9 seconds. It is awaited
    // last, so that the cell stays busy until both it and the figure are over.
    const Task<bool> landing = cells_[cell]->Movements.Play({.seconds = delay + dropTime_});
    co_await PlayFigure(cell, resources_->GetResName((*board_)[cell].Item, "_open"), PositionOf(cell), 0);
    // Reads the board again after the wait, to show what the cell holds by now.
    cells_[cell]->Item().Show((*board_)[cell].Item);
    co_return co_await landing;
}

Task<bool> MineAnimator::PlayRemoved(BoardItemModel item, std::string suffix, Vector2 position, float seconds) {
    co_return co_await PlayFigure(-1, resources_->GetResName(item, suffix), position, seconds);
}

Task<bool> MineAnimator::Wait(int cell, float seconds) {
    Settle(cell);
    const Busy busy(*this, cell);
    co_return co_await cells_[cell]->Movements.Play({.seconds = seconds});
}

// The fade starts at 0.4, the alpha that UiBoardItem::Show() gives to locked pictures, so that the
// item doesn't jump in brightness.
void MineAnimator::Free(int cell) {
    Show(cell);
    const Ref<UiBoardItem> item = &cells_[cell]->Item();
    Tween freeing{.seconds = 0.3f, .ease = Ease::InOutSine, .target = item, .settles = true};
    freeing.step = [item](float t) { item->SetAlpha(Lerp(0.4f, 1, t)); };
    cells_[cell]->Movements.Register(freeing);
}

void MineAnimator::Describe() {
    Class<MineAnimator> c("Game.MergeGames.MergeMiner.MineAnimator");
    c.bases<Component>();
    DescribeParts(c);
}

}  // namespace Game::MergeMiner
