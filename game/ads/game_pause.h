// While one stands, the game waits under its loading screen: nobody hears the player, nothing sounds, and the phone
// stays awake.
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
