// Owners: base class of all objects with a lifetime, and references that become null when an owner is destroyed.
//
// Tasks, listeners and animations belong to an Owner; all components, scenes, windows and services are owners.
// `Make<T>()` creates one and `Destroy()` ends it. Its memory stays valid until the end of the frame.
//
// Destroy() works in steps. Each step covers all parts of the owner before the next step begins:
//   1. its animations are cancelled, while everything can still be used;
//   2. OnEnding(): handlers that may still use everything, such as "disabled";
//   3. all Refs become null and events skip the owner; OnLeave() removes it from lists and searches;
//   4. its tasks are dropped;
//   5. OnEnded(): the "destroyed" handlers.
// Parts that are created meanwhile go through the same steps. Exceptions of handlers are logged. Destroying an owner
// twice does nothing. An owner with parts, such as an object with components and children, lists them in
// CollectParts(). Clean up in the handlers; destructors only free memory, since related objects may already be freed.
//
// Main thread only; debug builds check this.
#pragma once
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "platform/base/namespace.h"

namespace pond {

class Animations;
class Owner;
class TaskCore;
template <class T = void>
class Task;

// Thrown when an object is used that was destroyed, or a service that doesn't exist.
struct GoneError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

#ifdef NDEBUG
inline void AssertMainThread() {}
#else
void AssertMainThread();
#endif
bool IsMainThread();

// The lifetime of one owner: says whether the owner still exists without accessing its memory. Thread-safe.
class Life {
  public:
    Life() = default;
    bool StillExists() const {
        return ownerIds_.load(std::memory_order_acquire)[slot_].load(std::memory_order_relaxed) == id_;
    }
    int Id() const { return static_cast<int>(id_); }
    friend bool operator==(Life, Life) = default;

  private:
    friend class Owner;
    static Life Begin(Owner& owner);
    void End();

    using Slot = std::atomic<uint32_t>;
    static std::atomic<Slot*> ownerIds_;  // id of the owner in each slot; slot 0 is never used
    uint32_t slot_ = 0, id_ = 0;
};

class Owner : public std::enable_shared_from_this<Owner> {
  public:
    Owner() : life_(Life::Begin(*this)) {}
    Owner(const Owner&) = delete;
    Owner& operator=(const Owner&) = delete;
    virtual ~Owner();

    int Id() const { return life_.Id(); }  // positive, never reused
    Life GetLife() const { return life_; }
    // Returns false once all Refs to this owner are null.
    bool StillExists() const { return life_.StillExists(); }
    // Returns true as soon as Destroy() has been called.
    bool IsEnding() const { return step_ != 0; }
    virtual std::string ToString() const;  // for log messages: the class, and the name if there is one

  protected:
    // Adds this owner and everything that is destroyed with it, in the order in which their handlers must run.
    virtual void CollectParts(std::vector<Owner*>& parts);
    virtual void OnEnding() {}
    virtual void OnLeave() {}
    virtual void OnEnded() {}
    void DropTasks();  // ends all tasks of this owner, including those of its base classes

  private:
    friend class Animations;
    friend class TaskCore;
    friend void Destroy(Owner& owner);
    friend std::vector<std::string> WaitingTasks();
    void AdvanceTo(int step);
    void RunStep(int step);

    Life life_;
    TaskCore* tasks_ = nullptr;
    Animations* animations_ = nullptr;
    uint8_t step_ = 0;  // the last step of Destroy() that was taken
};

void Destroy(Owner& owner);
std::vector<Owner*> AllOwners();                    // all that aren't destroyed
std::string ClassName(const std::type_info& type);  // without namespaces and type arguments, for messages
std::string Demangled(const char* symbol);          // as the layers above write it: without `pond::`
std::string WithoutPond(std::string_view name);     // removes `pond::` from a name or signature

// Used by `Make`. Releasing the last pointer destroys the owner immediately and frees it at the end of the frame. The
// owner's handlers run during the release, so move the pointer out of a container before you release it.
std::shared_ptr<Owner> WrapOwner(Owner* object);
template <class T, class... A>
std::shared_ptr<T> Make(A&&... arguments) {
    T* object = new T(std::forward<A>(arguments)...);
    return std::shared_ptr<T>(WrapOwner(object), object);
}

// A pointer to an owner, or to an interface of one, that becomes null when the owner is destroyed.
template <class T>
class Ref {
  public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(U* object) : object_(object), life_(LifeOf(object)) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const std::shared_ptr<U>& object) : Ref(object.get()) {}
    template <class U>
        requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Ref(const Ref<U>& other) : Ref(other.Get()) {}
    Ref(T* object, Life life) : object_(object), life_(life) {}  // for an incomplete T

    explicit operator bool() const {
        AssertMainThread();
        return life_.StillExists();
    }
    T* Get() const { return *this ? object_ : nullptr; }
    T* operator->() const { return *this ? object_ : ThrowGone(); }
    T& operator*() const { return *operator->(); }
    // All null Refs are equal.
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

  private:
    template <class U>
    static Life LifeOf(U* object);
    [[noreturn]] static T* ThrowGone();

    T* object_ = nullptr;
    Life life_;
};

[[noreturn]] void ThrowGone(const char* signature);
Life LifeOfOwner(const Owner* owner);

template <class T>
T* Ref<T>::ThrowGone() {
    pond::ThrowGone(__PRETTY_FUNCTION__);
}
template <class T>
template <class U>
Life Ref<T>::LifeOf(U* object) {
    if constexpr (std::is_base_of_v<Owner, U>)
        return LifeOfOwner(object);
    else
        return LifeOfOwner(dynamic_cast<const Owner*>(object));
}

}  // namespace pond
