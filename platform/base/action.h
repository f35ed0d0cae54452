// Callables that can be copied, stored and compared: Action<A...> returns nothing, Func<R, A...> returns an R.
//
//   Action<int> changed(*this, &Counter::OnChanged);     // equal to every action of this object and method
//   Action<int> counted([](int v) { ... });              // equal only to its copies
//
// Calling an empty action, or one whose owner was destroyed, does nothing and returns R{}. A method that returns a Task
// can be used as an Action: the call starts the task without awaiting it.
#pragma once
#include <atomic>
#include <cstddef>
#include <cstring>
#include <string>
#include <type_traits>
#include <utility>

#include "platform/base/owner.h"

namespace pond {

// What an action calls. Reference-counted, since copies share it. Script functions have a subclass of their own.
class CallTarget {
  public:
    explicit CallTarget(Life life = {}, bool bound = false) : life_(life), bound_(bound) {}
    CallTarget(const CallTarget&) = delete;
    virtual ~CallTarget() = default;

    bool StillExists() const { return !bound_ || life_.StillExists(); }
    bool HasOwnerOf(const CallTarget& other) const { return life_ == other.life_; }
    virtual bool Same(const CallTarget& other) const { return this == &other; }
    // For log messages: the object (may be empty) and the method.
    virtual std::string TargetText() const { return {}; }
    virtual std::string MethodText() const { return "lambda"; }

  private:
    friend class AnyAction;
    std::atomic<int> count_ = 0;
    const Life life_;  // of the owner that the action is bound to
    const bool bound_;
};

// Base class of all callables, whatever their parameters and result.
class AnyAction {
  public:
    using AnyCall = void (*)();

    AnyAction() = default;
    AnyAction(const AnyAction& other) : AnyAction(other.target_, other.call_) {}
    AnyAction(AnyAction&& other) noexcept : target_(std::exchange(other.target_, nullptr)), call_(other.call_) {}
    AnyAction& operator=(AnyAction other) noexcept {
        std::swap(target_, other.target_);
        std::swap(call_, other.call_);
        return *this;
    }
    ~AnyAction() {
        if (target_ && --target_->count_ == 0) delete target_;
    }

    explicit operator bool() const { return target_; }
    // Returns false if the action is empty or its owner was destroyed.
    bool CanBeCalled() const { return target_ && target_->StillExists(); }
    CallTarget* Target() const { return target_; }
    AnyCall Code() const { return call_; }
    friend bool operator==(const AnyAction& a, const AnyAction& b) {
        return a.target_ == b.target_ || (a.target_ && b.target_ && a.call_ == b.call_ && a.target_->Same(*b.target_));
    }

  protected:
    AnyAction(CallTarget* target, AnyCall call) : target_(target), call_(call) {
        if (target_) ++target_->count_;
    }

    CallTarget* target_ = nullptr;
    AnyCall call_ = nullptr;
};

// A method bound to an object. Two of them are equal if both object and method are.
class MethodTarget final : public CallTarget {
  public:
    MethodTarget(void* object, const Owner* owner, const void* method, size_t size);
    bool Same(const CallTarget& other) const override;
    std::string TargetText() const override;
    std::string MethodText() const override;

    void* const object;
    alignas(void*) std::byte method[16] = {};

  private:
    const Owner* owner_;
};

template <class F>
class LambdaTarget final : public CallTarget {
  public:
    template <class G>
    LambdaTarget(G&& f, Life life, bool bound) : CallTarget(life, bound), function(std::forward<G>(f)) {}
    F function;
};

template <class R, class... A>
class Func : public AnyAction {
  public:
    // Arguments are passed as rvalue references, so that move-only types work too.
    using Call = R (*)(CallTarget&, A&&...);

    Func() = default;
    Func(std::nullptr_t) {}
    // For custom targets, which must be created with `new`.
    Func(CallTarget* target, Call call) : AnyAction(target, reinterpret_cast<AnyCall>(call)) {}
    template <class T, class C, class S>
        requires std::is_convertible_v<T*, const C*>
    Func(T& object, S C::* method) : Func(NewMethodTarget(object, method), CallMethod<C, S>) {}
    template <class F>
        requires(!std::is_base_of_v<AnyAction, std::remove_cvref_t<F>> && std::is_invocable_v<F&, A...>)
    Func(F&& function) : Func(std::forward<F>(function), {}, false) {}
    // Binds the function to an owner: once that is destroyed, calls do nothing.
    template <class F>
        requires std::is_invocable_v<F&, A...>
    Func(Owner& owner, F&& function) : Func(std::forward<F>(function), owner.GetLife(), true) {}

    R operator()(A... arguments) const {
        if (!CanBeCalled()) return R();
        Func held = *this;  // the call may replace this object
        return CallHeld(held, std::forward<A>(arguments)...);
    }
    // Calls `held`, which must take the same arguments, be callable, and stay alive during the call.
    static R CallHeld(const AnyAction& held, A... arguments) {
        return reinterpret_cast<Call>(held.Code())(*held.Target(), std::forward<A>(arguments)...);
    }

  private:
    template <class F>
    Func(F&& function, Life life, bool bound)
        : Func(new LambdaTarget<std::remove_cvref_t<F>>(std::forward<F>(function), life, bound),
               CallLambda<std::remove_cvref_t<F>>) {}

    template <class T, class C, class S>
    static CallTarget* NewMethodTarget(T& object, S C::* method) {
        static_assert(sizeof(method) <= sizeof(MethodTarget::method));
        C* base = const_cast<C*>(static_cast<const C*>(&object));
        if constexpr (std::is_base_of_v<Owner, T>)
            return new MethodTarget(base, &object, &method, sizeof(method));
        else
            return new MethodTarget(base, dynamic_cast<const Owner*>(&object), &method, sizeof(method));
    }
    template <class C, class S>
    static R CallMethod(CallTarget& target, A&&... arguments) {
        auto& bound = static_cast<MethodTarget&>(target);
        S C::* method;
        std::memcpy(&method, bound.method, sizeof(method));
        C* object = static_cast<C*>(bound.object);
        if constexpr (requires { (object->*method)(std::forward<A>(arguments)...).RunDetached(); })
            (object->*method)(std::forward<A>(arguments)...).RunDetached();
        else
            return static_cast<R>((object->*method)(std::forward<A>(arguments)...));
    }
    template <class F>
    static R CallLambda(CallTarget& target, A&&... arguments) {
        return static_cast<R>(static_cast<LambdaTarget<F>&>(target).function(std::forward<A>(arguments)...));
    }
};

template <class... A>
class Action : public Func<void, A...> {
  public:
    using Func<void, A...>::Func;
};

}  // namespace pond
