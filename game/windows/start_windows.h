#pragma once

namespace Game {

// Startup step: registers the window manager, and sets the order of queued windows.
void RegisterWindows();

}  // namespace Game
