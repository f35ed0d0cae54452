#include "engine/scripting/lua_tween.h"

namespace DeduzUrazod {

std::shared_ptr<TweenDescriptor> TweenDescriptor::Start(Owner& object, float seconds, Action<float> step) {
    auto tween = Make<TweenDescriptor>();
    // The completion holds the tween, which therefore stands until its movement has ended.
    tween->animations_.Register({.seconds = seconds, .target = &object, .step = std::move(step)}, [tween](bool) {
        if (const Action<> done = tween->OnComplete) done();
    });
    return tween;
}

void TweenDescriptor::Cancel(bool callOnComplete) {
    if (!callOnComplete) OnComplete = {};
    animations_.CancelAll();
}

}  // namespace DeduzUrazod
