// Scrolls to the target of a tutorial step. Only one focus is active: until its step is closed, the others find
// nothing.
#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "game/mining/screen/board_scroll.h"
#include "game/mining/view/ui_board_cell.h"

namespace Game::MergeMiner {

class TutorialFocus {
  public:
    using Cells = std::vector<Ref<UiBoardCell>>;  // a cell, or a path from the first to the last; empty if none
    TutorialFocus(BoardScroll& scroll, std::function<Cells()> find) : scroll_(scroll), find_(std::move(find)) {}

    Cells Find() const { return find_(); }
    // Starts to scroll there, or returns whether an earlier call has reached the cells. `onMove` is called when the scroll
    // starts, and when it ends, with whether the cells have been reached.
    bool FocusOnTarget(const std::function<void(bool isMoving, bool isThere)>& onMove);
    bool IsFocused() const { return state_ == State::Focused; }
    bool IsBusy() const { return state_ != State::Idle; }
    void Reset() {
        if (IsFocused()) state_ = State::Idle;
    }

  private:
    enum class State { Idle, Scrolling, Focused };
    BoardScroll& scroll_;
    std::function<Cells()> find_;
    State state_ = State::Idle;
};

}  // namespace Game::MergeMiner
