#include "game/merge_screen/board_analytics.h"

#include "engine/database/after_commit.h"

namespace Game::MergeGames::Analytics {
namespace {

using DeduzUrazod::AnalyticsEvent;
using DeduzUrazod::SendAfterCommit;

void SendPrice(const char* name, const std::string& key, int price) {
    AnalyticsEvent event(name);
    event.AddAttribute("entity_id", key)
        .AddAttribute("currency_name", std::string(CurrencyKey(CurrencyType::Diamonds)));
    event.AddMetric("quantity", price);
    SendAfterCommit(std::move(event));
}

}  // namespace

void Unlocked(const BoardItemState& item, int price) {
    SendPrice(item.InBubble() ? "bubble_purchased" : "emitter_unlocked", item.Key, price);
}

// Reports bubbles left by merges, and items that a script chose for a box.
void ReportBoardEvent(const Board& board, const BoardEvent& event) {
    if (event.what != BoardEvent::What::Spawned) return;
    const BoardItemState& spawned = board[event.cell].Item;
    if (spawned.InBubble() && spawned.Settings && spawned.Settings->Bubble)
        SendPrice("bubble_appearance", spawned.Key, spawned.Settings->Bubble->Cost);
    if (!event.item.IsScriptBox()) return;
    AnalyticsEvent told("mg_item_spawn");
    told.AddAttribute("entity_source", event.item.Key).AddAttribute("entity_name", spawned.Key);
    SendAfterCommit(std::move(told));
}

}  // namespace Game::MergeGames::Analytics
