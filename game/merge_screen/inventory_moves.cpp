/*
 * Each move changes the board and the inventory in memory, then stores both and raises its event
 * within one unit of work, so that they are committed together. Checks that can refuse a move come
 * before it begins.
 */
#include "game/merge_screen/inventory_moves.h"

#include "engine/database/data_requester.h"

namespace Game::MergeGames {

bool InventoryMoves::Put(int cell) {
    const BoardItemState& item = board_[cell].Item;
    if (!item.IsActive() || item.IsLocked() || item.InBubble()) return false;
    // Filled slots come first, so a filled last slot means that there is no room.
    if (Slots().empty() || !Slots().back()->Key.empty()) return false;
    db::UnitOfWork work(DataRequesterLocal::Connection());
    inventory_.TryPutItemToInventory(item);
    const BoardItemState before = std::exchange(board_[cell].Item, {});
    inventory_.StoreChanges();
    storage_.Store(board_, {.cells = {cell}});
    moves_.RaiseEvents({{.what = BoardEvent::What::PutAway, .cell = cell, .item = before}});
    return work.Commit();
}

int InventoryMoves::Take(int slot) {
    const auto free = std::ranges::find_if(board_, &BoardCell::IsFree);
    const MergeGameItem& item = *Slots().at(static_cast<size_t>(slot));
    // FillCell is tried last, because it changes the board.
    if (item.Key.empty() || free == board_.end() || !board_.FillCell(free->Index, item.Key, item.Data)) return -1;
    db::UnitOfWork work(DataRequesterLocal::Connection());
    inventory_.RemoveItemByIndex(slot);
    inventory_.StoreChanges();
    storage_.Store(board_, {.cells = {free->Index}});
    moves_.RaiseEvents({{.what = BoardEvent::What::Arrived, .cell = free->Index, .item = free->Item}});
    return work.Commit() ? free->Index : -1;
}

bool InventoryMoves::BuySlot(int price) {
    bool isBought = false;
    // isBought stays false unless Pay runs the callback.
    storage_.Pay({CurrencyType::Diamonds, price}, "inventory_slot", [&] {
        inventory_.AddSlot();
        inventory_.Serialize();
        return isBought = true;
    });
    return isBought;
}

}  // namespace Game::MergeGames
