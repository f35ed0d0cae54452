/*
 * Connects a cell on the screen to its place on the board, and shows both to scripts. Most
 * properties read the board's state at the cell's index, so they need Initialize() first; the item
 * may instead be one that has just left.
 */
#include "game/merge_board/view/cell.h"

#include "game/merge_board/view/effects.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::MergeGames {

void Cell::Initialize(std::shared_ptr<Board> board, int index, ICellTouchHandler& touches) {
    CellView::Initialize(index, touches);
    board_ = std::move(board);
    uiBoardItem_->Host().SetName(fmt::format("citem_{:02}", index));
}

const std::shared_ptr<Board>& Cell::GetBoard() const {
    // The throw leaves the expression a reference to the member, so no temporary is returned.
    return board_ ? board_ : throw std::logic_error("This cell isn't on the board");
}

std::shared_ptr<BoardItemState> Cell::ItemForScripts() const {
    // The pointer to the board's own item shares ownership of the whole board. A script that keeps
    // it keeps the board alive, and sees later changes of that cell.
    return itemThatLeft_ ? itemThatLeft_ : std::shared_ptr<BoardItemState>(GetBoard(), &State().Item);
}

static void PlayEffect(Cell& cell, const Skeleton& effect) {
    // Without an effect layer under the same root, nothing is played.
    if (auto* layer = cell.Host().Root().GetInChildren<EffectLayer>()) layer->Play(effect, cell.Center());
}

void Cell::Describe() {
    Class<Cell> c("Game.MergeGames.MergeGame.Cell");
    c.bases<Component>();
    c.property("Index", &Cell::Index);
    c.property("BoardItem", &Cell::ItemForScripts);
    // This follows an item that has left, while IsFree asks the board, so both can be true at
    // once.
    c.property("HasItem", +[](Cell& cell) { return cell.ItemForScripts()->IsActive(); });
    c.property("IsFree", +[](Cell& cell) { return cell.State().IsFree(); });
    c.property("HasAnimation", +[](Cell& cell) { return cell.State().HasAnimation; });
    c.property("RectTransform", +[](Cell& cell) { return Ref<Object>(&cell.Host()); });
    c.method("GetScreenPos", +[](const Cell& cell, const Ref<Canvas>&) { return TheScreen().ToPixels(cell.Center()); });
    c.method("PlayParticlesDropItem", +[](Cell& cell) { PlayEffect(cell, cell.DropItemAnim()); });
    c.method("PlayParticlesMergeItems", +[](Cell& cell) { PlayEffect(cell, cell.MergeItemAnim()); });
    c.parts<&Cell::uiBoardItem_, &Cell::dropItemAnim_, &Cell::mergeItemAnim_>();
}

void CellBack::Describe() {
    Class<CellBack> c("Game.MergeGames.MergeGame.CellBack");
    c.bases<Component>();
    c.field("image", &CellBack::image_).hidden();
}

}  // namespace Game::MergeGames
