/*
 * Answers questions about bubbles from a copy of the remote settings, which is read at
 * construction and again whenever a new configuration is activated. The bank manager keeps the
 * count of ad openings, so this class holds no counter of its own.
 */
#include "game/merge_screen/ads_bubble.h"

#include "engine/core/container.h"
#include "game/economy/player_game.h"
#include "game/settings/remote_config.h"
#include "game/shop/bank_manager.h"

namespace Game::MergeGames {
namespace {

constexpr auto openedByAds = IBankManager::Counter::OpenBubbleAd;

}  // namespace

AdsBubbleController::AdsBubbleController() {
    ReadSettings();
    Container::Get<IGameRemoteConfig>()->OnActivateNewConfig.Add(*this, &AdsBubbleController::ReadSettings);
}

void AdsBubbleController::ReadSettings() {
    const auto ads = Container::Get<IGameRemoteConfig>()->GetModel("r_ads", RewardedAdsRemoteConfig::Default);
    settings_ = ads.OpenBubbleSettings;
}

bool AdsBubbleController::CanShowBubbles() const {
    // Without bubble settings the answer is no. A player exactly at StartLevel already qualifies.
    return settings_ && Container::Get<IPlayerGame>()->XpPointsHandler().Level() >= settings_->StartLevel;
}

bool AdsBubbleController::CanOpenBubbleByAds(int bubblePrice) const {
    // CanShowBubbles comes first because it also proves that settings_ has a value. A price equal
    // to MaximumPrice is accepted.
    if (!CanShowBubbles() || settings_->Active < 1 || bubblePrice > settings_->MaximumPrice) return false;
    // With a capacity of 3, counts 0, 1 and 2 pass and 3 is refused.
    return Container::Get<IBankManager>()->GetCount(openedByAds) < settings_->DailyCapacity;
}

void AdsBubbleController::OpenBubbleByAds() {
    // The limit isn't checked here, so callers need to ask CanOpenBubbleByAds before the ad.
    const auto bank = Container::Get<IBankManager>();
    bank->SetCount(openedByAds, bank->GetCount(openedByAds) + 1);
}

}  // namespace Game::MergeGames
