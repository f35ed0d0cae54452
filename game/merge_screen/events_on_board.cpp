#include "game/merge_screen/events_on_board.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "game/rewards/reward.h"
#include "game/tournaments/tournaments.h"

namespace Game::MergeGames {
namespace {

const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("MergeGameScene");

bool Has(const IGameEventInfo& event, GameEventType flag) {
    return (static_cast<int>(event.Type()) & static_cast<int>(flag)) != 0;
}

// Much gold counts for less: 50 of it bring 50 points, 1000 bring 85.
int PointsFor(const BaseTask& order) {
    if (!order.Reward()) return 0;
    for (const auto& item : order.Reward()->Items()) {
        const auto* currency = dynamic_cast<const RewardItemCurrency*>(item.get());
        if (!currency || currency->Value.Currency != CurrencyType::Gold) continue;
        const int gold = currency->Value.Value;
        return gold < 50 ? gold : 5 * static_cast<int>(std::nearbyint(5 * std::log10(2.0 * gold)));
    }
    return 0;
}

}  // namespace

void EventsOnBoard::Follow() {
    std::shared_ptr<IGameEventsManager> manager;
    if (!DeduzUrazod::Container::TryGet(manager)) return;
    manager->OnEventActivate.Add(*this, &EventsOnBoard::OnActivate);
    for (const auto& event : manager->ActiveEvents()) OnActivate(*event);
}

void EventsOnBoard::OnActivate(IGameEventInfo& event) {
    if (!Has(event, GameEventType::GrindInMainGame)) return;
    if (std::ranges::find(events_, &event) != events_.end())
        return log.Error("Event '" + event.Name() + "' already assigned!");
    event.OnFinish.Add(*this, &EventsOnBoard::OnFinish);
    events_.push_back(&event);
    script_.OnGameEventActivate(event);
}

void EventsOnBoard::OnFinish(IGameEventInfo& event, bool) {
    event.OnFinish.Remove(*this, &EventsOnBoard::OnFinish);
    std::erase(events_, &event);
    script_.OnGameEventFinished(event);
    if (dynamic_cast<IGameEventMergeTournamentInfo*>(&event)) OnTournamentOver.Raise();
}

void EventsOnBoard::OnFillOrder(const BaseTask& order, const BoardEvents& taken) {
    const int points = PointsFor(order);
    for (IGameEventInfo* event : std::vector(events_.rbegin(), events_.rend())) {
        auto* rewards = dynamic_cast<IGameEventCollectRewardsInfo*>(event);
        if (rewards && points > 0) rewards->AddValue(points);
        if (auto* bank = dynamic_cast<IGameEventPiggyBankInfo*>(event)) bank->AddValue(order.PiggyBankReward);
    }
    for (const BoardEvent& item : taken) PostScore(item.item.MergeTournamentReward());
}

bool EventsOnBoard::Hear(const BoardEvent& event) {
    PostScore(event.cutReward);
    const EmitterType giver = event.item.EmitterType();
    const bool isPaid = giver == EmitterType::Temporary || giver == EmitterType::ConstOneByOne;
    if (event.what != BoardEvent::What::Gave || !isPaid) return false;
    for (IGameEventInfo* live : events_) {
        auto* game = dynamic_cast<IGameEventBoardGameInfo*>(live);
        if (game) return game->AddTickets(1), true;
    }
    return false;
}

void EventsOnBoard::PostScore(int score) {
    if (score < 1) return;
    for (IGameEventInfo* event : events_) {
        if (auto* tournament = dynamic_cast<IGameEventMergeTournamentInfo*>(event)) return tournament->PostScore(score);
    }
}

}  // namespace Game::MergeGames
