// A cell of the merge board on the screen, with the view of its item.
#pragma once
#include <memory>
#include <utility>

#include "game/merge_board/rules/board.h"
#include "game/merge_board/view/cell_view.h"
#include "game/merge_board/view/ui_board_item.h"

namespace Game::MergeGames {

class Cell final : public CellView {
  public:
    // `touches` must outlive the cell.
    void Initialize(std::shared_ptr<Board> board, int index, ICellTouchHandler& touches);
    UiBoardItem& Item() const { return *uiBoardItem_; }
    bool HasView() const { return static_cast<bool>(uiBoardItem_); }  // false once a script has destroyed it
    // Throws std::logic_error for copies of a cell that scripts have made.
    const std::shared_ptr<Board>& GetBoard() const;
    // Lets scripts find an item here that has just left the board. They can't bring it back. Null ends this.
    void SetItemThatLeft(std::shared_ptr<BoardItemState> item) { itemThatLeft_ = std::move(item); }
    static void Describe();

  private:
    BoardCell& State() const { return (*GetBoard())[Index()]; }

    std::shared_ptr<BoardItemState> ItemForScripts() const;

    std::shared_ptr<Board> board_;  // shared with scripts
    std::shared_ptr<BoardItemState> itemThatLeft_;
    Ref<UiBoardItem> uiBoardItem_;
};

// The background of a cell.
class CellBack final : public Component {
  public:
    static void Describe();

  private:
    Ref<Image> image_;
};

}  // namespace Game::MergeGames
