/*
 * Connects the inventory's button and window with the board. Put stores an item dropped on the
 * button, and Take and BuySlot answer the window's callbacks. Each lets InventoryMoves make the
 * change first, and then shows the result on the board and in the window.
 */
#include "game/merge_screen/inventory_on_board.h"

#include "engine/ui/windows/windows_manager.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

void InventoryOnBoard::Setup(BoardSession& session, BoardView& view, LuaApi& script) {
    session_ = &session;
    view_ = &view;
    script_ = &script;
    btnInventory_->OnClick().Add(*this, &InventoryOnBoard::Open);
}

void InventoryOnBoard::SetNeededItems(std::set<std::string> neededKeys) {
    neededKeys_ = std::move(neededKeys);
    btnInventory_->SetTaskMark(session_->Resources().Inventory().HasTaskItems(neededKeys_));
}

// An item that can't be stored in the inventory flies back.
void InventoryOnBoard::Put(int cell, const ItemOnCursor::Dropped& from) {
    // Copied, because a successful Put empties the cell, and the animation still needs the item.
    const BoardItemState item = (*session_->GetBoard())[cell].Item;
    if (item.InBubble() || !session_->Inventory().Put(cell)) {
        // An item in a bubble goes back without a warning, since room isn't what it lacks.
        if (!item.InBubble()) {
            view_->Popups().TryShow(btnInventory_->Host(), "NO_PLACE_IN_INVENTORY");
            PlaySound("warning", 1);  // also while the popup is still visible
            PlayHaptic(TapticFeedback::Warning);
        }
        // Dropping the item on its own cell yields the events that show its return.
        return view_->Show(session_->Moves().Drop(cell, cell));
    }
    view_->Show({{.what = BoardEvent::What::PutAway, .cell = cell, .item = item}});
    view_->Animator().FlyInto(&btnInventory_->Icon(), item, from.position).RunDetached();
    view_->Unselect();
    PlaySound("place_item_to_inventory", 1);
}

// --- Window

void InventoryOnBoard::Open() {
    window_ = DeduzUrazod::Open<WinInventory>(
        session_->GetBoard()->Settings(), view_->Figures(), session_->Inventory().Slots(), NextSlotPrice(), neededKeys_,
        Action<int>(*this, &InventoryOnBoard::Take), Action<>(*this, &InventoryOnBoard::BuySlot));
}

void InventoryOnBoard::Refresh() {
    // Does nothing while there is no window.
    if (window_) window_->Show(session_->Inventory().Slots(), NextSlotPrice());
}

void InventoryOnBoard::CloseWindow() {
    if (window_) window_->Close();
}

int InventoryOnBoard::NextSlotPrice() {
    return script_->GetInventorySlotPrice(static_cast<int>(session_->Inventory().Slots().size()));
}

void InventoryOnBoard::BuySlot() {
    if (!session_->Inventory().BuySlot(NextSlotPrice())) return;
    // The slot is paid for by now, so the last sale can't be undone any more, and the bar must not
    // go on offering it.
    session_->Moves().ForgetSale();
    if (view_->Info().OffersUndo()) view_->Unselect();
    Refresh();
    if (window_) window_->ScrollToEnd();
}

void InventoryOnBoard::Take(int slot) {
    const auto& slots = session_->Inventory().Slots();  // a script may have read fewer again
    // The tapped slot may be gone or empty by now.
    if (slot >= std::ssize(slots) || slots[static_cast<size_t>(slot)]->Key.empty()) return;
    const int cell = session_->Inventory().Take(slot);
    if (cell < 0) return view_->Popups().Warn(window_->SlotObject(slot), "NO_PLACE_ON_BOARD");
    PlaySound("place_item_from_inventory", 1);
    // FlyOut needs the picture in its slot, so it is called before Refresh shows the slots without
    // the item.
    ShowTaken(cell, window_->FlyOut(slot)).RunDetached();
    Refresh();
}

// The item appears on the board when its picture has left the window.
Task<> InventoryOnBoard::ShowTaken(int cell, float seconds) {
    co_await view_->Animator().AppearAfter(cell, seconds);
    view_->Landed();
}

void InventoryOnBoard::Describe() {
    Class<InventoryOnBoard> c("Game.MergeGames.MergeGame.InventoryOnBoard");
    c.bases<Component>();
    c.parts<&InventoryOnBoard::btnInventory_>();
}

}  // namespace Game::MergeGames
