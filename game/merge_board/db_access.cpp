/*
 * Keeps the board, the stack, the inventory and the item flags in one table, where "type" tells
 * the kinds apart, "tag" holds a place or flags, and "key_id" points to the text of the item's key
 * in a second table. An empty place is a row whose key_id is NULL. Methods that write an item
 * therefore call KnowKey first, in the same unit of work, and then look the id up in SQL. Reads
 * either go through OrThrow or turn a failure into an empty answer, and the difference matters to
 * callers that write back what they read.
 */
#include "game/merge_board/db_access.h"

#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"
#include "game/merge_board/content.h"
#include "platform/base/describe.h"

namespace Game::MergeGames {
namespace {

const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("DbAccess");

// As the column "type" has them.
constexpr int board = static_cast<int>(MergeEntityType::MergeGameBoard);
constexpr int stack = static_cast<int>(MergeEntityType::MergeGameStack);
constexpr int flags = static_cast<int>(MergeEntityType::MergeGameItemVisibility);
constexpr int inventory = static_cast<int>(MergeEntityType::MergeGameInventory);

DeduzUrazod::SqliteConnection& Connection() { return DeduzUrazod::DataRequesterLocal::Connection(); }

template <class T>
T OrThrow(db::Result<T> result) {
    // Takes the result by value so that its content can be moved out. A Result<void> has nothing
    // to return, hence the compile-time branch below.
    if (!result) throw std::runtime_error("The player's items can't be read: " + result.error().text);
    if constexpr (!std::is_void_v<T>) return *std::move(result);
}

std::set<std::string> ToSet(const std::vector<std::string>& texts) { return {texts.begin(), texts.end()}; }

db::Arg OrNull(const std::string& text) { return text.empty() ? db::Arg() : db::Arg(text); }

// Gives a new key its id; belongs to the unit of work that writes the row.
void KnowKey(const std::string& itemKey) {
    // An empty key gets no entry. With an id of its own, an empty place would pass the "key_id IS
    // NOT NULL" tests and count as an item.
    if (itemKey.empty()) return;
    (void)Connection().Run(db::Query("INSERT OR IGNORE INTO merge_game_items_keys(value) VALUES({0})", itemKey));
}

// Into the row of that type and tag, which is made where there is none.
void Write(int type, int tag, const MergeGameItem& item) {
    // The key comes first because the statement below looks up its id. Passing on the id of the
    // row already at that type and tag makes REPLACE put the new content under the same id; where
    // there is no such row, the id is NULL and SQLite assigns one.
    KnowKey(item.Key);
    (void)Connection().Run(
        db::Query("INSERT OR REPLACE INTO merge_game_items(id, type, tag, key_id, data) VALUES("
                  "(SELECT id FROM merge_game_items WHERE type={0} AND tag={1}), {0}, {1}, "
                  "(SELECT key_id FROM merge_game_items_keys WHERE value={2}), {3})",
                  type, tag, OrNull(item.Key), OrNull(item.Data)));
}

// A state that is damaged stays as it is.
bool ResetTournamentRewards(int type) {
    // CASE makes sure that json_extract sees valid JSON only, since it raises an error on anything
    // else and SQLite doesn't promise to evaluate AND from left to right. The extracted value is
    // itself the condition: {"mtr":5,"x":1} becomes {"x":1}, while a state without "mtr", or with
    // 0 there, isn't rewritten.
    return Connection().ExecuteQuery(
        db::Query("UPDATE merge_game_items SET data=json_remove(data, '$.mtr') WHERE type={0} AND tag IS NOT NULL "
                  "AND CASE WHEN json_valid(data) THEN json_extract(data, '$.mtr') END",
                  type));
}

}  // namespace

// Pure virtual, yet it needs a body, because the destructor of a derived class calls it.
IDbAccess::~IDbAccess() = default;

// --- The board

std::vector<int> IDbAccess::GetBoardItemsIds(int amount, int& prevCount) {
    const auto count =
        Connection().Read<int>(db::Query("SELECT count(*) FROM merge_game_items WHERE type={0} AND tag>=0", board));
    // After a failed count this is 0 as well; the empty list returned next is what tells that from
    // a board without rows.
    prevCount = count ? **count : 0;
    if (!count) return {};
    db::UnitOfWork work(Connection());
    // Tags are expected to run from 0 without a gap: with 60 rows and an amount of 63, cells 60,
    // 61 and 62 are added. When there are enough rows already, the loop does nothing.
    for (int cell = prevCount; cell < amount; cell++) {
        (void)Connection().Run(db::Query("INSERT INTO merge_game_items(type, tag) VALUES({0}, {1})", board, cell));
    }
    if (!work.Commit()) return {};
    const auto ids = Connection().ReadColumn<int>(
        db::Query("SELECT id FROM merge_game_items WHERE type={0} AND tag>=0 ORDER BY tag LIMIT {1}", board, amount));
    // A list that is too short is dropped as a whole, because callers match ids to cells by
    // position.
    return ids && static_cast<int>(ids->size()) == amount ? *ids : std::vector<int>();
}

std::map<int, MergeGameItem> IDbAccess::ReadBoard() const {
    std::map<int, MergeGameItem> cells;
    // The inner join leaves out rows without a key, so an index that is missing from the map is an
    // empty cell.
    OrThrow(Connection().Read(
        db::Query("SELECT tag, value, data FROM merge_game_items JOIN merge_game_items_keys USING(key_id) "
                  "WHERE type={0}",
                  board),
        [&](const db::Row& row) {
            cells[static_cast<int>(row.Integer(0))] = {std::string(row.Text(1)), std::string(row.Text(2))};
        }));
    return cells;
}

bool IDbAccess::UpdateBoardItems(const std::vector<MergeGameCellModel>& cells) {
    // Checked for the whole list before anything is written. Id is 0 until it is set, and an
    // UPDATE with such an id would match no row and lose the item without an error.
    if (std::ranges::any_of(cells, [](const MergeGameCellModel& cell) { return cell.Id < 1; }))
        return log.Error("UpdateBoardItems. Insert is not allowed"), false;
    db::UnitOfWork work(Connection());
    for (const MergeGameCellModel& cell : cells) {
        KnowKey(cell.Key);
        (void)Connection().Run(db::Query(
            "UPDATE merge_game_items SET key_id=(SELECT key_id FROM merge_game_items_keys WHERE value={1}), data={2} "
            "WHERE id={0}",
            cell.Id, OrNull(cell.Key), OrNull(cell.Data)));
    }
    return work.Commit();
}

std::map<int, std::string> IDbAccess::ReadBoardItems(BoardItemsFetchMode mode) const {
    std::map<int, std::string> items;
    for (const auto& [cell, item] : ReadBoard()) {
        // The state is searched as text, not parsed. An item with empty data is returned for
        // SimpleItems and All, one with {"a":1} for NotSimpleItems and All, and one with {"l":1}
        // for All only.
        const bool isSimple = item.Data.empty(), isWebbed = item.Data.contains("\"l\":");
        if (item.Key == BlockedCellKey) continue;
        if (mode == BoardItemsFetchMode::SimpleItems && !isSimple) continue;
        if (mode == BoardItemsFetchMode::NotSimpleItems && (isSimple || isWebbed)) continue;
        items[cell] = item.Key;
    }
    return items;
}

std::set<std::string> IDbAccess::ReadUsedItemsKeys(const std::vector<MergeEntityType>& entityTypes) const {
    std::set<std::string> keys;
    for (const MergeEntityType type : entityTypes) {
        // DISTINCT removes repeats within one kind, the set those between kinds. The mark of a
        // blocked cell is stored like an item's key, so it has to be left out by name.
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
    // A key that is stored already is ignored, so opening the same rectangle twice is no error.
    return Connection().ExecuteQuery(db::Query("INSERT OR IGNORE INTO merge_game_rect_blockers(id) VALUES({0})", key));
}

std::set<std::string> IDbAccess::GetRemovedRectBlockers() const {
    return ToSet(OrThrow(Connection().ReadColumn<std::string>("SELECT id FROM merge_game_rect_blockers")));
}

// --- Flags

bool IDbAccess::WriteItemProperties(const std::string& itemKey, int value) {
    // Write can't serve here: it finds a row by its tag, but in this kind the tag is the value
    // itself, so the row is found by the item's key. The new value replaces the old flags and
    // isn't combined with them.
    db::UnitOfWork work(Connection());
    KnowKey(itemKey);
    (void)Connection().Run(
        db::Query("WITH item AS (SELECT key_id FROM merge_game_items_keys WHERE value={1}) "
                  "INSERT OR REPLACE INTO merge_game_items(id, type, tag, key_id) VALUES("
                  "(SELECT id FROM merge_game_items WHERE type={0} AND key_id=(SELECT * FROM item)),"
                  "{0}, {2}, (SELECT * FROM item))",
                  flags, itemKey, value));
    return work.Commit();
}

// Old databases may have several rows for one item.
std::map<std::string, int> IDbAccess::ReadItemsProperties() const {
    // Their flags are combined: rows with 1 and 4 for the same key give 5. A key seen for the
    // first time starts from 0.
    std::map<std::string, int> properties;
    OrThrow(Connection().Read(
        db::Query("SELECT value, tag FROM merge_game_items JOIN merge_game_items_keys USING(key_id) WHERE type={0}",
                  flags),
        [&](const db::Row& row) { properties[std::string(row.Text(0))] |= static_cast<int>(row.Integer(1)); }));
    return properties;
}

bool IDbAccess::CleanupItemProperties() {
    // The rows keep their keys, by which WriteItemProperties finds them again.
    return Connection().ExecuteQuery(db::Query("UPDATE merge_game_items SET tag=NULL WHERE type={0}", flags));
}

// --- The stack

bool IDbAccess::PushItemToStack(const std::string& itemKey, int count) {
    // On an empty stack max() gives NULL, which becomes 0 below, so the first item gets place 1.
    // With the top at 3, pushing two items fills places 4 and 5. Rows emptied by PopItemFromStack
    // keep their tags, and Write fills them again.
    const auto top = Connection().Read<int>(
        db::Query("SELECT max(tag) FROM merge_game_items WHERE type={0} AND key_id IS NOT NULL", stack));
    if (!top) return log.Error("PushItemToStack. Can't get max tag"), false;
    db::UnitOfWork work(Connection());
    for (int place = 1; place <= count; place++) Write(stack, top->value_or(0) + place, {itemKey});
    if (!work.Commit()) return false;
    // Raised after the commit, so that handlers which read the stack find the new items.
    OnStackChanged.Raise();
    return true;
}

bool IDbAccess::TryGetTopItemFromStack(std::string& itemKey, int offset) const {
    // The join passes over emptied rows, so the offset counts items only: with A, B and C pushed
    // in that order, 0 gives C and 1 gives B. When nothing is found or the read fails, `itemKey`
    // keeps its value.
    const auto found = Connection().Read<std::string>(
        db::Query("SELECT value FROM merge_game_items JOIN merge_game_items_keys USING(key_id) WHERE type={0} "
                  "ORDER BY tag DESC LIMIT 1 OFFSET {1}",
                  stack, offset));
    if (found && *found) itemKey = **found;
    return found && *found;
}

int IDbAccess::GetItemsCountInStack() const {
    const auto count = Connection().Read<int>(
        db::Query("SELECT count(*) FROM merge_game_items WHERE type={0} AND key_id IS NOT NULL", stack));
    return count ? **count : 0;
}

bool IDbAccess::PopItemFromStack() {
    // Empties the highest filled row: with places 1 to 3 filled, 3 loses its key, 2 becomes the
    // top, and the next push uses 3 again. On an empty stack the inner query gives NULL, which
    // equals no tag, so nothing changes and the event is raised all the same.
    const bool isStored = Connection().ExecuteQuery(
        db::Query("UPDATE merge_game_items SET key_id=NULL WHERE type={0} AND tag="
                  "(SELECT max(tag) FROM merge_game_items WHERE type={0} AND key_id IS NOT NULL)",
                  stack));
    if (isStored) OnStackChanged.Raise();
    return isStored;
}

// --- The inventory

std::vector<MergeGameItem> IDbAccess::ReadInventory() const {
    std::vector<MergeGameItem> slots;
    // A slot's index is its position in the result, so empty slots must be returned too. The LEFT
    // JOIN does that; an inner join would drop them and shift the later ones forward.
    OrThrow(Connection().Read(
        db::Query("SELECT value, data FROM merge_game_items LEFT JOIN merge_game_items_keys USING(key_id) "
                  "WHERE type={0} ORDER BY tag",
                  inventory),
        [&](const db::Row& row) { slots.push_back({std::string(row.Text(0)), std::string(row.Text(1))}); }));
    return slots;
}

bool IDbAccess::WriteInventory(const std::vector<MergeGameItem>& slots) {
    db::UnitOfWork work(Connection());
    // Rows past the end of `slots` aren't touched, so to empty a slot it has to be passed with an
    // empty item.
    for (int i = 0; i < static_cast<int>(slots.size()); i++) Write(inventory, i, slots[i]);
    return work.Commit();
}

bool IDbAccess::AddSlotToInventory() {
    // The new slot follows the highest one: after 0 to 4 comes 5. With no slots max() is NULL, and
    // coalesce makes the first index 0.
    return Connection().ExecuteQuery(
        db::Query("INSERT INTO merge_game_items(type, tag) VALUES({0}, "
                  "(SELECT coalesce(max(tag)+1, 0) FROM merge_game_items WHERE type={0}))",
                  inventory));
}

// --- For scripts

bool IDbAccess::CleanupEntity(MergeEntityType type) {
    // The rows and their tags stay. A board cleared this way still has its rows, so
    // BoardStorage::Fill takes it for one that was emptied and doesn't lay out a new one.
    return Connection().ExecuteQuery(
        db::Query("UPDATE merge_game_items SET key_id=NULL, data=NULL WHERE type={0}", static_cast<int>(type)));
}

bool IDbAccess::RemoveAllItemsFromBoardAndInventory(const std::string& itemKey) {
    // A key that was never stored has no id; comparing with NULL matches no row, so nothing
    // changes. Items waiting in the stack aren't affected.
    return Connection().ExecuteQuery(
        db::Query("UPDATE merge_game_items SET key_id=NULL, data=NULL WHERE type IN ({0}, {1}) "
                  "AND key_id=(SELECT key_id FROM merge_game_items_keys WHERE value={2})",
                  board, inventory, itemKey));
}

bool IDbAccess::ResetMergeTournamentRewardsField() { return ResetTournamentRewards(board); }
bool IDbAccess::ResetMergeTournamentRewardsInventory() { return ResetTournamentRewards(inventory); }

// --- What scripts see

void DescribeDbAccess() {
    Enumeration<MergeEntityType> type("Game.MergeGames.MergeGame.MergeEntityType");
    type.value("MergeGameBoard", MergeEntityType::MergeGameBoard);
    type.value("MergeGameStack", MergeEntityType::MergeGameStack);
    type.value("MergeGameItemVisibility", MergeEntityType::MergeGameItemVisibility);
    type.value("MergeGameInventory", MergeEntityType::MergeGameInventory);
    type.value("MaxLevelTasks", MergeEntityType::MaxLevelTasks);
    type.value("EveryDayTasks", MergeEntityType::EveryDayTasks);
    type.value("EndlessTasks", MergeEntityType::EndlessTasks);

    Enumeration<BoardItemsFetchMode> mode("Game.MergeGames.BoardItemsFetchMode");
    mode.value("SimpleItems", BoardItemsFetchMode::SimpleItems);
    mode.value("NotSimpleItems", BoardItemsFetchMode::NotSimpleItems);
    mode.value("All", BoardItemsFetchMode::All);

    Class<MergeGameItem> item("Game.MergeGames.MergeGame.MergeGameItem");
    item.property("Key", &MergeGameItem::Key);
    item.property("Data", &MergeGameItem::Data);

    Class<IDbAccess> c("Game.MergeGames.MergeGame.IDbAccess");
    // Scripts get a part of the interface: reading and writing whole boards or inventories, as
    // ReadBoard and WriteInventory do, isn't offered to them.
    c.method("CleanupBoard", &IDbAccess::CleanupBoard);
    c.method("ReadBoardItems", &IDbAccess::ReadBoardItems);
    c.method("ReadUniqueBoardItems", &IDbAccess::ReadUniqueBoardItems);
    c.method("ReadUsedItemsKeys", &IDbAccess::ReadUsedItemsKeys);
    c.method("GetBlockersIndexes", &IDbAccess::GetBlockersIndexes);
    c.method("HasBoxBlockers", &IDbAccess::HasBoxBlockers);
    c.method("RemoveRectBlocker", &IDbAccess::RemoveRectBlocker);
    c.method("GetRemovedRectBlockers", &IDbAccess::GetRemovedRectBlockers);
    c.method("WriteItemProperties", &IDbAccess::WriteItemProperties);
    c.method("ReadItemsProperties", &IDbAccess::ReadItemsProperties);
    c.method("CleanupItemProperties", &IDbAccess::CleanupItemProperties);
    c.field("OnStackChanged", &IDbAccess::OnStackChanged);
    c.method("PushItemToStack", &IDbAccess::PushItemToStack);
    c.method("TryGetTopItemFromStack", &IDbAccess::TryGetTopItemFromStack);
    c.method("GetItemsCountInStack", &IDbAccess::GetItemsCountInStack);
    c.method("PopItemFromStack", &IDbAccess::PopItemFromStack);
    c.method("AddSlotToInventory", &IDbAccess::AddSlotToInventory);
    c.method("CleanupEntity", &IDbAccess::CleanupEntity);

    Class<DbAccess> access("Game.MergeGames.MergeGame.DbAccess");
    access.bases<IDbAccess>();
    // IDbAccess is abstract, so the constructor belongs to this class. The static methods are
    // registered here too, which makes DbAccess the name that scripts call them by.
    access.constructor<>();
    access.staticMethod("RemoveAllItemsFromBoardAndInventory", &IDbAccess::RemoveAllItemsFromBoardAndInventory);
    access.staticMethod("ResetMergeTournamentRewardsField", &IDbAccess::ResetMergeTournamentRewardsField);
    access.staticMethod("ResetMergeTournamentRewardsInventory", &IDbAccess::ResetMergeTournamentRewardsInventory);
}

}  // namespace Game::MergeGames
