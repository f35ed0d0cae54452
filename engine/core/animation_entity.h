// Movements that run by themselves and that others hold, continue and stop: particles, films, frame animations, and the
// values that scripts let glide.
#pragma once
#include "platform/base/action.h"

namespace DeduzUrazod {

class IAnimationEntity {
  public:
    virtual ~IAnimationEntity() = default;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    virtual void Cancel(bool callOnComplete) = 0;

    Action<> OnComplete;  // called whenever it comes to its end
};

}  // namespace DeduzUrazod
