// Connects the shop to the store that takes the money: opens the store, makes one purchase at a time, and counts
// revenue once the receipt is validated.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/services/payments/payment_manager.h"
#include "engine/services/requests/network_reachability.h"
#include "game/shop/bank_manager.h"

namespace DeduzUrazod {
class SubscriptionsController;
}

namespace Game {

class ShopPayments final : public Owner {
  public:
    using PaymentState = PaymentState;
    using Products = std::vector<std::shared_ptr<StoreContent>>;

    // Results are reported through the events of `shop`.
    ShopPayments(IBankManager& shop, const Products& products);
    void Offer(const Products& products);  // sets the store's prices of products that it knows

    std::optional<PaymentState> InitState() const { return initState_; }
    void InitStore();
    bool HasActiveTransaction() const { return active_ != nullptr; }
    bool Purchase(const IStoreContent& product);
    void RestorePurchases();

  private:
    void SellSubscriptions(const Products& products);
    void CheckPurchases();
    void OnInitEnd(PaymentState state);
    void OnPurchaseEnd(const PaymentResult& result);
    void ReportFailure(const PaymentResult& result) const;
    void OnFinishValidation(const ValidationRequestModel& receipt, ValidationResult result);
    void ReportRevenue(const ValidationRequestModel& receipt, int purchasesCount) const;

    IBankManager& shop_;
    Products products_;
    std::shared_ptr<ITransactionRepository> attempts_;
    std::shared_ptr<PaymentManager> payments_;
    std::shared_ptr<SubscriptionsController> subscriptions_;
    std::optional<PaymentState> initState_;
    NetworkConnectController network_;
    Transaction active_;
};

}  // namespace Game
