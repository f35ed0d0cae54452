/*
 * Ties a cell on the screen to its entry on the mine's board, and passes touches and script calls
 * on to the right place. Initialize() gives the cell and its item view the same board and index,
 * so both work on the same entry. Until then, State() throws, and so do the script properties that
 * depend on it.
 */
#include "game/mining/view/ui_board_cell.h"

#include "platform/effects/skeleton.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/scroll_view.h"

namespace Game::MergeMiner {

void UiBoardCell::Initialize(std::shared_ptr<Board> board, int index, ICellTouchHandler& touches) {
    CellView::Initialize(index, touches);
    Host().SetName(fmt::format("cell_{:04}", index + 1));  // like the pieces of the ground
    // The board has to be copied to the item before it is moved into this cell; in the other
    // order, the item would get null.
    item_->SetCell(board, index);
    board_ = std::move(board);
}

void UiBoardCell::SetMask(const std::string& sprite, Vector2 position) {
    wallMask_->SetSprite(sprite);
    wallMask_->SetNativeSize();
    wallMask_->Host().SetAnchoredPosition(position);
    // With the mask at (10, 5), the item's parent goes to (-10, -5), and the two shifts cancel
    // out.
    item_->Host().Parent()->SetAnchoredPosition(Vector2() - position);  // keeps the item where it was
}

// The scroll view gets the touch as well, which stops a board that is still scrolling.
void UiBoardCell::OnPotentialDrag(PointerEvent& event) {
    ScrollView* scroll = Host().GetInParents<ScrollView>();
    if (!scroll) return;
    scroll->OnPotentialDrag(event);
    // If the item may not be dragged, the scroll view becomes the target of the drag, so the
    // gesture moves the board instead.
    if (!MayDrag()) event.dragged = &scroll->Host();
}

// Returns the board's own entry, not a copy: setting HasAnimation from a script changes the board.
Cell& UiBoardCell::State() const {
    return board_ ? (*board_)[Index()] : throw std::logic_error("This cell isn't on the board");
}

void UiBoardCell::Describe() {
    Class<UiBoardCell> c("Game.MergeGames.MergeMiner.UiBoardCell");
    c.bases<Component>();
    c.property("Index", &UiBoardCell::Index);
    c.property("Item", +[](UiBoardCell& cell) { return cell.item_; });
    c.property("BaseBoardItem", +[](UiBoardCell& cell) { return cell.item_; });
    c.property("IsFree", +[](UiBoardCell& cell) { return cell.State().IsFree(); });
    c.property("HasAnimation", +[](UiBoardCell& cell) { return cell.State().HasAnimation; },
               +[](UiBoardCell& cell, bool hasAnimation) { cell.State().HasAnimation = hasAnimation; });
    c.property("SizeInCells", +[](UiBoardCell& cell) { return cell.item_->State().SizeInCells(); });
    c.property("RectTransform", +[](UiBoardCell& cell) { return Ref<Object>(&cell.Host()); });
    c.property("BackGo", +[](UiBoardCell& cell) { return Ref<Object>(&cell.DropItemAnim().Host()); });
    c.property("FrontGo", +[](UiBoardCell& cell) { return Ref<Object>(&cell.MergeItemAnim().Host()); });
    c.method("SetVisible", +[](UiBoardCell& cell, bool isVisible) { cell.Host().SetActive(isVisible); });
    // Mask 3 selects the sprite "mine:wall_mask_3". Cells without a mask ignore the call.
    c.method("SetupMask", +[](UiBoardCell& cell, int mask, Vector2 position) {  // only in cells beside a wall
        if (cell.wallMask_) cell.SetMask(fmt::format("mine:wall_mask_{}", mask), position);
    });
    // The canvas is accepted but not used; the cell's centre is enough to find the pixel.
    c.method("GetScreenPos",
             +[](const UiBoardCell& cell, const Ref<Canvas>&) { return TheScreen().ToPixels(cell.Center()); });
    c.parts<&UiBoardCell::item_, &UiBoardCell::dropItemAnim_, &UiBoardCell::mergeItemAnim_>();
    c.field("wallMask", &UiBoardCell::wallMask_).optional().hidden();
}

}  // namespace Game::MergeMiner
