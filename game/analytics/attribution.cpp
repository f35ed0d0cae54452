/*
 * Opens the attribution service, passes the game's analytics events on to it, and turns the origin
 * it reports into an analytics event of the game. Outgoing events enter through Send, where those
 * with a product take the separate path of a purchase. Incoming news enters through OnNews, and
 * only a successful conversion goes further than the log. A hash in the preferences connects one
 * run with the next, so that a later start recognises an origin it has already passed on.
 */
#include "game/analytics/attribution.h"

#include <stdexcept>

#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/services/payments/in_app_product.h"
#include "engine/support/cloud_services.h"
#include "platform/app/app.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/digests/digests.h"
#include "platform/outside/environment.h"
#include "platform/preferences/preferences.h"
#include "platform/types/json.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("AppsFlyerAnalytics");
constexpr const char* reportedConversion = "appsflyer_attr_conv_event_hash";

}  // namespace

AppsFlyerAnalytics::AppsFlyerAnalytics(Preferences& preferences) : preferences_(preferences) {
    // A constructor can't wait, so Listen continues by itself and adds the listener once the cloud
    // services are ready.
    Listen().RunDetached();
    if (AppGlobal::IsSandbox()) attribution::SetDebug(true);
    attribution::Open(TheEnvironment().Key("attribution"));
    attribution::Start();
    log.Info("AppsFlyer SDK {}, ID {}", attribution::Version(), Id());
}

// A purchase leaves at once, so only the values that SendPurchase reads reach the service, not its
// other metrics and attributes.
void AppsFlyerAnalytics::Send(const AnalyticsEvent& event) {
    if (event.Product()) return SendPurchase(event);
    std::map<std::string, std::string> values;
    // Keeps at most five decimals and drops trailing zeros: 0.25 becomes "0.25", and 3 becomes
    // "3".
    for (const auto& [key, number] : event.Metrics()) values.emplace(key, Format("{0:0.#####}", number));
    for (const auto& [key, text] : event.Attributes()) {
        // Metrics are already in the map, and emplace doesn't overwrite, so a shared key shows up
        // here. The exception comes before anything is sent.
        if (!values.emplace(key, text).second)
            throw std::invalid_argument(fmt::format("{}: '{}' is both an attribute and a metric", event.Name(), key));
    }
    attribution::Send(event.Name(), values);
}

// Reports the price. For the web store, that is what remains after the store's share.
void AppsFlyerAnalytics::SendPurchase(const AnalyticsEvent& event) {
    constexpr double shareOfWebStore = 0.65;
    double price = event.Metric("Price");
    if (price <= 0) return log.Error("SendPurchaseEvent: Incorrect cost value {}", price);
    const std::string currency = event.Attribute("Currency");
    if (currency.empty()) return log.Error("SendPurchaseEvent: Currency value is null or empty");
    // A price of 10.00 is reported as "6.50"; other stores report the full price.
    if (event.Attribute("Store") == "xsolla") price *= shareOfWebStore;
    const std::string revenue = fmt::format("{:.2f}", price), sku = event.Product()->Sku();
    // Purchases in the sandbox are only logged, so tests don't count as revenue.
    if (!AppGlobal::IsSandbox()) {
        attribution::Send(
            "af_purchase",
            {{"af_currency", currency}, {"af_revenue", revenue}, {"af_quantity", "1"}, {"af_content_id", sku}});
    }
    log.Info("Purchase {} {} {}, transaction: {}", sku, currency, revenue, event.Attribute("PaymentId"));
}

// --- Events of the service

// Waits until the analytics services can receive the origin, which they are sent only once.
Task<> AppsFlyerAnalytics::Listen() {
    co_await Container::Get<ICloudServicesInitializator>()->IsInitialized();
    attribution::OnNews().Add(*this, &AppsFlyerAnalytics::OnNews);
}

void AppsFlyerAnalytics::OnNews(const attribution::News& news) {
    using Kind = attribution::News::Kind;
    switch (news.kind) {
        case Kind::Conversion: return OnConversion(news.text);
        case Kind::ConversionFailed: return log.Error("onConversionDataFail. {}", news.text);
        case Kind::Opened: return log.Info("onAppOpenAttribution. {}", news.text);
        case Kind::OpeningFailed: return log.Error("onAppOpenAttributionFailure. {}", news.text);
    }
}

// The service may report the origin again at each start; analytics receive each origin only once.
void AppsFlyerAnalytics::OnConversion(const std::string& text) {
    if (text.empty()) return log.Error("onConversionDataSuccess. conversionData is null or empty");
    AppsFlyerConversionModel model;
    try {
        const Json json = Json::Parse(text);
        // The text "null" is valid JSON but holds no data. Throwing takes it to the same log entry
        // as text that can't be parsed.
        if (json.IsNull()) throw std::invalid_argument("the conversion data is empty");
        model = {.Status = InLowerCase(json.TextOf("af_status")),
                 .Adset = json.TextOf("adset"),
                 .Campaign = json.TextOf("campaign"),
                 .MediaSource = json.TextOf("media_source")};
    } catch (const std::exception& error) {
        return LogException(error, "onConversionDataSuccess");
    }
    std::string source, campaign, adSet;
    if (model.Status == "organic") {
        // The model changes too, so listeners also see "organic" as the media source. Campaign and
        // ad set stay out of the hash and the event.
        source = model.MediaSource = model.Status;
    } else if (!model.Status.empty()) {
        // Lower case makes "Summer" and "summer" the same origin for the hash below.
        for (std::string* one : {&model.MediaSource, &model.Campaign, &model.Adset}) *one = InLowerCase(*one);
        source = model.MediaSource;
        campaign = model.Campaign;
        adSet = model.Adset;
    }
    if (const std::string all = campaign + source + adSet; !all.empty()) {
        // Campaign "summer", source "network" and ad set "a1" are hashed as "summernetworka1".
        // Changing this order or the lower case would change the hashes, and origins already
        // reported would be sent again.
        const std::string hash = digests::Hex(digests::Of(digests::Kind::Md5, all));
        if (preferences_.GetText(reportedConversion) == hash)
            return log.Info("onConversionDataSuccess. Skip \"attr_conversion\" event.");
        preferences_.SetText(reportedConversion, hash);
    }
    log.Info("onConversionDataSuccess. {}", text);
    AnalyticsEvent event("attr_conversion");
    if (!source.empty()) event.AddAttribute("zq_media_source", source);
    if (!campaign.empty()) event.AddAttribute("zq_campaign", campaign);
    Container::Get<IAnalyticsManager>()->Send(event);
    // Listeners also get the ad set, which the event lacks. A skipped origin has returned above
    // and doesn't reach them.
    OnConversionSuccess.Raise(model);
}

}  // namespace Game
