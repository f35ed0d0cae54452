// A thing of the mine as the player sees it: its picture, or a small figure that moves by itself, and the marks over it. It
// only shows what it is told; what a thing is and does stands in rules/board_item.h.
#pragma once
#include "game/mining/rules/board_item.h"
#include "platform/objects/object.h"

class Group;
class Image;
class Skeleton;

namespace Game::MergeGames {
class SkeletonAnimContainer;
}

namespace Game::MergeGames::MergeMiner {

class UiBoardItem final : public Component {
  public:
    // Both outlive it.
    void Setup(const ResourceManager& resources, const SkeletonAnimContainer& figures);

    // Hidden for an empty cell, and for walls: these are part of the ground.
    void Show(const BoardItemModel& item);
    void Hide();
    void ShowTimer(float part);  // of its time that has passed

    // In the air and under the finger nothing but the thing itself is shown.
    void SetIconView(bool iconView) { iconView_ = iconView; }

    Object& Icon() const;  // the picture or figure alone, without what lies over it
    Object& Shadow() const { return *ground_; }
    bool Play(std::string_view clip);  // a movement of its figure's own. False when it has none of that name
    bool IsMarked() const { return taskMark_ && taskMark_->IsActiveInHierarchy(); }  // as wished for
    void SetAlpha(float alpha);
    static void Describe();

  private:
    void ShowFigure(const std::string& name);
    void ShowMark(Ref<Object>& mark, const Ref<Object>& prefab, bool isShown);

    Ref<Group> group_;
    Ref<Image> icon_;
    Ref<Object> ground_;
    Ref<Object> taskMarkPrefab_, itemsMarkPrefab_, timerPrefab_, itemFillPrefab_;
    Ref<Object> taskMark_, itemsMark_, timer_, itemFill_;  // made when they are first needed

    const ResourceManager* resources_ = nullptr;
    const SkeletonAnimContainer* figures_ = nullptr;
    Ref<Skeleton> figure_;  // stands in the picture's place
    std::string figureName_;
    bool iconView_ = false;
};

}  // namespace Game::MergeGames::MergeMiner
