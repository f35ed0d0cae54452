// The services that hear what the player does. Each gets every event of the analytics manager and picks what it counts.
#pragma once
#include "engine/core/analytics.h"
#include "platform/base/task.h"

namespace Game {

// A step of the start: the analytics manager with all who hear it from the beginning: metrics, event analytics with the
// facts about the player, and the origin of the installation.
void RegisterAnalytics();
// Behind the player's consent: the social network hears of milestones.
void RegisterSocialAnalytics();

// A fact about the player, for event analytics. Of a long text only the end fits.
void SetPlayerProperty(const std::string& name, std::string value);

// The service that keeps events and facts. What comes before it is ready is dropped.
class EventAnalytics final : public Owner, public DeduzUrazod::IAnalyticsProvider {
  public:
    EventAnalytics();
    void Send(const DeduzUrazod::AnalyticsEvent& event) override;

  private:
    Task<> Begin();
    Task<> CountDays();
    void TellPurchases();
    void FollowPlayer();

    bool isReady_ = false;
};

}  // namespace Game
