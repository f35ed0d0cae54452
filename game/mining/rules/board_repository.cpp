/*
 * Keeps the board's cells in the table "merge_miner_board" and offers them to scripts. A row in
 * use has rs=1. Deleting a cell only clears its row and sets rs=0, and Create() takes up such a
 * row before it inserts a new one. The key of an item is stored as a key_id from
 * "merge_game_items_keys", so reads join that table and Update() adds the key to it first. Scripts
 * work with a StoredItem, which ToItem() builds from a StoredCell and ToCell() turns back into
 * one.
 */
#include "game/mining/rules/board_repository.h"

#include "game/merge_board/items/db_rows.h"
#include "game/mining/rules/board_item.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game::MergeMiner {
namespace {

namespace rows = MergeGames::rows;
using rows::Connection;

const VortaLog log = LogManager::GetLogger("BoardRepository");

// Both functions take a row ID, or nothing for all rows.

std::vector<StoredCell> Select(db::Arg id = {}) {
    std::vector<StoredCell> cells;
    // With ID 7 the condition becomes id=7. With NULL it becomes id=id, which holds for each row.
    rows::OrThrow(Connection().Read(
        db::Query("SELECT id, tag, value, data FROM merge_miner_board LEFT JOIN merge_game_items_keys USING(key_id) "
                  "WHERE rs=1 AND id=ifnull({0}, id) ORDER BY tag",
                  std::move(id)),
        [&](const db::Row& row) {
        // Columns go by their place in the SELECT: 2 and 3 are the item's key and data, 0 and 1
        // the row ID and the tag. The left join keeps cells that have no item.
        cells.push_back({{std::string(row.Text(2)), std::string(row.Text(3))}, row.Int(0), row.Int(1)});
    }));
    return cells;
}

bool Free(db::Arg id = {}) {
    return Connection()
        .Run(db::Query("UPDATE merge_miner_board SET rs=0, tag=NULL, key_id=NULL, data=NULL WHERE rs<>0 AND "
                       "id=ifnull({0}, id)",
                       std::move(id)))
        .has_value();
}

// A stored cell as scripts see it.
struct StoredItem : BoardItemModel {
    int Id = 0, Tag = 0;
    // GetData() is asked only of an active item; for another one the cell gets empty data.
    StoredCell ToCell() const { return {{Key, IsActive() ? GetData() : ""}, Id, Tag}; }
};

// Gives null for no cell. An empty cell still gives an item, with its ID and tag but no key.
std::shared_ptr<StoredItem> ToItem(const std::optional<StoredCell>& cell) {
    if (!cell) return nullptr;
    auto item = std::make_shared<StoredItem>();
    item->Id = cell->Id;
    item->Tag = cell->Tag;
    // SetKey() must come first, since the data belongs to the item that the key names. If it
    // refuses the key, the data is left out.
    if (!cell->Key.empty() && item->SetKey(cell->Key) && !cell->Data.empty())
        FillFromJson(static_cast<BoardItemModel&>(*item), cell->Data);
    return item;
}

}  // namespace

std::vector<StoredCell> BoardRepository::List() { return Select(); }

std::optional<StoredCell> BoardRepository::Read(int id) {
    const std::vector<StoredCell> cells = Select(id);
    // An unknown ID and the ID of a freed row both give nothing, as Select() reads only rows with
    // rs=1.
    return cells.empty() ? std::nullopt : std::optional(cells[0]);
}

std::optional<StoredCell> BoardRepository::Create(int tag) {
    // The outer optional is empty if the statement failed, the inner one if there was no free row:
    // min(id) is then NULL, and id=NULL matches nothing.
    const auto reused = Connection().Read<int>(
        db::Query("UPDATE merge_miner_board SET rs=1, type=0, tag={0} WHERE id=(SELECT min(id) FROM merge_miner_board "
                  "WHERE rs=0) RETURNING id",
                  tag));
    if (!reused) log.Error("Create. Error reuse removed record. Create new.");
    // Free() has cleared key and data of such a row, so the cell starts out empty.
    if (reused && *reused) return StoredCell{{}, **reused, tag};
    const auto added = Connection().Read<int>(
        db::Query("INSERT INTO merge_miner_board(type, tag, rs) VALUES(0, {0}, 1) RETURNING id", tag));
    if (!added || !*added) {
        log.Error("Create. Error create new item.");
        return std::nullopt;
    }
    return StoredCell{{}, **added, tag};
}

bool BoardRepository::Update(const StoredCell& cell) {
    // The UPDATE finds key_id by the key's text. If the key weren't in the table yet, the subquery
    // would give NULL and the cell would lose its item.
    rows::AddItemKey(cell.Key);
    return Connection()
        .Run(db::Query(
            "UPDATE merge_miner_board SET key_id=(SELECT key_id FROM merge_game_items_keys WHERE value={1}), data={2} "
            "WHERE id={0}",
            cell.Id, rows::OrNull(cell.Key), rows::OrNull(cell.Data)))
        .has_value();
}

bool BoardRepository::Delete(int id) { return Free(id); }

bool BoardRepository::DeleteAll() { return Free(); }

void BoardRepository::Describe() {
    Class<StoredItem> item("Game.MergeGames.MergeMiner.StoredItem");
    item.bases<BoardItemModel>();
    item.property("Id", &StoredItem::Id);
    item.property("Tag", &StoredItem::Tag);

    using Repository = const BoardRepository&;
    Class<BoardRepository> c("Game.MergeGames.MergeMiner.BoardRepository");
    // Nothing is written here: the item has ID 0 and no row.
    c.method("CreateDefault", +[](Repository) { return std::make_shared<StoredItem>(); });
    c.method("Create", +[](Repository, int tag) { return ToItem(Create(tag)); });
    c.method("Read", +[](Repository, int id) { return ToItem(Read(id)); });
    c.method("Update", +[](Repository, const StoredItem& item) { return Update(item.ToCell()); });
    // Clears the item but keeps the row in use, with its tag. "Delete" gives up the row as well.
    c.method("Empty", +[](Repository, const StoredItem& item) { return Update({{}, item.Id}); });
    c.method("Delete", +[](Repository, const StoredItem& item) { return Delete(item.Id); });
    c.method("DeleteAll", +[](Repository) { return DeleteAll(); });
    c.method("List", +[](Repository) {
        std::vector<std::shared_ptr<StoredItem>> items;
        for (const StoredCell& cell : List()) items.push_back(ToItem(cell));
        return items;
    });
}

}  // namespace Game::MergeMiner
