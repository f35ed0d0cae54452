#pragma once
#include "game/orders/tasks.h"

namespace Game::GameEvents {

// What an order counts for in events that wishes fill. Much gold counts for less: 50 of it bring 50 points, 1000 bring 85.
int PointsFor(const MergeGames::BaseTask& order);

}  // namespace Game::GameEvents
