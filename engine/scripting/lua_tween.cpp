#include "engine/scripting/lua_tween.h"

namespace DeduzUrazod {

std::shared_ptr<TweenDescriptor> TweenDescriptor::Start(Tween tween) {
    auto started = Make<TweenDescriptor>();
    // The callback holds the descriptor, which therefore exists until the tween ends.
    started->animations_.Register(std::move(tween), [started](bool) {
        if (const Action<> done = started->OnComplete) done();
    });
    return started;
}

void TweenDescriptor::Cancel(bool callOnComplete) {
    if (!callOnComplete) OnComplete = {};
    animations_.CancelAll();
}

}  // namespace DeduzUrazod
