/*
 * Registers the currencies, constants and purchase data of the economy under the names that
 * scripts use. DescribeEconomy() is the way in and calls the local functions, then the classes
 * that describe themselves. Constants gives scripts one table of currencies, reached by type or by
 * name, and turns each row of the list of names into a static property.
 */
#include "game/economy/energy_boost_handler.h"
#include "game/economy/every_day_event.h"
#include "game/economy/lifetime_value.h"
#include "game/economy/player.h"
#include "platform/types/describe.h"

using namespace Game;

namespace {

// What scripts know about a currency.
struct CurrencyInfo {
    // AllInfos() fills the members by position, so their order matters.
    CurrencyType Type;
    std::string Key, IconName;
};
using Currencies = std::map<CurrencyType, std::shared_ptr<CurrencyInfo>>;

Currencies AllInfos() {
    Currencies infos;
    // AllCurrencies leaves out Unknown, so the map has no entry for it, and lookups by name depend
    // on that.
    for (const CurrencyType type : AllCurrencies)
        infos[type] = std::make_shared<CurrencyInfo>(type, std::string(CurrencyKey(type)), CurrencyIcon(type));
    return infos;
}

// Names of scenes, stored values and remote settings, for scripts.
constexpr std::pair<const char*, const char*> names[] = {
    {"MainScreenSceneName", "main_screen"},
    {"MergeGameSceneName", "merge_game"},
    {"BoardGameSceneName", "boardgame_ms"},
    {"TopPanelSceneName", "top_panel"},
    {"MergeMinerSceneName", "merge_miner"},
    {"MergeGameScriptsFolder", "merge_game"},
    {"MergeMinerScriptsFolder", "game_events/event_merge_miner"},
    {"MergeMinerEventRootFolder", "Assets/GameData/game_events/merge_miner"},
    {"PuzzleCompleteFuncName", "extern_OnPuzzleSolved"},
    {"InfiniteEnergyLuaName", "inf_energy"},
    {"InfiniteEnergyRewardIconName", "infinite_energy_icon"},
    {"TrophyItemsLuaName", "trophy_item"},
    {"MergeGameRewardItemsName", "mg_items"},
    {"MergeGameBoxWithEmittersKey", "bM1"},
    {"MergeGameBlockerType", "#"},
    {"PurchaseSource", "purchase"},
    {"PurchaseConfigCurrencyCode", "USD"},
    {"AppInstallDateDbKeyName", InstallDateKey},
    {"PlayerIdDbKeyName", "player_id"},
    {"PlayerNameDbKeyName", PlayerNameKey},
    {"PlayerDayTaskDbKeyName", DayTaskKey},
    {"PlayerBoxDayTaskDbKeyName", BoxDayTaskKey},
    {"PlayerInitialDiamondsPrefsKey", KeptDiamondsKey},
    {"DecorLocationDbKeyName", "decor_location"},
    {"DecorLocationStagesDbKeyName", "decor_location_stages"},
    {"EnergyFreePurchaseCount", "energy_free_purchase_count"},
    {"EnergyPurchaseCount", "energy_purchase_count"},
    {"EventEnergyPurchaseCount", "event_energy_purchase_count"},
    {"EnergyAdPurchaseCount", "energy_ad_purchase_count"},
    {"OpenBubbleAdCount", "open_bubble_ad_count"},
    {"BalancesDbKeyName", "balances"},
    {"EndlessModeDbKeyName", "endless_mode"},
    {"TrophyLocationsDbKeyName", "trophy_locations"},
    {"TrophiesDbKeyName", "trophies"},
    {"BankManagerDbKeyName", "bank_manager"},
    {"RateUsShownFlagDbKeyName", "rate_us_shown_flag"},
    {"RemoteConfigAnrWatchdogKey", "anr_watchdog"},
    {"RemoteConfigRewardedAdsKey", "r_ads"},
    {"RemoteConfigInterstitialAdsKey", "i_ads"},
    {"RemoteConfigAppUpdateKey", "app_update"},
    {"RemoteConfigBalanceName", "balance_name"},
    {"RemoteConfigPaymentSystemKey", "payment_system"},
    {"RemoteConfigRateUsConfigKey", "rate_us_config"},
    {"RemoteConfigEnergyKey", "energy"},
    {"RemoteConfigEventEnergyKey", "event_energy"},
    {"RemoteConfigEnergyBoosterKey", "energy_booster"},
    {"PIapLtvKey", "p_iap_ltv"},
    {"PIapsKey", "p_iaps"},
    {"PRAdLtvKey", "p_ad_ltv"},
    {"PRAdsKey", "p_ads"},
    {"PIAdLtvKey", "p_i_ad_ltv"},
    {"PIAdsKey", "p_i_ads"},
    {"PSessionsKey", "p_sessions"},
    {"PSandboxKey", "p_sandbox"},
    {"PLevelKey", "p_level"},
    {"PDayKey", "p_day"},
    {"PCampaignKey", "p_campaign"},
    {"PMediaSourceKey", "p_mediasource"},
    {"PAdSetKey", "p_adset"},
    {"PRAdEcpmKey", "p_ecpm"},
    {"PDaysLastIapKey", "p_days_iap"},
    {"PFirstOpenKey", "custom_first_open"},
    {"PDeviceModelKey", "p_device_model"},
};

// Has no data of its own; it is the type to which the static properties are attached.
struct Constants {
    // An empty type that exists for its "[]" method, with which scripts look up a currency by
    // name.
    struct ByName {};
    static const Currencies& Currency() {
        // Built on the first call and then kept. The entries are shared pointers, so repeated
        // lookups give the same objects.
        static const Currencies infos = AllInfos();
        return infos;
    }
};

// Registers one property for each index. The getters are plain function pointers and can't capture
// anything, so the index has to be a template argument: for i = 0, the property
// "MainScreenSceneName" returns "main_screen".
template <size_t... i>
void DescribeNames(Class<Constants>& c, std::index_sequence<i...>) {
    (c.staticProperty(names[i].first, +[] { return std::string(names[i].second); }), ...);
}

void DescribeConstants() {
    Class<CurrencyInfo> info("Game.Constants.CurrencyInfo");
    info.property("Type", &CurrencyInfo::Type);
    info.property("Key", &CurrencyInfo::Key);
    info.property("IconName", &CurrencyInfo::IconName);
    // The same member under a second name, so both properties give the same icon.
    info.property("RewardIconName", &CurrencyInfo::IconName);
    Class<Constants::ByName> byName("Game.Constants.CurrencyNames");
    byName.method("[]", +[](const Constants::ByName&, std::string_view key) -> std::shared_ptr<CurrencyInfo> {
        // The case of the key doesn't matter: "GOLD" finds the entry of Gold. A name that doesn't
        // exist becomes Unknown, which isn't in the map, and the script gets null.
        const auto found = Constants::Currency().find(CurrencyByName(key));
        return found == Constants::Currency().end() ? nullptr : found->second;
    });

    Class<Constants> c("Game.Constants");
    c.staticProperty("Currency", &Constants::Currency);
    // The object is empty, so making a new one for each access costs nothing and loses nothing.
    c.staticProperty("CurrencyByName", +[] { return Constants::ByName(); });
    // The sequence takes its length from the table, so a new row is registered without any change
    // here.
    DescribeNames(c, std::make_index_sequence<std::size(names)>());
}

void DescribeCurrencies() {
    // CurrencyValue::ToString() takes its text from the names of this enumeration, as in "Gold =
    // 5". A new currency needs a line here, besides its places in AllCurrencies and in the table
    // of keys.
    Enumeration<CurrencyType> currency("Game.CurrencyType");
    currency.value("Unknown", CurrencyType::Unknown);
    currency.value("Energy", CurrencyType::Energy);
    currency.value("EventEnergy", CurrencyType::EventEnergy);
    currency.value("Diamonds", CurrencyType::Diamonds);
    currency.value("Gold", CurrencyType::Gold);
    currency.value("XpPoints", CurrencyType::XpPoints);
    Class<CurrencyValue> value("Game.CurrencyValue");
    value.constructor<CurrencyType, int>();
    // The fields have the same names in JSON as in scripts, so renaming one of these strings
    // affects data or scripts, not the C++ code.
    value.field("Currency", &CurrencyValue::Currency).json("Currency").always();
    value.field("Value", &CurrencyValue::Value).json("Value").always();
    value.method("ToString", &CurrencyValue::ToString);
    // Makes a new object at each access, with the currency Unknown and the value 0. A script that
    // changes it doesn't alter the zero that others get.
    value.staticProperty("Zero", +[] { return std::make_shared<CurrencyValue>(); });
}

void DescribePurchases() {
    Class<ILtvHelper> purchases("Game.ILtvHelper");
    purchases.property("LifetimeValue", &ILtvHelper::LifetimeValue);
    purchases.property("PurchasesCount", &ILtvHelper::PurchasesCount);
    purchases.property("HasPurchase", &ILtvHelper::HasPurchase);
    purchases.property("PurchasedProducts", &ILtvHelper::PurchasedProducts);
    purchases.method("CalculateLifetimeValue", &ILtvHelper::CalculateLifetimeValue);
    purchases.method("GetDaysSinceLastPurchase", &ILtvHelper::GetDaysSinceLastPurchase);
    // Registered as a field, unlike the values above, so that scripts reach the event itself.
    purchases.field("OnValueChanged", &ILtvHelper::OnValueChanged);
}

}  // namespace

// CurrencyValue and ILtvHelper are described by the functions above, while the last three classes
// bring their own Describe(). A new class of the economy has to be added here to be registered
// along with them.
void DescribeEconomy() {
    DescribeCurrencies();
    DescribeConstants();
    DescribePurchases();
    PlayerGame::Describe();
    EveryDayEvent::Describe();
    EnergyBoostHandler::Describe();
}
