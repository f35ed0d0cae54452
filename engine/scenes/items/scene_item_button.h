// A picture in a scene that looks like a button: other pictures below it show it highlighted, pressed or disabled. The
// scene receives its clicks like those of any other item.
#pragma once
#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod {

class SceneItemButton final : public SceneItemSprite, public UpdateHandler {
  public:
    enum class State { Normal = 0, Highlighted = 1, Pressed = 2, Disabled = 3 };

    SceneItemType Type() const override { return SceneItemType::Button; }
    State CurState() const { return state_; }
    void SetState(State state);
    void SetFixedState(State state);  // touches no longer change the state
    void ResetFixedState();
    void OrderedInit() override;
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

  private:
    bool IsUnder(Vector2 point) const;
    void OnPointerDown(Vector2 point);
    void OnPointerUp(Vector2 point);
    Ref<Object> PictureOf(State state) const;  // null: the button's own picture

    Ref<Object> highlighted_, pressed_, disabled_;
    State state_ = State::Normal;
    bool isFixed_ = false, isInside_ = false, isPressed_ = false, beganInside_ = false;
};

}  // namespace DeduzUrazod
