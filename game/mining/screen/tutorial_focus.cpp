/*
 * Guards one scroll at a time with a three-step state: idle, scrolling, focused. A forced end of
 * the scroll returns it to idle, so a later call can start again.
 */
#include "game/mining/screen/tutorial_focus.h"

namespace Game::MergeMiner {

bool TutorialFocus::FocusOnTarget(const std::function<void(bool isMoving, bool isThere)>& onMove) {
    if (state_ != State::Idle) return IsFocused();
    const Cells cells = Find();
    if (cells.empty()) return false;
    state_ = State::Scrolling;
    onMove(true, false);
    scroll_.ScrollTo(cells.back()->Host(), [this, onMove](bool forced) {
        state_ = forced ? State::Idle : State::Focused;
        onMove(false, IsFocused());
    });
    return true;
}

}  // namespace Game::MergeMiner
