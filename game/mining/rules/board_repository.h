// The stored cells of the mine's board: one row of "merge_miner_board" per cell. Freed rows are reused.
#pragma once
#include <optional>
#include <vector>

#include "game/merge_board/items/db_access.h"

namespace Game::MergeMiner {

struct StoredCell : MergeGames::MergeGameItem {
    int Id = 0;   // row ID
    int Tag = 0;  // index of the cell
};

// All functions are part of the caller's unit of work, whose commit fails if one of them does.
struct BoardRepository {
    static std::vector<StoredCell> List();  // in cell order; throws if they can't be read
    static std::optional<StoredCell> Read(int id);
    static std::optional<StoredCell> Create(int tag);  // an empty cell; nothing on failure, which is logged
    static bool Update(const StoredCell& cell);        // writes its item
    static bool Delete(int id);
    static bool DeleteAll();

    static void Describe();
};

}  // namespace Game::MergeMiner
