// Stored purchase attempts, from the tap on the button to their end, with the reward of each: a purchase that ends
// after a restart grants what was on offer when it began. Attempts that haven't ended after seven days are deleted.
// Orders in the web store are kept until it reports their end, since there is no other record of them.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/services/payments/payment.h"
#include "game/shop/bank_manager.h"
#include "platform/types/persisted_json.h"

namespace Game {

struct GamePaymentTransaction final : PaymentTransaction {
    std::shared_ptr<Game::Reward> Reward;  // null if the product's owner grants what was bought

    static void Describe();
};

class GameTransactionsRepository final : public ITransactionRepository {
  public:
    using Transaction = Transaction;
    using State = TransactionState;

    explicit GameTransactionsRepository(const IBankManager& bank);
    Transaction Create(const std::string& sku) override;
    void Add(const Transaction& transaction) override;
    void Remove(const Transaction& transaction) override;
    void SetState(const Transaction& transaction, State state) override;
    bool SetOrderId(const Transaction& transaction, int id) override;
    Transaction FindLast(const std::string& sku, State state) const override;
    std::vector<Transaction> All() const override;
    bool IsDelivered(const std::string& paymentId) const override;
    bool Deliver(const PaymentResult& result) override;

  private:
    bool IsStored(const Transaction& transaction) const;
    void LogTransactions(const std::string& info) const;  // shows support which purchases were open

    const IBankManager& bank_;
    PersistedJson<std::vector<std::shared_ptr<GamePaymentTransaction>>> transactions_;
};

}  // namespace Game
