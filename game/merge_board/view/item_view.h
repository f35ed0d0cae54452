// An item of a board as the player sees it: its picture, or a small figure that moves by itself in the picture's place.
#pragma once
#include "platform/objects/object.h"

class Group;
class Image;
class Skeleton;

namespace Game::MergeGames {

class SkeletonAnimContainer;

class ItemView : public Component {
  public:
    void Hide();
    // In the air and under the finger nothing but the item itself is shown.
    void SetIconView(bool iconView) { iconView_ = iconView; }
    void SetAlpha(float alpha);
    void ShowTaken();  // faint, from when the player lifts it until it is shown again

    Object& Icon() const;  // the picture or figure alone, without what lies over it
    Object& Shadow() const { return *ground_; }
    bool Play(std::string_view clip);  // a movement of its figure's own. False when it has none of that name
    static void Describe();

  protected:
    void Setup(const SkeletonAnimContainer& figures);  // it outlives this; hidden at first
    void ShowFigure(const std::string& name);          // or the picture, when there is none of that name
    virtual Image& Picture() const = 0;
    virtual void OnFigure() = 0;  // a new one has come, and stands still

    Ref<Group> group_;
    Ref<Object> ground_;
    Ref<Skeleton> figure_;  // null: the picture is shown
    const SkeletonAnimContainer* figures_ = nullptr;
    bool iconView_ = false;

  private:
    std::string figureName_;
};

}  // namespace Game::MergeGames
