// The shop: its groups of products, their prices, and counters of purchases.
//     std::shared_ptr<IMergeGameItemsShopGroup> items;
//     if (bank->TryGetProductGroup(ProductGroupType::MergeGameItemsShop, items)) ...
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/container.h"
#include "engine/services/payments/in_app_product.h"
#include "engine/services/payments/payment.h"
#include "game/economy/currency.h"
#include "game/rewards/shop_offers.h"
#include "platform/base/action.h"
#include "platform/base/event.h"
#include "platform/kits/store.h"

namespace pond {
class LuaTable;
template <class T>
class PersistedJson;
}  // namespace pond
namespace DeduzUrazod {
class IScheduledTimer;
class LuaScriptHelper;
}  // namespace DeduzUrazod

namespace Game {

class Reward;
class ShopPayments;
class StoreContent;

// --- Contents of packs
class IContent {
  public:
    virtual ~IContent() = default;
    virtual bool IsActive() const = 0;  // whether the content can be bought now
};
class IStoreContent : public IContent {  // sold in the device's store
  public:
    virtual const std::string& Sku() const = 0;
    virtual const Game::Reward& Reward() const = 0;  // empty if the product has an owner: IDelivery::RegisterOwner
    virtual bool NoReward() const { return false; }  // sold only for the effect of any purchase: no more interstitials
    virtual int ConfigPrice() const { return 0; }    // cents
    virtual std::shared_ptr<IInAppProduct> StoreProduct() const = 0;  // null until the store has answered
};
class IBestDealStoreContent : public IStoreContent {  // the reward is set by an event's window
  public:
    virtual bool TryAssignReward(const Game::Reward& reward) = 0;  // logs an error and returns false for an empty one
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
class IMergeGameContent : public IContent {  // items for the merge board, sold for diamonds
  public:
    virtual const std::string& Key() const = 0;
    virtual int Price() const = 0;
    virtual int Quantity() const = 0;
};

class IProductGroup {
  public:
    virtual ~IProductGroup() = default;
    virtual ProductGroupType Type() const = 0;
    virtual bool IsActive() const = 0;  // whether the shop shows it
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

    // New items come when the timer ends, or for diamonds.
    virtual std::shared_ptr<IScheduledTimer> ResetTimer() const = 0;
    virtual int ResetPriceDiamonds() const = 0;
    virtual bool BuyNewItems() = 0;

    Event<> OnItemsForSaleChanged;
};

// A window that sells a single product only needs a WinPurchaseHelper.
class IBankManager : public IShopOffers {
  public:
    using PaymentState = PaymentState;

    // --- Products
    bool HasOffers() const override;
    virtual std::vector<std::shared_ptr<IProductGroup>> ProductGroups() const = 0;  // in the order of the script
    // Returns false if there is no group of that type and class.
    template <class T>
    bool TryGetProductGroup(ProductGroupType type, std::shared_ptr<T>& group) const {
        group = std::dynamic_pointer_cast<T>(FindGroup(type));
        return group != nullptr;
    }
    // Logs an error and returns null if there is none.
    template <class T>
    std::shared_ptr<T> GetProductGroup(ProductGroupType type) const {
        std::shared_ptr<T> group;
        if (!TryGetProductGroup(type, group)) LogMissingGroup(type, ClassName(typeid(T)));
        return group;
    }
    // Finds a product by name, ignoring case; failing that, the first whose name contains `sku`. Null if there is none.
    virtual std::shared_ptr<IStoreContent> FindStoreProduct(const std::string& sku) const = 0;
    virtual std::shared_ptr<IBestDealStoreContent> FindBestDeal(const std::string& sku) const = 0;

    // --- The device's store
    bool Initialized() const { return InitState() == PaymentState::Success; }  // the store is open
    virtual std::optional<PaymentState> InitState() const = 0;                 // result of the last attempt to open it
    virtual void InitStore() = 0;                                              // ends with OnStoreInitCompleted
    virtual void ShowInitErrorWindow() = 0;
    Event<bool> OnStoreInitCompleted;

    // --- Purchases, one at a time. PurchaseActivity makes one with its waiting window.
    virtual bool HasActiveTransaction() const = 0;
    // Returns false if the purchase ended at once. Every outcome is reported by OnPurchaseCompleted.
    virtual bool Purchase(const std::shared_ptr<IStoreContent>& content) = 0;
    virtual void RestorePurchases() = 0;
    Event<PaymentState, const std::shared_ptr<IStoreContent>&> OnPurchaseCompleted;  // null for an unknown product
    Event<const std::shared_ptr<IStoreContent>&> OnValidationCompleted;  // the purchase counts as revenue now
    Event<PaymentState> OnRestorePurchasesCompleted;

    // --- Counters
    virtual std::optional<int> GetAmount(const std::string& amountKey) const = 0;  // nothing if it isn't limited
    virtual bool ModifyAmount(const std::string& amountKey, int modificator) = 0;
    // Today's purchases, except for EnergyFree, which is never reset.
    enum class Counter { Energy, EnergyAd, EnergyFree, EventEnergy, OpenBubbleAd };
    virtual int GetCount(Counter counter) const = 0;
    virtual void SetCount(Counter counter, int count) = 0;
    Event<> OnCountersReset;  // a new day has begun

  protected:
    virtual std::shared_ptr<IProductGroup> FindGroup(ProductGroupType type) const = 0;
    virtual void LogMissingGroup(ProductGroupType type, const std::string& instance) const = 0;
};

// The product groups are defined in _configs/bank_manager.lua.
class BankManager final : public Owner, public IBankManager, public IDisposable {
  public:
    // The store that takes the money: "google", or "xsolla" for the web store. Stays set when the shop is gone.
    static inline std::string StoreName = store::Name;

    BankManager();
    std::vector<std::shared_ptr<IProductGroup>> ProductGroups() const override;
    std::shared_ptr<IStoreContent> FindStoreProduct(const std::string& sku) const override;
    std::shared_ptr<IBestDealStoreContent> FindBestDeal(const std::string& sku) const override;

    std::optional<PaymentState> InitState() const override;
    void InitStore() override;
    void ShowInitErrorWindow() override;
    bool HasActiveTransaction() const override;
    bool Purchase(const std::shared_ptr<IStoreContent>& content) override;
    void RestorePurchases() override;

    std::optional<int> GetAmount(const std::string& amountKey) const override;
    bool ModifyAmount(const std::string& amountKey, int modificator) override;
    int GetCount(Counter counter) const override;
    void SetCount(Counter counter, int count) override;
    void Dispose() override;
    static void Describe();

  protected:
    std::shared_ptr<IProductGroup> FindGroup(ProductGroupType type) const override;
    void LogMissingGroup(ProductGroupType type, const std::string& instance) const override;

  private:
    struct GroupEntry {
        std::shared_ptr<IProductGroup> group;
        int index = 0;               // key in the script's list
        bool isNeedRefresh = false;  // only for a StoreProductGroup
    };
    struct Amounts;  // today's remaining amounts of limited offers

    std::shared_ptr<LuaTable> GroupsOfScript() const;  // null if it has none
    void ReadGroups();
    void RefreshSettings();
    static bool ReadGroup(const LuaTable& table, GroupEntry& entry);
    void ResetAllPacksCounters();
    std::vector<std::shared_ptr<StoreContent>> Contents(bool onlyDeals) const;

    std::shared_ptr<LuaScriptHelper> script_;  // stays loaded, since it may listen to the shop's events
    std::vector<GroupEntry> groups_;
    std::shared_ptr<PersistedJson<Amounts>> amounts_;
    std::shared_ptr<ShopPayments> payments_;
};

}  // namespace Game
