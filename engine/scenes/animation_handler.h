// Registers the animations of an object for scripts and other modules. Each animation has an id; several can form a
// group that reports its completion once. The owner can pause, resume or cancel them. Animations that only C++ uses
// need no handler: use `Animations` directly (platform/base/animations.h).
#pragma once
#include <utility>

#include "engine/core/animation_entity.h"
#include "platform/base/animations.h"
#include "platform/objects/component.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

class AnimationHandler final : public Component {
  public:
    using Completion = Animations::Completion;  // the argument is true if the animation was cancelled

    int Register(Tween tween, Completion done = {}, const AnimationGroup& group = {}) {
        return animations_.Register(std::move(tween), std::move(done), group);
    }
    Task<bool> Play(Tween tween) { return animations_.Play(std::move(tween)); }
    // Registers an entity until it completes or is destroyed. With `staysRegistered`, `done` is called at each
    // completion, and the entity stays registered until it is cancelled.
    int Register(Ref<IAnimationEntity> entity, Completion done = {}, const AnimationGroup& group = {},
                 bool staysRegistered = false);

    void Cancel(int id) { animations_.Cancel(id); }
    void CancelGroup(const AnimationGroup& group) { animations_.CancelGroup(group); }
    void CancelAll() { animations_.CancelAll(); }
    // Pausing affects only animations that are running now; those that start later run normally.
    void Pause(int id) { animations_.Pause(id); }
    void PauseGroup(const AnimationGroup& group) { animations_.PauseGroup(group); }
    void PauseAll() { animations_.PauseAll(); }
    void Resume(int id) { animations_.Resume(id); }
    void ResumeGroup(const AnimationGroup& group) { animations_.ResumeGroup(group); }
    void ResumeAll() { animations_.ResumeAll(); }
    Animations& All() { return animations_; }  // for modules that can't include this one
    // Registers every IAnimationHandlerRegistar at or below `root`.
    void RegisterAll(const Object& root);

    bool IsAnyAnimationRegistered() const { return animations_.IsAny(); }
    bool IsAnimationExists(int id) const { return animations_.Exists(id); }
    bool IsGroupExists(const AnimationGroup& group) const { return animations_.Exists(group); }
    static void Describe();

  private:
    using ScriptCompletion = Action<Value, bool>;  // arguments: the id or the group, and `forced`
    int RegisterForScript(const Value& object, const Value& group, const ScriptCompletion& done, bool staysRegistered);

    Animations animations_{*this};
};

// Implemented by components that play an animation of their own, so that their scene can pause and cancel it.
class IAnimationHandlerRegistar {
  public:
    virtual ~IAnimationHandlerRegistar() = default;
    virtual void Register(AnimationHandler& handler) = 0;

    Action<int, bool> OnAnimationComplete;  // called at each completion: id, and whether cancelled
    static void Describe();

  protected:
    void RegisterWith(AnimationHandler& handler, const Ref<IAnimationEntity>& movement);
};

}  // namespace DeduzUrazod
