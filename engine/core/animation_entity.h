// An animation that runs by itself and can be paused, resumed or cancelled: particles, a video, a script's tween ...
#pragma once
#include "platform/base/action.h"

namespace DeduzUrazod {

class IAnimationEntity {
  public:
    virtual ~IAnimationEntity() = default;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    virtual void Cancel(bool callOnComplete) = 0;

    Action<> OnComplete;  // called each time it finishes
};

}  // namespace DeduzUrazod
