#pragma once

namespace Game {

// Startup step: registers the error reports, and the watchdog for a main thread that doesn't respond.
void RegisterWatchers();

}  // namespace Game
