// Brings what a first step is about into sight. Only one at a time: until the step is closed, the others find nothing.
#pragma once
#include "game/mining/screen/board_scroll.h"
#include "game/mining/view/ui_board_cell.h"

namespace Game::MergeGames::MergeMiner {

class TutorialFocus {
  public:
    using Cells = std::vector<Ref<UiBoardCell>>;  // one, or a way from the first to the last; empty: there is none
    TutorialFocus(BoardScroll& scroll, std::function<Cells()> find) : scroll_(scroll), find_(std::move(find)) {}

    Cells Find() const { return find_(); }
    // True while they are in sight, and when the board begins to scroll there. `onMove` is told that it does, and then
    // whether it came there.
    bool FocusOnTarget(const std::function<void(bool isMoving, bool isThere)>& onMove);
    bool IsThere() const { return state_ == State::Focused; }
    bool IsBusy() const { return state_ != State::Idle; }
    void Reset() {
        if (IsThere()) state_ = State::Idle;
    }

  private:
    enum class State { Idle, Scrolling, Focused };
    BoardScroll& scroll_;
    std::function<Cells()> find_;
    State state_ = State::Idle;
};

}  // namespace Game::MergeGames::MergeMiner
