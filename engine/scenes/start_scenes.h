#pragma once

namespace DeduzUrazod {

// Startup step: registers the scenes manager, its message dispatcher, and a chapters manager without chapters.
void RegisterScenes();

}  // namespace DeduzUrazod
