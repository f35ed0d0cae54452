/*
 * Registers the shop's types under the names by which scripts use them. DescribeShop is the way
 * in: it describes the products, then the bank, and then calls the Describe functions that other
 * classes keep for themselves. Where a C++ signature doesn't suit a script, a small lambda adapts
 * it, so that a lookup returning a pointer or an optional becomes a Try method with a bool result
 * and an out parameter. No state is kept here. The strings are a contract with the scripts:
 * whoever renames one must change its users too.
 */
#include "game/rewards/reward.h"
#include "game/shop/bank_manager.h"
#include "game/shop/merge_game_items_shop_group.h"
#include "game/shop/product_groups.h"
#include "game/shop/purchase_activity.h"
#include "game/shop/transactions_repository.h"
#include "game/shop/validation_request_provider.h"
#include "game/shop/win_offer_no_ads.h"
#include "game/shop/win_purchase_helper.h"
#include "game/shop/win_shop.h"
#include "platform/types/describe.h"

using namespace Game;

// Goes from the general to the special: a type that is named in bases<> has been described further
// up.
static void DescribeProducts() {
    Enumeration<ProductGroupType> type("Game.ProductGroupType");
    type.value("Diamonds", ProductGroupType::Diamonds);
    type.value("StarterPack", ProductGroupType::StarterPack);
    type.value("MergeGameItemsShop", ProductGroupType::MergeGameItemsShop);
    type.value("BestDeals", ProductGroupType::BestDeals);
    Class<IContent> content("Game.IContent");
    content.method("IsActive", &IContent::IsActive);
    Class<IStoreContent> product("Game.IStoreContent");
    product.bases<IContent>();
    product.property("Sku", &IStoreContent::Sku);
    product.property("ConfigPrice", &IStoreContent::ConfigPrice);
    product.property("NoReward", &IStoreContent::NoReward);
    // An empty reward reads as null, so a script needs only one check. Otherwise each read makes a
    // new Reward object, and replacing a value in it doesn't change the product; two reads never
    // give the same object.
    product.property("Reward", +[](IStoreContent& self) {
        return self.Reward().IsEmpty() ? nullptr : std::make_shared<Reward>(self.Reward());
    });
    product.property("StoreProduct", &IStoreContent::StoreProduct);
    Class<IBestDealStoreContent> deal("Game.IBestDealStoreContent");
    deal.bases<IStoreContent>();
    deal.method("TryAssignReward", &IBestDealStoreContent::TryAssignReward);
    Class<StoreContent> storeContent("Game.StoreContent");
    storeContent.bases<IBestDealStoreContent>();
    // Only the base is declared here. Key, price and quantity are added to the concrete class by
    // MergeGameContent::Describe().
    Class<IMergeGameContent> item("Game.IMergeGameContent");
    item.bases<IContent>();
    Class<IProductGroup> group("Game.IProductGroup");
    group.property("Type", &IProductGroup::Type);
    group.property("IsActive", &IProductGroup::IsActive);
    group.property("Items", &IProductGroup::Items);
    Class<IStarterPackStoreGroup> pack("Game.IStarterPackStoreGroup");
    pack.bases<IProductGroup>();
    pack.property("StoreItems", &IStarterPackStoreGroup::StoreItems);
    Class<StoreProductGroup> storeGroup("Game.StoreProductGroup");
    storeGroup.bases<IStarterPackStoreGroup>();
    // Searches this group alone, while the bank's method of the same name asks the bank. `content`
    // is overwritten in either case and is null if the SKU isn't found.
    storeGroup.method("TryGetStoreProduct",
                      +[](StoreProductGroup& self, const std::string& sku, std::shared_ptr<IStoreContent>& content) {
        content = FindProduct(self.Contents(), sku);
        return content != nullptr;
    });
}

// Purchases and their windows wait for the events.
static void DescribePurchases(Class<IBankManager>& bank) {
    bank.property("Initialized", &IBankManager::Initialized);
    bank.property("InitState", &IBankManager::InitState);
    bank.method("InitStore", &IBankManager::InitStore);
    bank.method("ShowInitErrorWindow", &IBankManager::ShowInitErrorWindow);
    bank.constantEvents<&IBankManager::OnStoreInitCompleted>();
    bank.property("HasActiveTransaction", &IBankManager::HasActiveTransaction);
    bank.method("Purchase", &IBankManager::Purchase);
    bank.method("RestorePurchases", &IBankManager::RestorePurchases);
    bank.constantEvents<&IBankManager::OnPurchaseCompleted, &IBankManager::OnValidationCompleted,
                        &IBankManager::OnRestorePurchasesCompleted>();
}

// The counter is a template parameter because the lambdas are converted to plain function pointers
// by the plus sign, which is impossible for a lambda with captures. Each counter thus gets its own
// getter and setter.
template <IBankManager::Counter counter>
static void DescribeCounter(Class<IBankManager>& bank, const char* name) {
    bank.property(name, +[](IBankManager& self) { return self.GetCount(counter); },
                  +[](IBankManager& self, int count) { self.SetCount(counter, count); });
}

static void DescribeCounters(Class<IBankManager>& bank) {
    // The result tells "none left" from "no amount known": a stored 0 gives 0 and true, a missing
    // key gives 0 and false.
    bank.method("TryGetAmount", +[](IBankManager& self, const std::string& key, int& amount) {
        const std::optional<int> left = self.GetAmount(key);
        amount = left.value_or(0);
        return left.has_value();
    });
    bank.method("ModifyAmount", &IBankManager::ModifyAmount);
    using Counter = IBankManager::Counter;
    DescribeCounter<Counter::Energy>(bank, "EnergyPurchaseCount");
    DescribeCounter<Counter::EnergyAd>(bank, "EnergyAdPurchaseCount");
    DescribeCounter<Counter::EnergyFree>(bank, "EnergyFreePurchaseCount");
    DescribeCounter<Counter::EventEnergy>(bank, "EventEnergyPurchaseCount");
    // Unlike the four names above, this one has no "Purchase" in it, so the names can't be derived
    // from the enumerators.
    DescribeCounter<Counter::OpenBubbleAd>(bank, "OpenBubbleAdCount");
}

static void DescribeBank() {
    // Has no members for scripts; it is described so that the bank can name it as its base.
    Class<IShopOffers> offers("Game.IShopOffers");
    Class<IBankManager> bank("Game.IBankManager");
    bank.bases<IShopOffers>();
    bank.property("ProductGroups", &IBankManager::ProductGroups);
    // A script may leave out `showLog`, which then counts as true. Only an explicit false takes
    // the first path; the other one turns a null group into false.
    bank.method("TryGetProductGroup", +[](IBankManager& self, ProductGroupType type,
                                          std::shared_ptr<IProductGroup>& group, std::optional<bool> showLog) {
        if (!showLog.value_or(true)) return self.TryGetProductGroup(type, group);
        group = self.GetProductGroup<IProductGroup>(type);
        return group != nullptr;
    });
    bank.method("TryGetStoreProduct",
                +[](IBankManager& self, const std::string& sku, std::shared_ptr<IStoreContent>& content) {
        content = self.FindStoreProduct(sku);
        return content != nullptr;
    });
    // Same pattern as above, but typed as a best deal, so that the script can call TryAssignReward
    // on the result.
    bank.method("TryGetBestDealStoreProduct",
                +[](IBankManager& self, const std::string& sku, std::shared_ptr<IBestDealStoreContent>& content) {
        content = self.FindBestDeal(sku);
        return content != nullptr;
    });
    // Both helpers add to the same description object, which is why they take it by reference.
    DescribePurchases(bank);
    DescribeCounters(bank);
    BankManager::Describe();
}

void DescribeShop() {
    DescribeProducts();
    DescribeBank();
    Class<PurchaseActivity> activity("Game.PurchaseActivity");
    activity.constructor<>();
    // Start is called without an object in C++, but scripts call it on an instance, which is
    // ignored; the constructor above lets them create one. The second argument isn't offered to
    // scripts and stays empty.
    activity.method("Start",
                    +[](PurchaseActivity&, const std::shared_ptr<IStoreContent>& product,
                        const Action<bool>& finishAction) { PurchaseActivity::Start(product, {}, finishAction); });
    GamePaymentTransaction::Describe();
    MergeGameItemsShopGroup::Describe();
    ValidationRequestProvider::Describe();
    BasePack::Describe();
    StoreContentPack::Describe();
    BestDealContentPack::Describe();
    RewardContentPack::Describe();
    MergeGameContentPack::Describe();
    BaseContentGroup::Describe();
    MergeGameShopGroup::Describe();
    WinPurchaseHelper::Describe();
    Windows::WinOfferNoAds::Describe();
    Windows::WinShop::Describe();
}
