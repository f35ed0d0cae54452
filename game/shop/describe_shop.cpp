#include "game/shop/bank_manager.h"
#include "game/shop/win_offer_no_ads.h"
#include "game/shop/win_purchase_helper.h"
#include "game/shop/win_shop.h"
#include "platform/types/describe.h"

void DescribeShop() {
    using namespace Game;
    Enumeration<ProductGroupType> type("Game.ProductGroupType");
    type.value("Diamonds", ProductGroupType::Diamonds);
    type.value("StarterPack", ProductGroupType::StarterPack);
    type.value("MergeGameItemsShop", ProductGroupType::MergeGameItemsShop);
    type.value("BestDeals", ProductGroupType::BestDeals);
    Class<IShopOffers> offers("Game.IShopOffers");
    Class<IStarterPackStoreGroup> pack("Game.IStarterPackStoreGroup");
    Class<IBankManager> bank("Game.IBankManager");
    bank.bases<IShopOffers>();
    bank.property("Initialized", &IBankManager::Initialized);
    Class<BankManager> made("Game.BankManager");
    made.bases<IBankManager>();
    made.constructor<>();
    BasePack::Describe();
    StoreContentPack::Describe();
    RewardContentPack::Describe();
    MergeGameContentPack::Describe();
    BaseContentGroup::Describe();
    WinPurchaseHelper::Describe();
    Windows::WinOfferNoAds::Describe();
    Windows::WinShop::Describe();
}
