// A cell of the mine's board on the screen, with the view of its item. The cell of a large item is as large as the item,
// and the cells that it covers are inactive.
#pragma once
#include <memory>
#include <string>

#include "game/merge_board/view/cell_view.h"
#include "game/mining/rules/board.h"
#include "game/mining/view/ui_board_item.h"
#include "platform/ui/image.h"

namespace Game::MergeMiner {

using MergeGames::ICellTouchHandler;

class UiBoardCell final : public MergeGames::CellView {
  public:
    // `touches` must outlive the cell.
    void Initialize(std::shared_ptr<Board> board, int index, ICellTouchHandler& touches);
    // From now on, the item is visible only through this mask.
    void SetMask(const std::string& sprite, Vector2 position);
    UiBoardItem& Item() const { return *item_; }
    void OnPotentialDrag(PointerEvent& event) override;
    static void Describe();

  private:
    Cell& State() const;  // throws std::logic_error if this isn't a cell of the board

    std::shared_ptr<Board> board_;  // for scripts
    Ref<UiBoardItem> item_;
    Ref<Mask> wallMask_;  // parent of the item, in cells that a wall may cover
};

}  // namespace Game::MergeMiner
