// One cell of the board on the screen: it holds the view of its item and passes pointer events to a handler. Its
// contents are defined by the board's cell with the same index.
#pragma once
#include "game/merge_board/rules/board.h"
#include "game/merge_board/view/ui_board_item.h"
#include "platform/base/animations.h"
#include "platform/ui/pointers.h"

class Skeleton;

namespace Game::MergeGames {

class Cell;

class IItemEventsHandler {
  public:
    virtual ~IItemEventsHandler() = default;
    virtual void OnPressItem(Cell& cell, bool isDown) = 0;
    virtual void OnClickItem(Cell& cell) = 0;
    virtual void OnBeginDragItem(Cell& cell, const PointerEvent& pointer) = 0;
    virtual void OnDragItem(Cell& cell, const PointerEvent& pointer) = 0;
    virtual void OnEndDragItem(Cell& cell, const PointerEvent& pointer) = 0;
};

class Cell final : public Component, public PointerPressHandler, public PointerClickHandler, public DragHandler {
  public:
    // `handler` must outlive the cell.
    void Initialize(std::shared_ptr<Board> board, int index, IItemEventsHandler& handler);
    int Index() const { return index_; }
    UiBoardItem& Item() const { return *uiBoardItem_; }
    Vector2 Center() const { return Host().ToWorld(Host().Rectangle().Center()); }

    // Animations in the cell or on their way to it.
    Animations Movements{*this};

    // Effects for an item that lands, and for a merge.
    const Skeleton& DropItemAnim() const { return *dropItemAnim_; }
    const Skeleton& MergeItemAnim() const { return *mergeItemAnim_; }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnDragBegin(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent& event) override;
    static void Describe();

  private:
    const BoardCell& State() const { return (*board_)[index_]; }

    std::shared_ptr<Board> board_;  // shared with scripts
    Ref<UiBoardItem> uiBoardItem_;
    Ref<Skeleton> dropItemAnim_, mergeItemAnim_;
    IItemEventsHandler* handler_ = nullptr;
    int index_ = 0;
};

// The background of a cell.
class CellBack final : public Component {
  public:
    static void Describe();

  private:
    Ref<Image> image_;
};

}  // namespace Game::MergeGames
