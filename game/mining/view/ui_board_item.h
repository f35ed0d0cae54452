// The view of a mine item and the marks over it. It only displays a state; what an item is and does is defined in
// rules/board_item.h. For scripts, the view of a cell is also the item itself: ui_board_item_script.cpp.
#pragma once
#include "game/merge_board/view/item_view.h"
#include "game/mining/rules/board.h"
#include "game/mining/view/ui_elements_factory.h"

namespace Game::MergeMiner {

using MergeGames::SkeletonAnimContainer;

// A picture that fills up during a wait. The parts at its start and end that the template excludes, such as a border, are
// never part of the progress.
class UiBoardItemTimer final : public Component {
  public:
    void SetTimerFill(float value);  // 0 to 1
    Image& FillImage() const { return *fillImage_; }
    static void Describe();

  private:
    Ref<Image> fillImage_;
    float fillOffsetStart_ = 0, fillOffsetEnd_ = 0;  // fractions of the picture, or units of its height
    bool offsetsInPixels_ = false;
};

class UiBoardItem final : public MergeGames::ItemView {
  public:
    // Both arguments must outlive this object.
    void Setup(const ResourceManager& resources, const SkeletonAnimContainer& figures);

    // For the view of a cell.
    void SetCell(std::shared_ptr<Board> board, int cell) {
        board_ = std::move(board);
        cell_ = cell;
    }

    // Hides the view for an empty cell, and for walls, which are part of the ground.
    void Show(const BoardItemModel& item);
    void ShowTimer(float part);  // part of the time that has passed, 0 to 1

    bool IsMarked() const { return taskMark_ && taskMark_->IsActiveInHierarchy(); }  // as reserved for a blocker
    bool IsFrozen() const { return isFrozen_; }  // not animated, as a tutorial script has set

    // --- For scripts. Functions that use the state throw std::logic_error unless this is the view of a cell.
    const ResourceManager& Resources() const { return *resources_; }
    MergeGames::ResKeyType ResType() const { return picture_; }  // the picture that Show() uses
    void SetResType(MergeGames::ResKeyType picture) { picture_ = picture; }
    BoardItemModel& State() const;  // of the cell's item
    // Gives scripts the state of an item that has just left the cell. They can't bring it back. Null ends this.
    void SetItemThatLeft(std::shared_ptr<BoardItemModel> item) { itemThatLeft_ = std::move(item); }
    // Both throw std::invalid_argument if the new item is larger or smaller. SetKey() keeps the item's state.
    void SetState(BoardItemModel item) const;
    void SetKey(const std::string& key) const;
    void Assign(const BoardItemModel& item) const;  // copies an item from the stored board; same exception
    void Reset() const;                             // empties the cell
    // Stores the item, or an empty cell.
    bool Store(bool isEmpty) const;
    // Shows a mark, which remains until the next Show() unless the item's state requires it. Returns null for all other
    // elements.
    Object* GetUiElement(UiElement mark);
    static void Describe();

  private:
    Image& Picture() const override { return *icon_; }
    void OnFigure() override;
    void ShowFill();
    void ShowMark(Ref<Object>& mark, const Ref<Object>& prefab, bool isShown);

    Ref<Image> icon_;
    Ref<Object> taskMarkPrefab_, itemsMarkPrefab_, timerPrefab_, itemFillPrefab_;
    Ref<Object> taskMark_, itemsMark_, timer_, itemFill_;  // created on first use

    const ResourceManager* resources_ = nullptr;
    MergeGames::ResKeyType picture_ = MergeGames::ResKeyType::Item;
    bool isFrozen_ = false;
    std::shared_ptr<Board> board_;  // null for an item in the air
    int cell_ = 0;
    std::shared_ptr<BoardItemModel> itemThatLeft_;
};

}  // namespace Game::MergeMiner
