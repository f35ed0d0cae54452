#include "game/analytics/game_analytics.h"
#include "game/analytics/player_activity_inspector.h"
#include "platform/types/describe.h"

using namespace Game;

void DescribeAnalytics() {
    Class<IGameAnalyticsManager> c("Game.IGameAnalyticsManager");
    c.method("CurrencyAddedEvent", &IGameAnalyticsManager::CurrencyAddedEvent);
    c.method("SpentEvent", &IGameAnalyticsManager::SpentEvent);
    c.method("GetCurrencyName", &IGameAnalyticsManager::GetCurrencyName);
    c.method("SendFixEvent", &IGameAnalyticsManager::SendFixEvent);
    c.method("SendMergeItemAddedEvent", &IGameAnalyticsManager::SendMergeItemAddedEvent);
    PlayerActivityInspector::Describe();
}
