// The stored cells of the mine's board: one row of "merge_miner_board" per cell.
#pragma once
#include <vector>

#include "game/merge_board/items/db_access.h"

namespace Game::MergeMiner {

struct StoredCell : MergeGames::MergeGameItem {
    int Id = 0;  // row ID
};

// All functions are part of the caller's unit of work, whose commit fails if one of them does.
struct BoardRows {
    static std::vector<StoredCell> Read();  // in cell order; throws if they can't be read
    static void Create(int count);          // empty rows for the first `count` cells
    static void Update(const StoredCell& cell);
    static void FreeAll();
};

}  // namespace Game::MergeMiner
