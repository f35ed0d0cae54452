// The name by which others see the player, who is asked for it once, before first meeting them.
#pragma once
#include "platform/base/task.h"

namespace Game {

class IWinPlayerName {
  public:
    virtual ~IWinPlayerName() = default;
    // A caller that tells the others itself switches it off after opening the window.
    virtual void SetMakeChangeNameRequestsFlag(bool tellsLeaderboards) = 0;
};

// Ends when the window has closed, if there was one, and the contests know the name: whether the player was asked.
Task<bool> AskForPlayerName(Owner& asker);

}  // namespace Game
