// The item under the player's finger. It follows the finger at once; only at first it comes from where it lay.
#pragma once
#include "game/merge_board/view/cell.h"

namespace Game::MergeGames {

class ItemOnCursor {
  public:
    explicit ItemOnCursor(Owner& owner) : animations_(owner) {}

    // `item` is a copy for the air, and stands where the one in the cell does.
    void Take(int cell, UiBoardItem& item, const PointerEvent& pointer);
    void Follow(const PointerEvent& pointer);
    bool IsHeld() const { return cell_ >= 0; }
    bool IsHeldBy(const PointerEvent& pointer) const { return IsHeld() && pointer.pointer == pointer_; }
    int Cell() const { return cell_; }  // from which it was taken, -1 when none is held

    struct Dropped {
        int cell = -1;
        Vector2 place;
        float scale = 1;
    };
    Dropped LetGo();

  private:
    void Place();

    Ref<UiBoardItem> item_;
    int cell_ = -1;
    int pointer_ = 0;
    Vector2 finger_, grabbed_;  // where it is, and how far from it the item's middle was at first
    float lift_ = 0;            // 1 when the item has come to the finger
    Animations animations_;
};

}  // namespace Game::MergeGames
