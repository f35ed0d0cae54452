// The item that the player drags: a copy that follows the pointer.
#pragma once
#include <utility>

#include "platform/objects/object.h"
#include "platform/ui/pointers.h"

namespace Game::MergeGames {

class ItemOnCursor {
  public:
    void Take(int cell, Object& copy, const PointerEvent& pointer) {
        item_ = &copy;
        cell_ = cell;
        pointer_ = pointer.pointer;
        Follow(pointer);
    }
    void Follow(const PointerEvent& pointer) { item_->SetWorldPosition(pointer.WorldPosition()); }
    Object& Body() const { return *item_; }
    bool IsHeld() const { return cell_ >= 0; }
    bool IsHeldBy(const PointerEvent& pointer) const { return IsHeld() && pointer.pointer == pointer_; }
    int Cell() const { return cell_; }  // the cell that it was taken from; -1 if none is held

    struct Dropped {
        int cell = -1;
        Vector2 position;
    };
    Dropped Release() {
        const Dropped dropped{std::exchange(cell_, -1), item_->WorldPosition()};
        item_->SetActive(false);
        return dropped;
    }

  private:
    Ref<Object> item_;
    int cell_ = -1;
    int pointer_ = 0;
};

}  // namespace Game::MergeGames
