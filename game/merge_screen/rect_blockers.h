// The covers of all closed rectangles, above the cells of the board.
#pragma once
#include <vector>

#include "game/merge_board/rules/board.h"
#include "game/merge_board/view/items_animator.h"
#include "game/merge_board/view/rect_blocker.h"
#include "platform/base/animations.h"

namespace Game::MergeGames {

class RectBlockers final : public Component {
  public:
    void Setup(const Board& board, const std::vector<Ref<Cell>>& cells);
    void UpdateButtons(int playerLevel);                       // shows the button of those that can be opened
    Task<> ShowOpened(int cell, Ref<ItemsAnimator> animator);  // removes the cover of this cell

    Event<const UiRectBlocker&> OnClick, OnUnlock;
    Event<bool> OnOpening;  // true when a cover begins to open, false when the items below it are visible
    static void Describe();

  private:
    Ref<UiRectBlocker> TakeCover(int cell);

    Ref<UiRectBlocker> blockerPrefab_;
    std::vector<Ref<UiRectBlocker>> views_;
    Animations animations_{*this};
};

}  // namespace Game::MergeGames
