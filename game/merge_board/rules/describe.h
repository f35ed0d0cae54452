// Describes the merge board's types to scripts and stored data.
#pragma once
#include "game/merge_board/items/item_key.h"

void DescribeMergeBoard();  // called by DescribeTypes

namespace Game::MergeGames {

// Copies a list for scripts, which can only access the elements of a list if they are shared.
std::vector<std::shared_ptr<BoardItemCount>> Shared(const std::vector<BoardItemCount>& items);

}  // namespace Game::MergeGames
