#include "game/rewards/reward.h"

#include "engine/logging/logger.h"
#include "platform/lua/state.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("Reward");

constexpr CurrencyType currencies[] = {CurrencyType::Energy, CurrencyType::EventEnergy, CurrencyType::Diamonds,
                                       CurrencyType::Gold, CurrencyType::XpPoints};

}  // namespace

Reward::Reward(const std::shared_ptr<LuaTable>& table, std::string source) : source_(std::move(source)) {
    for (const auto& [key, value] : table->GetData()) {
        std::string name;
        int amount = 0;
        if (!key.TryTo(name) || name.empty()) {
            log.Error("Invalid reward key!");
            continue;
        }
        const auto found = std::ranges::find(currencies, name, CurrencyKey);
        if (found == std::end(currencies))
            log.ErrorFormat("Handler for reward type '{0}' is not implemented!", name);
        else if (!value.TryTo(amount) || !AddCurrency(*found, amount))
            log.ErrorFormat("Error reading reward key: '{0}'!", name);
    }
}

bool Reward::AddCurrency(CurrencyType currency, int value) {
    if (currency == CurrencyType::Unknown || value < 1) return false;
    auto found = std::ranges::find(items_, currency, &CurrencyValue::Currency);
    if (found == items_.end()) found = items_.insert(found, {currency, 0});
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

    Class<CurrencyValue> value("Game.CurrencyValue");
    value.property("Currency", &CurrencyValue::Currency);
    value.property("Value", &CurrencyValue::Value);

    Class<Reward> reward("Game.Reward");
    reward.constructor<const std::shared_ptr<LuaTable>&, std::string>();
    reward.property("Source", &Reward::Source);
    reward.method("AddCurrency", &Reward::AddCurrency);
}

}  // namespace Game
