// How purchases begin and end, whichever store takes the money. An attempt is stored from the moment it begins until its
// end is known, so that a purchase which is told only after a restart still finds it.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "platform/types/json.h"

namespace DeduzUrazod {

// How a purchase ended, or the store's opening.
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
    PendingXsolla = 12,  // it is still open and may be paid later
};

// Of an attempt, as it is stored. Ended ones aren't kept.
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
    std::optional<std::map<std::string, std::string>> Attribution;  // told with all events of it
    int64_t Timestamp = 0;                                          // when it began, in Unix seconds
    std::optional<int> OrderId;                                     // in the web store
    TransactionState State = TransactionState::Created;
};
using Transaction = std::shared_ptr<PaymentTransaction>;

struct PaymentResult {
    Transaction transaction;  // null when nobody knows what it belongs to
    PaymentState state = PaymentState::Unknown;
    std::string paymentId;         // the store's
    Json receipt;                  // for the makers' server: an object, or a text
    std::string ToString() const;  // for the log, without the receipt
};

// The stored attempts, oldest first, and what they bring. Each change is on the disk when the call returns.
class ITransactionRepository {
  public:
    virtual ~ITransactionRepository() = default;
    virtual Transaction Create(const std::string& sku) = 0;  // not stored yet. Null for an unknown product
    virtual void Add(const Transaction& transaction) = 0;
    virtual void Remove(const Transaction& transaction) = 0;
    virtual void SetState(const Transaction& transaction, TransactionState state) = 0;
    virtual void SetOrderId(const Transaction& transaction, int id) = 0;
    virtual Transaction FindLast(const std::string& sku, TransactionState state) const = 0;  // null when there is none
    virtual std::vector<Transaction> All() const = 0;

    // The player has what this payment was for.
    virtual bool IsDelivered(const std::string& paymentId) const = 0;
    // Gives it, once. False: it couldn't be stored, and nothing was given.
    virtual bool Deliver(const PaymentResult& paid) = 0;
};

}  // namespace DeduzUrazod
