// The name that other players see. The player is asked for it once, before they first meet others.
#pragma once
#include "platform/base/event.h"
#include "platform/base/task.h"

namespace Game {

class IWinPlayerName {
  public:
    virtual ~IWinPlayerName() = default;
    // A caller that reports the name to the leaderboards itself sets this to false after opening the window.
    virtual void SetMakeChangeNameRequestsFlag(bool updatesLeaderboards) = 0;
};

// Asks the player for a name if they have none yet, as soon as `isWaiting` returns false. Completes when they have one,
// which is still being sent to the tournaments then, or when `isDestroyed` returns true. Returns whether the player was
// asked.
Task<bool> AskForPlayerName(Owner& owner, Func<bool> isDestroyed = {}, Func<bool> isWaiting = {});

}  // namespace Game
