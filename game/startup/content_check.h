#pragma once

namespace Game {

// Startup step: registers the console command "check_content", which the content builder runs.
void RegisterContentCheck();

}  // namespace Game
