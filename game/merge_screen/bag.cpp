/*
 * Moves an item between a board cell and a bag slot, changing both sides and storing them in one
 * unit of work.
 */
#include "game/merge_screen/bag.h"

#include "engine/database/data_requester.h"

namespace Game::MergeGames {

bool BagMoves::Put(int cell) {
    const BoardItemState& item = board_[cell].Item;
    if (!item.IsActive() || item.IsLocked() || item.InBubble()) return false;
    // Filled slots come first, so an empty last slot is enough to prove that there is room.
    if (Slots().empty() || !Slots().back().Key.empty()) return false;
    db::UnitOfWork work(DeduzUrazod::DataRequesterLocal::Connection());
    // `item` refers to the cell itself, so it must reach the bag before the cell is cleared.
    bag_.TryPutItemToInventory(item);
    board_[cell].Item = {};
    storage_.Store(board_, {.cells = {cell}});
    return work.Commit();
}

int BagMoves::Take(int slot) {
    const auto free = std::ranges::find_if(board_, &BoardCell::IsFree);
    const MergeGameItem& item = Slots().at(static_cast<size_t>(slot));
    // FillCell changes the board, so it stands last and runs only for a filled slot and a free
    // cell.
    if (item.Key.empty() || free == board_.end() || !board_.FillCell(free->Index, item.Key, item.Data)) return -1;
    db::UnitOfWork work(DeduzUrazod::DataRequesterLocal::Connection());
    bag_.RemoveItemByIndex(slot);
    storage_.Store(board_, {.cells = {free->Index}});
    return work.Commit() ? free->Index : -1;
}

}  // namespace Game::MergeGames
