/*
 * Registers the startup's components for description, with the common base before both loading
 * screens.
 */
#include "game/startup/game_main.h"
#include "game/startup/loading_screen.h"

using namespace Game;

void DescribeStartup() {
    GameMain::Describe();
    LoadingScreenBase::Describe();
    LoadingScreen::Describe();
    LoadingScreenInitial::Describe();
}
