#include "game/ads/ads.h"
#include "platform/types/describe.h"

void DescribeAds() {
    using Game::IAdManager;
    using Show = void(const std::string&, const Action<bool>&);
    Enumeration<Game::AdType> type("DeduzUrazod.Ads.AdType");
    type.value("Interstitial", Game::AdType::Interstitial);
    type.value("RewardedVideo", Game::AdType::RewardedVideo);
    type.value("Banner", Game::AdType::Banner);
    Class<IAdManager> c("DeduzUrazod.Ads.IAdManager");
    c.property("Enabled", &IAdManager::Enabled);
    c.method("Init", &IAdManager::Init);
    c.field("InterstitialPlacementId", &IAdManager::InterstitialPlacementId);
    c.field("RewardedVideoPlacementId", &IAdManager::RewardedVideoPlacementId);
    c.property("CanShowRewardedVideo", &IAdManager::CanShowRewardedVideo);
    c.property("IsRewardedVideoCapped", &IAdManager::IsRewardedVideoCapped);
    c.method<Show>("ShowRewardedVideo", &IAdManager::ShowRewardedVideo);
    c.method("LoadRewardedVideo", &IAdManager::LoadRewardedVideo);
    c.property("CanShowInterstitial", &IAdManager::CanShowInterstitial);
    c.property("IsInterstitialCapped", &IAdManager::IsInterstitialCapped);
    c.method<Show>("ShowInterstitial", &IAdManager::ShowInterstitial);
    c.method("LoadInterstitial", &IAdManager::LoadInterstitial);
    c.field("OnInitStart", &IAdManager::OnInitStart);
    c.field("OnInitComplete", &IAdManager::OnInitComplete);
    c.field("OnBeforeAdShow", &IAdManager::OnBeforeAdShow);
    c.field("OnAfterAdShow", &IAdManager::OnAfterAdShow);
    c.field("OnInterstitialLoaded", &IAdManager::OnInterstitialLoaded);
    c.field("OnRewardedVideoLoaded", &IAdManager::OnRewardedVideoLoaded);
}
