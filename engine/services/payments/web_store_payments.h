// The web store, for devices without a store of their own: the player pays an order in a browser. That may take long or
// lead out of the game, so an order stays open until the store reports its result, even across restarts.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/services/payments/payment_manager.h"
#include "engine/services/payments/web_store_account.h"

namespace DeduzUrazod {

class PaymentXsolla final : public PaymentManager {
  public:
    // Each of the texts may be empty.
    PaymentXsolla(std::shared_ptr<ITransactionRepository> attempts, std::string country, std::string locale,
                  std::string currency);

  protected:
    Task<> Open() override;
    void PlaceOrder(const Transaction& transaction) override { Buy(transaction).RunDetached(); }

  private:
    Task<> Buy(Transaction attempt);
    Task<web_store::Order> CreateOrder(std::string sku);
    Task<> WaitForPlayer(Transaction attempt, Task<bool> browser);
    Task<> TrackOrder(Transaction attempt, bool playerPays);  // until the order has ended
    Task<> ReopenOrders(std::vector<Transaction> attempts);
    Task<> Reopen(Transaction attempt);
    Task<> ReopenLater(Transaction attempt);
    void Finish(const Transaction& attempt, const web_store::OrderState& state);
    void EndAttempt(const Transaction& attempt, PaymentState state);
    void ClosePage(const Transaction& attempt);

    const std::string country_, locale_, currency_;
    std::shared_ptr<WebStoreAccount> account_ = Make<WebStoreAccount>();
    Transaction awaited_;  // the attempt whose result the player is waiting for
    Transaction onPage_;   // the attempt whose page was opened last
    bool isBack_ = false;  // since then, the player has left the game and returned
};

}  // namespace DeduzUrazod
