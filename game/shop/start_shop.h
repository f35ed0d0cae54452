// Services that must exist before the game's own script creates the shop.
#pragma once

namespace Game {

void RegisterPurchases();  // a startup step

}  // namespace Game
