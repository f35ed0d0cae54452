#include "game/startup/game_main.h"

namespace Game {

void DescribeStartup() { GameMain::Describe(); }

}  // namespace Game
