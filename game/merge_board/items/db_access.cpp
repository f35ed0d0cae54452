/*
 * Keeps the board, the item properties, the stack, the set-aside items and the inventory in one
 * table, where the type of a row decides how its tag is read. Item keys live in a second table,
 * and rows refer to them by key_id. A NULL key_id therefore marks an empty cell or slot, which an
 * inner join with the keys skips. Emptying a cell, slot or stack position clears its row but keeps
 * it, so that later writes find it again. Writes of several steps are committed together, and the
 * stack's listeners are told through AfterCommit().
 */
#include "engine/database/after_commit.h"
#include "engine/database/transaction_builder.h"
#include "game/merge_board/items/db_rows.h"
#include "game/merge_board/items/settings.h"

namespace Game::MergeGames {
namespace {

using namespace rows;
const VortaLog log = LogManager::GetLogger("DbAccess");

// Removes tournament points from the rows of this type. Damaged JSON stays as it is. A state without other contents
// becomes NULL, as for an item that never had points.
bool ResetTournamentRewards(int type) {
    // CASE yields NULL for damaged JSON, so such a row isn't matched and json_extract() raises no
    // error on it. For example, {"mtr":5} shrinks to {} and is stored as NULL, while
    // {"mtr":5,"l":1} becomes {"l":1}.
    return Connection().ExecuteQuery(
        db::Query("UPDATE merge_game_items SET data=nullif(json_remove(data, '$.mtr'), '{}') "
                  "WHERE type={0} AND tag IS NOT NULL "
                  "AND CASE WHEN json_valid(data) THEN json_extract(data, '$.mtr') END",
                  type));
}

}  // namespace

IDbAccess::~IDbAccess() = default;

// --- Board

// Creates missing rows anywhere in the sequence, since a repaired database may lack some.
std::vector<int> IDbAccess::GetBoardItemsIds(int amount, int& prevCount) {
    // Counts cells beyond `amount` and several rows with one tag, too, so `prevCount` can exceed
    // the number of ids returned.
    const auto count =
        Connection().Read<int>(db::Query("SELECT count(*) FROM merge_game_items WHERE type={0} AND tag>=0", board));
    prevCount = count ? **count : 0;
    if (!count) return {};
    // LIMIT ends the recursion: an amount of 3 yields the tags 0, 1 and 2. The condition tag>=0
    // also keeps NULL out of the inner list, because NOT IN is never true for a list with a NULL.
    const db::Query addMissing(
        "WITH RECURSIVE cells(tag) AS (SELECT 0 UNION ALL SELECT tag+1 FROM cells LIMIT {1}) "
        "INSERT INTO merge_game_items(type, tag) SELECT {0}, tag FROM cells "
        "WHERE tag NOT IN (SELECT tag FROM merge_game_items WHERE type={0} AND tag>=0)",
        board, amount);
    if (!Connection().ExecuteQuery(addMissing)) return {};
    // Grouping gives one id per tag, the highest if several rows share it. Together with the size
    // check below, this ensures that the id at index i belongs to cell i.
    const auto ids = Connection().ReadColumn<int>(db::Query(
        "SELECT max(id) FROM merge_game_items WHERE type={0} AND tag>=0 AND tag<{1} GROUP BY tag ORDER BY tag", board,
        amount));
    return ids && static_cast<int>(ids->size()) == amount ? *ids : std::vector<int>();
}

std::map<int, MergeGameItem> IDbAccess::ReadBoard() const {
    std::map<int, MergeGameItem> cells;
    // The inner join drops rows without a key, so an empty cell has no entry in the map.
    OrThrow(Connection().Read(
        db::Query("SELECT tag, value, data FROM merge_game_items JOIN merge_game_items_keys USING(key_id) "
                  "WHERE type={0}",
                  board),
        [&](const db::Row& row) { cells[row.Int(0)] = {std::string(row.Text(1)), std::string(row.Text(2))}; }));
    return cells;
}

bool IDbAccess::UpdateBoardItems(const std::vector<MergeGameCellModel>& cells) {
    // Checks all cells before anything is written, so one bad cell rejects the whole list. An id
    // of 0 is the default of a model that was never given its row.
    if (std::ranges::any_of(cells, [](const MergeGameCellModel& cell) { return cell.Id < 1; })) {
        log.Error("UpdateBoardItems. Insert is not allowed");
        return false;
    }
    TransactionBuilder changes;
    // The rows below pass the text of the item key for key_id, which is why this column has to be
    // registered with the table of keys. An empty key is passed as NULL and empties the cell.
    changes.AddForeignKeyBuilder("key_id", "merge_game_items_keys", "value");
    RowsQuery& rows = changes.AddUpdateQuery("merge_game_items", {"id", "key_id", "data"});
    for (const MergeGameCellModel& cell : cells) rows.AddRowValues(cell.Id, OrNull(cell.Key), OrNull(cell.Data));
    return changes.Commit(Connection());
}

std::map<int, std::string> IDbAccess::ReadBoardItems(BoardItemsFetchMode mode) const {
    std::map<int, std::string> items;
    for (const auto& [cell, item] : ReadBoard()) {
        if (item.Key == BlockedCellKey) continue;
        if (mode == BoardItemsFetchMode::SimpleItems && !item.IsSimple()) continue;
        // An item in a web is in neither of the two partial modes unless its state is simple:
        // {"l":1} is returned only for All. The results of both modes together can thus be smaller
        // than that of All.
        if (mode == BoardItemsFetchMode::NotSimpleItems && (item.IsSimple() || item.IsInWeb())) continue;
        items[cell] = item.Key;
    }
    return items;
}

std::set<std::string> IDbAccess::ReadUsedItemsKeys(const std::vector<MergeEntityType>& entityTypes) const {
    std::set<std::string> keys;
    for (const MergeEntityType type : entityTypes) {
        // An item found under several types stays in the set once, since merge() leaves duplicates
        // behind.
        keys.merge(ToSet(OrThrow(Connection().ReadColumn<std::string>(
            db::Query("SELECT DISTINCT value FROM merge_game_items JOIN merge_game_items_keys USING(key_id) "
                      "WHERE type={0} AND value<>{1}",
                      static_cast<int>(type), BlockedCellKey)))));
    }
    return keys;
}

std::vector<int> IDbAccess::GetBlockersIndexes() const {
    return OrThrow(Connection().ReadColumn<int>(
        db::Query("SELECT tag FROM merge_game_items JOIN merge_game_items_keys USING(key_id) "
                  "WHERE type={0} AND value={1} ORDER BY tag",
                  board, BlockedCellKey)));
}

bool IDbAccess::RemoveRectBlocker(const std::string& key) {
    // OR IGNORE turns a repeated key into no change instead of a constraint error.
    return Connection().ExecuteQuery(db::Query("INSERT OR IGNORE INTO merge_game_rect_blockers(id) VALUES({0})", key));
}

std::set<std::string> IDbAccess::GetRemovedRectBlockers() const {
    return ToSet(OrThrow(Connection().ReadColumn<std::string>("SELECT id FROM merge_game_rect_blockers")));
}

// --- Item properties

bool IDbAccess::WriteItemProperties(const std::string& itemKey, int value) {
    db::UnitOfWork work(Connection());
    // Takes two steps, adding the key and writing the row, whose failures show only in the result
    // of Commit().
    WriteByKey(flags, itemKey, value);
    return work.Commit();
}

// Combines all rows of an item, since old databases may have several.
std::map<std::string, int> IDbAccess::ReadItemsProperties() const {
    std::map<std::string, int> properties;
    OrThrow(Connection().Read(
        db::Query("SELECT value, tag FROM merge_game_items JOIN merge_game_items_keys USING(key_id) WHERE type={0}",
                  flags),
        [&](const db::Row& row) { properties[std::string(row.Text(0))] |= row.Int(1); }));
    return properties;
}

bool IDbAccess::CleanupItemProperties() {
    // Keeps key_id, by which WriteByKey() finds the row again when the item gets new properties.
    return Connection().ExecuteQuery(db::Query("UPDATE merge_game_items SET tag=NULL WHERE type={0}", flags));
}

// --- Stack

bool IDbAccess::PushItemToStack(const std::string& itemKey, int count) {
    constexpr int maxCount = 1000;  // a sanity limit; no reward gives that many
    constexpr size_t maxLength = 100;
    if (itemKey.size() > maxLength) {
        log.Error("PushItemToStack. The key is too long");
        return false;
    }
    // Too large a count is cut, not refused: of 1500 items, 1000 are stored.
    if (count > maxCount) log.Error("PushItemToStack. Too many items: {} x {}", count, itemKey);
    // Popped rows have no key and don't count, so their positions are used again. With the top at
    // 3, two new items go to 4 and 5, even if emptied rows with these tags exist. An empty stack
    // gives NULL, and the first item gets position 1.
    const auto top = Connection().Read<int>(
        db::Query("SELECT max(tag) FROM merge_game_items WHERE type={0} AND key_id IS NOT NULL", stack));
    if (!top) {
        log.Error("PushItemToStack. Can't get max tag");
        return false;
    }
    db::UnitOfWork work(Connection());
    for (int position = 1; position <= std::min(count, maxCount); position++)
        WriteByTag(stack, top->value_or(0) + position, {itemKey});
    // Has to come before Commit(), while the unit of work that the event waits for is still open.
    RaiseStackChanged();
    return work.Commit();
}

bool IDbAccess::TryGetTopItemFromStack(std::string& itemKey, int offset) const {
    // Popped rows fall out through the join, so offset 0 is the top item and 1 the one below it.
    const auto found = Connection().Read<std::string>(
        db::Query("SELECT value FROM merge_game_items JOIN merge_game_items_keys USING(key_id) WHERE type={0} "
                  "ORDER BY tag DESC LIMIT 1 OFFSET {1}",
                  stack, offset));
    if (found && *found) itemKey = **found;
    // False means either that there is no such item or that the query failed; `itemKey` is
    // unchanged in both cases.
    return found && *found;
}

int IDbAccess::GetItemsCountInStack() const {
    const auto count = Connection().Read<int>(
        db::Query("SELECT count(*) FROM merge_game_items WHERE type={0} AND key_id IS NOT NULL", stack));
    // A failed query gives 0, just like an empty stack.
    return count ? **count : 0;
}

bool IDbAccess::PopItemFromStack() {
    // Only the key is cleared; the row keeps its position for a later push. In an empty stack
    // max(tag) is NULL, which equals no tag, so nothing changes and the commit can still succeed.
    db::UnitOfWork work(Connection());
    (void)Connection().Run(
        db::Query("UPDATE merge_game_items SET key_id=NULL WHERE type={0} AND tag="
                  "(SELECT max(tag) FROM merge_game_items WHERE type={0} AND key_id IS NOT NULL)",
                  stack));
    RaiseStackChanged();
    return work.Commit();
}

void IDbAccess::RaiseStackChanged() {
    AfterCommit([this] { OnStackChanged.Raise(); }, this);
}

// --- Items unknown to the content

bool IDbAccess::SetAside(const std::string& itemKey) {
    // Each call adds a row, so two copies of an item are kept as two. The key has to be in the
    // table of keys already, as it is for an item from a cell or slot; otherwise SELECT yields
    // nothing to insert.
    return Connection().ExecuteQuery(db::Query(
        "INSERT INTO merge_game_items(type, key_id) SELECT {0}, key_id FROM merge_game_items_keys WHERE value={1}",
        aside, itemKey));
}

bool IDbAccess::RestoreKnownItems(const std::function<bool(const std::string& itemKey)>& isKnown) {
    // The dictionary is keyed by row id, so that copies of the same item stay separate entries.
    const auto items = OrThrow(Connection().ReadRowsToDictionary<int, std::string>(db::Query(
        "SELECT id, value FROM merge_game_items JOIN merge_game_items_keys USING(key_id) WHERE type={0}", aside)));
    // Encloses the unit of work that PushItemToStack() opens, so that removing the row here and
    // adding the one on the stack are committed together.
    db::UnitOfWork work(Connection());
    for (const auto& [id, key] : items) {
        // An item that is still unknown keeps its row and is offered again at the next call.
        if (!isKnown(key)) continue;
        (void)Connection().Run(db::Query("DELETE FROM merge_game_items WHERE id={0}", id));
        PushItemToStack(key, 1);
    }
    return work.Commit();
}

// --- Inventory

std::vector<MergeGameItem> IDbAccess::ReadInventory() const {
    std::vector<MergeGameItem> slots;
    // Unlike ReadBoard(), this uses a left join, because an empty slot must still take its place
    // in the list. The index in the list is the rank of the row, not its tag: rows 0 and 2 are
    // returned as 0 and 1.
    OrThrow(Connection().Read(
        db::Query("SELECT value, data FROM merge_game_items LEFT JOIN merge_game_items_keys USING(key_id) "
                  "WHERE type={0} ORDER BY tag",
                  inventory),
        [&](const db::Row& row) { slots.push_back({std::string(row.Text(0)), std::string(row.Text(1))}); }));
    return slots;
}

// Empties all rows first: a repaired database may lack some, so that items move up and would remain in their old rows,
// too.
bool IDbAccess::WriteInventory(const std::vector<MergeGameItem>& slots) {
    db::UnitOfWork work(Connection());
    // If rows 0 and 2 hold A and B, the list is A, B and goes to rows 0 and 1. Without this step,
    // B would also stay in row 2.
    CleanupEntity(MergeEntityType::MergeGameInventory);
    for (int i = 0; i < static_cast<int>(slots.size()); i++) WriteByTag(inventory, i, slots[i]);
    return work.Commit();
}

bool IDbAccess::AddSlotToInventory() {
    // The first slot gets tag 0, and after slots 0 to 4 the next is 5. The row has no key, which
    // makes the slot empty.
    return Connection().ExecuteQuery(
        db::Query("INSERT INTO merge_game_items(type, tag) VALUES({0}, "
                  "(SELECT coalesce(max(tag)+1, 0) FROM merge_game_items WHERE type={0}))",
                  inventory));
}

// --- Maintenance by scripts

bool IDbAccess::CleanupEntity(MergeEntityType type) {
    // The tags stay, so the board keeps its cells with their row ids and the inventory its number
    // of slots.
    return Connection().ExecuteQuery(
        db::Query("UPDATE merge_game_items SET key_id=NULL, data=NULL WHERE type={0}", static_cast<int>(type)));
}

bool IDbAccess::RemoveAllItemsFromBoardAndInventory(const std::string& itemKey) {
    // For a key missing from the table of keys the subquery is NULL, which matches no row, not
    // even empty ones.
    return Connection().ExecuteQuery(
        db::Query("UPDATE merge_game_items SET key_id=NULL, data=NULL WHERE type IN ({0}, {1}) "
                  "AND key_id=(SELECT key_id FROM merge_game_items_keys WHERE value={2})",
                  board, inventory, itemKey));
}

bool IDbAccess::ResetMergeTournamentRewardsField() { return ResetTournamentRewards(board); }
bool IDbAccess::ResetMergeTournamentRewardsInventory() { return ResetTournamentRewards(inventory); }

}  // namespace Game::MergeGames
