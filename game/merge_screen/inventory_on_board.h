// The inventory on the merge screen: items are dropped on its button and taken out in its window.
#pragma once
#include <set>
#include <string>

#include "game/merge_screen/board_view.h"
#include "game/merge_screen/inventory_button.h"
#include "game/merge_screen/win_inventory.h"

namespace Game::MergeGames {

class InventoryOnBoard final : public Component {
  public:
    // All arguments must outlive this object.
    void Setup(BoardSession& session, BoardView& view, LuaApi& script);
    // `neededKeys` are the keys of the items that orders need.
    void SetNeededItems(std::set<std::string> neededKeys);

    const InventoryButton& GetButton() const { return *btnInventory_; }
    void Put(int cell, const ItemOnCursor::Dropped& from);
    // Updates the window if it is open.
    void Refresh();
    void CloseWindow();
    static void Describe();

  private:
    void Open();
    void Take(int slot);
    Task<> ShowTaken(int cell, float seconds);
    void BuySlot();
    int NextSlotPrice();  // in diamonds; 0: none for sale

    Ref<InventoryButton> btnInventory_;
    Ref<WinInventory> window_;
    BoardSession* session_ = nullptr;
    BoardView* view_ = nullptr;
    LuaApi* script_ = nullptr;
    std::set<std::string> neededKeys_;
};

}  // namespace Game::MergeGames
