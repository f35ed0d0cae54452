// The rules for ads that come by themselves: only to players who never paid, from a level on, not right after the
// beginning, and only at the places that the remote configuration names. Afterwards comes an offer to be rid of them.
#pragma once
#include "game/ads/ads.h"
#include "game/settings/remote_models.h"
#include "platform/base/owner.h"

namespace Game {

class InterstitialShowController final : public Owner, public IInterstitialShowController {
  public:
    InterstitialShowController();
    bool NoPurchases() const override;
    void TryShowInterstitial(InterstitialPlace place, const Action<>& onComplete) override;

  private:
    bool IsTime() const;
    void ReadSettings();

    InterstitialAdsRemoteConfig settings_;
};

// A step of the start.
void RegisterInterstitials();

}  // namespace Game
