#include "game/merge_screen/ads_bubble.h"

#include "engine/core/container.h"
#include "game/ads/ads.h"
#include "game/economy/player_game.h"
#include "game/settings/remote_config.h"
#include "game/shop/bank_manager.h"

namespace Game::MergeGames {
namespace {

using DeduzUrazod::Container;
constexpr auto openedByAds = IBankManager::Counter::OpenBubbleAd;

}  // namespace

AdsBubbleController::AdsBubbleController() {
    ReadSettings();
    std::shared_ptr<IGameRemoteConfig> config;
    if (Container::TryGet(config)) config->OnActivateNewConfig.Add(*this, &AdsBubbleController::ReadSettings);
}

void AdsBubbleController::ReadSettings() {
    std::shared_ptr<IGameRemoteConfig> config;
    const RewardedAdsRemoteConfig& usual = RewardedAdsRemoteConfig::Default;
    settings_ = (Container::TryGet(config) ? config->GetModel("r_ads", usual) : usual).OpenBubbleSettings;
}

bool AdsBubbleController::CanShowBubbles() const {
    std::shared_ptr<IPlayerGame> player;
    return Container::TryGet(player) && player->XpPointsHandler().Level() >= settings_.StartLevel;
}

bool AdsBubbleController::CanOpenBubbleByAds(int bubblePrice) const {
    std::shared_ptr<IBankManager> bank;
    std::shared_ptr<IAdManager> ads;
    return CanShowBubbles() && settings_.Active > 0 && bubblePrice <= settings_.MaximumPrice &&
           Container::TryGet(bank) && bank->GetCount(openedByAds) < settings_.DailyCapacity && Container::TryGet(ads) &&
           ads->CanShowRewardedVideo();
}

void AdsBubbleController::OpenBubbleByAds() {
    std::shared_ptr<IBankManager> bank;
    if (Container::TryGet(bank)) bank->SetCount(openedByAds, bank->GetCount(openedByAds) + 1);
}

}  // namespace Game::MergeGames
