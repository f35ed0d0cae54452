// Tweens for scripts: calls a function of the script with the current value in every frame.
//     local tween = LuaTween.valueFloat(page, function(x) ... end, 0, 100, 0.5, Ease.outCubic, 1)  -- a second from now
//     tween.OnComplete = function() ... end
#pragma once
#include <memory>
#include <optional>

#include "engine/core/animation_entity.h"
#include "platform/base/animations.h"
#include "platform/base/math.h"

namespace DeduzUrazod {

// The handle of a tween that a script has started. The tween continues even if the handle is released.
class TweenDescriptor : public Owner, public IAnimationEntity {
  public:
    static std::shared_ptr<TweenDescriptor> Start(Tween tween);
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
    static std::shared_ptr<TweenDescriptor> Value(Owner& object, Action<T> callOnUpdate, T from, T to, float time,
                                                  std::optional<Ease> ease, std::optional<float> delay) {
        return TweenDescriptor::Start(
            {.seconds = time,
             .delay = delay.value_or(0),
             .ease = ease.value_or(Ease::Linear),
             .target = &object,
             .step = [callOnUpdate = std::move(callOnUpdate), from, to](float t) { callOnUpdate(Lerp(from, to, t)); }});
    }
};

}  // namespace DeduzUrazod
