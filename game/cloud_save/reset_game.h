// The player begins anew: the garden and all else are gone, but for the settings and the diamonds that they had beyond
// those of a new player.
#pragma once

namespace Game {

struct ResetGameHandler {
    static void Execute();  // if the player says yes
};

}  // namespace Game
