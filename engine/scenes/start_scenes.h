#pragma once
#include <memory>

#include "engine/scenes/chapters.h"

namespace DeduzUrazod {

// Startup step: registers the scenes manager, its message dispatcher, and the chapters manager. A game with chapters
// passes its own (engine/extras/chapters/).
void RegisterScenes(std::shared_ptr<IChaptersManager> chapters = std::make_shared<GameChaptersManager>());

}  // namespace DeduzUrazod
