/*
 * Describes the settings types to the type system under qualified names, along with the JSON keys
 * of the remote models. The local functions each cover one group of types, and DescribeSettings()
 * runs them together with the descriptions that other settings modules provide for themselves. The
 * models described here are what FillRemoteModel() can fill from remote text: field() binds a C++
 * member, and json() gives the key under which its value arrives.
 */
#include "game/settings/remote_models.h"

#include "game/settings/balance_info_provider.h"
#include "game/settings/consent.h"
#include "game/settings/game_options.h"
#include "game/settings/game_remote_config.h"
#include "game/settings/player_id.h"
#include "game/settings/taptic.h"
#include "game/settings/time_format_loc_strings.h"
#include "game/settings/tools.h"
#include "platform/app/app.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

using namespace Game;

namespace {

// The JSON keys are a contract with the remote configuration and often differ from the member
// names, so a member can be renamed freely but its key can't. A key that arrives without a
// counterpart here is reported by FillRemoteModel() as an unknown value.
void DescribeAds() {
    Class<WinBuyEnergySettings> energy("Game.WinBuyEnergySettings");
    energy.field("AmountEnergy", &WinBuyEnergySettings::AmountEnergy).json("energy");
    energy.field("DailyCapacity", &WinBuyEnergySettings::DailyCapacity).json("daily_cap");
    Class<AdsBubbleRemoteConfig> bubble("Game.AdsBubbleRemoteConfig");
    bubble.field("Active", &AdsBubbleRemoteConfig::Active).json("active");
    bubble.field("MaximumPrice", &AdsBubbleRemoteConfig::MaximumPrice).json("maximum_price");
    bubble.field("DailyCapacity", &AdsBubbleRemoteConfig::DailyCapacity).json("daily_cap");
    bubble.field("StartLevel", &AdsBubbleRemoteConfig::StartLevel).json("start_level");
    Class<RewardedAdsRemoteConfig> rewarded("Game.RewardedAdsRemoteConfig");
    // The key "energy" has two meanings, depending on the level. Here it holds the settings for
    // buying energy, while inside WinBuyEnergySettings it holds AmountEnergy.
    rewarded.field("BuyEnergySettings", &RewardedAdsRemoteConfig::BuyEnergySettings).json("energy");
    rewarded.field("OpenBubbleSettings", &RewardedAdsRemoteConfig::OpenBubbleSettings).json("open_bubble");
    Class<InterstitialAdsRemoteConfig> interstitials("Game.InterstitialAdsRemoteConfig");
    interstitials.field("Active", &InterstitialAdsRemoteConfig::Active).json("active");
    interstitials.field("StartLevel", &InterstitialAdsRemoteConfig::StartLevel).json("start_level");
    interstitials.field("SessionStartCooldown", &InterstitialAdsRemoteConfig::SessionStartCooldown)
        .json("sess_start_cooldown");
    interstitials.field("DecorWaypoint", &InterstitialAdsRemoteConfig::DecorWaypoint).json("decor_waypoint");
    interstitials.field("CompleteTask", &InterstitialAdsRemoteConfig::CompleteTask).json("complete_task");
}

// Both energy models read PriceList from the key "price", although the member's name suggests a
// list. The keys are looked up within their own model, so they don't clash.
void DescribeShop() {
    Class<EnergyRemoteConfig> energy("Game.EnergyRemoteConfig");
    energy.field("FillTime", &EnergyRemoteConfig::FillTime).json("fill_time");
    energy.field("PriceList", &EnergyRemoteConfig::PriceList).json("price");
    Class<EventEnergyRemoteConfig> event("Game.EventEnergyRemoteConfig");
    event.field("Sku", &EventEnergyRemoteConfig::Sku).json("sku");
    event.field("SkuAmount", &EventEnergyRemoteConfig::SkuAmount).json("sku_amount");
    event.field("PriceList", &EventEnergyRemoteConfig::PriceList).json("price");
    Class<PaymentSystemRemoteConfig> payment("Game.PaymentSystemRemoteConfig");
    payment.field("Provider", &PaymentSystemRemoteConfig::Provider).json("provider");
    payment.field("Country", &PaymentSystemRemoteConfig::Country).json("country");
    payment.field("Locale", &PaymentSystemRemoteConfig::Locale).json("locale");
    payment.field("Currency", &PaymentSystemRemoteConfig::Currency).json("currency");
}

void DescribeProgramsOwn() {
    Class<RateUsRemoteConfig> rate("Game.RateUsRemoteConfig");
    // The key is "show", not a form of the member's name, so searching the remote configuration
    // for "can_show" finds nothing.
    rate.field("CanShow", &RateUsRemoteConfig::CanShow).json("show");
    rate.field("StartLevel", &RateUsRemoteConfig::StartLevel).json("start_level");
    rate.field("Diamonds", &RateUsRemoteConfig::Diamonds).json("diamonds");
    Class<ANRSupervisorRemoteConfig> watchdog("Game.ANRSupervisorRemoteConfig");
    watchdog.field("CheckInterval", &ANRSupervisorRemoteConfig::CheckInterval).json("check_interval");
    watchdog.field("WarningTimeout", &ANRSupervisorRemoteConfig::WarningTimeout).json("warning_timeout");
    watchdog.field("AnrTimeout", &ANRSupervisorRemoteConfig::AnrTimeout).json("anr_timeout");
    watchdog.field("MaxTimeout", &ANRSupervisorRemoteConfig::MaxTimeout).json("max_timeout");
    Class<AppUpdateRemoteConfig> update("Game.AppUpdateRemoteConfig");
    update.field("ForceUpdate", &AppUpdateRemoteConfig::ForceUpdate).json("force_update");
    update.field("VersionToUpdate", &AppUpdateRemoteConfig::VersionToUpdate).json("version_to_update");
}

void DescribeConsent() {
    // The consent functions are free functions in a namespace, so an empty local struct serves as
    // the class that carries their static properties. No object of it is needed.
    struct PrivacyConsent {};
    Class<PrivacyConsent> c("DeduzUrazod.PrivacyConsent");
    // The lambdas supply the app's preferences, which the functions expect as an argument. They
    // read them at each access, so an answer stored by Confirm() shows at once. With nothing
    // stored, the first property is false, since the fallback is left out, and the second is true.
    c.staticProperty("IsPrivacyShown", +[] { return GameConsent::IsPrivacyShown(app::TheApp().GetPreferences()); });
    c.staticProperty("IsAdsIdAgree", +[] { return GameConsent::IsAdsIdAgree(app::TheApp().GetPreferences()); });
}

void DescribePlayerId() {
    Class<IPlayerIdHolder> holder("Game.IPlayerIdHolder");
    // Given a getter only, so the ID can't be set through the description.
    holder.property("Id", &IPlayerIdHolder::Id);
}

void DescribeTaptic() {
    // An enumerator added to TapticFeedback needs its own line here, or the description won't know
    // its name.
    Enumeration<TapticFeedback> taptic("Game.TapticFeedback");
    taptic.value("Default", TapticFeedback::Default);
    taptic.value("Failure", TapticFeedback::Failure);
    taptic.value("Heavy", TapticFeedback::Heavy);
    taptic.value("Light", TapticFeedback::Light);
    taptic.value("Medium", TapticFeedback::Medium);
    taptic.value("Selection", TapticFeedback::Selection);
    taptic.value("Success", TapticFeedback::Success);
    taptic.value("Vibrate", TapticFeedback::Vibrate);
    taptic.value("Warning", TapticFeedback::Warning);
    Class<ITapticHelper> phone("Game.ITapticHelper");
    phone.method("Play", &ITapticHelper::Play);
}

}  // namespace

// Run this before the types are used through their descriptions. MakeGameOptions(), for example,
// reads stored JSON into a struct whose keys are declared only in DescribeGameOptions().
void DescribeSettings() {
    DescribeAds();
    DescribeConsent();
    DescribeGameOptions();
    DescribePlayerId();
    DescribeShop();
    DescribeProgramsOwn();
    DescribeTaptic();
    GameRemoteConfig::Describe();
    BalanceInfoProvider::Describe();
    TimeFormatLocStrings::Describe();
    Tools::Describe();
}
