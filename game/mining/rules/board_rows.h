// The stored cells of the mine's board: a row of "merge_miner_board" for each.
#pragma once
#include "game/merge_board/items/db_access.h"

namespace Game::MergeGames::MergeMiner {

struct StoredCell : MergeGameItem {
    int Id = 0;  // of the row
};

// All of these belong to the caller's unit of work, which knows when one fails.
struct BoardRows {
    static std::vector<StoredCell> Read();  // in the order of the cells. Throws when they can't be read
    static void Create(int count);          // empty ones, for the cells from 0 on
    static void Update(const StoredCell& cell);
    static void FreeAll();
};

}  // namespace Game::MergeGames::MergeMiner
