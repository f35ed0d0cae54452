#include "game/merge_board/rules/board_storage.h"

#include <numeric>

#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"

namespace Game::MergeGames {
namespace {
const VortaLog log = LogManager::GetLogger("Board");

// A closed cell is stored as BlockedCellKey, without state.
MergeGameItem StoredAs(const BoardItemState& item) {
    if (item.Blocker) return {std::string(BlockedCellKey)};
    return {item.Key, item.GetData().value_or("")};
}

// Items in a web or a bubble don't belong to the player yet.
bool IsOwned(const MergeGameItem& item) { return item.Key != BlockedCellKey && !item.IsInWeb() && !item.IsInBubble(); }

}  // namespace

void BoardStorage::Fill(Board& board) {
    // Creates a new board's rows and stores its items in one unit of work: rows without items would be taken for a
    // board that the player has emptied.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    int rowsBefore = 0;
    const std::vector<int> ids = dbAccess_->GetBoardItemsIds(board.CellsCount(), rowsBefore);
    if (ids.empty()) throw std::runtime_error("Create. Database ids is null");
    for (BoardCell& cell : board) cell.DatabaseId = ids[cell.Index];
    if (rowsBefore > 0)
        FillFromRows(board);
    else
        FillNewBoard(board);
    dbAccess_->RestoreKnownItems(
        [&](const std::string& key) { return BoardItemState::Load(board.Settings(), key).has_value(); });
    const std::set<std::string> opened = dbAccess_->GetRemovedRectBlockers();
    for (const auto& blocker : board.Settings().RectBlockers) {
        const std::vector<int>& cells = blocker->BlockedCellIndexes;
        if (cells.empty() || cells.front() < 0 || cells.back() >= board.CellsCount())
            log.Error("The closed rectangle '{}' isn't on the board", blocker->Key);
        else if (!opened.contains(blocker->Key))
            board.Cover(blocker);
    }
    if (!work.Commit()) throw std::runtime_error("Create. The board can't be stored");
}

void BoardStorage::FillNewBoard(Board& board) {
    if (!board.FillFromConfig()) throw std::runtime_error("Create. The start layout is wrong");
    std::vector<int> all(board.CellsCount());
    std::iota(all.begin(), all.end(), 0);
    SetFound(board, all);
    Write(board, all);
}

// Clears the cell of an item that isn't in the content, but sets the item aside: the game may only lack an update.
void BoardStorage::FillFromRows(Board& board) {
    std::vector<int> freed;
    std::vector<std::string> unknown;
    for (const auto& [cell, item] : dbAccess_->ReadBoard()) {
        const bool isOnBoard = cell >= 0 && cell < board.CellsCount();
        if (!isOnBoard || board.FillCell(cell, item.Key, item.Data)) continue;
        if (IsOwned(item) && dbAccess_->SetAside(item.Key)) freed.push_back(cell);
        if (std::ranges::find(unknown, item.Key) == unknown.end()) unknown.push_back(item.Key);
    }
    if (unknown.empty()) return;
    Write(board, freed);
    log.Error("The following items keys is not found in balance: \n{}\n", fmt::join(unknown, ", "));
}

void BoardStorage::Store(const Board& board, const BoardChange& change) {
    db::UnitOfWork work(DataRequesterLocal::Connection());
    SetFound(board, change.found);
    Write(board, change.cells);
    for (const BoardItem& item : change.toStack) dbAccess_->PushItemToStack(item.Key, 1);
    if (change.isFromStack) dbAccess_->PopItemFromStack();
    if (change.opened) dbAccess_->RemoveRectBlocker(change.opened->Key);
    if (change.earned.Value != 0) Earn(change.earned, change.source);
    if (!work.Commit()) log.Error("The board can't be stored");
}

void BoardStorage::AfterStore(std::function<void()> callback) { AfterCommit(std::move(callback)); }

std::vector<int> BoardStorage::FindDifferences(const Board& board) const {
    std::map<int, MergeGameItem> stored = dbAccess_->ReadBoard();
    std::vector<int> different;
    for (const BoardCell& cell : board) {
        const MergeGameItem expected = StoredAs(cell.Item);
        const MergeGameItem& found = stored[cell.Index];
        if (found.Key != expected.Key || found.Data != expected.Data) different.push_back(cell.Index);
    }
    return different;
}

void BoardStorage::SetFound(const Board& board, std::span<const int> cells) {
    for (const int cell : cells) {
        const BoardItemState& item = board[cell].Item;
        if (board[cell].HasItem() && !item.IsLocked())
            itemProperties_->SetItemProperties(item.Key, ItemProperties::Found);
    }
}

// Return values needn't be checked here: after a failed write the caller's unit of work can't be committed.
void BoardStorage::Write(const Board& board, std::span<const int> cells) {
    std::vector<MergeGameCellModel> rows;
    for (const int index : cells) {
        const BoardCell& cell = board[index];
        rows.push_back({StoredAs(cell.Item), cell.DatabaseId});
        if (cell.HasItem()) itemProperties_->SetItemProperties(cell.Item.Key, ItemProperties::VisibleOnBoard);
    }
    dbAccess_->UpdateBoardItems(rows);
}

}  // namespace Game::MergeGames
