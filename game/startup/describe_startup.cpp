#include "game/hud/image_spinner.h"
#include "game/startup/game_main.h"
#include "game/startup/loading_screen.h"

using namespace Game;

void DescribeStartup() {
    GameMain::Describe();
    ImageSpinner::Describe();
    LoadingScreenBase::Describe();
    LoadingScreen::Describe();
    LoadingScreenInitial::Describe();
}
