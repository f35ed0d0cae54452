// The JSON values of the remote configuration, and their defaults.
#pragma once
#include <optional>
#include <string>
#include <vector>

namespace Game {

struct RateUsRemoteConfig {
    int CanShow = 0;  // 1: yes
    int StartLevel = 0;
    int Diamonds = 0;
    static const RateUsRemoteConfig Default;
};

struct ANRSupervisorRemoteConfig {  // milliseconds
    int CheckInterval = 0, WarningTimeout = 0, AnrTimeout = 0, MaxTimeout = 0;
    static const ANRSupervisorRemoteConfig Default;
};

struct WinBuyEnergySettings {
    int AmountEnergy = 0;
    int DailyCapacity = 0;
};
struct AdsBubbleRemoteConfig {
    int Active = 0;
    int MaximumPrice = 0;  // of bubbles that an ad can open
    int DailyCapacity = 0;
    int StartLevel = 0;
};
struct RewardedAdsRemoteConfig {
    WinBuyEnergySettings BuyEnergySettings;
    std::optional<AdsBubbleRemoteConfig> OpenBubbleSettings;  // without these, there are no bubbles
    static const RewardedAdsRemoteConfig Default;
};

struct InterstitialAdsRemoteConfig {
    int Active = 0;
    int StartLevel = 0;
    int SessionStartCooldown = 0;  // seconds
    int DecorWaypoint = 0;
    int CompleteTask = 0;
    static const InterstitialAdsRemoteConfig Default;
};

struct AppUpdateRemoteConfig {
    bool ForceUpdate = false;
    std::string VersionToUpdate;
    static AppUpdateRemoteConfig Default();  // no newer than the running version
};

struct EnergyRemoteConfig {
    int FillTime = 0;            // seconds per point
    std::vector<int> PriceList;  // in diamonds, for the first refill of a day, the second ...
    static const EnergyRemoteConfig Default;
};

struct EventEnergyRemoteConfig {
    std::string Sku;  // product ID in the store; empty if none
    int SkuAmount = 0;
    std::vector<int> PriceList;
    static const EventEnergyRemoteConfig Default;
};

struct PaymentSystemRemoteConfig {
    std::string Provider, Country, Locale, Currency;
};

void DescribeSettings();

}  // namespace Game
