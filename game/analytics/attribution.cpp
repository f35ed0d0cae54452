#include "game/analytics/attribution.h"

#include <tuple>

#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/services/payments/in_app_product.h"
#include "game/analytics/providers.h"
#include "platform/app/app.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/digests/digests.h"
#include "platform/kits/cloud.h"
#include "platform/outside/environment.h"
#include "platform/preferences/preferences.h"
#include "platform/types/json.h"

using namespace DeduzUrazod;

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("AppsFlyerAnalytics");
constexpr const char* reportedConversion = "appsflyer_attr_conv_event_hash";

std::string Read(const Json& conversion, const char* name) {
    std::string text = conversion.TextOf(name);
    std::ranges::transform(text, text.begin(), LowerCase);
    return text;
}

}  // namespace

InstallAttribution::InstallAttribution(Preferences& preferences) : preferences_(preferences) {
    Listen().RunDetached();
    if (AppGlobal::IsSandbox()) attribution::SetDebug(true);
    attribution::Open(TheEnvironment().Key("attribution"));
    attribution::Start();
    log.Info(fmt::format("AppsFlyer SDK {}, ID {}", attribution::Version(), attribution::InstallId()));
}

void InstallAttribution::Send(const AnalyticsEvent& event) {
    if (event.Product()) return SendPurchase(event);
    std::map<std::string, std::string> values;
    for (const auto& [key, number] : event.Metrics()) values.emplace(key, Format("{0:0.#####}", number));
    for (const auto& [key, text] : event.Attributes()) {
        if (!values.emplace(key, text).second)
            throw std::invalid_argument(fmt::format("{}: '{}' is both an attribute and a metric", event.Name(), key));
    }
    attribution::Send(event.Name(), values);
}

// Reports the price. For the web store, that is what remains after the store's share.
void InstallAttribution::SendPurchase(const AnalyticsEvent& event) {
    constexpr double shareOfWebStore = 0.65;
    double price = event.Metric("Price");
    if (price <= 0) return log.Error(fmt::format("SendPurchaseEvent: Incorrect cost value {}", price));
    const std::string currency = event.Attribute("Currency");
    if (currency.empty()) return log.Error("SendPurchaseEvent: Currency value is null or empty");
    if (event.Attribute("Store") == "xsolla") price *= shareOfWebStore;
    const std::string revenue = fmt::format("{:.2f}", price), sku = event.Product()->Sku();
    if (!AppGlobal::IsSandbox()) {
        attribution::Send(
            "af_purchase",
            {{"af_currency", currency}, {"af_revenue", revenue}, {"af_quantity", "1"}, {"af_content_id", sku}});
    }
    log.Info(fmt::format("Purchase {} {} {}, transaction: {}", sku, currency, revenue, event.Attribute("PaymentId")));
}

// --- Events of the service

// Waits until the analytics services can receive the origin, which they are sent only once.
Task<> InstallAttribution::Listen() {
    co_await cloud::Check();
    attribution::OnNews().Add(*this, &InstallAttribution::OnNews);
}

void InstallAttribution::OnNews(const attribution::News& news) {
    using Kind = attribution::News::Kind;
    switch (news.kind) {
        case Kind::Conversion: return OnConversion(news.text);
        case Kind::ConversionFailed: return log.Error("onConversionDataFail. " + news.text);
        case Kind::Opened: return log.Info("onAppOpenAttribution. " + news.text);
        case Kind::OpeningFailed: return log.Error("onAppOpenAttributionFailure. " + news.text);
    }
}

// The service may report the origin again at each start; analytics receive each origin only once.
void InstallAttribution::OnConversion(const std::string& text) {
    if (text.empty()) return log.Error("onConversionDataSuccess. conversionData is null or empty");
    Json conversion;
    try {
        conversion = Json::Parse(text);
    } catch (const std::exception& error) {
        return LogException(error, "onConversionDataSuccess");
    }
    const std::string status = Read(conversion, "af_status");
    std::string source, campaign, adSet;
    if (status == "organic") {
        source = status;
    } else if (!status.empty()) {
        source = Read(conversion, "media_source");
        campaign = Read(conversion, "campaign");
        adSet = Read(conversion, "adset");
    }
    if (const std::string all = campaign + source + adSet; !all.empty()) {
        const std::string hash = digests::Hex(digests::Of(digests::Kind::Md5, all));
        if (preferences_.GetText(reportedConversion) == hash)
            return log.Info("onConversionDataSuccess. Skip \"attr_conversion\" event.");
        preferences_.SetText(reportedConversion, hash);
    }
    log.Info("onConversionDataSuccess. " + text);
    AnalyticsEvent event("attr_conversion");
    if (!source.empty()) event.AddAttribute("zq_media_source", source);
    if (!campaign.empty()) event.AddAttribute("zq_campaign", campaign);
    Container::Get<IAnalyticsManager>()->Send(event);
    // Unlike the event, the properties also contain the campaign of an organic installation.
    const std::tuple<const char*, std::string, const char*> properties[] = {
        {"p_mediasource", source, "media_source"}, {"p_campaign", campaign, "campaign"}, {"p_adset", adSet, "adset"}};
    for (const auto& [property, reported, name] : properties) {
        const std::string value = reported.empty() ? conversion.TextOf(name) : reported;
        if (!value.empty()) SetPlayerProperty(property, value);
    }
}

}  // namespace Game
