// The movements of an object, as scripts and other rooms see them: each has an id, several can be bound into a group
// that reports once, and whoever owns them can hold, continue or cancel them. What only C++ moves needs no handler: an
// `Animations` does (platform/base/animations.h).
#pragma once
#include "platform/base/animations.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class AnimationHandler final : public Component {
  public:
    using Completion = Animations::Completion;  // forced: it was cancelled

    int Register(Tween tween, Completion done = {}, const AnimationGroup& group = {}) {
        return animations_.Register(std::move(tween), std::move(done), group);
    }
    Task<bool> Play(Tween tween) { return animations_.Play(std::move(tween)); }

    void Cancel(int id) { animations_.Cancel(id); }
    void CancelGroup(const AnimationGroup& group) { animations_.CancelGroup(group); }
    void CancelAll() { animations_.CancelAll(); }
    void PauseAll() {}
    void ResumeAll() {}

  private:
    Animations animations_{*this};
};

}  // namespace DeduzUrazod
