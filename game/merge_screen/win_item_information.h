// Shows an item's chain as far as the player knows it, and where the item comes from or what it gives. Items of the
// chain that the shop offers can be bought here.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/windows/window_abstract.h"
#include "game/merge_board/rules/board_item.h"
#include "game/merge_board/view/chain_level.h"
#include "platform/ui/controls.h"

namespace Game {
class IMergeGameContent;
class IMergeGameItemsShopGroup;
}  // namespace Game

namespace Game::MergeGames {

class IMergeGameResourceManager;
struct ItemOrigin;

class ChainItemInfo final : public ChainLevel {
  public:
    void SetNow(bool isNow) { now_->SetActive(isNow); }  // marks the item that the window is about
    void SetupSales(int price);                          // 0: not for sale
    Button& PurchaseButton() const { return *btnPurchase_; }
    static void Describe();

  private:
    Ref<Object> now_, saleLabel_;
    Ref<Button> btnPurchase_;
};

class WinItemInformation final : public WindowAbstract {
  public:
    void Initialize(const BoardItem& item);
    void Initialize(const IMergeGameContent& offer);  // of the shop
    static void Describe();

  private:
    void ShowChain(const BoardItem& item, const ChainInfo& chain);
    void ShowOrigin(const BoardItem& item, const ChainInfo& chain);
    void AddToFooter(const std::vector<BoardItem>& items);
    void UpdateSales();
    void Buy(int level);

    Ref<Object> itemsContainer_, emittersContainer_, emitterItemPrefab_, footerRt_, emittersChainPanel_,
        boosterPanelRt_;
    Ref<ChainItemInfo> itemInfoPrefab_;
    Ref<Text> itemLine_, footerCaption_, boosterDesc_;
    std::vector<Ref<Image>> emittersChain_;

    std::string chain_;
    std::shared_ptr<IMergeGameResourceManager> content_;
    std::shared_ptr<IMergeGameItemsShopGroup> shop_;  // null if nothing is for sale
    std::vector<Ref<ChainItemInfo>> items_;
};

}  // namespace Game::MergeGames
