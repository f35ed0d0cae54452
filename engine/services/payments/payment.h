// The states of a purchase, whichever store handles it. An attempt is stored from its beginning until its result is
// known, so that a purchase which the store reports only after a restart can still be matched to it.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/types/json.h"

namespace DeduzUrazod {

// The result of a purchase, or of opening the store.
enum class PaymentState {
    Unknown = 0,
    Success = 1,
    Fail = 2,
    NoInternetConnection = 3,
    Pending = 4,
    Cancel = 5,
    InAppDisabled = 6,
    ItemUnavailable = 7,
    Invalid = 8,
    NotSupported = 9,
    StoreNotReady = 10,
    AlreadyPurchased = 11,
    PendingXsolla = 12,  // of any store: still open, may be paid later
};

// The stored state of an attempt. Attempts are deleted when they end.
enum class TransactionState {
    Undefined = 0,
    Created = 1,
    Pending = 2,
    Started = 3,
    Success = 4,
    Failed = 5,
    Canceled = 6
};

// An attempt to buy something.
struct PaymentTransaction {
    virtual ~PaymentTransaction() = default;

    std::string Id;  // a GUID
    std::string Sku;
    std::optional<std::map<std::string, std::string>> Attribution;  // added to all analytics events of this attempt
    int64_t Timestamp = 0;                                          // start time in Unix seconds
    std::optional<int> OrderId;                                     // in the web store
    TransactionState State = TransactionState::Created;
};
using Transaction = std::shared_ptr<PaymentTransaction>;

std::string HashOf(const std::string& receipt);  // for the log, since others could use the receipt itself

struct PaymentResult {
    Transaction transaction;  // null if the payment matches no attempt
    PaymentState state = PaymentState::Unknown;
    std::string paymentId;         // assigned by the store
    Json receipt;                  // for the backend: an object or a string
    std::string ToString() const;  // for the log, with a hash of the receipt
};

// Stores the attempts, oldest first, and delivers what was bought. Each change is on disk when the call returns.
class ITransactionRepository {
  public:
    virtual ~ITransactionRepository() = default;
    virtual Transaction Create(const std::string& sku) = 0;  // not stored yet; null for an unknown product
    virtual void Add(const Transaction& transaction) = 0;
    virtual void Remove(const Transaction& transaction) = 0;
    virtual void SetState(const Transaction& transaction, TransactionState state) = 0;
    virtual bool SetOrderId(const Transaction& transaction, int id) = 0;  // false if it couldn't be stored
    virtual Transaction FindLast(const std::string& sku, TransactionState state) const = 0;  // null if none
    virtual std::vector<Transaction> All() const = 0;

    // Returns whether the player has received what this payment was for.
    virtual bool IsDelivered(const std::string& paymentId) const = 0;
    // Delivers the purchase. Returns false if that couldn't be stored; in that case, nothing was given.
    virtual bool Deliver(const PaymentResult& paid) = 0;
};

}  // namespace DeduzUrazod
