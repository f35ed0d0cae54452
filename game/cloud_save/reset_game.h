// The player begins anew: his garden and all that he has are gone, but for his settings and the diamonds that he had
// beyond those of a new player.
#pragma once

namespace Game {

struct ResetGameHandler {
    static void Execute();  // if he says yes
};

}  // namespace Game
