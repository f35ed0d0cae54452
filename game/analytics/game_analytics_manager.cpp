/*
 * Builds the game's own events from typed calls and hands them to Send of the base class. Each
 * public method first checks its arguments, then fills an event with the details that belong to it
 * alone. Complete adds what all events share: the player, the session, the balances and the scene.
 * The constructor also arranges for two events to be sent without a caller, when the player's name
 * or level changes.
 */
#include "game/analytics/game_analytics_manager.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/time/session_manager.h"
#include "game/economy/player_game.h"
#include "game/settings/balance_info.h"
#include "platform/app/app.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("GameAnalyticsManager");

bool IsGood(int64_t quantity) {
    if (quantity < 1) log.Error("Incorrect quantity \"{}\"", quantity);
    return quantity >= 1;
}

// Keeps an event with a missing reason countable instead of dropping it. The operation and
// argument go only into the log, to show which call passed the empty text.
std::string Named(const std::string& text, std::string_view operation, std::string_view argument) {
    if (!text.empty()) return text;
    log.Error("{}. Argument \"{}\" is null or empty", operation, argument);
    return "not_defined";
}

}  // namespace

GameAnalyticsManager::GameAnalyticsManager(std::string playerId, bool isSandbox)
    : playerId_(std::move(playerId)), isSandbox_(isSandbox) {
    // The player is registered later than this object, so the subscription waits for it instead of
    // fetching it here.
    Container::CallOnRegister<IPlayerGame>({*this, &GameAnalyticsManager::Listen});
}

void GameAnalyticsManager::Listen(const std::shared_ptr<IPlayerGame>& player) {
    // The lambda turns the string into the optional that the method takes. The new name is passed
    // on explicitly, so the event doesn't depend on what the player returns at that moment.
    player->OnNameChanged.Add(*this, [this](const std::string& name) { SendPlayerNameChangedEvent(name); });
    player->XpPointsHandler().OnLevelChanged.Add(*this, &GameAnalyticsManager::SendNewLevelEvent);
}

void GameAnalyticsManager::Complete(AnalyticsEvent& event) {
    event.AddAttribute("player_id", playerId_).AddMetric("sandbox", isSandbox_);
    event.AddAttribute("resources_version", app::TheContent().ResourcesVersion());
    const auto session = Container::Get<ISessionManager>();
    event.AddMetric("session_no", static_cast<double>(session->SessionNumber()));
    event.AddMetric("session_time", static_cast<double>(session->SessionTime()));
    // The first events are sent before balance and player exist.
    if (const auto balance = Container::Find<IBalanceInfoProvider>())
        event.AddAttribute("balance_name", balance->GetBalanceNames());
    if (const auto player = Container::Find<IPlayerGame>()) {
        event.AddMetric("level", player->XpPointsHandler().Level());
        for (const CurrencyType currency : {CurrencyType::Energy, CurrencyType::Diamonds, CurrencyType::Gold}) {
            event.AddMetric(fmt::format("{}_balance", CurrencyKey(currency)),
                            static_cast<double>(player->GetCurrencyValue(currency)));
        }
        // DayTask counts from 0 and the report from 1, so a DayTask of 0 is sent as day 1.
        event.AddMetric("game_day", player->DayTask() + 1);
    }
    // Listeners run after the level and balances were added and before the scene is, so they can't
    // count on finding "active_scene" in the event.
    OnSend.Raise(event);
    if (const std::string scene = Container::Get<IScenesManager>()->CurSceneName(); !scene.empty())
        event.AddAttribute("active_scene", scene);
}

std::string GameAnalyticsManager::GetCurrencyName(CurrencyType currency) const {
    // A currency without a key still gets a name that can be told apart: "unknown" for Unknown,
    // otherwise its number as text, such as "12" for the value 12.
    if (const std::string_view key = CurrencyKey(currency); !key.empty()) return std::string(key);
    return currency == CurrencyType::Unknown ? "unknown" : std::to_string(static_cast<int>(currency));
}

void GameAnalyticsManager::CurrencyAddedEvent(CurrencyType currency, int64_t quantity, const std::string& source) {
    if (!IsGood(quantity)) return;
    AnalyticsEvent event("currency_added");
    event.AddAttribute("currency_name", GetCurrencyName(currency));
    event.AddAttribute("currency_source", Named(source, "CurrencyAddedEvent", "source"));
    Send(event.AddMetric("quantity", static_cast<double>(quantity)));
}

void GameAnalyticsManager::SpentEvent(CurrencyType currency, int64_t quantity, const std::string& spentOn) {
    if (!IsGood(quantity)) return;
    AnalyticsEvent event("currency_spent");
    event.AddAttribute("currency_name", GetCurrencyName(currency));
    event.AddAttribute("spent_on", Named(spentOn, "SpentEvent", "spentOn"));
    Send(event.AddMetric("quantity", static_cast<double>(quantity)));
}

void GameAnalyticsManager::SendPlayerNameChangedEvent(const std::optional<std::string>& name) {
    // The name is captured by value, since the callback may run after the caller's string is gone.
    Container::CallOnRegister<IPlayerGame>({*this, [this, name](const std::shared_ptr<IPlayerGame>& player) {
        const std::string& current = player->Name().empty() ? player->DefaultName() : player->Name();
        AnalyticsEvent event("player_name_changed");
        Send(event.AddAttribute("entity_value", name.value_or(current)));
    }});
}

void GameAnalyticsManager::SendNewLevelEvent(int level) {
    Send(AnalyticsEvent("new_level"));
    // Reaching level 7 sends "new_level" and then "mst_level7". FacebookAnalytics passes on only
    // names that start with "mst_", so the prefix must stay the same in both places.
    if (level == 3 || level == 7 || level == 15) Send(AnalyticsEvent(fmt::format("mst_level{}", level)));
}

void GameAnalyticsManager::SendFixEvent(const std::string& source) {
    AnalyticsEvent event("fix_applied");
    Send(event.AddAttribute("entity_source", Named(source, "SendFixEvent", "source")));
}

void GameAnalyticsManager::SendMergeItemAddedEvent(const std::string& itemKey, int quantity,
                                                   const std::string& source) {
    if (!IsGood(quantity)) return;
    // Unlike an empty source, an empty key stops the event: no placeholder could tell which item
    // was added.
    if (itemKey.empty()) return log.Error("SendMergeItemAddedEvent. Item key \"\" is null or empty");
    AnalyticsEvent event("mg_item_added");
    event.AddAttribute("entity_source", Named(source, "SendMergeItemAddedEvent", "source"));
    Send(event.AddAttribute("entity_name", itemKey).AddMetric("quantity", quantity));
}

}  // namespace Game
