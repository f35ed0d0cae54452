/*
 * Decides whether an interstitial may interrupt the player, and hands control back through
 * onComplete. TryShowInterstitial checks the rules in IsTime, then the place, then the ad manager;
 * after an ad that was shown, onComplete is passed on to the offer window. The caller waits for
 * it, so each early exit must call it.
 */
#include "game/shop/interstitials.h"

#include "engine/core/container.h"
#include "engine/time/session_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/lifetime_value.h"
#include "game/economy/player_game.h"
#include "game/settings/remote_config.h"
#include "game/shop/win_offer_no_ads.h"

namespace Game {
namespace {

// Goes on at once without a pack or an open window, because no closing would then be reported.
void OfferNoAds(const Action<>& onClosed) {
    const auto pack =
        Container::Get<IBankManager>()->GetProductGroup<IStarterPackStoreGroup>(ProductGroupType::StarterPack);
    if (!pack) return onClosed();
    const auto window = Open<Windows::WinOfferNoAds>(pack);
    if (!window || window->IsClosing()) return onClosed();
    window->OnClosed.Add(onClosed);
}

}  // namespace

InterstitialShowController::InterstitialShowController() {
    Container::Get<IGameRemoteConfig>()->OnActivateNewConfig.Add(*this, &InterstitialShowController::ReadSettings);
    ReadSettings();
}

// Makes a new object each time: a pointer from Config() keeps the old values, and settings from
// SetConfig() are replaced.
void InterstitialShowController::ReadSettings() {
    settings_ = std::make_shared<InterstitialAdsRemoteConfig>(
        Container::Get<IGameRemoteConfig>()->GetModel("i_ads", InterstitialAdsRemoteConfig::Default));
}

bool InterstitialShowController::HasNeverPaid() const { return !Container::Get<ILtvHelper>()->HasPaid(); }

bool InterstitialShowController::IsTime() const {
    if (!HasNeverPaid() || !settings_->Active) return false;
    // Session time is in milliseconds, the setting in seconds: with a cooldown of 60, exactly
    // 60000 is still too early.
    constexpr int64_t second = 1000;
    const int64_t played = Container::Get<ISessionManager>()->SessionTime();
    const auto player = Container::Find<IPlayerGame>();  // null while scripts create their services
    return played > settings_->SessionStartCooldown * second && player &&
           player->XpPointsHandler().Level() >= settings_->StartLevel;
}

void InterstitialShowController::TryShowInterstitial(InterstitialPlace place, const Action<>& onComplete) {
    const bool isGarden = place == InterstitialPlace::DecorWaypoint;
    // Each place has its own setting, and only the value 1 enables it.
    if (!IsTime() || (isGarden ? settings_->DecorWaypoint : settings_->CompleteTask) != 1) return onComplete();
    const auto ads = Container::Get<IAdManager>();
    ads->Init(0);
    if (!ads->CanShowInterstitial() || ads->IsInterstitialCapped()) return onComplete();
    const Action<bool> onShown([onComplete](bool wasShown) {
        if (wasShown)
            OfferNoAds(onComplete);
        else
            onComplete();
    });
    ads->ShowInterstitial(isGarden ? "decor_waypoint" : "task_complete", onShown);
}

void RegisterInterstitials() { Container::Register<IInterstitialShowController>(Make<InterstitialShowController>()); }

}  // namespace Game
