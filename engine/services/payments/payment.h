// How purchases end and where they stand.
#pragma once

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

// Of an attempt, as it is stored.
enum class TransactionState {
    Undefined = 0,
    Created = 1,
    Pending = 2,
    Started = 3,
    Success = 4,
    Failed = 5,
    Canceled = 6
};

}  // namespace DeduzUrazod
