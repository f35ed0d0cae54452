// Resets the game. Only the settings and subscriptions remain, and the diamonds that the player has beyond those of a new
// player.
#pragma once

namespace Game {

struct ResetGameHandler {
    static void Execute();       // after the player has confirmed
    static bool IsConfirmed();   // whether the next run begins with a new garden
    static void DeleteGarden();  // called before each run; does nothing unless the player has confirmed
};

}  // namespace Game
