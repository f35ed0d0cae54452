/*
 * Keeps the sum of the prices and the list of purchased products in memory, both read from the
 * database at construction. TrackRevenue adds a purchase to the database and to memory, and raises
 * the event after the commit. Prices come from a script that is run when the first price is
 * needed.
 */
#include "game/economy/ltv_helper.h"

#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/scripting/lua_script_helper.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("LtvHelper");
constexpr const char* valueKey = "p_iap_ltv";

PurchasesDbAccess Purchases() { return PurchasesDbAccess(DataRequesterLocal::Connection()); }

}  // namespace

LtvHelper::LtvHelper()
    : value_(DataAccess::GlobalValueGetAs<int64_t>(valueKey)), products_(Purchases().GetPurchasedProducts()) {}

std::vector<std::string> LtvHelper::UnverifiedProducts() const {
    const auto found =
        DataRequesterLocal::Connection().ReadColumn<std::string>("SELECT sku FROM deliveries WHERE is_counted=0");
    return found ? *found : std::vector<std::string>();
}

// Players who start over keep the record of deliveries, but not that of purchases.
bool LtvHelper::HasPaid() const {
    // Any row counts here, whether or not its delivery is marked as counted.
    const auto found = DataRequesterLocal::Connection().Read<int>("SELECT 1 FROM deliveries LIMIT 1");
    return HasPurchase() || (found && *found);
}

int LtvHelper::TrackRevenue(const std::string& sku) {
    // A product without a price gives 0. Its purchase is still recorded, but the value stays the
    // same and no event is raised.
    const int64_t price = CalculateLifetimeValue({sku});
    db::UnitOfWork work(DataRequesterLocal::Connection());
    Purchases().AddPurchase(sku);
    products_.push_back(sku);
    if (price >= 1) {
        value_ += price;
        DataAccess::GlobalValueSet(valueKey, value_);
        AfterCommit([this] { OnValueChanged.Raise(value_); }, this);
    }
    // The members have already changed here, so carrying on after a failed commit would leave them
    // ahead of the database.
    work.CommitOrRestart();
    return PurchasesCount();
}

void LtvHelper::LoadPrices() {
    // Set before the script runs, so a failed attempt leaves an empty map and isn't repeated by
    // later calls.
    prices_.emplace();
    LuaScriptHelper bank("_configs/bank_manager.lua");
    if (bank.LuaObject) bank.CallFunction("extern_GetProductPrices", *prices_);
    if (prices_->empty()) log.Error("Product prices is not found");
}

int64_t LtvHelper::CalculateLifetimeValue(const std::vector<std::string>& products) {
    if (products.empty()) return 0;
    if (!prices_) LoadPrices();
    int64_t sum = 0;
    // Duplicates count each time: with prices of 199 and 499, buying the first twice and the
    // second once gives 897.
    for (const std::string& product : products) {
        // Unknown products add nothing. They are logged one by one only if there are prices at
        // all, since LoadPrices has already reported an empty map.
        const auto found = prices_->find(product);
        if (found != prices_->end())
            sum += found->second;
        else if (!prices_->empty())
            log.Error("Product \"{}\" price is not found", product);
    }
    return sum;
}

double LtvHelper::GetDaysSinceLastPurchase() const { return Purchases().GetDaysSinceLastPurchase(); }

}  // namespace Game
