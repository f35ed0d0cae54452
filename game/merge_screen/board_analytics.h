// Analytics events of the board. orders_on_board.cpp reports completed orders.
#pragma once
#include "game/merge_board/rules/moves.h"

namespace Game::MergeGames::Analytics {

// Reports a recharge, lock or bubble that was ended for diamonds.
void Unlocked(const BoardItemState& item, int price);
// Reports the event if it is of interest for analytics.
void ReportBoardEvent(const Board& board, const BoardEvent& event);

}  // namespace Game::MergeGames::Analytics
