// The phone's store, which takes money for the game's products. What it has to say of purchases waits until somebody
// listens, so nothing is lost while the game restarts in place, and what was paid is told after a kill too: by the next
// Open(), perhaps a second time. Consuming and acknowledging purchases is its own affair.
//
// Everything is for sale, at the price in which its name ends ("diamonds.4_99", else 0.99). In the window its own sheet
// asks whether the player pays; offscreen the player does, a second later, unless the settings file answers
//     "store.Open": {"coins_1": "4.99"}                  what is for sale, and its price
//     "store.Buy": "Purchasing"                          a PurchaseState; {"error": "USER_CANCELED"} means Failed
//     "store.Change": {"after": 60, "answer": {"coins_1": "Purchased"}}
//                                                        what happens by itself: to a purchase that took its time, or
//                                                        that was paid while the game didn't run
#pragma once
#include "platform/base/event.h"

namespace store {

struct Definition {
    std::string id;
    bool isConsumable = true;
};
struct Product {
    std::string id, title, description;
    std::string price;           // a number with a point
    std::string localizedPrice;  // as the player reads it
    std::string currency;
};
struct Offer {
    std::vector<Product> products;
    std::vector<std::string> rejected;  // ids that it doesn't know
};

enum class PurchaseState { Purchasing, Purchased, Failed, Restored, Deferred, Refunded };
struct Purchase {
    std::string id, product;
    PurchaseState state;
    std::string receipt;
    std::string verification = "NotDetermined";  // of the receipt: or "Success", "Failed"
    int errorCode = 0;
    std::string error;  // "USER_CANCELED", "ITEM_UNAVAILABLE", ...
};

Task<Offer> Open(std::vector<Definition> definitions);  // may end with a KitError, and be tried again
bool IsAvailable();
bool CanPay();
bool IsOwned(const std::string& product);  // for good; of what is consumed: paid, but not consumed yet

// OnPurchases tells the result: mostly one Purchased. A purchase that takes its time is Purchasing first and not
// owned, and later Purchased, or Purchasing and owned.
void Buy(const std::string& product);
Event<const std::vector<Purchase>&>& OnPurchases();
// For a listener that can't store what was bought: the next Open() tells it again.
void TellAgain(const std::string& purchase);
Event<const std::string&>& OnRestored();  // old purchases were told; with an error, or ""

}  // namespace store
