/*
 * Moves an item from a board cell into the bag or back, writing both sides in one unit of work.
 */
#include "game/merge_board/bag.h"

#include "engine/database/data_requester.h"

namespace Game::MergeGames {

bool BagMoves::Put(int cell) {
    if (Slots().empty() || !Slots().back().Key.empty()) return false;
    db::UnitOfWork work(DeduzUrazod::DataRequesterLocal::Connection());
    bag_.TryPutItemToInventory(board_[cell].Item);
    board_[cell].Item = {};
    storage_.Store(board_, {&cell, 1}, {});
    return work.Commit();
}

int BagMoves::Take(int slot) {
    const auto free = std::ranges::find_if(board_, &BoardCell::IsFree);
    const MergeGameItem& item = Slots().at(static_cast<size_t>(slot));
    // The cell is filled before the bag is touched: with no free cell, or a key that FillCell
    // refuses, the result is -1 and the item stays in its slot.
    if (free == board_.end() || !board_.FillCell(free->Index, item.Key, item.Data)) return -1;
    db::UnitOfWork work(DeduzUrazod::DataRequesterLocal::Connection());
    bag_.RemoveItemByIndex(slot);
    storage_.Store(board_, {&free->Index, 1}, {});
    return work.Commit() ? free->Index : -1;
}

}  // namespace Game::MergeGames
