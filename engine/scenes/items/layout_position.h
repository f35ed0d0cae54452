// Places objects where the artwork of their scene needs them: sprite packs can hold a position for each picture name.
#pragma once
#include <optional>
#include <string>

#include "engine/scenes/scene_base.h"
#include "platform/content/layouts.h"

namespace DeduzUrazod {

// Returns the picture positions of a sprite group. Empty if its pack has none.
const PictureLayout& LayoutOf(const std::string& group);

class LayoutPosition final : public Component {
  public:
    // Moves the object to the position stored under its own name, or under its picture's name. The position is looked
    // up only once unless `forceApply` is set.
    void ApplyPosition(bool forceApply);
    static void Describe();

  private:
    std::optional<Vector2> Find() const;
    Vector2 offset_, defaultPosition_;  // the latter is the position applied last, without the offset
    std::optional<Vector2> position_;
};

// On a scene's root: applies all positions, parents first, before the scene's items are initialised.
class LayoutPositionSetter final : public Component, public IComponentInitOrder {
  public:
    InitOrderList Order() const override { return InitOrderList::LayoutPositionSetter; }
    void OrderedInit() override { ApplyPositions(false); }
    void ApplyPositions(bool forceApply);
    static void Describe();
};

}  // namespace DeduzUrazod
