/*
 * Turns finished board actions into analytics events. They go out through SendAfterCommit, so an
 * event raised inside a transaction is tied to its commit. Prices in diamonds share one form,
 * built by SendPrice.
 */
#include "game/merge_screen/board_analytics.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "game/analytics/player_activity.h"

namespace Game::MergeGames::Analytics {
namespace {

void SendPrice(const char* name, const std::string& key, int price) {
    AnalyticsEvent event(name);
    event.AddAttribute("entity_id", key)
        .AddAttribute("currency_name", std::string(CurrencyKey(CurrencyType::Diamonds)));
    event.AddMetric("quantity", price);
    SendAfterCommit(std::move(event));
}

}  // namespace

void Unlocked(const BoardItemState& item, int price) {
    // The item has to be passed as it was before the unlocking, since a bubble already removed
    // would be reported as an emitter.
    SendPrice(item.InBubble() ? "bubble_purchased" : "emitter_unlocked", item.Key, price);
}

// "task_completed" contains the day and number of a story order. Other types have a fixed number instead of the day.
void OrderFilled(const BaseTask& order) {
    std::vector<GivenItems> items;
    // Only the levels of the items are passed on, one entry for each item of the order.
    for (const auto& item : order.Items) items.push_back({item->Level});
    Container::Get<IPlayerActivityInspector>()->ReportTaskComplete(items);

    AnalyticsEvent event("task_completed");
    constexpr int maxLevel = 8000, everyDay = 7000, endless = 9000;
    switch (order.Type()) {
        case TaskType::GameDay: {
            // The cast relies on Type() being GameDay only for this class. Both indexes count from
            // 0, so the first order of the first day is sent as day 1, value 1.
            const auto& story = static_cast<const GameDaySubTask&>(order);
            event.AddMetric("task_day", story.DayIndex + 1);
            event.AddMetric("entity_value", story.NumIndex + 1);
            break;
        }
        case TaskType::MaxLevel: event.AddMetric("task_day", maxLevel); break;
        case TaskType::EveryDay: event.AddMetric("task_day", everyDay); break;
        case TaskType::Endless: event.AddMetric("task_day", endless); break;
    }
    SendAfterCommit(std::move(event));
}

// Reports bubbles left by merges, and items from boxes of the chain "bI".
void ReportBoardEvent(const Board& board, const BoardEvent& event) {
    if (event.what != BoardEvent::What::Spawned) return;
    // The cell is read from the board, so this must be called while the spawned item still lies
    // there. `event.item` is the source that it came from.
    const BoardItemState& spawned = board[event.cell].Item;
    // A bubble without a configured cost isn't reported, as there is no price to send.
    if (spawned.InBubble() && spawned.Settings && spawned.Settings->Bubble)
        SendPrice("bubble_appearance", spawned.Key, spawned.Settings->Bubble->Cost);
    if (event.item.Type != "bI") return;
    AnalyticsEvent told("mg_item_spawn");
    told.AddAttribute("entity_source", event.item.Key).AddAttribute("entity_name", spawned.Key);
    SendAfterCommit(std::move(told));
}

}  // namespace Game::MergeGames::Analytics
