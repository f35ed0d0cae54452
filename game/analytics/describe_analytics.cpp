/*
 * Gives scripts the game's analytics manager and a view of where the installation came from.
 * Sending an event and setting the log level are lambdas that go to IAnalyticsManager in the
 * container, while the other methods are bound directly. The attribution service is described by
 * its state and its one event, so scripts can read and listen but not send through it.
 */
#include "engine/core/analytics.h"
#include "engine/core/container.h"
#include "game/analytics/attribution.h"
#include "game/analytics/game_analytics_manager.h"
#include "game/analytics/player_activity_inspector.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

using namespace Game;

void DescribeAnalytics() {
    Class<IGameAnalyticsManager> c("Game.IGameAnalyticsManager");
    c.method("CurrencyAddedEvent", &IGameAnalyticsManager::CurrencyAddedEvent).optional();
    c.method("SpentEvent", &IGameAnalyticsManager::SpentEvent).optional();
    c.method("GetCurrencyName", &IGameAnalyticsManager::GetCurrencyName);
    c.method("SendPlayerNameChangedEvent", &IGameAnalyticsManager::SendPlayerNameChangedEvent);
    c.method("SendNewLevelEvent", &IGameAnalyticsManager::SendNewLevelEvent);
    c.method("SendFixEvent", &IGameAnalyticsManager::SendFixEvent).optional();
    c.method("SendMergeItemAddedEvent", &IGameAnalyticsManager::SendMergeItemAddedEvent).optional();
    // Takes a pointer because a script may pass null, which is logged under the manager's actual
    // class name instead of being dereferenced.
    c.method("Send", +[](IGameAnalyticsManager& self, const AnalyticsEvent* event) {
        if (!event) return LogError("{}: Event is null", ClassName(typeid(self)));
        Container::Get<IAnalyticsManager>()->Send(*event);  // the same object
    }).optional();
    c.method("SetLogLevel", +[](IGameAnalyticsManager&, AnalyticsLogLevel level) {
        Container::Get<IAnalyticsManager>()->SetLogLevel(level);  // the same object
    });
    // Scripts can't send events to this service alone, since it reports revenue to advertisers.
    Class<AppsFlyerConversionModel> model("Game.AppsFlyerConversionModel");
    model.property("Status", &AppsFlyerConversionModel::Status);
    model.property("Adset", &AppsFlyerConversionModel::Adset);
    model.property("Campaign", &AppsFlyerConversionModel::Campaign);
    model.property("MediaSource", &AppsFlyerConversionModel::MediaSource);
    Class<IAppsFlyerAnalytics> origin("Game.IAppsFlyerAnalytics");
    origin.property("IsAvailable", &IAppsFlyerAnalytics::IsAvailable);
    origin.property("Id", &IAppsFlyerAnalytics::Id);
    // Raised when a new origin arrives, which may be before a script listens.
    origin.field("OnConversionSuccess", &IAppsFlyerAnalytics::OnConversionSuccess);
    PlayerActivityInspector::Describe();
}
