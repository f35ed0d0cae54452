// The name by which others see the player. He is asked for it once, before he first meets them.
#pragma once
#include "platform/base/task.h"

namespace Game {

class IWinPlayerName {
  public:
    virtual ~IWinPlayerName() = default;
    // Whoever tells the others himself switches it off after opening the window.
    virtual void SetMakeChangeNameRequestsFlag(bool tellsLeaderboards) = 0;
};

// Ends when the window has closed, if there was one, and the contests know him by his name: whether he was asked.
Task<bool> AskForPlayerName(Owner& asker);

}  // namespace Game
