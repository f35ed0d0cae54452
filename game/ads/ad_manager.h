// Shows ads through the device's ad service. The service outlives a run of the game; its events always reach the
// manager of the current run.
#pragma once
#include <optional>
#include <string>

#include "game/ads/ads.h"
#include "game/ads/game_pause.h"
#include "platform/base/task.h"
#include "platform/input/input.h"

namespace Game {

constexpr const char* LastAdTimeKey = "last_ad_time";  // global value: when the last ad ended, as Unix time

// Which kinds of ads are available, and which are loaded in advance.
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

    bool Begin(AdType type, const std::string& source);  // returns false while another ad is shown
    void End(bool wasShown);
    void Play(const AdCallbacks& callbacks);
    Task<> PlayRewarded(Action<bool> onComplete);
    void LoadNextInterstitial();
    Task<> LoadLater();

    void OnTouch(const Touch& touch);
    Task<> EndUnreported();
    void OnNews(const ads::News& news);

    const AdKinds kinds_;
    bool isStarted_ = false;
    std::optional<AdType> shown_;
    std::optional<GamePause> pause_;
    std::optional<double> requested_;  // when the service was asked to show the current ad
    Task<> unreportedEnd_;
    AdCallbacks callbacks_;              // of the current ad
    std::string sources_[2];             // source of the last ad by kind, whose reward may come late
    int loadFailures_ = 0, misses_ = 0;  // in a row
    Task<> nextLoad_;
};

}  // namespace Game
