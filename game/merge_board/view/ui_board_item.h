// An item as the player sees it: its picture, or a small figure that moves by itself, and what lies over it: a web, a
// bubble, a lock, a timer. It only shows what it is told; what an item is and does stands in board_item.h.
#pragma once
#include "game/merge_board/rules/board_item.h"
#include "platform/objects/object.h"

class Group;
class Image;
class Skeleton;

namespace Game::MergeGames {

class SkeletonAnimContainer;

class UiBoardItem final : public Component {
  public:
    // Both outlive it.
    void Setup(const MergeGameSettings& settings, const SkeletonAnimContainer& figures);

    // Hidden for an empty cell.
    void Show(const BoardItemState& item);
    void Hide();
    void ShowTimer(float part);  // of its time that has passed

    // In the air and under the finger emitters rest, and nothing but the item itself is shown.
    void SetIconView(bool iconView) { iconView_ = iconView; }

    Object& Shadow() const { return *ground_; }

    // The picture or figure alone, without what lies over it.
    Object& Icon() const;
    // A movement of its figure's own. False when it has none of that name.
    bool Play(std::string_view clip);

    // While taps count twice, an emitter's bolt is a double one.
    void SetBoosted(bool isBoosted);

    void SetTaskMark(bool isWished) { taskMark_->SetActive(isWished); }
    // Fades it, for items that the dragged one can't be used on.
    void SetAlpha(float alpha);
    static void Describe();

  private:
    void ShowPicture(const BoardItemState& item, const ChainInfo& chain);
    void ShowFigure(const std::string& name);
    void Idle();
    void ShowBubble(bool inBubble);

    Ref<Image> iconImage_, blocker_, timerFill_;
    Ref<Object> ground_, webObject_, boxLock_, timerBack_, bubble_, taskMark_, mtIcon_;
    Ref<Group> group_;

    const MergeGameSettings* settings_ = nullptr;
    const SkeletonAnimContainer* figures_ = nullptr;
    Ref<Skeleton> figure_;  // stands in the picture's place
    std::string figureName_;
    bool iconView_ = false, isBoosted_ = false;
};

}  // namespace Game::MergeGames
