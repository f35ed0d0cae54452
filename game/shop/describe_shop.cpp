#include "game/shop/bank_manager.h"
#include "platform/types/describe.h"

void DescribeShop() {
    using namespace Game;
    Enumeration<ProductGroupType> type("Game.ProductGroupType");
    type.value("Diamonds", ProductGroupType::Diamonds);
    type.value("StarterPack", ProductGroupType::StarterPack);
    type.value("MergeGameItemsShop", ProductGroupType::MergeGameItemsShop);
    type.value("BestDeals", ProductGroupType::BestDeals);
    Class<IBankManager> bank("Game.IBankManager");
    bank.property("Initialized", &IBankManager::Initialized);
    Class<BankManager> made("Game.BankManager");
    made.bases<IBankManager>();
    made.constructor<>();
}
