/*
 * Turns the events of ads into analytics events, metrics and player properties. There are two
 * independent sets of handlers: one reports what happens to an ad and counts rewards in the
 * preferences, the other keeps running totals of revenue in the local database. In both, a
 * rewarded ad counts when its reward is reported, an interstitial when it is displayed.
 */
#include "game/ads/ad_analytics.h"

#include "engine/core/analytics.h"
#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "game/ads/ads.h"
#include "game/analytics/providers.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/kits/analytics.h"
#include "platform/preferences/preferences.h"

namespace Game {
namespace {

using Revenue = std::shared_ptr<IAnalyticsProvider>;

void Send(AnalyticsEvent event) { Container::Get<IAnalyticsManager>()->Send(std::move(event)); }

AnalyticsEvent EventFor(const char* name, const std::string& source) {
    AnalyticsEvent event(name);
    return event.AddAttribute("entity_source", source);
}

void AddUnit(AnalyticsEvent& event, const ads::Info& info) {
    event.AddAttribute("ad_source", info.adNetwork);
    event.AddAttribute("ad_unit_name", info.adUnit).AddAttribute("ad_format", info.instanceName);
}

void ReportRequest(const std::string& source, AdType type) {
    // Without this check a banner would be reported as a rewarded ad, since the choice below knows
    // only two names.
    if (type == AdType::Banner) return LogError("Unknown ad type: Banner");
    Send(EventFor(type == AdType::Interstitial ? "ad_inter_requested" : "ad_rewarded_requested", source));
}

void ReportFailure(const char* name, const std::string& source, const AdError& error, const AdInfo& info) {
    AnalyticsEvent event = EventFor(name, source);
    if (info) AddUnit(event, *info);
    Send(event.AddAttribute("error_text", error.ToString()));
}

// Sends two events: one under `name` through the analytics manager, and "ad_impression" to
// `revenue` alone. Without info both still go out, but without network and value; info without
// revenue gives the value 0.
void ReportShown(const char* name, const std::string& source, const AdInfo& info, const Revenue& revenue) {
    AnalyticsEvent shown = EventFor(name, source), impression("ad_impression");
    impression.AddAttribute("ad_platform", "ironsource");
    if (info) {
        const double value = info->revenue.value_or(0);
        shown.AddAttribute("entity_id", info->adNetwork).AddMetric("entity_value", value);
        AddUnit(impression, *info);
        impression.AddAttribute("currency", "USD").AddMetric("entity_value", value);
    }
    Send(std::move(shown));
    if (revenue) revenue->Send(impression);
}

void CountReward(Preferences& preferences) {
    constexpr const char* key = "ad_rewarded_success_count";
    const int count = preferences.GetInt(key) + 1;
    preferences.SetInt(key, count);
    // The count rises by one per reward, so each milestone is passed once: the tenth reward sends
    // "mst_ads10", the eleventh nothing.
    if (count == 5 || count == 10 || count == 30) Send(AnalyticsEvent(fmt::format("mst_ads{}", count)));
}

// Negative revenue counts neither as money nor as an ad.
void Count(const ads::Info& info, bool isRewarded) {
    // Unknown revenue is taken as 0, so it adds an ad but no money and lowers the average below.
    const double revenue = info.revenue.value_or(0);
    metrics::SendAdRevenue(
        {.amount = revenue, .isRewarded = isRewarded, .network = info.adNetwork, .unit = info.adUnit});
    const std::string sumKey = isRewarded ? "p_ad_ltv" : "p_i_ad_ltv", countKey = isRewarded ? "p_ads" : "p_i_ads";
    // Sum and count are written in one unit of work to stay in step; the player properties follow
    // only after a successful commit.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    const double sum = DataAccess::GlobalValueGetAs<double>(sumKey) + std::max(revenue, 0.0);
    const int count = DataAccess::GlobalValueGetAs<int>(countKey) + (revenue >= 0 ? 1 : 0);
    DataAccess::GlobalValueSet(sumKey, sum);
    DataAccess::GlobalValueSet(countKey, count);
    if (!work.Commit()) return;
    SetPlayerProperty(sumKey, NumberToText(sum));
    SetPlayerProperty(countKey, fmt::to_string(count));
    // Average revenue per thousand ads: a sum of 0.06 from 4 ads gives 15.00. The count is still 0
    // if every ad so far had negative revenue.
    if (isRewarded && count > 0) SetPlayerProperty("p_ecpm", fmt::format("{:.2f}", sum * 1000 / count));
}

}  // namespace

void CountAdRevenue(AdEvents& ads) {
    ads.OnRewardedVideoReward.Add([](const std::string&, const AdReward&, const AdInfo& info) {
        if (info) Count(*info, true);
    });
    ads.OnInterstitialDisplayed.Add([](const std::string&, const AdInfo& info) {
        if (info) Count(*info, false);
    });
}

void SubscribeToAdManagerEvents(AdEvents& ads, Preferences& preferences, const Revenue& revenue) {
    using Source = const std::string&;
    using Error = const AdError&;
    using Info = const AdInfo&;
    ads.OnBeforeAdShow.Add(&ReportRequest);
    ads.OnInterstitialFailed.Add(
        [](Source source, Error error, Info info) { ReportFailure("ad_inter_error", source, error, info); });
    ads.OnRewardedVideoFailed.Add(
        [](Source source, Error error, Info info) { ReportFailure("ad_rewarded_error", source, error, info); });
    ads.OnInterstitialDisplayed.Add(
        [revenue](Source source, Info info) { ReportShown("ad_inter_displayed", source, info, revenue); });
    // The handlers share ownership of `revenue`, but hold the preferences only by address.
    ads.OnRewardedVideoReward.Add([revenue, preferences = &preferences](Source source, const AdReward&, Info info) {
        ReportShown("ad_rewarded_completed", source, info, revenue);
        CountReward(*preferences);
    });
}

}  // namespace Game
