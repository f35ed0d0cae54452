// Owners, and handles that notice when one is destroyed.
//
// Everything that waits, listens or animates belongs to an Owner: each component, scene, window and service is one.
// `Make<T>()` makes it, `Destroy()` ends it, and its memory stays valid until the frame ends.
//
// Destroy() goes in steps, and each step covers all parts of the owner before the next begins:
//   1. its animations are cancelled while everything still stands;
//   2. OnEnding(): the handlers that still may use everything, such as "disabled";
//   3. all Refs are empty and events skip it; OnLeave() takes it out of lists and searches;
//   4. its tasks are dropped;
//   5. OnEnded(): the "destroyed" handlers.
// A part that is made meanwhile goes through the same steps. What a handler throws is logged. A second call does
// nothing. An owner that is made of others, such as an object with components and children, names them in
// CollectParts(). Handlers clean up; destructors only free memory, since the neighbours may be freed already.
//
// Only for the main thread; debug builds check it.
#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

class Animations;
class Owner;
class TaskCore;
template <class T = void>
class Task;

// Thrown by a Ref that is used although its object is gone.
struct Gone : std::runtime_error {
    using std::runtime_error::runtime_error;
};

#ifdef NDEBUG
inline void OnlyOnMainThread() {}
#else
void OnlyOnMainThread();
#endif
bool IsMainThread();

// One life of one owner: tells whether it still stands without touching its memory. Any thread may ask.
class Life {
  public:
    Life() = default;
    bool Stands() const { return lives_.load(std::memory_order_acquire)[slot_].load(std::memory_order_relaxed) == id_; }
    int Id() const { return static_cast<int>(id_); }
    friend bool operator==(Life, Life) = default;

  private:
    friend class Owner;
    static Life Begin(Owner& owner);
    void End();

    using Slot = std::atomic<uint32_t>;
    static std::atomic<Slot*> lives_;  // the id that lives in each slot; slot 0 is nobody's
    uint32_t slot_ = 0, id_ = 0;
};

class Owner : public std::enable_shared_from_this<Owner> {
  public:
    Owner() : life_(Life::Begin(*this)) {}
    Owner(const Owner&) = delete;
    Owner& operator=(const Owner&) = delete;
    virtual ~Owner();

    int Id() const { return life_.Id(); }  // at least 1, never used again
    Life GetLife() const { return life_; }
    // False from the moment in which its Refs are empty.
    bool Stands() const { return life_.Stands(); }
    // True from the first moment of Destroy().
    bool IsEnding() const { return step_ != 0; }
    virtual std::string ToString() const;  // for messages: the class, and the name if it has one

  protected:
    // Adds all that ends with this one, itself included, in the order in which the handlers shall run.
    virtual void CollectParts(std::vector<Owner*>& parts);
    virtual void OnEnding() {}
    virtual void OnLeave() {}
    virtual void OnEnded() {}

  private:
    friend class Animations;
    friend class TaskCore;
    friend void Destroy(Owner& owner);
    friend std::vector<std::string> WaitingTasks();
    void GoTo(int step);
    void Take(int step);
    void DropTasks();

    Life life_;
    TaskCore* tasks_ = nullptr;
    Animations* animations_ = nullptr;
    uint8_t step_ = 0;  // of Destroy(), the last one taken
};

void Destroy(Owner& owner);
std::vector<Owner*> AllOwners();                    // that stand
std::string ClassName(const std::type_info& type);  // without namespaces and type arguments, for messages
std::string Demangled(const char* symbol);          // as it stands in the source

// Holds what `Make` made. Letting go of the last pointer ends the owner now and frees it when the frame ends. Its
// handlers run inside that, so take the pointer out of a list before you let go of it.
std::shared_ptr<Owner> HoldOwner(Owner* made);
template <class T, class... A>
std::shared_ptr<T> Make(A&&... arguments) {
    T* made = new T(std::forward<A>(arguments)...);
    return std::shared_ptr<T>(HoldOwner(made), made);
}

// A pointer to an owner, or to an interface of one, that is empty as soon as the owner is destroyed. Copied freely.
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
    Ref(T* object, Life life) : object_(object), life_(life) {}  // where T is only declared

    explicit operator bool() const { return OnlyOnMainThread(), life_.Stands(); }
    T* Get() const { return *this ? object_ : nullptr; }
    T* operator->() const { return *this ? object_ : ThrowGone(); }
    T& operator*() const { return *operator->(); }
    // All empty ones are equal.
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
    ::ThrowGone(__PRETTY_FUNCTION__);
}
template <class T>
template <class U>
Life Ref<T>::LifeOf(U* object) {
    if constexpr (std::is_base_of_v<Owner, U>)
        return LifeOfOwner(object);
    else
        return LifeOfOwner(dynamic_cast<const Owner*>(object));
}
