#pragma once
#include <memory>
#include <string>

#include "game/events/marathons/marathon_event.h"

namespace Game::GameEvents {

// Film Night: each rewarded ad brings the next reward, with a pause of a minute between two ads. All remaining rewards
// can also be bought together.
class GameEventAdsMarathonInfo final : public MarathonEvent {
  public:
    GameEventAdsMarathonInfo() : MarathonEvent("event_ads_marathon") {}
    const std::string& Sku() const { return sku_; }

    // Shows a rewarded ad, and then grants the next reward, whether or not the event's window is still open. The run
    // doesn't end during the ad, even if its time is over.
    void WatchAd();
    bool IsAdShowing() const { return isAdShowing_; }
    Event<bool> OnAdEnded;  // whether it brought a reward
    IScheduledTimer& AdPause() const { return *pause_; }
    static void Describe();

  protected:
    const char* WindowName() const override { return "WinAdsMarathon"; }
    void ReadSettings() override;
    void OnTimerFinish() override;

  private:
    void OnWatched(bool isWatched);

    std::string sku_;
    std::shared_ptr<IScheduledTimer> pause_;
    bool isAdShowing_ = false;
};

}  // namespace Game::GameEvents
