// A thing of the mine, and the marks over it. It only shows what it is told; what a thing is and does stands in
// rules/board_item.h.
#pragma once
#include "game/merge_board/view/item_view.h"
#include "game/mining/rules/board_item.h"

namespace Game::MergeGames::MergeMiner {

class UiBoardItem final : public ItemView {
  public:
    // Both outlive it.
    void Setup(const ResourceManager& resources, const SkeletonAnimContainer& figures);

    // Hidden for an empty cell, and for walls: these are part of the ground.
    void Show(const BoardItemModel& item);
    void ShowTimer(float part);  // of its time that has passed

    bool IsMarked() const { return taskMark_ && taskMark_->IsActiveInHierarchy(); }  // as wished for
    bool Rests() const { return rests_; }  // by order of a first step's script
    static void Describe();

  private:
    Image& Picture() const override { return *icon_; }
    void OnFigure() override;
    void ShowMark(Ref<Object>& mark, const Ref<Object>& prefab, bool isShown);

    Ref<Image> icon_;
    Ref<Object> taskMarkPrefab_, itemsMarkPrefab_, timerPrefab_, itemFillPrefab_;
    Ref<Object> taskMark_, itemsMark_, timer_, itemFill_;  // made when they are first needed

    const ResourceManager* resources_ = nullptr;
    bool rests_ = false;
};

}  // namespace Game::MergeGames::MergeMiner
