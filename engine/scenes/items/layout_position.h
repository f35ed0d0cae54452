// Objects that lie where the pictures of their scene were made for: packs tell a place for each picture's name.
#pragma once
#include "engine/scenes/scene_base.h"
#include "platform/content/layouts.h"

namespace DeduzUrazod {

// Of a group of pictures. Empty when its pack tells none.
const PictureLayout& LayoutOf(const std::string& group);

class LayoutPosition final : public Component {
  public:
    // To the place of its name, or of its picture's. What was found once is kept unless it is forced.
    void ApplyPosition(bool forceApply);
    Vector2 DefaultPosition() const { return place_.value_or(Vector2()); }  // without the offset
    static void Describe();

  private:
    std::optional<Vector2> Find() const;
    Vector2 offset_;
    std::optional<Vector2> place_;
};

// On the root of a scene: all of them, parents first, before its items begin.
class LayoutPositionSetter final : public Component, public IComponentInitOrder {
  public:
    InitOrderList Order() const override { return InitOrderList::LayoutPositionSetter; }
    void OrderedInit() override { ApplyPositions(false); }
    void ApplyPositions(bool forceApply);
    static void Describe();
};

}  // namespace DeduzUrazod
