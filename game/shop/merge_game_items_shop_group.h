// Today's items for the merge board, sold for diamonds. merge_game/merge_game_shop.lua chooses them from what the
// player's emitters can lead to.
#pragma once
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/merge_board/items/merge_resources.h"
#include "game/shop/bank_manager.h"
#include "platform/types/persisted_json.h"

namespace Game {

// One kind of item on sale, with the pieces that are left. The key and the price come from the
// constructor and have no setter. SetQuantity changes the amount in place, so whoever shares the
// object sees the new quantity.
class MergeGameContent final : public IMergeGameContent {
  public:
    MergeGameContent() = default;
    MergeGameContent(std::string key, int price, int quantity)
        : key_(std::move(key)), price_(price), quantity_(quantity) {}
    // A sold-out item remains an object and merely stops being active: with 1 piece left it is
    // active, with 0 it isn't.
    bool IsActive() const override { return quantity_ > 0; }
    const std::string& Key() const override { return key_; }
    int Price() const override { return price_; }
    int Quantity() const override { return quantity_; }
    void SetQuantity(int quantity) { quantity_ = quantity; }
    static void Describe();

  private:
    std::string key_;
    int price_ = 0, quantity_ = 0;
};

class MergeGameItemsShopGroup final : public Owner, public IMergeGameItemsShopGroup {
  public:
    MergeGameItemsShopGroup();
    bool Open();  // returns false if the script can't be loaded: the shop then has no such group

    ProductGroupType Type() const override { return ProductGroupType::MergeGameItemsShop; }
    bool IsActive() const override;  // from a level on
    std::vector<std::shared_ptr<IContent>> Items() const override;
    // Returns a reference to the member, so a caller that needs the set as it is now has to copy
    // it.
    const std::set<std::string>& ItemsForSale() const override { return itemsForSale_; }
    std::shared_ptr<IMergeGameContent> FindContent(const std::string& itemKey) const override;
    void Purchase(const std::shared_ptr<IMergeGameContent>& content, const Action<bool>& onComplete) override;
    std::shared_ptr<IScheduledTimer> ResetTimer() const override { return timer_; }
    int ResetPriceDiamonds() const override { return resetPrice_; }
    bool BuyNewItems() override;
    static void Describe();

  private:
    using Contents = std::vector<std::shared_ptr<MergeGameContent>>;
    // Gives the list a type of its own, which PersistedJson takes as its parameter.
    struct Stock {
        Contents items;
        static void Describe();
    };

    bool ReadSettings();
    void UpdateSettings();
    void GenIfNeeded();
    bool GenNewItemsList(bool mayBeEmpty);
    // No value and an empty list are different answers, so a caller has to check the optional
    // before it looks at the items.
    std::optional<Contents> ChooseItems();
    void UpdateItemsForSale();

    int resetPrice_ = 0, shownAfterLevel_ = 0, resetTime_ = 0;  // set by the script
    PersistedJson<Stock> stock_;
    std::shared_ptr<IScheduledTimer> timer_;
    // A member outside stock_, so it isn't stored together with the items.
    std::set<std::string> itemsForSale_;
};

}  // namespace Game
