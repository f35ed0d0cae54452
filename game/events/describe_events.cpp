#include "game/events/die.h"
#include "game/events/game_events.h"
#include "platform/types/describe.h"

void DescribeEvents() {
    using namespace Game;
    Class<IGameEventInfo> event("Game.IGameEventInfo");
    event.property("Name", &IGameEventInfo::Name);
    Class<IGameEventsManager> manager("Game.IGameEventsManager");
    Class<GameEventsManager> made("Game.GameEventsManager");
    made.bases<IGameEventsManager>();
    made.constructor<>();
    made.method("Initialize", &GameEventsManager::Initialize);
    GameEvents::Die::Describe();
}
