// Values that scripts let glide: a function of the script is called with the current one in every frame.
#pragma once
#include "engine/core/animation_entity.h"
#include "platform/base/animations.h"
#include "platform/base/math.h"

namespace DeduzUrazod {

// The handle of a movement that a script started. The movement runs on by itself.
class TweenDescriptor : public Owner, public IAnimationEntity {
  public:
    // Over when the object is destroyed.
    static std::shared_ptr<TweenDescriptor> Start(Owner& object, float seconds, Action<float> step);
    void Pause() override { animations_.PauseAll(); }
    void Resume() override { animations_.ResumeAll(); }
    void Cancel(bool callOnComplete) override;
    bool IsRunning() const { return animations_.IsAny(); }

  private:
    Animations animations_{*this};
};

class LuaTween {
  public:
    template <class T>
    static std::shared_ptr<TweenDescriptor> Value(Owner& object, Action<T> callOnUpdate, T from, T to, float time) {
        return TweenDescriptor::Start(object, time, [callOnUpdate = std::move(callOnUpdate), from, to](float t) {
            callOnUpdate(Lerp(from, to, t));
        });
    }
};

}  // namespace DeduzUrazod
