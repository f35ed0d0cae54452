/*
 * Holds the defaults of the remote settings as typed models and turns them into the pairs of key
 * and value with which the configuration starts.
 */
#include "game/settings/remote_models.h"

#include "game/settings/game_remote_config.h"
#include "platform/outside/environment.h"
#include "platform/types/json.h"

namespace Game {

const RateUsRemoteConfig RateUsRemoteConfig::Default{1, 7, 20};
const ANRSupervisorRemoteConfig ANRSupervisorRemoteConfig::Default{100, 3000, 4000, 4800};
// The values follow the order of the members: 25 energy with a daily capacity of 0, then bubbles
// that are active, cost at most 10, open 5 times a day and start at level 8.
const RewardedAdsRemoteConfig RewardedAdsRemoteConfig::Default{{25, 0}, AdsBubbleRemoteConfig{1, 10, 5, 8}};
const InterstitialAdsRemoteConfig InterstitialAdsRemoteConfig::Default{0, 8, 60, 0, 0};
const EnergyRemoteConfig EnergyRemoteConfig::Default{120, {20, 40}};
const EventEnergyRemoteConfig EventEnergyRemoteConfig::Default{"", 0, {20, 40}};
// A function, since it needs the running version: "1.2" gives "1.2.0".
AppUpdateRemoteConfig AppUpdateRemoteConfig::Default() { return {false, TheEnvironment().device.version + ".0"}; }

// All values are JSON objects except balance_name, which is plain text and must be read as such.
std::vector<std::pair<std::string, Value>> StartParameters() {
    const auto json = [](const auto& model) { return ToJson(model, JsonMembers::All); };
    return {
        {"rate_us_config", json(RateUsRemoteConfig::Default)},
        {"anr_watchdog", json(ANRSupervisorRemoteConfig::Default)},
        {"r_ads", json(RewardedAdsRemoteConfig::Default)},
        {"i_ads", json(InterstitialAdsRemoteConfig::Default)},
        {"app_update", json(AppUpdateRemoteConfig::Default())},
        {"balance_name", "a"},
        {"energy", json(EnergyRemoteConfig::Default)},
        {"event_energy", json(EventEnergyRemoteConfig::Default)},
        {"payment_system", json(PaymentSystemRemoteConfig())},
    };
}

}  // namespace Game
