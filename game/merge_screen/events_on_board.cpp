/*
 * Keeps a list of the active events that are played on the merge board and tells them and the
 * script what happens. OnActivate adds to the list and OnFinish takes away. Orders and paying
 * guests are passed to all active events of the manager, while board events and cut points go to
 * the list only.
 */
#include "game/merge_screen/events_on_board.h"

#include "engine/core/container.h"
#include "platform/base/log.h"

namespace Game::MergeGames {

using GameEvents::IGameEventInfo;

void EventsOnBoard::Follow() {
    const auto manager = Container::Get<GameEvents::IGameEventsManager>();
    manager->OnEventActivate.Add(*this, &EventsOnBoard::OnActivate);
    for (const auto& event : manager->ActiveEvents()) OnActivate(*event);
}

void EventsOnBoard::OnActivate(IGameEventInfo& event) {
    // The type is a set of flags, so an event may be played elsewhere as well.
    const bool isPlayedHere = (static_cast<int>(event.Type()) & static_cast<int>(GameEventType::GrindInMainGame)) != 0;
    if (!isPlayedHere) return;
    // A second entry would make the event count each action on the board twice.
    if (std::ranges::find(events_, &event) != events_.end())
        return LogError("Event '{}' already assigned!", event.Name());
    event.OnFinish.Add(*this, &EventsOnBoard::OnFinish);
    events_.push_back(&event);
    script_.OnGameEventActivate(event);
}

void EventsOnBoard::OnFinish(IGameEventInfo& event, bool) {
    event.OnFinish.Remove(*this, &EventsOnBoard::OnFinish);
    // The event leaves the list before the script and the listeners of OnMarksExpired hear of its
    // end, so they can't reach it through this class.
    std::erase(events_, &event);
    script_.OnGameEventFinished(event);
    if (event.MarksBoardItems()) OnMarksExpired.Raise();
}

void EventsOnBoard::OnFillOrder(const BaseTask& order, const BoardEvents& taken) {
    const auto manager = Container::Get<GameEvents::IGameEventsManager>();
    for (const auto& event : manager->ActiveEvents()) event->OnOrderFilled(order, taken);
}

void EventsOnBoard::OnGuestPays(Vector2 from) {
    const auto manager = Container::Get<GameEvents::IGameEventsManager>();
    for (const auto& event : manager->ActiveEvents()) event->OnGuestPays(from);
}

// Leaves out other events, which may be waiting for a guest.
void EventsOnBoard::OnPointsCut(Vector2 from) {
    for (IGameEventInfo* event : events_) {
        if (event->MarksBoardItems()) event->OnGuestPays(from);
    }
}

bool EventsOnBoard::OnBoardEvent(const BoardEvent& happened) {
    bool isPaid = false;
    // Goes through a copy, because an event that finishes during the call is erased from events_
    // by OnFinish. `|=` lets the remaining events hear of it even if one has already paid.
    for (IGameEventInfo* event : std::vector(events_)) isPaid |= event->OnBoardEvent(happened);
    return isPaid;
}

}  // namespace Game::MergeGames
