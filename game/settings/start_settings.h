#pragma once

namespace Game {

// Startup step: registers the player's ID and options, and the vibration, which depends on them.
void RegisterOptions();

}  // namespace Game
