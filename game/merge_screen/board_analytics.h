// Analytics of the board. Completed orders are added by game/orders.
#pragma once
#include "game/merge_board/rules/moves.h"

namespace Game::MergeGames::Analytics {

// Ended for diamonds: a rest, a lock or a bubble.
void Unlocked(const BoardItemState& item, int price);
// Reports what of it anybody wants to know.
void Hear(const Board& board, const BoardEvent& event);

}  // namespace Game::MergeGames::Analytics
