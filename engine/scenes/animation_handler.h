// The movements of an object, as scripts and other rooms see them: each has an id, several can be bound into a group
// that reports once, and whoever owns them can hold, continue or cancel them. What only C++ moves needs no handler: an
// `Animations` does (platform/base/animations.h).
#pragma once
#include "engine/core/animation_entity.h"
#include "platform/base/animations.h"
#include "platform/objects/component.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

class AnimationHandler final : public Component {
  public:
    using Completion = Animations::Completion;  // forced: it was cancelled

    int Register(Tween tween, Completion done = {}, const AnimationGroup& group = {}) {
        return animations_.Register(std::move(tween), std::move(done), group);
    }
    Task<bool> Play(Tween tween) { return animations_.Play(std::move(tween)); }
    // Until the entity ends or is destroyed. One that `staysRegistered` reports each time it ends, until it is cancelled.
    int Register(Ref<IAnimationEntity> entity, Completion done = {}, const AnimationGroup& group = {},
                 bool staysRegistered = false);

    void Cancel(int id) { animations_.Cancel(id); }
    void CancelGroup(const AnimationGroup& group) { animations_.CancelGroup(group); }
    void CancelAll() { animations_.CancelAll(); }
    // Acts on movements that run at this moment; those that begin meanwhile run.
    void Pause(int id) { animations_.Pause(id); }
    void PauseGroup(const AnimationGroup& group) { animations_.PauseGroup(group); }
    void PauseAll() { animations_.PauseAll(); }
    void Resume(int id) { animations_.Resume(id); }
    void ResumeGroup(const AnimationGroup& group) { animations_.ResumeGroup(group); }
    void ResumeAll() { animations_.ResumeAll(); }
    // Everything at or below the object that has a movement of its own registers it here.
    void RegisterAll(const Object& root);

    bool IsAnyAnimationRegistered() const { return animations_.IsAny(); }
    bool IsAnimationExists(int id) const { return animations_.Exists(id); }
    bool IsGroupExists(const AnimationGroup& group) const { return animations_.Exists(group); }
    static void Describe();

  private:
    using ScriptCompletion = std::optional<Action<Value, bool>>;  // the id or what binds the group, and `forced`
    int RegisterForScript(const Value& object, const Value& group, const ScriptCompletion& done, bool staysRegistered);

    Animations animations_{*this};
};

// Components with a movement of their own, which their scene holds and cancels.
class IAnimationHandlerRegistar {
  public:
    virtual ~IAnimationHandlerRegistar() = default;
    virtual void Register(AnimationHandler& handler) = 0;

    Action<int, bool> OnAnimationComplete;  // each time: its id, and whether it was cancelled
    static void Describe();

  protected:
    void RegisterWith(AnimationHandler& handler, const Ref<IAnimationEntity>& movement);
};

}  // namespace DeduzUrazod
