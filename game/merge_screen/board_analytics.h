// Analytics events of the board.
#pragma once
#include "game/merge_board/rules/moves.h"
#include "game/orders/tasks.h"

namespace Game::MergeGames::Analytics {

// Reports a recharge, lock or bubble that was ended for diamonds.
void Unlocked(const BoardItemState& item, int price);
void OrderFilled(const BaseTask& order);
// Reports the event if it is of interest for analytics.
void ReportBoardEvent(const Board& board, const BoardEvent& event);

}  // namespace Game::MergeGames::Analytics
