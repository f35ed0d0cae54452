// The rules for interstitials: they are only shown to players who never paid, from a level on, not right after the
// start of a session, and only at places that the remote config enables. Afterwards comes an offer to get rid of them.
#pragma once
#include <memory>
#include <utility>

#include "game/ads/ads.h"
#include "game/settings/remote_models.h"
#include "platform/base/owner.h"

namespace Game {

class InterstitialShowController final : public Owner, public IInterstitialShowController {
  public:
    InterstitialShowController();
    bool HasNeverPaid() const override;
    bool IsTime() const override;
    std::shared_ptr<InterstitialAdsRemoteConfig> Config() const override { return settings_; }
    void SetConfig(std::shared_ptr<InterstitialAdsRemoteConfig> config) override { settings_ = std::move(config); }
    void TryShowInterstitial(InterstitialPlace place, const Action<>& onComplete) override;

  private:
    void ReadSettings();

    std::shared_ptr<InterstitialAdsRemoteConfig> settings_;
};

// A startup step.
void RegisterInterstitials();

}  // namespace Game
