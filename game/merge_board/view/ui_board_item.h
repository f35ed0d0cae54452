// The view of an item on the merge board, with its overlays: web, bubble, lock, timer. It only displays; the item's
// state and rules are in board_item.h.
#pragma once
#include "game/merge_board/rules/board_item.h"
#include "game/merge_board/view/item_view.h"

namespace Game::MergeGames {

class UiBoardItem final : public ItemView {
  public:
    // Both arguments must outlive this object.
    void Setup(const MergeGameSettings& settings, const SkeletonAnimContainer& figures);

    // Hides the view for an empty cell.
    void Show(const BoardItemState& item);
    void ShowTimer(float part);  // `part`: share of the time that has passed, 0 to 1

    // With the energy boost, the bolt of an emitter is a double one.
    void SetBoosted(bool isBoosted);

    void SetTaskMark(bool isNeeded) { taskMark_->SetActive(isNeeded); }
    static void Describe();

  private:
    void ShowPicture(const BoardItemState& item, const ChainInfo& chain);
    Image& Picture() const override { return *iconImage_; }
    void OnFigure() override;
    void Idle();
    void ShowBubble(bool inBubble);

    Ref<Image> iconImage_, blocker_, timerFill_;
    Ref<Object> webObject_, boxLock_, timerBack_, bubble_, taskMark_, mtIcon_;

    const MergeGameSettings* settings_ = nullptr;
    Vector2 iconMiddle_, blockerMiddle_;  // their usual positions
    bool isBoosted_ = false;
};

}  // namespace Game::MergeGames
