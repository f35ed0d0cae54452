/*
 * Runs the finish action once no callback is outstanding and adding has ended.
 */
#include "engine/core/multiple_events_handler.h"

namespace DeduzUrazod {

void MultipleEventsHandler::End() const {
    // Cleared before the check; if nothing is outstanding, the action runs within End().
    state_->isAdding = false;
    FinishIfDone();
}

void MultipleEventsHandler::CountDown() const {
    --state_->outstanding;
    FinishIfDone();
}

void MultipleEventsHandler::FinishIfDone() const {
    if (state_->outstanding <= 0 && !state_->isAdding) state_->finish();
}

}  // namespace DeduzUrazod
