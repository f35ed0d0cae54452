// The view of a mine item and the marks over it. It only displays a state; what an item is and does is defined in
// rules/board_item.h.
#pragma once
#include "game/merge_board/view/item_view.h"
#include "game/mining/rules/board_item.h"

namespace Game::MergeMiner {

using MergeGames::SkeletonAnimContainer;

class UiBoardItem final : public MergeGames::ItemView {
  public:
    // Both arguments must outlive this object.
    void Setup(const ResourceManager& resources, const SkeletonAnimContainer& figures);

    // Hides the view for an empty cell, and for walls, which are part of the ground.
    void Show(const BoardItemModel& item);
    void ShowTimer(float part);  // part of the time that has passed, 0 to 1

    bool IsMarked() const { return taskMark_ && taskMark_->IsActiveInHierarchy(); }  // as reserved for a blocker
    bool IsFrozen() const { return isFrozen_; }  // not animated, as a tutorial script has set
    static void Describe();

  private:
    Image& Picture() const override { return *icon_; }
    void OnFigure() override;
    void ShowMark(Ref<Object>& mark, const Ref<Object>& prefab, bool isShown);

    Ref<Image> icon_;
    Ref<Object> taskMarkPrefab_, itemsMarkPrefab_, timerPrefab_, itemFillPrefab_;
    Ref<Object> taskMark_, itemsMark_, timer_, itemFill_;  // created on first use

    const ResourceManager* resources_ = nullptr;
    bool isFrozen_ = false;
};

}  // namespace Game::MergeMiner
