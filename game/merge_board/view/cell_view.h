// A cell of a board on the screen: its position, its animations, and the touches that it passes on. What it shows is
// defined by the board's cell with the same index.
#pragma once
#include <fmt/format.h>

#include "platform/base/animations.h"
#include "platform/objects/object.h"
#include "platform/ui/pointers.h"

namespace pond {
class Skeleton;
}

namespace Game::MergeGames {

// Receives the touches of all cells, which are identified by their index.
class ICellTouchHandler {
  public:
    virtual ~ICellTouchHandler() = default;
    virtual bool MayDrag(int cell) = 0;  // if false, a drag scrolls the board if it can
    virtual void OnPressCell(int cell, bool isDown) = 0;
    virtual void OnClickCell(int cell) = 0;
    virtual void OnBeginDragCell(int cell, const PointerEvent& pointer) = 0;
    virtual void OnDragCell(const PointerEvent& pointer) = 0;
    virtual void OnEndDragCell(const PointerEvent& pointer) = 0;
};

class CellView : public Component, public PointerPressHandler, public PointerClickHandler, public DragHandler {
  public:
    int Index() const { return index_; }
    Vector2 Center() const { return Host().ToWorld(Host().Rectangle().Center()); }

    // Animations of items in the cell or on their way to it.
    Animations Movements{*this};

    // Effects for an item that lands, and for a merge.
    const Skeleton& DropItemAnim() const { return *dropItemAnim_; }
    const Skeleton& MergeItemAnim() const { return *mergeItemAnim_; }

    void OnPointerDown(PointerEvent&) override {
        if (touches_) touches_->OnPressCell(index_, true);
    }
    void OnPointerUp(PointerEvent&) override {
        if (touches_) touches_->OnPressCell(index_, false);
    }
    void OnPointerClick(PointerEvent&) override {
        if (touches_) touches_->OnClickCell(index_);
    }
    // Queued windows don't wait for a finger that drags nothing, such as a thumb at the edge of the device.
    void OnDragBegin(PointerEvent& event) override {
        if (MayDrag()) return touches_->OnBeginDragCell(index_, event);
        event.dragged = nullptr;
        event.isDragging = false;
    }
    void OnDrag(PointerEvent& event) override { touches_->OnDragCell(event); }
    void OnDragEnd(PointerEvent& event) override { touches_->OnEndDragCell(event); }

  protected:
    // `touches` must outlive the cell.
    void Initialize(int index, ICellTouchHandler& touches) {
        index_ = index;
        touches_ = &touches;
        Host().SetName(fmt::format("cell_{:02}", index));
    }

    bool MayDrag() const { return touches_ && touches_->MayDrag(index_); }

    Ref<Skeleton> dropItemAnim_, mergeItemAnim_;

  private:
    ICellTouchHandler* touches_ = nullptr;  // null for copies of a cell that scripts have made
    int index_ = 0;
};

}  // namespace Game::MergeGames
