// The shop: its groups of packs, what they cost, and how often some things were bought.
//     std::shared_ptr<IMergeGameItemsShopGroup> items;
//     if (bank->TryGetProductGroup(ProductGroupType::MergeGameItemsShop, items)) ...
#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/services/payments/in_app_product.h"
#include "game/economy/currency.h"
#include "game/rewards/shop_offers.h"
#include "platform/base/action.h"
#include "platform/base/event.h"

namespace Game {

class Reward;

enum class ProductGroupType { Diamonds = 0, StarterPack = 1, MergeGameItemsShop = 2, BestDeals = 3 };

// --- What a pack holds
class IContent {
  public:
    virtual ~IContent() = default;
    virtual bool IsActive() const = 0;
};
class IStoreContent : public IContent {  // paid in the phone's store
  public:
    virtual const std::string& Sku() const = 0;
    virtual const Game::Reward& Reward() const = 0;
    virtual std::shared_ptr<DeduzUrazod::IInAppProduct> StoreProduct() const = 0;
};
class IRewardContent : public IContent {  // paid with a currency, or by watching an ad
  public:
    virtual const std::string& Name() const = 0;
    virtual const Game::Reward& Reward() const = 0;
    virtual bool Advertised() const = 0;
    virtual CurrencyValue GetPrice() const = 0;
    virtual const std::string& AmountKey() const = 0;
    virtual int AmountModificator() const = 0;
};
class IMergeGameContent : public IContent {  // things for the board, for diamonds
  public:
    virtual const std::string& Key() const = 0;
    virtual int Price() const = 0;
    virtual int Quantity() const = 0;
};

class IProductGroup {
  public:
    virtual ~IProductGroup() = default;
    virtual bool IsActive() const = 0;  // the shop shows it
    virtual std::vector<std::shared_ptr<IContent>> Items() const = 0;
};
class IStarterPackStoreGroup : public IProductGroup {
  public:
    virtual std::vector<std::shared_ptr<IStoreContent>> StoreItems() const = 0;
};
class IMergeGameItemsShopGroup : public IProductGroup {
  public:
    virtual const std::set<std::string>& ItemsForSale() const = 0;
    virtual std::shared_ptr<IMergeGameContent> FindContent(const std::string& itemKey) const = 0;  // null: not for sale
    virtual void Purchase(const std::shared_ptr<IMergeGameContent>& content, const Action<bool>& onComplete) = 0;
    virtual void UpdateSettings() = 0;

    Event<> OnItemsForSaleChanged;
};

class IBankManager : public IShopOffers {
  public:
    bool HasOffers() const override;
    virtual bool Initialized() const = 0;  // the phone's store answers
    virtual void InitStore() = 0;
    virtual void ShowInitErrorWindow() = 0;

    // False when there is none of that type and kind.
    template <class T>
    bool TryGetProductGroup(ProductGroupType type, std::shared_ptr<T>& group, bool logNotFound = false) const {
        group = std::dynamic_pointer_cast<T>(FindGroup(type));
        if (!group && logNotFound) LogMissingGroup(type);
        return group != nullptr;
    }
    virtual bool ModifyAmount(const std::string& amountKey, int modificator) = 0;

    // Purchases of today; EnergyFree counts for ever.
    enum class Counter { Energy, EnergyAd, EnergyFree, EventEnergy, OpenBubbleAd };
    virtual int GetCount(Counter counter) const = 0;
    virtual void SetCount(Counter counter, int count) = 0;

    Event<bool> OnStoreInitCompleted;

  protected:
    virtual std::shared_ptr<IProductGroup> FindGroup(ProductGroupType type) const = 0;
    virtual void LogMissingGroup(ProductGroupType type) const = 0;
};

// The shop is closed until somebody brings products, but what was bought elsewhere is counted.
class BankManager final : public IBankManager {
  public:
    BankManager();
    void AddGroup(ProductGroupType type, std::shared_ptr<IProductGroup> group) { groups_[type] = std::move(group); }
    bool Initialized() const override { return !groups_.empty(); }
    void InitStore() override { OnStoreInitCompleted.Raise(Initialized()); }
    void ShowInitErrorWindow() override {}
    bool ModifyAmount(const std::string&, int) override { return false; }
    int GetCount(Counter counter) const override;
    void SetCount(Counter counter, int count) override;

  protected:
    std::shared_ptr<IProductGroup> FindGroup(ProductGroupType type) const override {
        const auto found = groups_.find(type);
        return found == groups_.end() ? nullptr : found->second;
    }
    void LogMissingGroup(ProductGroupType) const override {}

  private:
    std::map<ProductGroupType, std::shared_ptr<IProductGroup>> groups_;
};

}  // namespace Game
