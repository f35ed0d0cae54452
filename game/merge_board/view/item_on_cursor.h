// The item under the player's finger. It follows the finger at once; only at first it comes from where it lay, and it
// leans towards one that it would merge with.
#pragma once
#include "platform/base/animations.h"
#include "platform/ui/pointers.h"

namespace Game::MergeGames {

class ItemOnCursor {
  public:
    explicit ItemOnCursor(Owner& owner) : animations_(owner), leans_(owner) {}

    // `item` is a copy for the air, and stands where the one in the cell does. Its shadow stays on the ground.
    void Take(int cell, Object& item, Object& shadow, const PointerEvent& pointer);
    void Follow(const PointerEvent& pointer);
    bool LeanTo(std::optional<Vector2> twin);  // whether that is new
    Object& Body() const { return *item_; }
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
    Vector2 Hanging() const;  // where it is when it doesn't lean
    Vector2 Lean() const;

    Ref<Object> item_, shadow_;
    int cell_ = -1;
    int pointer_ = 0;
    Vector2 finger_, grabbed_;  // where it is, and how far from it the item's middle was at first
    float lift_ = 0;            // 1 when the item has come to the finger
    std::optional<Vector2> twin_;
    Vector2 leanBefore_;
    float leaning_ = 1;  // when it leans as it should, after a change
    Animations animations_, leans_;
};

}  // namespace Game::MergeGames
