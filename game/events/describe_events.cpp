#include "game/events/cadenced_event.h"
#include "game/events/die.h"
#include "game/events/game_event_button.h"
#include "game/events/game_events_manager.h"
#include "game/events/win_game_event.h"

void DescribeEvents() {
    using namespace Game::GameEvents;
    GameEventInfo::Describe();
    EventSettings::Describe();
    GameEventsManager::Describe();
    GameEventButton::Describe();
    GameEventButtonWithInfo::Describe();
    WinGameEventAbstract::Describe();
    WinGameEventInfoAbstract::Describe();
    Die::Describe();
}
