// What must be there before the game's own script makes the shop.
#pragma once

namespace Game {

void RegisterPurchases();  // a step of the start

}  // namespace Game
