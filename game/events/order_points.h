#pragma once
#include "game/orders/tasks.h"

namespace Game::GameEvents {

// Returns the points for an order in events that reward orders. Up to 50 gold, each gold coin is a point. Above that,
// the points grow logarithmically: 1000 gold give 85.
int PointsFor(const MergeGames::BaseTask& order);

}  // namespace Game::GameEvents
