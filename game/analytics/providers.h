// The services that receive analytics. Each gets every event of the analytics manager and sends on what it needs.
#pragma once
#include <cstdint>
#include <string>

#include "engine/core/analytics.h"
#include "platform/base/task.h"

namespace Game {

// A startup step: creates the analytics manager with the providers that are there from the beginning: metrics, event
// analytics with player properties, and install attribution.
void RegisterAnalytics();
// To be called after the player's consent: reports milestones to the social network.
void RegisterSocialAnalytics();

// Sets a property of the player in event analytics. A text that is too long is cut to its end.
void SetPlayerProperty(const std::string& name, std::string value);

// The provider for events and player properties. Events sent before it is ready are dropped.
class FirebaseAnalyticsProvider final : public Owner, public IAnalyticsProvider {
  public:
    FirebaseAnalyticsProvider();
    void Send(const AnalyticsEvent& event) override;

  private:
    Task<> Begin();
    Task<> CountDays();
    void ReportDay();
    void ReportPurchases();
    void FollowPlayer();

    bool isReady_ = false;
    int64_t installed_ = 0;  // Unix time in seconds
    int64_t reportedDay_ = -1;
};

}  // namespace Game
