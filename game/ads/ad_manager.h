// The game's advertisements over the phone's service for them. The service goes on from one run to the next; what it
// tells always reaches the manager of this run.
#pragma once
#include <optional>

#include "game/ads/ads.h"
#include "game/ads/game_pause.h"
#include "platform/base/task.h"

namespace Game {

// Which ads there are, and of which the next one is loaded before anybody asks for it.
struct AdKinds {
    bool hasInterstitials = true, hasRewarded = true;
    bool loadsInterstitials = true, loadsRewarded = true;
};

class AdManager final : public Owner, public IAdManager {
  public:
    explicit AdManager(AdKinds kinds);

    bool Enabled() const override { return ads::IsOpen(); }
    void Init(float initDelayTimeSec) override;
    bool CanShowRewardedVideo() const override { return CanShow(ads::Kind::Rewarded); }
    bool IsRewardedVideoCapped() const override { return IsCapped(ads::Kind::Rewarded); }
    void ShowRewardedVideo(const std::string& source, const Action<bool>& onComplete) override;
    void ShowRewardedVideo(const std::string& source, const AdCallbacks& callbacks) override;
    void LoadRewardedVideo() override;
    bool CanShowInterstitial() const override { return CanShow(ads::Kind::Interstitial); }
    bool IsInterstitialCapped() const override { return IsCapped(ads::Kind::Interstitial); }
    void ShowInterstitial(const std::string& source, const Action<bool>& onComplete) override;
    void ShowInterstitial(const std::string& source, const AdCallbacks& callbacks) override;
    void LoadInterstitial(bool useDelay) override;

  private:
    bool Has(ads::Kind kind) const;
    bool CanShow(ads::Kind kind) const;
    bool IsCapped(ads::Kind kind) const;
    const std::string& PlacementOf(ads::Kind kind) const;
    Task<> StartLater(float seconds);
    Task<> Start();
    Task<> StartFor(ads::Kind kind);

    bool Begin(AdType type, const std::string& source);  // false: another ad is on
    void End(bool wasShown);
    void Play(const AdCallbacks& callbacks);
    Task<> PlayRewarded(Action<bool> onComplete);
    void LoadNextInterstitial();
    Task<> LoadLater();

    void OnNews(const ads::News& news);
    void Tell(Action<> AdCallbacks::* what);

    const AdKinds kinds_;
    bool isStarted_ = false;
    std::optional<AdType> shown_;
    std::optional<GamePause> pause_;
    AdCallbacks callbacks_;              // of the ad that is shown
    std::string sources_[2];             // by kind, of the last ad: its reward may come late
    int loadFailures_ = 0, misses_ = 0;  // in a row
    Task<> nextLoad_;
};

}  // namespace Game
