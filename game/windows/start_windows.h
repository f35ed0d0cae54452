#pragma once

namespace Game {

// A step of the start: the windows' manager, and which of the waiting windows come first.
void RegisterWindows();

}  // namespace Game
