// Determines where the installation came from: an ad, a campaign, or neither. The attribution service also receives all
// events, since it reports to campaigns which of their players stay and pay.
#pragma once
#include <string>

#include "engine/core/analytics.h"
#include "platform/base/event.h"
#include "platform/kits/attribution.h"

namespace pond {
class Preferences;
}

namespace Game {

// Where the installation came from. Unknown texts are empty.
struct AppsFlyerConversionModel {
    std::string Status, Adset, Campaign, MediaSource;
};

class IAppsFlyerAnalytics {
  public:
    virtual ~IAppsFlyerAnalytics() = default;
    virtual bool IsAvailable() const = 0;
    virtual std::string Id() const = 0;                          // of this installation
    Event<const AppsFlyerConversionModel&> OnConversionSuccess;  // raised once for each origin that the service reports
};

class AppsFlyerAnalytics final : public Owner, public IAppsFlyerAnalytics, public IAnalyticsProvider {
  public:
    explicit AppsFlyerAnalytics(Preferences& preferences);
    ~AppsFlyerAnalytics() override { attribution::Stop(false); }
    void Send(const AnalyticsEvent& event) override;
    bool IsAvailable() const override { return true; }
    std::string Id() const override { return attribution::InstallId(); }

  private:
    Task<> Listen();
    void OnNews(const attribution::News& news);
    void OnConversion(const std::string& text);
    static void SendPurchase(const AnalyticsEvent& event);

    Preferences& preferences_;
};

}  // namespace Game
