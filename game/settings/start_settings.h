#pragma once

namespace Game {

// A step of the start: the player's options, and the vibration that follows them.
void RegisterOptions();

}  // namespace Game
