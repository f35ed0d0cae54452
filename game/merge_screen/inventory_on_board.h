// The inventory on the merge screen: items are dropped on its button and taken out in its window.
#pragma once
#include "game/merge_screen/board_view.h"
#include "game/merge_screen/inventory_button.h"
#include "game/merge_screen/win_inventory.h"

namespace Game::MergeGames {

class InventoryOnBoard final : public Component, public UpdateHandler {
  public:
    // All outlive it.
    void Setup(BoardSession& session, BoardView& view, LuaApi& script);
    // What guests ask for.
    void SetWishes(std::set<std::string> wishes);

    const InventoryButton& GetButton() const { return *btnInventory_; }
    void Put(int cell, const ItemOnCursor::Dropped& from);
    // An open window shows what there is now.
    void Refresh();
    void CloseWindow();
    static void Describe();

  protected:
    void OnUpdate() override;

  private:
    void Open();
    void Take(int slot);
    void BuySlot();
    int NextSlotPrice();  // 0: none is sold
    Task<> ShowTakenOut();

    Ref<InventoryButton> btnInventory_;
    Ref<WinInventory> window_;
    BoardSession* session_ = nullptr;
    BoardView* view_ = nullptr;
    LuaApi* script_ = nullptr;
    std::set<std::string> wishes_;
    std::vector<int> takenOut_;  // cells with what left it while its window was open
};

}  // namespace Game::MergeGames
