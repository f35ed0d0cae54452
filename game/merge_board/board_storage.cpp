/*
 * Loads the merge board from its database rows and writes changed cells back. Fill counts the rows
 * first: with none it lays out the board from the config and stores it whole, otherwise it adds
 * rows for the cells that lack one and reads the items. FindRows gives the cells the DatabaseId by
 * which Store finds the row to update, so it has to run before Store.
 */
#include "game/merge_board/board_storage.h"

#include "engine/database/data_requester.h"
#include "engine/database/transaction_builder.h"
#include "engine/logging/logger.h"

namespace Game::MergeGames {
namespace {

using DeduzUrazod::DataRequesterLocal;
const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("DbAccess");

constexpr int BoardRows = 0;  // the type of the cells' rows

}  // namespace

bool BoardStorage::Fill(Board& board) {
    auto& connection = DataRequesterLocal::Connection();
    const auto rows =
        connection.Read<int>(db::Query("SELECT count(*) FROM merge_game_items WHERE type={0} AND tag>=0", BoardRows));
    // A failed count must not pass for zero, or a new board would be laid out in place of the
    // stored one.
    if (!rows) return log.Error("Create. Database ids is null"), false;
    if (**rows > 0) return FindRows(board, **rows) && FillFromRows(board);

    if (!board.FillFromConfig()) return false;
    std::vector<int> all(board.CellsCount());
    std::iota(all.begin(), all.end(), 0);
    // Together: rows without items are a board that the player has emptied.
    db::UnitOfWork work(connection);
    if (FindRows(board, 0)) Store(board, all);
    return work.Commit();
}

// Makes those that are missing.
bool BoardStorage::FindRows(Board& board, int existing) {
    auto& connection = DataRequesterLocal::Connection();
    DeduzUrazod::TransactionBuilder rows;
    auto& missing = rows.AddInsertQuery("merge_game_items", {"type", "tag"});
    // Counts on the existing tags running from 0 without a gap: with 56 rows and 63 cells, tags 56
    // to 62 are added. If the board has become smaller, nothing is added and the LIMIT below
    // leaves out the surplus rows.
    for (int cell = existing; cell < board.CellsCount(); cell++) missing.AddRowValues(BoardRows, cell);
    const bool isComplete = rows.Commit(connection);

    const auto ids = connection.ReadColumn<int>(
        db::Query("SELECT id FROM merge_game_items WHERE type={0} AND tag>=0 ORDER BY tag LIMIT {1}", BoardRows,
                  board.CellsCount()));
    if (!isComplete || !ids || static_cast<int>(ids->size()) != board.CellsCount()) {
        return log.Error("Create. Database ids is null"), false;
    }
    // The ids are sorted by tag and their number was checked above, so a cell's index is also the
    // position of its id.
    for (BoardCell& cell : board) cell.DatabaseId = (*ids)[cell.Index];
    return true;
}

// An item that the content doesn't know any more leaves its cell empty. Its row stays as it is until the cell is used.
bool BoardStorage::FillFromRows(Board& board) {
    std::set<std::string> unknown;
    // The inner join skips rows without a key, so empty cells don't reach FillCell.
    const auto read = DataRequesterLocal::Connection().Read(
        db::Query(
            "SELECT items.tag, keys.value, items.data FROM merge_game_items AS items "
            "JOIN merge_game_items_keys AS keys USING(key_id) WHERE items.type={0} AND items.tag BETWEEN 0 AND {1}-1",
            BoardRows, board.CellsCount()),
        [&](const db::Row& row) {
            const std::string key(row.Text(1));
            if (!board.FillCell(static_cast<int>(row.Integer(0)), key, row.Text(2))) unknown.insert(key);
        });
    if (!unknown.empty()) {
        log.ErrorFormat("The following items keys is not found in balance: \n{0}\n",
                        fmt::format("{}", fmt::join(unknown, ", ")));
    }
    return read.has_value();
}

// A cell under a blocker holds nothing but that mark.
void BoardStorage::Store(const Board& board, std::span<const int> cells) {
    auto& connection = DataRequesterLocal::Connection();
    db::UnitOfWork work(connection);
    // The set drops repeated indexes: 4, 4, 7 gives two updates.
    for (const int index : std::set(cells.begin(), cells.end())) {
        const BoardCell& cell = board[index];
        std::optional<std::string> key, data;
        if (cell.Item.Blocker)
            key = BlockedCellKey;
        else if (cell.HasItem())
            key = cell.Item.Key, data = cell.Item.GetData();
        // The key must have its id before the UPDATE looks it up. Without a key the lookup finds
        // nothing, so key_id becomes NULL and the cell is stored as empty.
        if (key) (void)connection.Run(db::Query("INSERT OR IGNORE INTO merge_game_items_keys(value) VALUES({0})", key));
        (void)connection.Run(db::Query(
            "UPDATE merge_game_items SET key_id=(SELECT key_id FROM merge_game_items_keys WHERE value={1}), data={2} "
            "WHERE id={0}",
            cell.DatabaseId, key, data));
    }
    if (!work.Commit()) log.Error("UpdateBoardItems. The board can't be stored");
}

}  // namespace Game::MergeGames
