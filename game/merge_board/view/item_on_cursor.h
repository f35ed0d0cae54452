// The item that the player drags. After a short transition from its cell it follows the finger without delay, and it
// leans towards an item with which it would merge.
#pragma once
#include "platform/base/animations.h"
#include "platform/ui/pointers.h"

namespace Game::MergeGames {

class ItemOnCursor {
  public:
    explicit ItemOnCursor(Owner& owner) : animations_(owner), leans_(owner) {}

    // `item` is a copy of the view in the cell, at the same position. Its shadow stays on the ground.
    void Take(int cell, Object& item, Object& shadow, const PointerEvent& pointer);
    void Follow(const PointerEvent& pointer);
    bool LeanTo(std::optional<Vector2> twin);  // returns whether `twin` is a new target
    Object& Body() const { return *item_; }
    bool IsHeld() const { return cell_ >= 0; }
    bool IsHeldBy(const PointerEvent& pointer) const { return IsHeld() && pointer.pointer == pointer_; }
    int Cell() const { return cell_; }  // the cell that it was taken from; -1 if none is held

    struct Dropped {
        int cell = -1;
        Vector2 place;
        float scale = 1;
    };
    Dropped Release();

  private:
    void UpdatePosition();
    Vector2 PositionWithoutLean() const;
    Vector2 Lean() const;  // offset towards the other item

    Ref<Object> item_, shadow_;
    int cell_ = -1;
    int pointer_ = 0;
    Vector2 finger_, grabbed_;  // position of the finger, and the item's initial offset from it
    float lift_ = 0;            // 0 in the cell, 1 at the finger
    std::optional<Vector2> twin_;
    Vector2 leanBefore_;
    float leaning_ = 1;  // progress towards the current lean, 0 to 1
    Animations animations_, leans_;
};

}  // namespace Game::MergeGames
