// Pauses the game while it exists: the loading screen covers the game, input is disabled, sound is muted, and the
// device stays awake.
#pragma once
#include "engine/core/app_global.h"
#include "game/ads/ads.h"

namespace Game {

class GamePause {
  public:
    GamePause();
    ~GamePause();
    GamePause(const GamePause&) = delete;

  private:
    ControlsOff disabledControls_;
    bool coversScreen_ = false;
};

}  // namespace Game
