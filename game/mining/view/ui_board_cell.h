// A cell of the mine's board on the screen: holds the view of its item and forwards touches. The cell of a large item
// is as large as the item, and the cells that it covers are inactive.
#pragma once
#include "game/mining/rules/board.h"
#include "game/mining/view/ui_board_item.h"
#include "platform/base/animations.h"
#include "platform/ui/image.h"
#include "platform/ui/pointers.h"

namespace Game::MergeGames::MergeMiner {

// Receives the touches on cells, which are identified by their index.
class ICellTouchHandler {
  public:
    virtual ~ICellTouchHandler() = default;
    virtual bool MayDrag(int cell) = 0;  // if false, the finger scrolls the board
    virtual void OnPressCell(int cell, bool isDown) = 0;
    virtual void OnClickCell(int cell) = 0;
    virtual void OnBeginDragCell(int cell, const PointerEvent& pointer) = 0;
    virtual void OnDragCell(int cell, const PointerEvent& pointer) = 0;
    virtual void OnEndDragCell(int cell, const PointerEvent& pointer) = 0;
};

class UiBoardCell final : public Component, public PointerPressHandler, public PointerClickHandler, public DragHandler {
  public:
    // `touches` must outlive the cells.
    void Initialize(std::shared_ptr<Board> board, int index, ICellTouchHandler& touches);
    // From now on, the item is visible only through this mask.
    void SetMask(const std::string& sprite, Vector2 place);
    int Index() const { return index_; }
    UiBoardItem& Item() const { return *item_; }
    Vector2 Center() const { return Host().ToWorld(Host().Rectangle().Center()); }

    // Animations of items in the cell or on their way to it.
    Animations Movements{*this};

    // Effects for an item that lands, and for a merge.
    const Skeleton& DropItemAnim() const { return *dropItemAnim_; }
    const Skeleton& MergeItemAnim() const { return *mergeItemAnim_; }

    void OnPointerDown(PointerEvent&) override { touches_->OnPressCell(index_, true); }
    void OnPointerUp(PointerEvent&) override { touches_->OnPressCell(index_, false); }
    void OnPointerClick(PointerEvent&) override { touches_->OnClickCell(index_); }
    void OnPotentialDrag(PointerEvent& event) override;
    void OnDragBegin(PointerEvent& event) override { touches_->OnBeginDragCell(index_, event); }
    void OnDrag(PointerEvent& event) override { touches_->OnDragCell(index_, event); }
    void OnDragEnd(PointerEvent& event) override { touches_->OnEndDragCell(index_, event); }
    static void Describe();

  private:
    std::shared_ptr<Board> board_;  // for scripts
    Ref<UiBoardItem> item_;
    Ref<Mask> wallMask_;  // parent of the item, in cells that a wall may cover
    Ref<Skeleton> dropItemAnim_, mergeItemAnim_;
    ICellTouchHandler* touches_ = nullptr;
    int index_ = 0;
};

}  // namespace Game::MergeGames::MergeMiner
