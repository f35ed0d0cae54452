// Advertisements: those that the player watches for a reward, and those that come between two things.
#pragma once
#include <string>

#include "platform/base/action.h"
#include "platform/base/event.h"
#include "platform/kits/ads.h"

namespace Game {

enum class AdType { Interstitial = 0, RewardedVideo = 1, Banner = 2 };

class IAdManager {
  public:
    virtual ~IAdManager() = default;
    virtual bool Enabled() const = 0;  // the service answers
    virtual void Init(float initDelayTimeSec) = 0;
    virtual bool CanShowRewardedVideo() const = 0;
    // Calls back whether the reward was earned.
    virtual void ShowRewardedVideo(const std::string& source, const Action<bool>& onComplete) = 0;

    Event<> OnRewardedVideoLoaded;
    // Each with the place in the game that asked for the ad. The news of one that failed have its error.
    Event<const std::string&, AdType> OnBeforeAdShow;
    Event<const std::string&, const ads::News&> OnInterstitialDisplayed, OnInterstitialFailed;
    Event<const std::string&, const ads::News&> OnRewardedVideoReward, OnRewardedVideoFailed;
};

enum class InterstitialPlace { DecorWaypoint = 0, TaskComplete = 1 };

class IInterstitialShowController {
  public:
    virtual ~IInterstitialShowController() = default;
    virtual bool NoPurchases() const = 0;
    // Goes on exactly once: after the ad, or at once when none is to be shown here.
    virtual void TryShowInterstitial(InterstitialPlace place, const Action<>& onComplete) = 0;
};

// There are no ads yet.
class SilentAdManager final : public IAdManager {
  public:
    bool Enabled() const override { return false; }
    void Init(float) override {}
    bool CanShowRewardedVideo() const override { return false; }
    void ShowRewardedVideo(const std::string&, const Action<bool>& onComplete) override { onComplete(false); }
};
class InterstitialShowController final : public IInterstitialShowController {
  public:
    bool NoPurchases() const override { return true; }
    void TryShowInterstitial(InterstitialPlace, const Action<>& onComplete) override { onComplete(); }
};

}  // namespace Game
