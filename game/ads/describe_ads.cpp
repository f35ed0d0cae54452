/*
 * Makes the ad manager, the data its events carry and the controller for interstitials available
 * to scripts. DescribeAds is the entry point: it describes the data types, opens one description
 * of IAdManager, and passes that by reference to two helpers, which add the members for each kind
 * of ad. No ad is shown or loaded here; where the C++ form of a member doesn't suit scripts, such
 * as a struct of callbacks, a small lambda adapts it.
 */
#include "game/ads/ads.h"
#include "game/settings/remote_models.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

using namespace Game;

namespace {

using Show = void(const std::string&, const Action<bool>&);
using Call = const Action<>&;

// The texts are the names that scripts see, and some differ from the members: abGroup appears as
// "ab", encryptedCpm as "encryptedCPM". A member can be renamed without touching its text, but a
// changed text breaks the scripts that use it.
void DescribeWhatServicesReport() {
    Enumeration<AdType> type("DeduzUrazod.Ads.AdType");
    type.value("Interstitial", AdType::Interstitial);
    type.value("RewardedVideo", AdType::RewardedVideo);
    // Completes AdType, although IAdManager has no method that shows a banner.
    type.value("Banner", AdType::Banner);
    Class<ads::Info> info("DeduzUrazod.Ads.AdInfo");
    info.property("auctionId", &ads::Info::auctionId);
    info.property("adUnit", &ads::Info::adUnit);
    info.property("country", &ads::Info::country);
    info.property("ab", &ads::Info::abGroup);
    info.property("segmentName", &ads::Info::segmentName);
    info.property("adNetwork", &ads::Info::adNetwork);
    info.property("instanceName", &ads::Info::instanceName);
    info.property("instanceId", &ads::Info::instanceId);
    info.property("revenue", &ads::Info::revenue);
    info.property("precision", &ads::Info::precision);
    info.property("lifetimeRevenue", &ads::Info::lifetimeRevenue);
    info.property("encryptedCPM", &ads::Info::encryptedCpm);
    Class<ads::Reward> reward("DeduzUrazod.Ads.AdReward");
    reward.property("placementName", &ads::Reward::placement);
    reward.property("rewardName", &ads::Reward::name);
    reward.property("rewardAmount", &ads::Reward::amount);
    Class<AdError> error("DeduzUrazod.Ads.AdError");
    error.property("Code", &AdError::code);
    error.property("Message", &AdError::message);
    // Code 3 with the message "no fill" gives "3 : no fill".
    error.method("ToString", &AdError::ToString);
}

void DescribeRewardedVideos(Class<IAdManager>& c) {
    c.field("RewardedVideoPlacementId", &IAdManager::RewardedVideoPlacementId);
    c.property("CanShowRewardedVideo", &IAdManager::CanShowRewardedVideo);
    c.property("IsRewardedVideoCapped", &IAdManager::IsRewardedVideoCapped);
    c.method("LoadRewardedVideo", &IAdManager::LoadRewardedVideo);
    // The method is overloaded, so its address alone would be ambiguous. Show is the signature
    // with a single callback and picks that version.
    c.method<Show>("ShowRewardedVideo", &IAdManager::ShowRewardedVideo);
    // Replaces the overload that takes AdCallbacks, a struct not described to scripts: they pass
    // five separate actions instead.
    c.method("ShowRewardedVideo", +[](IAdManager& ads, const std::string& source, Call onShow, Call onFail,
                                      Call onClicked, Call onReward, Call onHide) {
        // Filled by position, so the order must match the members of AdCallbacks. All five have
        // the same type, and the compiler wouldn't notice a swap.
        ads.ShowRewardedVideo(source, AdCallbacks{onShow, onFail, onClicked, onReward, onHide});
    });
    // The events are declared in the base AdEvents, so these expressions are pointers to members
    // of AdEvents, not of IAdManager; field() has to accept both.
    c.field("OnRewardedVideoLoaded", &IAdManager::OnRewardedVideoLoaded);
    c.field("OnRewardedVideoDisplayed", &IAdManager::OnRewardedVideoDisplayed);
    c.field("OnRewardedVideoClicked", &IAdManager::OnRewardedVideoClicked);
    c.field("OnRewardedVideoReward", &IAdManager::OnRewardedVideoReward);
    c.field("OnRewardedVideoHidden", &IAdManager::OnRewardedVideoHidden);
    c.field("OnRewardedVideoFailed", &IAdManager::OnRewardedVideoFailed);
}

void DescribeInterstitials(Class<IAdManager>& c) {
    c.field("InterstitialPlacementId", &IAdManager::InterstitialPlacementId);
    c.property("CanShowInterstitial", &IAdManager::CanShowInterstitial);
    c.property("IsInterstitialCapped", &IAdManager::IsInterstitialCapped);
    c.method("LoadInterstitial", &IAdManager::LoadInterstitial);
    c.method<Show>("ShowInterstitial", &IAdManager::ShowInterstitial);
    c.method("ShowInterstitial",
             +[](IAdManager& ads, const std::string& source, Call onShow, Call onFail, Call onClicked, Call onHide) {
        // Members are named here because onReward is left out: an interstitial earns nothing, and
        // a list by position would put onHide in its place.
        ads.ShowInterstitial(source, {.onShow = onShow, .onFail = onFail, .onClicked = onClicked, .onHide = onHide});
    });
    c.field("OnInterstitialLoaded", &IAdManager::OnInterstitialLoaded);
    c.field("OnInterstitialDisplayed", &IAdManager::OnInterstitialDisplayed);
    c.field("OnInterstitialClicked", &IAdManager::OnInterstitialClicked);
    c.field("OnInterstitialHidden", &IAdManager::OnInterstitialHidden);
    c.field("OnInterstitialFailed", &IAdManager::OnInterstitialFailed);

    Enumeration<InterstitialPlace> place("Game.Ads.InterstitialShowController.Place");
    place.value("DecorWaypoint", InterstitialPlace::DecorWaypoint);
    place.value("TaskComplete", InterstitialPlace::TaskComplete);
    Class<IInterstitialShowController> controller("Game.Ads.IInterstitialShowController");
    // Says nothing about the place, so even when it is true, TryShowInterstitial may show no ad at
    // a given one.
    controller.property("Active", &IInterstitialShowController::IsTime);
    controller.property("NoPurchases", &IInterstitialShowController::HasNeverPaid);
    controller.property("Config", &IInterstitialShowController::Config, &IInterstitialShowController::SetConfig);
    controller.method("TryShowInterstitial", &IInterstitialShowController::TryShowInterstitial);
}

}  // namespace

void DescribeAds() {
    DescribeWhatServicesReport();
    using Once = Events::ITavroOneTimeEvent<>;
    // Both helpers below extend this same object, so each member of IAdManager ends up in one
    // description.
    Class<IAdManager> c("DeduzUrazod.Ads.IAdManager");
    c.method("Init", &IAdManager::Init);
    // The return type is spelled out to hand scripts a reference to the manager's own event, seen
    // through its interface. Without it the lambda would return by value.
    c.property("OnInitStart", +[](IAdManager& ads) -> Once& { return ads.OnInitStart; });
    c.property("OnInitComplete", +[](IAdManager& ads) -> Once& { return ads.OnInitComplete; });
    c.property("Enabled", &IAdManager::Enabled);
    c.field("OnBeforeAdShow", &IAdManager::OnBeforeAdShow);
    c.field("OnAfterAdShow", &IAdManager::OnAfterAdShow);
    c.method("ShowDebugger", +[](IAdManager&) { LogWarning("AdManager: Not implemented"); });  // the service has none
    DescribeRewardedVideos(c);
    DescribeInterstitials(c);
}
