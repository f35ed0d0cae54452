// The player's lifetime value: the prices of all purchases that the backend has confirmed, in cents.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "platform/base/event.h"

namespace Game {

class ILtvHelper {
  public:
    virtual ~ILtvHelper() = default;
    virtual int64_t LifetimeValue() const = 0;
    virtual const std::vector<std::string>& PurchasedProducts() const = 0;
    int PurchasesCount() const { return static_cast<int>(PurchasedProducts().size()); }
    bool HasPurchase() const { return !PurchasedProducts().empty(); }
    // Paid for and delivered, but the backend hasn't confirmed the receipt yet.
    virtual std::vector<std::string> UnverifiedProducts() const = 0;
    // Also counts payments that the backend hasn't confirmed yet, and those from before the player started over.
    virtual bool HasPaid() const = 0;
    virtual int TrackRevenue(const std::string& sku) = 0;  // returns the number of purchases
    virtual int64_t CalculateLifetimeValue(const std::vector<std::string>& products) = 0;
    virtual double GetDaysSinceLastPurchase() const = 0;  // 0 if there is none

    Event<int64_t> OnValueChanged;
};

}  // namespace Game
