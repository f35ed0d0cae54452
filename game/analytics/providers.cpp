/*
 * Connects the game's events to outside services. RegisterAnalytics creates the manager and its
 * providers and puts them into the container, and RegisterSocialAnalytics adds one more provider
 * to that manager afterwards. Each provider here gets an event through Send and decides whether
 * its service receives it. Those for AppMetrica and Firebase start asynchronously and drop events
 * until isReady_ is set. The Firebase one also keeps properties of the player up to date, such as
 * the day, sessions, level and purchases.
 */
#include "game/analytics/providers.h"

#include "engine/core/app_global.h"
#include "engine/core/app_main.h"
#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/services/payments/in_app_product.h"
#include "engine/support/cloud_services.h"
#include "engine/time/session_manager.h"
#include "game/analytics/attribution.h"
#include "game/analytics/game_analytics_manager.h"
#include "game/economy/every_day_event.h"
#include "game/economy/lifetime_value.h"
#include "game/economy/ltv_helper.h"
#include "game/economy/player.h"
#include "game/settings/player_id.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/kits/analytics.h"
#include "platform/kits/phone.h"
#include "platform/kits/social.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace Game {
namespace {

constexpr int64_t secondsPerDay = 24 * 60 * 60;

// Puts attributes first and metrics after them into one list, without checking whether a key
// occurs in both.
EventValues ValuesOf(const AnalyticsEvent& event) {
    EventValues values;
    for (const auto& [key, text] : event.Attributes()) values.emplace_back(key, text);
    for (const auto& [key, number] : event.Metrics()) values.emplace_back(key, number);
    return values;
}

// For services that don't distinguish attributes and metrics: throws if a key is both.
EventValues DistinctValuesOf(const AnalyticsEvent& event) {
    for (const auto& [key, number] : event.Metrics()) {
        const auto isSame = [&](const auto& attribute) { return attribute.first == key; };
        if (std::ranges::any_of(event.Attributes(), isSame))
            throw std::invalid_argument(fmt::format("{}: '{}' is both an attribute and a metric", event.Name(), key));
    }
    return ValuesOf(event);
}

// Reports sessions, payments and errors.
class AppMetricaProvider final : public Owner, public IAnalyticsProvider {
  public:
    AppMetricaProvider() {
        // Static, so it outlives this object when the game restarts in place. The service is then
        // not activated again, and no second log listener is added, which would send each
        // exception twice.
        static bool isActive = false;
        const bool isFirst = !std::exchange(isActive, true);  // not a restart in place
        if (isFirst) {
            metrics::Activate({.key = TheEnvironment().Key("metrics")});
            // The listener captures nothing and has no owner, so it keeps working after this
            // provider is gone.
            AddLogListener([](const LogMessage& message) {
                if (message.kind == LogKind::Exception)
                    metrics::SendError(std::string(message.text), message.stack.ToText());
            });
        }
        const auto app = Container::Get<IAppMain>();
        app->OnApplicationPauseUnsafeEvent().AddListener({*this, [](bool isPaused) {
            if (isPaused)
                metrics::PauseSession();
            else
                metrics::ResumeSession();
        }});
        Begin(isFirst).RunDetached();
    }

    void Send(const AnalyticsEvent& event) override {
        // Events that come before Begin has passed its first wait are dropped, not queued.
        if (!isReady_) return;
        if (!event.Product()) return metrics::Send(event.Name(), DistinctValuesOf(event));
        // An event with a product is a payment and is sent as revenue instead of an ordinary
        // event. A price of 4.99 with a currency counts, while a price of 0, a missing currency or
        // the sandbox sends nothing at all.
        const double price = event.Metric("Price");
        const std::string currency = event.Attribute("Currency");
        if (AppGlobal::IsSandbox() || price <= 0 || currency.empty()) return;
        metrics::SendRevenue(price, currency, event.Product()->Sku());
    }

  private:
    Task<> Begin(bool isFirst) {
        co_await NextFrame();
        isReady_ = true;
        if (isFirst) {
            metrics::ResumeSession();
            // Only the first start reports the link that opened the app, so a restart in place
            // doesn't report it again.
            if (const std::string link = phone::StartLink(); !link.empty()) metrics::SendOpened(link);
        }
        metrics::SetUser(PlayerId(app::TheApp().GetPreferences()));
        // The id is only logged, and the provider is ready by now, so a failure costs no more than
        // a warning. Catching it here keeps the error from leaving the detached task.
        try {
            const std::string device = co_await metrics::GetDeviceId();
            LogInfo("AppMetricaProvider: DeviceId: {}", device);
        } catch (const KitError& error) {
            LogWarning("AppMetricaProvider: Can't get DeviceId. Code: {}", error.code);
        }
    }

    bool isReady_ = false;
};

// Passes on milestones only: "mst_level7" from SendNewLevelEvent goes through, "new_level"
// doesn't. While the service isn't open, events are dropped.
class FacebookAnalytics final : public IAnalyticsProvider {
  public:
    void Send(const AnalyticsEvent& event) override {
        if (social::IsOpen() && event.Name().starts_with("mst_")) social::Send(event.Name(), DistinctValuesOf(event));
    }
};

}  // namespace

void SetPlayerProperty(const std::string& name, std::string value) {
    constexpr size_t maxLength = 36;  // UTF-16 units
    // Keeps the end of a long value and marks the cut with a star. A value of 40 units loses its
    // first 5, and the star plus the remaining 35 make exactly 36.
    if (Utf16Length(value) > maxLength) value = "*" + std::string(Utf16Tail(value, maxLength - 1));
    analytics::SetProperty(name, value);
}

FirebaseAnalyticsProvider::FirebaseAnalyticsProvider() { Begin().RunDetached(); }

void FirebaseAnalyticsProvider::Send(const AnalyticsEvent& event) {
    // Payments are left out here, and so is anything sent before Begin has finished its setup.
    if (isReady_ && !event.Product()) analytics::Send(event.Name(), ValuesOf(event));
}

Task<> FirebaseAnalyticsProvider::Begin() {
    const bool isThere = co_await Container::Get<ICloudServicesInitializator>()->IsInitialized();
    // isReady_ stays false on this path, so Send ignores all events for the rest of this object's
    // life.
    if (!isThere) co_return LogError("FirebaseAnalyticsProvider: Not initialized.");
    analytics::SetCollecting(true);
    SetPlayerProperty("sign_up_method", "Google");
    analytics::SetUser(PlayerId(app::TheApp().GetPreferences()));
    analytics::SetSessionTimeOut(30 * 60);
    const std::string model = InLowerCase(TheEnvironment().device.model);
    SetPlayerProperty("p_device_model", model.empty() ? "unknown" : model);
    const auto sessions = Container::Get<ISessionManager>();
    const auto reportSession = [] {
        SetPlayerProperty("p_sessions", fmt::to_string(Container::Get<ISessionManager>()->SessionNumber()));
    };
    // Sets the number for the running session, since the listener below only hears of later ones.
    reportSession();
    sessions->OnNewSession().AddListener({*this, reportSession});
    SetPlayerProperty("p_sandbox", AppGlobal::IsSandbox() ? "1" : "0");
    // The loop in there never ends, so waiting for it would keep the lines below from being
    // reached.
    CountDays().RunDetached();
    ReportPurchases();
    // Set after the user and the properties above, so that the first events already go out with
    // them.
    isReady_ = true;
    LogInfo("FirebaseAnalyticsProvider: Initialized.");
    // FollowPlayer needs the player from the container, so it waits until the game is initialized.
    Container::Get<IAppMain>()->OnGameInitializedEvent().AddListener({*this, &FirebaseAnalyticsProvider::FollowPlayer});
}

Task<> FirebaseAnalyticsProvider::CountDays() {
    const DateTime now = TheEnvironment().UtcNow();
    installed_ = DataAccess::GlobalValueGetAs<int64_t>(InstallDateKey);
    if (installed_ <= 0) {  // missing or damaged
        SetPlayerProperty("custom_first_open", now.ToText("yyyyMMdd"));
        installed_ = now.UnixSeconds();
    }
    // Each session reports the day, too, since the wait below stands still while the device sleeps.
    Container::Get<ISessionManager>()->OnNewSession().AddListener({*this, &FirebaseAnalyticsProvider::ReportDay});
    for (;;) {
        ReportDay();
        // Sleeps until the next full day since the installation, not until midnight. If that was
        // 100000 seconds ago, 13600 seconds of the second day have passed and the wait is 72800.
        co_await RealSeconds(static_cast<double>(secondsPerDay - (UnixNow() - installed_) % secondsPerDay));
    }
}

void FirebaseAnalyticsProvider::ReportDay() {
    const int64_t day = (UnixNow() - installed_) / secondsPerDay;
    // The loop and each new session both come here. The exchange stores the day and compares it
    // with the former one, so the property is set only when the day has changed.
    if (std::exchange(reportedDay_, day) != day) SetPlayerProperty("p_day", fmt::to_string(day));
}

void FirebaseAnalyticsProvider::ReportPurchases() {
    const auto purchases = Container::Get<ILtvHelper>();
    // The value is kept in hundredths: 1250 is reported as "12.5".
    SetPlayerProperty("p_iap_ltv", fmt::to_string(static_cast<float>(purchases->LifetimeValue()) / 100));
    SetPlayerProperty("p_iaps", fmt::to_string(purchases->PurchasesCount()));
}

void FirebaseAnalyticsProvider::FollowPlayer() {
    Container::Get<IPlayerGame>()->XpPointsHandler().OnLevelChanged.Add(
        *this, [](int level) { SetPlayerProperty("p_level", fmt::to_string(level)); });
    // The new value is ignored, because ReportPurchases reads both the sum and the number of
    // purchases again.
    Container::Get<ILtvHelper>()->OnValueChanged.Add(*this, [this](int64_t) { ReportPurchases(); });
    Container::Get<IEveryDayEvent>()->AddListener("FirebaseAnalyticsProvider", {*this, [] {
        const int days = static_cast<int>(Container::Get<ILtvHelper>()->GetDaysSinceLastPurchase());
        // For 0 or fewer days nothing is set, and the property keeps its former value.
        if (days > 0) SetPlayerProperty("p_days_iap", fmt::to_string(days));
    }});
}

void RegisterAnalytics() {
    // One object serves both interfaces, so events sent through either reach the same providers.
    const auto manager = Make<GameAnalyticsManager>(PlayerId(app::TheApp().GetPreferences()), AppGlobal::IsSandbox());
    Container::Register<IAnalyticsManager>(manager);
    Container::Register<IGameAnalyticsManager>(manager);
    // Must be registered before the Firebase provider is created, since its Begin reads the
    // purchases from it.
    Container::Register<ILtvHelper>(std::make_shared<LtvHelper>());
    manager->Register(Make<AppMetricaProvider>());
    const auto events = Make<FirebaseAnalyticsProvider>();
    Container::Register<IAnalyticsProvider>(events);  // for events that only this provider receives
    manager->Register(events);
    const auto origin = Make<AppsFlyerAnalytics>(app::TheApp().GetPreferences());
    Container::Register<IAppsFlyerAnalytics>(origin);
    manager->Register(origin);
    // Once it is known where the player came from, this is stored as properties in Firebase. The
    // provider is the listener's owner here.
    origin->OnConversionSuccess.Add(*events, [](const AppsFlyerConversionModel& model) {
        const std::pair<const char*, const std::string&> properties[] = {
            {"p_mediasource", model.MediaSource}, {"p_campaign", model.Campaign}, {"p_adset", model.Adset}};
        for (const auto& [property, value] : properties) {
            // A part that is empty is skipped, so it doesn't overwrite a value that was set
            // before.
            if (!value.empty()) SetPlayerProperty(property, value);
        }
    });
}

// Has to run after RegisterAnalytics, which puts the manager into the container.
void RegisterSocialAnalytics() { Container::Get<IAnalyticsManager>()->Register(std::make_shared<FacebookAnalytics>()); }

}  // namespace Game
