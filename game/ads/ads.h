// Ads: rewarded ads, which the player watches for a reward, and interstitials, which appear between two parts of the
// game. Only one is shown at a time, and the game is paused meanwhile.
//     ads->ShowRewardedVideo("energy_ad_watch", {*this, &WinBuyEnergy::OnWatched});
#pragma once
#include <fmt/format.h>

#include <memory>
#include <optional>
#include <string>

#include "engine/core/events.h"
#include "platform/base/action.h"
#include "platform/base/event.h"
#include "platform/kits/ads.h"

namespace Game {

struct InterstitialAdsRemoteConfig;

enum class AdType { Interstitial = 0, RewardedVideo = 1, Banner = 2 };

// Callbacks for everything that can happen to one ad. Each is called at most once.
struct AdCallbacks {
    Action<> onShow, onFail, onClicked, onReward, onHide;
};

struct AdError {
    int code = 0;
    std::string message;
    std::string ToString() const { return fmt::format("{} : {}", code, message); }
};
// Both are missing if the service doesn't report them.
using AdInfo = std::optional<ads::Info>;
using AdReward = std::optional<ads::Reward>;

// Events of all ads, with the place in the game that requested each.
struct AdEvents {
    Event<const std::string&, AdType> OnBeforeAdShow;
    // Follows each OnBeforeAdShow. The last argument is true if the ad was shown and closed.
    Event<const std::string&, AdType, bool> OnAfterAdShow;

    Event<const AdInfo&> OnInterstitialLoaded, OnRewardedVideoLoaded;
    Event<const std::string&, const AdInfo&> OnInterstitialDisplayed, OnInterstitialHidden, OnInterstitialClicked;
    Event<const std::string&, const AdInfo&> OnRewardedVideoDisplayed, OnRewardedVideoHidden;
    Event<const std::string&, const AdError&, const AdInfo&> OnInterstitialFailed, OnRewardedVideoFailed;
    Event<const std::string&, const AdReward&, const AdInfo&> OnRewardedVideoClicked, OnRewardedVideoReward;
};

class IAdManager : public AdEvents {
  public:
    virtual ~IAdManager() = default;
    virtual bool Enabled() const = 0;  // the service is ready
    // Starts the service after a delay, unless loading an ad or showing a rewarded one starts it earlier.
    virtual void Init(float initDelayTimeSec) = 0;
    Events::TavroOneTimeEvent<> OnInitStart, OnInitComplete;

    // Names under which the service counts and limits ads.
    std::string InterstitialPlacementId = "DefaultInterstitial", RewardedVideoPlacementId = "DefaultRewardedVideo";

    virtual bool CanShowRewardedVideo() const = 0;
    virtual bool IsRewardedVideoCapped() const = 0;  // the limit is reached for now
    // Waits some seconds for an ad, and shows a message if none comes. Calls `onComplete` once with whether the reward
    // was earned; at once with false while another ad is shown.
    virtual void ShowRewardedVideo(const std::string& source, const Action<bool>& onComplete) = 0;
    virtual void ShowRewardedVideo(const std::string& source, const AdCallbacks& callbacks) = 0;
    virtual void LoadRewardedVideo() = 0;  // at once, without waiting for the service's next retry

    virtual bool CanShowInterstitial() const = 0;
    virtual bool IsInterstitialCapped() const = 0;
    // Calls `onComplete` once with whether the ad was shown and closed; at once with false if there is none.
    virtual void ShowInterstitial(const std::string& source, const Action<bool>& onComplete) = 0;
    virtual void ShowInterstitial(const std::string& source, const AdCallbacks& callbacks) = 0;
    virtual void LoadInterstitial(bool useDelay) = 0;  // done automatically after each ad
};

enum class InterstitialPlace { DecorWaypoint = 0, TaskComplete = 1 };

class IInterstitialShowController {
  public:
    virtual ~IInterstitialShowController() = default;
    virtual bool HasNeverPaid() const = 0;
    virtual bool IsTime() const = 0;  // whether the player may see interstitials now, apart from the place
    virtual std::shared_ptr<InterstitialAdsRemoteConfig> Config() const = 0;
    virtual void SetConfig(std::shared_ptr<InterstitialAdsRemoteConfig> config) = 0;  // until new remote values arrive
    // Calls `onComplete` exactly once: after the ad, or at once if none is to be shown here.
    virtual void TryShowInterstitial(InterstitialPlace place, const Action<>& onComplete) = 0;
};

}  // namespace Game
