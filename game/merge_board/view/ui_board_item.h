// An item of the merge board, and what lies over it: a web, a bubble, a lock, a timer. It only shows what it is told; what
// an item is and does stands in board_item.h.
#pragma once
#include "game/merge_board/rules/board_item.h"
#include "game/merge_board/view/item_view.h"

namespace Game::MergeGames {

class UiBoardItem final : public ItemView {
  public:
    // Both outlive it.
    void Setup(const MergeGameSettings& settings, const SkeletonAnimContainer& figures);

    // Hidden for an empty cell.
    void Show(const BoardItemState& item);
    void ShowTimer(float part);  // of its time that has passed

    // While taps count twice, an emitter's bolt is a double one.
    void SetBoosted(bool isBoosted);

    void SetTaskMark(bool isWished) { taskMark_->SetActive(isWished); }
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
    bool isBoosted_ = false;
};

}  // namespace Game::MergeGames
