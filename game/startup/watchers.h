#pragma once

namespace Game {

// A step of the start: who watches over errors, and over a main thread that answers nobody.
void RegisterWatchers();

}  // namespace Game
