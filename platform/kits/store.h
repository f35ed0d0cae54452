// The device's store, which sells the game's products. Reports of purchases are held back until there is a listener, so
// that none is lost while the game restarts in place. A paid purchase is also reported after a crash: by the next
// Open(), possibly for the second time. The store itself consumes and acknowledges purchases.
//
// The simulated store sells every product, at the price at the end of its id ("diamonds.4_99", else 0.99). In a window
// it asks the player whether to pay; offscreen, a purchase succeeds after a second. Subscriptions end after 30 days. The
// settings file can answer:
//     "store.Open": {"coins_1": "4.99"}                  products for sale, with their prices
//     "store.Buy": "Purchasing"                          a PurchaseState; {"error": "USER_CANCELED"} means Failed
//     "store.Change": {"after": 60, "answer": {"coins_1": "Purchased"}}
//                                                        a later change: of a pending purchase, or of one that was
//                                                        paid while the game wasn't running
#pragma once
#include <string>
#include <vector>

#include "platform/base/event.h"

namespace pond::store {

// The backend's names for this store and its system, in addresses and requests. Payments are stored with the first one.
constexpr const char *Name = "google", *System = "android";

enum class ProductKind { Consumable, Permanent, Subscription };
struct Definition {
    std::string id;
    ProductKind kind = ProductKind::Consumable;
};
struct Product {
    std::string id, title, description;
    std::string price;           // a number with a decimal point
    std::string localizedPrice;  // as shown to the player
    std::string currency;
    std::string period;  // of a subscription, such as "P1M"
};
struct Offer {
    std::vector<Product> products;
    std::vector<std::string> rejected;  // ids that the store doesn't know
};

enum class PurchaseState { Purchasing, Purchased, Failed, Restored, Deferred, Refunded };
struct Purchase {
    std::string id;  // may be empty; ReportAgain("") then applies to all purchases without an id
    std::string product;
    PurchaseState state;
    std::string receipt;
    std::string verification = "NotDetermined";  // of the receipt; also "Success" or "Failed"
    int errorCode = 0;
    std::string error;  // "USER_CANCELED", "ITEM_UNAVAILABLE", ...
};

Task<Offer> Open(std::vector<Definition> definitions);  // may throw a KitError; can be repeated
bool IsAvailable();
bool CanPay();
// Whether the player has paid for a product that isn't consumed yet, or for a subscription that hasn't expired.
bool IsOwned(const std::string& product);

// OnPurchases reports the result, usually a single `Purchased`. A pending purchase is reported as `Purchasing` first,
// and isn't owned. Later it is reported as `Purchased`, or as `Purchasing` and owned.
void Buy(const std::string& product);
bool IsDialogOpen();  // whether the player is in the store's dialog while the game continues to run
Event<const std::vector<Purchase>&>& OnPurchases();
// Called by a listener that can't store a purchase, so that the next Open() reports it again. An exception in the
// listener has the same effect.
void ReportAgain(const std::string& purchase);
Event<const std::string&>& OnRestored();  // all old purchases have been reported; with an error, or ""

}  // namespace pond::store
