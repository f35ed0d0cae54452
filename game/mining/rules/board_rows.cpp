/*
 * Reads and writes the board's cells as rows of "merge_miner_board", where rs=1 marks a row in use
 * and rs=0 a free one. FreeAll() clears rows without deleting them, and Create() takes the free
 * ones again.
 */
#include "game/mining/rules/board_rows.h"

#include "game/merge_board/items/db_rows.h"

namespace Game::MergeMiner {

namespace rows = MergeGames::rows;
using rows::Connection;

std::vector<StoredCell> BoardRows::Read() {
    std::vector<StoredCell> cells;
    rows::OrThrow(Connection().Read(
        db::Query("SELECT id, value, data FROM merge_miner_board LEFT JOIN merge_game_items_keys USING(key_id) "
                  "WHERE rs=1 ORDER BY tag"),
        [&](const db::Row& row) {
        // The tag only sorts the rows. Create(3) gives the tags 0, 1 and 2, so among its rows a
        // cell's place in the list is its index.
        cells.push_back({{std::string(row.Text(1)), std::string(row.Text(2))}, row.Int(0)});
    }));
    return cells;
}

void BoardRows::Create(int count) {
    // A row written here gets rs=1, so the next pass no longer finds it free and takes another.
    for (int cell = 0; cell < count; cell++) {
        (void)Connection().Run(
            db::Query("INSERT OR REPLACE INTO merge_miner_board(id, tag, rs) VALUES("
                      "(SELECT min(id) FROM merge_miner_board WHERE rs=0), {0}, 1)",
                      cell));
    }
}

void BoardRows::Update(const StoredCell& cell) {
    // Must precede the UPDATE, which looks up key_id by the key's text.
    rows::AddItemKey(cell.Key);
    (void)Connection().Run(db::Query(
        "UPDATE merge_miner_board SET key_id=(SELECT key_id FROM merge_game_items_keys WHERE value={1}), data={2} "
        "WHERE id={0}",
        cell.Id, rows::OrNull(cell.Key), rows::OrNull(cell.Data)));
}

void BoardRows::FreeAll() {
    (void)Connection().Run(
        db::Query("UPDATE merge_miner_board SET rs=0, tag=NULL, key_id=NULL, data=NULL WHERE rs<>0"));
}

}  // namespace Game::MergeMiner
