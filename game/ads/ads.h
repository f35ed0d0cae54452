// Advertisements: those that the player watches for a reward, and those that come between two things. One is shown at a
// time; around it the game stands still.
//     ads->ShowRewardedVideo("energy_ad_watch", {*this, &WinBuyEnergy::OnWatched});
#pragma once
#include <string>

#include "platform/base/action.h"
#include "platform/base/event.h"
#include "platform/kits/ads.h"

namespace Game {

enum class AdType { Interstitial = 0, RewardedVideo = 1, Banner = 2 };

// What became of one ad, for those who want to know all of it. Each is called once at most.
struct AdCallbacks {
    Action<> onShow, onFail, onClicked, onReward, onHide;
};

// What becomes of ads, with the place in the game that asked for each.
struct AdEvents {
    Event<const std::string&, AdType> OnBeforeAdShow;
    Event<const std::string&, AdType, bool> OnAfterAdShow;  // once for each of those: whether it was shown and closed

    Event<> OnInterstitialLoaded, OnRewardedVideoLoaded;
    Event<const std::string&, const ads::News&> OnInterstitialDisplayed, OnInterstitialHidden, OnInterstitialClicked,
        OnInterstitialFailed;
    Event<const std::string&, const ads::News&> OnRewardedVideoDisplayed, OnRewardedVideoHidden, OnRewardedVideoClicked,
        OnRewardedVideoFailed, OnRewardedVideoReward;
};

class IAdManager : public AdEvents {
  public:
    virtual ~IAdManager() = default;
    virtual bool Enabled() const = 0;  // the service answers
    // Starts the service after so many seconds, unless somebody starts it earlier. An ad that is asked for does it, too.
    virtual void Init(float initDelayTimeSec) = 0;
    Event<> OnInitStart, OnInitComplete;  // once a run

    // Under these names the service counts and limits what is shown.
    std::string InterstitialPlacementId = "DefaultInterstitial", RewardedVideoPlacementId = "DefaultRewardedVideo";

    virtual bool CanShowRewardedVideo() const = 0;
    virtual bool IsRewardedVideoCapped() const = 0;  // shown often enough for now
    // Waits some seconds for a film, and tells the player when there is none. Calls back once, whether the reward was
    // earned; at once with false while another ad is shown.
    virtual void ShowRewardedVideo(const std::string& source, const Action<bool>& onComplete) = 0;
    virtual void ShowRewardedVideo(const std::string& source, const AdCallbacks& callbacks) = 0;
    virtual void LoadRewardedVideo() = 0;  // at once, where the service would still wait before it tries again

    virtual bool CanShowInterstitial() const = 0;
    virtual bool IsInterstitialCapped() const = 0;
    // Calls back once, whether it was shown and closed; at once with false when there is none.
    virtual void ShowInterstitial(const std::string& source, const Action<bool>& onComplete) = 0;
    virtual void ShowInterstitial(const std::string& source, const AdCallbacks& callbacks) = 0;
    virtual void LoadInterstitial(bool useDelay) = 0;  // each ad that was shown does it by itself
};

enum class InterstitialPlace { DecorWaypoint = 0, TaskComplete = 1 };

class IInterstitialShowController {
  public:
    virtual ~IInterstitialShowController() = default;
    virtual bool NoPurchases() const = 0;
    // Goes on exactly once: after the ad, or at once when none is to be shown here.
    virtual void TryShowInterstitial(InterstitialPlace place, const Action<>& onComplete) = 0;
};

}  // namespace Game
