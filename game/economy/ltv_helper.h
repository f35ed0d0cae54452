/*
 * Declares the implementation that answers for the value and the products from memory, while
 * questions about deliveries and the last purchase go to the database each time.
 */
#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/database/purchases.h"
#include "game/economy/lifetime_value.h"

namespace Game {

class LtvHelper final : public ILtvHelper {
  public:
    LtvHelper();
    int64_t LifetimeValue() const override { return value_; }
    const std::vector<std::string>& PurchasedProducts() const override { return products_; }
    std::vector<std::string> UnverifiedProducts() const override;
    bool HasPaid() const override;
    int TrackRevenue(const std::string& sku) override;
    int64_t CalculateLifetimeValue(const std::vector<std::string>& products) override;
    double GetDaysSinceLastPurchase() const override;

  private:
    void LoadPrices();

    int64_t value_;
    // TrackRevenue appends without looking for duplicates, so a product that is bought again gets
    // another entry.
    std::vector<std::string> products_;
    std::optional<std::map<std::string, int>> prices_;  // loaded on first use
};

}  // namespace Game
