// The shop's product groups, as defined in _configs/bank_manager.lua.
#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/rewards/reward.h"
#include "game/shop/bank_manager.h"

namespace Game {

// A product of the device's store. It can be bought once the store has answered with its price.
class StoreContent final : public IBestDealStoreContent {
  public:
    using ProductType = InAppProductType;

    StoreContent(std::string sku, ProductType type, int price, Game::Reward reward, bool isWithoutReward)
        : sku_(std::move(sku)),
          type_(type),
          price_(price),
          reward_(std::move(reward)),
          isWithoutReward_(isWithoutReward) {}
    ProductType Type() const { return type_; }
    bool IsActive() const override { return product_ && !product_->Purchased(); }
    const std::string& Sku() const override { return sku_; }
    const Game::Reward& Reward() const override { return reward_; }
    bool NoReward() const override { return isWithoutReward_; }
    int ConfigPrice() const override { return price_; }
    std::shared_ptr<IInAppProduct> StoreProduct() const override { return product_; }
    void AssignStoreProduct(std::shared_ptr<IInAppProduct> product) { product_ = std::move(product); }
    bool TryAssignReward(const Game::Reward& reward) override;

  private:
    std::string sku_;
    ProductType type_;
    int price_;
    Game::Reward reward_;
    bool isWithoutReward_;
    std::shared_ptr<IInAppProduct> product_;
};

using StoreContents = std::vector<std::shared_ptr<StoreContent>>;

// Searches like IBankManager::FindStoreProduct.
std::shared_ptr<StoreContent> FindProduct(const StoreContents& products, const std::string& sku);

class StoreProductGroup final : public IStarterPackStoreGroup {
  public:
    explicit StoreProductGroup(ProductGroupType type) : type_(type) {}
    // Returns false without a list of items. An item that can't be read is left out, and an error is logged.
    bool ReadItems(const LuaTable& group);
    const StoreContents& Contents() const { return contents_; }

    ProductGroupType Type() const override { return type_; }
    bool IsActive() const override;  // the starter pack disappears once its payment is validated
    std::vector<std::shared_ptr<IContent>> Items() const override { return {contents_.begin(), contents_.end()}; }
    std::vector<std::shared_ptr<IStoreContent>> StoreItems() const override {
        return {contents_.begin(), contents_.end()};
    }

  private:
    std::shared_ptr<StoreContent> ReadContent(const LuaTable& item) const;

    ProductGroupType type_;
    StoreContents contents_;
};

}  // namespace Game
