#include "game/economy/energy_boost_handler.h"
#include "game/economy/every_day_event.h"
#include "game/economy/lifetime_value.h"
#include "game/economy/player.h"
#include "platform/types/describe.h"

using namespace Game;

void DescribeEconomy() {
    Enumeration<CurrencyType> currency("Game.CurrencyType");
    currency.value("Unknown", CurrencyType::Unknown);
    currency.value("Energy", CurrencyType::Energy);
    currency.value("EventEnergy", CurrencyType::EventEnergy);
    currency.value("Diamonds", CurrencyType::Diamonds);
    currency.value("Gold", CurrencyType::Gold);
    currency.value("XpPoints", CurrencyType::XpPoints);

    Class<CurrencyValue> value("Game.CurrencyValue");
    value.field("Currency", &CurrencyValue::Currency).json("Currency").always();
    value.field("Value", &CurrencyValue::Value).json("Value").always();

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
