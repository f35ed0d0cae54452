/*
 * Connects animation entities, and the scripts that use them, to the component's Animations store.
 * Register wraps an entity in a tween without a fixed duration and takes over its OnComplete,
 * which then reports to the store. Scripts come in through RegisterForScript and the checked
 * wrappers, which turn script values into groups. Components that own an animation come in through
 * RegisterWith and stay registered between completions.
 */
#include "engine/scenes/animation_handler.h"

#include <fmt/format.h>

#include "engine/scripting/lua_tween.h"
#include "platform/base/log.h"
#include "platform/lua/state.h"
#include "platform/objects/object.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

int AnimationHandler::Register(Ref<IAnimationEntity> entity, Completion done, const AnimationGroup& group,
                               bool staysRegistered) {
    if (!entity) {
        LogError(this, "DeduzUrazod.AnimationHandler: Object for registration is null!");
        return -1;
    }
    if (entity->OnComplete)
        LogWarning(
            this,
            "AnimationHandler: The animation object already has a handler OnComplete! The handler will be replaced.");
    // The handler below needs the id before the store has given it, so both share this cell, which
    // is filled in by the registration.
    const auto id = std::make_shared<int>(-1);
    // Ignores steps with a share below 1, since the entity runs by itself. At 1 it removes
    // OnComplete before cancelling, so that the cancellation can't be reported as a completion.
    const auto stop = [entity](float share) {
        if (share < 1 || !entity) return;
        entity->OnComplete = {};
        entity->Cancel(false);
    };
    const auto hold = [entity](bool isHeld) {
        if (!entity) return;
        if (isHeld)
            entity->Pause();
        else
            entity->Resume();
    };
    // An entity that stays registered keeps this handler and reports each completion under the
    // same id. Otherwise the handler is removed and the id is finished.
    entity->OnComplete = Action<>(*this, [this, entity, id, staysRegistered] {
        if (staysRegistered) return animations_.Report(*id);
        if (entity) entity->OnComplete = {};
        animations_.Finish(*id);
    });
    *id = animations_.Register({.seconds = Animations::UntilFinished,
                                .target = Ref<Owner>(dynamic_cast<Owner*>(entity.Get())),
                                .step = stop,
                                .settles = true,
                                .hold = hold},
                               std::move(done), group);
    return *id;
}

void AnimationHandler::RegisterAll(const Object& root) {
    for (auto* component : root.GetAllInChildren<IAnimationHandlerRegistar>()) component->Register(*this);
}

// The component must also be an Owner, or the cast to a reference throws. It registers without a
// group and with `staysRegistered`, so OnAnimationComplete gets the same id at each completion.
void IAnimationHandlerRegistar::RegisterWith(AnimationHandler& handler, const Ref<IAnimationEntity>& movement) {
    const auto id = std::make_shared<int>(-1);
    const AnimationHandler::Completion done(dynamic_cast<Owner&>(*this),
                                            [this, id](bool forced) { OnAnimationComplete(*id, forced); });
    *id = handler.Register(movement, done, {}, true);
}

// --- Scripts

namespace {

// Strings and numbers share one set of names: the number 2.5 and the string "2.5" mean the same
// group. A table is named by its identity, so two tables with equal contents are different groups.
// Whatever is left has to be an Owner.
AnimationGroup GroupOf(const Value& object) {
    if (object.IsNothing()) return {};
    if (object.Is<std::string>()) return object.To<std::string>();
    if (IsNumber(object.GetType().kind)) return fmt::format("{}", object.To<double>());
    if (std::shared_ptr<LuaTable> table; object.TryTo(table)) return fmt::format("table {}", table->Identity());
    return *object.To<Ref<Owner>>();
}

// For messages only: anything but a string is shown by its type, so it can't serve as a key like
// the result of GroupOf.
std::string NameOf(const Value& group) {
    return group.IsNothing() ? "" : group.Is<std::string>() ? group.To<std::string>() : group.TypeName();
}

// Gives scripts an error line for an unknown id, and otherwise calls the method chosen by the
// template argument.
template <void (AnimationHandler::*Act)(int)>
void WithId(AnimationHandler& h, int id) {
    if (h.IsAnimationExists(id)) return (h.*Act)(id);
    LogError(&h, "AnimationEntityRepository: object with id '{}' doesn't registered!", id);
}

// Does the same for groups, after GroupOf has translated the script value.
template <void (AnimationHandler::*Act)(const AnimationGroup&)>
void WithGroup(AnimationHandler& h, const Value& group) {
    if (h.IsGroupExists(GroupOf(group))) return (h.*Act)(GroupOf(group));
    LogError(&h, "AnimationEntityRepository: specified group '{}' doesn't found!", NameOf(group));
}

}  // namespace

int AnimationHandler::RegisterForScript(const Value& object, const Value& group, const ScriptCompletion& done,
                                        bool staysRegistered) {
    Ref<IAnimationEntity> entity;
    // Values of another type end here; a null entity that does convert is refused by Register,
    // also with -1.
    if (!object.TryTo(entity)) {
        LogError(this, "AnimationHandler: Can't register object type named '{}'!", object.TypeName());
        return -1;
    }
    // This only logs; the registration still goes ahead.
    if (entity && animations_.IsCancellingAll())
        LogError(this, "AnimationHandler: Attempt to add animation '{}' during 'CancelAll'!", NameOf(group));
    // The completion passes the id to the script if it gave no group, and therefore reads it from
    // this cell when it is called, after Register has returned it.
    const auto id = std::make_shared<int>(-1);
    // Holds the group even if there is no callback, since a table is recognised by its address.
    Completion completion = [done, group, id](bool forced) { done(group.IsNothing() ? Value(*id) : group, forced); };
    // A tween completes only once.
    const bool isTween = dynamic_cast<const TweenDescriptor*>(entity.Get()) != nullptr;
    return *id = Register(entity, std::move(completion), GroupOf(group), staysRegistered && !isTween);
}

void IAnimationHandlerRegistar::Describe() {
    Class<IAnimationHandlerRegistar> c("DeduzUrazod.IAnimationHandlerRegistar");
    c.method("Register", &IAnimationHandlerRegistar::Register);
    c.field("OnAnimationComplete", &IAnimationHandlerRegistar::OnAnimationComplete);
}

void AnimationHandler::Describe() {
    IAnimationHandlerRegistar::Describe();
    Class<AnimationHandler> c("DeduzUrazod.AnimationHandler");
    c.bases<Component>();
    // Scripts say whether to unregister, the opposite of `staysRegistered`. Left out, it counts as
    // true, so the animation is reported once.
    c.method("Register", +[](AnimationHandler& h, const Value& object, const ScriptCompletion& done,
                             std::optional<bool> unregister) {
        return h.RegisterForScript(object, {}, done, !unregister.value_or(true));
    });
    c.method("Register", +[](AnimationHandler& h, const Value& object, const Value& group, const ScriptCompletion& done,
                             std::optional<bool> unregister) {
        return h.RegisterForScript(object, group, done, !unregister.value_or(true));
    });
    c.method("Cancel", &WithId<&AnimationHandler::Cancel>);
    c.method("CancelGroup", &WithGroup<&AnimationHandler::CancelGroup>);
    c.method("CancelAll", &AnimationHandler::CancelAll);
    c.method("Pause", &WithId<&AnimationHandler::Pause>);
    c.method("PauseGroup", &WithGroup<&AnimationHandler::PauseGroup>);
    c.method("PauseAll", &AnimationHandler::PauseAll);
    c.method("Resume", &WithId<&AnimationHandler::Resume>);
    c.method("ResumeGroup", &WithGroup<&AnimationHandler::ResumeGroup>);
    c.method("ResumeAll", &AnimationHandler::ResumeAll);
    c.method("IsAnimationExists", &AnimationHandler::IsAnimationExists);
    c.method("IsGroupExists", +[](AnimationHandler& h, const Value& group) { return h.IsGroupExists(GroupOf(group)); });
    c.property("IsAnyAnimationRegistered", &AnimationHandler::IsAnyAnimationRegistered);
}

}  // namespace DeduzUrazod
