// Determines where the installation came from: an ad, a campaign, or neither. The attribution service also receives all
// events, since it reports to campaigns which of their players stay and pay.
#pragma once
#include <string>

#include "engine/core/analytics.h"
#include "platform/kits/attribution.h"

namespace pond {
class Preferences;
}

namespace Game {

class InstallAttribution final : public Owner, public DeduzUrazod::IAnalyticsProvider {
  public:
    explicit InstallAttribution(Preferences& preferences);
    ~InstallAttribution() override { attribution::Stop(false); }
    void Send(const DeduzUrazod::AnalyticsEvent& event) override;

  private:
    Task<> Listen();
    void OnNews(const attribution::News& news);
    void OnConversion(const std::string& text);
    static void SendPurchase(const DeduzUrazod::AnalyticsEvent& event);

    Preferences& preferences_;
};

}  // namespace Game
