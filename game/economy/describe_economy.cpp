#include "game/economy/energy_boost_handler.h"
#include "game/economy/every_day_event.h"
#include "game/economy/lifetime_value.h"
#include "game/economy/player.h"
#include "platform/types/describe.h"

using namespace Game;

namespace {

// What scripts know about a currency.
struct CurrencyInfo {
    CurrencyType Type;
    std::string Key, IconName;
};
using Currencies = std::map<CurrencyType, std::shared_ptr<CurrencyInfo>>;

Currencies AllInfos() {
    Currencies infos;
    for (const CurrencyType type : AllCurrencies)
        infos[type] = std::make_shared<CurrencyInfo>(type, std::string(CurrencyKey(type)), CurrencyIcon(type));
    return infos;
}

struct Constants {
    struct ByName {};
    static const Currencies& Currency() {
        static const Currencies infos = AllInfos();
        return infos;
    }
};

void DescribeConstants() {
    Class<CurrencyInfo> info("Game.Constants.CurrencyInfo");
    info.property("Type", &CurrencyInfo::Type);
    info.property("Key", &CurrencyInfo::Key);
    info.property("IconName", &CurrencyInfo::IconName);
    info.property("RewardIconName", &CurrencyInfo::IconName);
    Class<Constants::ByName> byName("Game.Constants.CurrencyNames");
    byName.method("[]", +[](const Constants::ByName&, std::string_view key) -> std::shared_ptr<CurrencyInfo> {
        const auto found = Constants::Currency().find(CurrencyByName(key));
        return found == Constants::Currency().end() ? nullptr : found->second;
    });

    Class<Constants> c("Game.Constants");
    c.staticProperty("Currency", &Constants::Currency);
    c.staticProperty("CurrencyByName", +[] { return Constants::ByName(); });
    c.staticProperty("MainScreenSceneName", +[] { return std::string("main_screen"); });
    c.staticProperty("MergeGameSceneName", +[] { return std::string("merge_game"); });
    c.staticProperty("BoardGameSceneName", +[] { return std::string("boardgame_ms"); });
    c.staticProperty("MergeMinerSceneName", +[] { return std::string("merge_miner"); });
}

}  // namespace

void DescribeEconomy() {
    Enumeration<CurrencyType> currency("Game.CurrencyType");
    currency.value("Unknown", CurrencyType::Unknown);
    currency.value("Energy", CurrencyType::Energy);
    currency.value("EventEnergy", CurrencyType::EventEnergy);
    currency.value("Diamonds", CurrencyType::Diamonds);
    currency.value("Gold", CurrencyType::Gold);
    currency.value("XpPoints", CurrencyType::XpPoints);

    Class<CurrencyValue> value("Game.CurrencyValue");
    value.constructor<CurrencyType, int>();
    value.field("Currency", &CurrencyValue::Currency).json("Currency").always();
    value.field("Value", &CurrencyValue::Value).json("Value").always();

    DescribeConstants();
    PlayerGame::Describe();
    EveryDayEvent::Describe();
    EnergyBoostHandler::Describe();

    Class<ILtvHelper> purchases("Game.ILtvHelper");
    purchases.property("LifetimeValue", &ILtvHelper::LifetimeValue);
    purchases.property("PurchasesCount", &ILtvHelper::PurchasesCount);
    purchases.property("HasPurchase", &ILtvHelper::HasPurchase);
    purchases.property("PurchasedProducts", &ILtvHelper::PurchasedProducts);
    purchases.method("CalculateLifetimeValue", &ILtvHelper::CalculateLifetimeValue);
    purchases.method("GetDaysSinceLastPurchase", &ILtvHelper::GetDaysSinceLastPurchase);
    purchases.field("OnValueChanged", &ILtvHelper::OnValueChanged);
}
