// Models of the remote configuration's JSON values, with the defaults of the game.
#pragma once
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
    int MaximumPrice = 0;  // of a bubble that an ad opens
    int DailyCapacity = 0;
    int StartLevel = 0;
};
struct RewardedAdsRemoteConfig {
    WinBuyEnergySettings BuyEnergySettings;
    AdsBubbleRemoteConfig OpenBubbleSettings;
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
    static AppUpdateRemoteConfig Default();  // nothing newer than what runs
};

struct EnergyRemoteConfig {
    int FillTime = 0;            // seconds for a point
    std::vector<int> PriceList;  // diamonds for the first refill of a day, the second ...
    static const EnergyRemoteConfig Default;
};

struct EventEnergyRemoteConfig {
    std::string Sku;  // a product of the store; empty: none
    int SkuAmount = 0;
    std::vector<int> PriceList;
    static const EventEnergyRemoteConfig Default;
};

struct PaymentSystemRemoteConfig {
    std::string Provider, Country, Locale, Currency;
};

void DescribeSettings();

}  // namespace Game
