#pragma once
#include "game/orders/tasks.h"

namespace Game::GameEvents {

// Returns the points that an order brings in events that count orders. They grow slowly above 50 gold: 50 gold bring 50
// points, 1000 gold bring 85.
int PointsFor(const MergeGames::BaseTask& order);

}  // namespace Game::GameEvents
