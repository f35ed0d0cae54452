// The name that other players see. The player is asked for it once, before they first meet others.
#pragma once
#include "platform/base/task.h"

namespace Game {

class IWinPlayerName {
  public:
    virtual ~IWinPlayerName() = default;
    // A caller that reports the name to the leaderboards itself sets this to false after opening the window.
    virtual void SetMakeChangeNameRequestsFlag(bool updatesLeaderboards) = 0;
};

// Asks the player for a name if they have none yet. Completes when they have one, which is still being sent to the
// tournaments then.
Task<> AskForPlayerName(Owner& owner);

}  // namespace Game
