// Pauses the game while it exists: the loading screen covers the game, input is disabled, sound is muted, and the
// device stays awake.
#pragma once
#include "game/ads/ads.h"

namespace Game {

class GamePause {
  public:
    GamePause();
    ~GamePause();
    GamePause(const GamePause&) = delete;

  private:
    bool coversScreen_ = false;
};

}  // namespace Game
