// The view of an item on a board: its picture, or an animated figure in place of the picture.
#pragma once
#include <string>
#include <string_view>

#include "platform/objects/object.h"

namespace pond {
class Group;
class Image;
class Skeleton;
}  // namespace pond

namespace Game::MergeGames {

class SkeletonAnimContainer;

class ItemView : public Component {
  public:
    void Hide();
    // Hides everything but the item itself, for an item in the air or under the finger.
    void SetIconView(bool iconView) { iconView_ = iconView; }
    void SetAlpha(float alpha);

    Object& Icon() const;              // the picture or figure alone, without overlays
    bool Play(std::string_view clip);  // plays an animation of the figure; false if it has none of that name
    static void Describe();

  protected:
    void Setup(const SkeletonAnimContainer& figures);  // hides the item; `figures` must outlive this object
    void ShowFigure(const std::string& name);          // or the picture if there is no such figure
    virtual Image& Picture() const = 0;
    virtual void OnFigure() = 0;  // called for each new figure; must start its animation

    Ref<Group> group_;
    Ref<Object> ground_;
    Ref<Skeleton> figure_;  // null while the picture is shown
    const SkeletonAnimContainer* figures_ = nullptr;
    bool iconView_ = false;

  private:
    std::string figureName_;
};

}  // namespace Game::MergeGames
