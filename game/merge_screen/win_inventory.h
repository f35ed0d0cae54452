// The inventory's window: shelves with the stored items. A tap takes an item out.
#pragma once
#include <cstddef>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/ui/windows/window_abstract.h"
#include "game/merge_board/items/db_access.h"
#include "game/merge_board/view/ui_board_item.h"
#include "platform/ui/controls.h"
#include "platform/ui/layout.h"
#include "platform/ui/pointers.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

class InventoryCell final : public Component, public PointerClickHandler {
  public:
    UiBoardItem& Item() const { return *item_; }
    void Show(const MergeGameSettings& settings, const MergeGameItem* slot, const std::set<std::string>& neededKeys);
    Action<> OnClick;
    void OnPointerClick(PointerEvent& event) override;
    static void Describe();

  private:
    Ref<UiBoardItem> item_;
    double tapped_ = -doubleTapSeconds;
};

class InventoryRow final : public Component {
  public:
    const std::vector<Ref<InventoryCell>>& Cells() const { return items_; }
    // Offers one more slot for `price` diamonds; 0 hides the offer. In the space of one cell, there is only the button.
    void Offer(int price, bool hasOneCell);
    Button& BuyButton() const { return *btnBuySlot_; }
    static void Describe();

  private:
    std::vector<Ref<InventoryCell>> items_;
    Ref<LayoutItem> buyPanel_;
    Ref<Button> btnBuySlot_;
    Ref<Text> slotPriceText_, offerText_;
};

class WinInventory final : public WindowAbstract {
  public:
    // `neededKeys` are the items that orders need; `take` receives the index of the tapped slot. `settings` and
    // `figures` must outlive the window.
    void Initialize(const MergeGameSettings& settings, const SkeletonAnimContainer& figures,
                    const std::vector<std::shared_ptr<MergeGameItem>>& slots, int nextPrice,
                    std::set<std::string> neededKeys, Action<int> take, Action<> buy);
    // `nextPrice` is the price of another slot in diamonds; 0 if there is none for sale.
    void Show(const std::vector<std::shared_ptr<MergeGameItem>>& slots, int nextPrice);
    void ScrollToEnd();
    float FlyOut(int slot);  // shows that its item leaves, and returns the seconds until it is out of the window
    Object& SlotObject(int slot) const { return cells_[static_cast<size_t>(slot)]->Host(); }
    static void Describe();

  private:
    void AddRow();

    Ref<InventoryRow> rowPrefab_;
    Ref<ScrollView> scrollView_;
    Ref<Text> hintText_;

    const MergeGameSettings* settings_ = nullptr;
    const SkeletonAnimContainer* figures_ = nullptr;
    std::set<std::string> neededKeys_;
    Action<int> take_;
    Action<> buy_;
    std::vector<Ref<InventoryRow>> rows_;
    std::vector<Ref<InventoryCell>> cells_;
};

}  // namespace Game::MergeGames
