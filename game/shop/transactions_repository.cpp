/*
 * Keeps purchase attempts in a list that mirrors a JSON file, and passes payment results on to
 * IDelivery. An attempt is built by Create, enters the list through Add, changes through SetState
 * and SetOrderId, and leaves through Remove or the age check in the constructor. Changes to the
 * list are saved as they are made, so a restart finds the attempts that were open. Callers share
 * the attempt objects with the list, and an attempt counts as stored if the list has that very
 * pointer, whatever its Id. Whether a payment was delivered is asked of IDelivery, not worked out
 * from the list.
 */
#include "game/shop/transactions_repository.h"

#include "engine/core/app_paths.h"
#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "game/rewards/reward.h"
#include "game/shop/delivery.h"
#include "platform/digests/digests.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("GameTransactionsRepository");

// If it is damaged, its text tells support what the player has paid for.
JsonStorage AttemptsFile() {
    JsonStorage file = InListFile(AppPaths::PersistentData() / "payment_transactions.json", true);
    file.isLogged = true;
    return file;
}

}  // namespace

GameTransactionsRepository::GameTransactionsRepository(const IBankManager& bank)
    : bank_(bank), transactions_(AttemptsFile()) {
    constexpr int64_t maxAge = 7 * 24 * 60 * 60;  // seconds
    const int64_t now = UnixNow();
    // The limit is 604800 seconds: an attempt of exactly that age stays, one a second older goes.
    // An attempt with an OrderId stays at any age.
    const auto isOld = [&](const auto& transaction) {
        return now - transaction->Timestamp > maxAge && !transaction->OrderId;
    };
    // The file is rewritten only if something was erased.
    if (std::erase_if(*transactions_, isOld) > 0) transactions_.Save();
    LogTransactions("Created");
}

void GameTransactionsRepository::LogTransactions(const std::string& info) const {
    std::string text = fmt::format("{} [{}]", info, transactions_->size());
    for (const auto& transaction : *transactions_) {
        text += fmt::format("\n{} {} {} {}", transaction->Id,
                            EnumerationText(typeOf<State>, static_cast<int>(transaction->State)), transaction->Sku,
                            transaction->Timestamp);
    }
    log.Info(text);
}

// Only builds the attempt: until Add stores it, SetState and SetOrderId refuse it. The result is
// null for an empty or unknown SKU, so callers must check it.
Transaction GameTransactionsRepository::Create(const std::string& sku) {
    if (sku.empty()) {
        log.Error("TryCreate. SKU is null");
        return nullptr;
    }
    const auto product = bank_.FindStoreProduct(sku);
    if (!product) {
        log.Error("TryCreate. Product {} is not found", sku);
        return nullptr;
    }
    const auto transaction = std::make_shared<GamePaymentTransaction>();
    transaction->Id = digests::NewUuid();
    transaction->Sku = product->Sku();
    transaction->Timestamp = UnixNow();
    // The attempt gets its own copy of the reward, so a later change in the shop doesn't alter
    // what this purchase grants. An empty reward leaves the pointer null, and Deliver passes that
    // null on.
    if (!product->Reward().IsEmpty()) transaction->Reward = std::make_shared<Game::Reward>(product->Reward());
    return transaction;
}

// The cast is unchecked, so the attempt must be a GamePaymentTransaction, as those from Create
// are.
void GameTransactionsRepository::Add(const Transaction& transaction) {
    transactions_->push_back(std::static_pointer_cast<GamePaymentTransaction>(transaction));
    transactions_.Save();
    LogTransactions("Transaction " + transaction->Id + " added.");
}

void GameTransactionsRepository::Remove(const Transaction& transaction) {
    // Compares pointers: another object with the same Id isn't removed, and the file is then left
    // as it was.
    if (std::erase(*transactions_, transaction) == 0) return log.Error("Can't remove transaction {}", transaction->Id);
    transactions_.Save();
    LogTransactions("Transaction " + transaction->Id + " removed.");
}

bool GameTransactionsRepository::IsStored(const Transaction& transaction) const {
    return std::find(transactions_->begin(), transactions_->end(), transaction) != transactions_->end();
}

void GameTransactionsRepository::SetState(const Transaction& transaction, State state) {
    if (!IsStored(transaction)) {
        return log.Error("SetState: Can't set state {}. Transaction {} is not found. Use Add method.",
                         EnumerationText(typeOf<State>, static_cast<int>(state)), transaction->Id);
    }
    transaction->State = state;
    transactions_.Save();
}

bool GameTransactionsRepository::SetOrderId(const Transaction& transaction, int id) {
    if (!IsStored(transaction)) {
        log.Error("SetOrderId: Can't set order_id {}. Transaction {} is not found. Use Add method.", id,
                  transaction->Id);
        return false;
    }
    // The id stays set in memory whatever Save returns; the result tells the caller whether it was
    // also stored.
    transaction->OrderId = id;
    return transactions_.Save();
}

// Searches from the end, so of two attempts with the same SKU and state the one added later is
// returned. The order of adding decides, not Timestamp.
Transaction GameTransactionsRepository::FindLast(const std::string& sku, State state) const {
    for (auto it = transactions_->rbegin(); it != transactions_->rend(); ++it)
        if ((*it)->State == state && (*it)->Sku == sku) return *it;
    return nullptr;
}

// The list is a copy, so a caller may remove attempts while going through it, but the attempts
// themselves are shared.
std::vector<Transaction> GameTransactionsRepository::All() const {
    return {transactions_->begin(), transactions_->end()};
}

bool GameTransactionsRepository::IsDelivered(const std::string& paymentId) const {
    return Container::Get<IDelivery>()->IsDelivered(paymentId);
}

// The result must carry a transaction. The reward comes from the attempt, and the shop is asked
// only whether the product has none to grant; for a product that the shop no longer has, that flag
// is false. The attempt stays in the list until Remove.
bool GameTransactionsRepository::Deliver(const PaymentResult& result) {
    const auto& attempt = static_cast<const GamePaymentTransaction&>(*result.transaction);
    const auto product = bank_.FindStoreProduct(attempt.Sku);
    const Payment payment{result.paymentId, attempt.Sku, attempt.Id, product && product->NoReward()};
    return Container::Get<IDelivery>()->Deliver(payment, attempt.Reward.get());
}

void GamePaymentTransaction::Describe() {
    Class<GamePaymentTransaction> c("Game.PaymentSystem.GamePaymentTransaction");
    using T = GamePaymentTransaction;
    c.field("Attribution", &T::Attribution).hidden().json("attribution");
    // The json names are the keys in the stored file; under a new name, values saved earlier would
    // no longer be found.
    c.field("Id", &T::Id).json("id");
    c.field("Sku", &T::Sku).json("sku");
    c.field("Reward", &T::Reward).optional().json("reward");
    c.field("Timestamp", &T::Timestamp).json("timestamp");
    c.field("OrderId", &T::OrderId).json("order_id");
    c.field("State", &T::State).json("state");
}

}  // namespace Game
