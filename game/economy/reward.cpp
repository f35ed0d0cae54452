/*
 * Turns a script table of currency names and amounts into a reward, and describes the currency
 * enum and the reward class to scripts. The constructor finds each name's position in
 * currencyKeys, casts it to a currency and hands the amount to AddCurrency, which merges it into
 * the item list. Unusable entries are logged and skipped, so the others still count.
 */
#include "game/economy/reward.h"

#include "engine/logging/logger.h"
#include "platform/base/describe.h"
#include "platform/lua/state.h"

namespace Game {
namespace {

const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("Reward");

// The index is the enum's numeric value in both directions, so the order must match the enum:
// "gold" at index 4 is read as the currency with value 4.
constexpr std::string_view currencyKeys[] = {"", "energy", "event_energy", "diamonds", "gold", "xp_points"};

}  // namespace

std::string_view CurrencyKey(CurrencyType currency) { return currencyKeys[static_cast<int>(currency)]; }

Reward::Reward(const std::shared_ptr<LuaTable>& table, std::string source) : source_(std::move(source)) {
    for (const auto& [key, value] : table->GetData()) {
        std::string name;
        int amount = 0;
        if (!key.TryTo(name) || name.empty()) {
            log.Error("Invalid reward key!");
            continue;
        }
        const auto found = std::ranges::find(currencyKeys, name);
        if (found == std::end(currencyKeys))
            log.ErrorFormat("Handler for reward type '{0}' is not implemented!", name);
        else if (!value.TryTo(amount) || !AddCurrency(static_cast<CurrencyType>(found - currencyKeys), amount))
            log.ErrorFormat("Error reading reward key: '{0}'!", name);
    }
}

bool Reward::AddCurrency(CurrencyType currency, int value) {
    if (currency == CurrencyType::Unknown || value < 1) return false;
    auto found = std::ranges::find(items_, currency, &CurrencyValue::Currency);
    if (found == items_.end()) found = items_.insert(found, {currency, 0});
    // Added in 64 bits, then capped: 2,147,483,000 plus 1,000 gives 2,147,483,647 instead of
    // overflowing.
    found->Value = static_cast<int>(std::min<int64_t>(int64_t{found->Value} + value, INT32_MAX));
    return true;
}

void DescribeEconomy() {
    Enumeration<CurrencyType> currency("Game.CurrencyType");
    currency.value("Unknown", CurrencyType::Unknown);
    currency.value("Energy", CurrencyType::Energy);
    currency.value("EventEnergy", CurrencyType::EventEnergy);
    currency.value("Diamonds", CurrencyType::Diamonds);
    currency.value("Gold", CurrencyType::Gold);
    currency.value("XpPoints", CurrencyType::XpPoints);

    Class<Reward> reward("Game.Reward");
    reward.constructor<const std::shared_ptr<LuaTable>&, std::string>();
    reward.property("Source", &Reward::Source);
    reward.method("AddCurrency", &Reward::AddCurrency);
}

}  // namespace Game
