/*
 * Writes single item rows, found by tag or by item key, after making sure that the key has an id.
 */
#include "game/merge_board/items/db_rows.h"

namespace Game::MergeGames::rows {

void AddItemKey(const std::string& itemKey) {
    if (itemKey.empty()) return;
    (void)Connection().Run(db::Query("INSERT OR IGNORE INTO merge_game_items_keys(value) VALUES({0})", itemKey));
}

// The subquery finds the id of the existing row, which is then replaced under the same id. Without
// one it is NULL, and a new row is created.
void WriteByTag(int type, int tag, const MergeGameItem& item) {
    AddItemKey(item.Key);
    (void)Connection().Run(
        db::Query("INSERT OR REPLACE INTO merge_game_items(id, type, tag, key_id, data) VALUES("
                  "(SELECT id FROM merge_game_items WHERE type={0} AND tag={1}), {0}, {1}, "
                  "(SELECT key_id FROM merge_game_items_keys WHERE value={2}), {3})",
                  type, tag, OrNull(item.Key), OrNull(item.Data)));
}

// Columns not listed, such as data, are reset when a row is replaced.
void WriteByKey(int type, const std::string& itemKey, int tag) {
    AddItemKey(itemKey);
    (void)Connection().Run(
        db::Query("WITH item AS (SELECT key_id FROM merge_game_items_keys WHERE value={1}) "
                  "INSERT OR REPLACE INTO merge_game_items(id, type, tag, key_id) VALUES("
                  "(SELECT id FROM merge_game_items WHERE type={0} AND key_id=(SELECT * FROM item)),"
                  "{0}, {2}, (SELECT * FROM item))",
                  type, itemKey, tag));
}

}  // namespace Game::MergeGames::rows
