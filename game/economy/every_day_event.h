// Tells once a day, at local midnight or at the first start after it, that a new day has begun.
#pragma once
#include "platform/base/action.h"

namespace Game {

class IEveryDayEvent {
  public:
    virtual ~IEveryDayEvent() = default;
    // The id tells whom it has told today already: a new one is told in the next frame, one that was told waits for the
    // next day, also after a restart.
    virtual void AddListener(const std::string& subscriberId, const Action<>& stateChangeAction) = 0;
    virtual void RemoveListener(const std::string& subscriberId) = 0;
};

}  // namespace Game
