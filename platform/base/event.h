// Events: whoever has one raises it, others listen.
//
//   Event<int> changed;
//   changed.Add(*this, &Counter::OnChanged);                   // ends with *this; may be a task
//   int id = changed.Add(*this, [this](int v) { ... });        // a lambda has no identity: Remove(id)
//   changed.Raise(5);
//
// Raise() calls those who listened when it began, in their order: also one that is removed meanwhile, but none that is
// added meanwhile and none whose owner has gone. When a listener fails, it is logged, the others run, and then the
// first failure reaches whoever raised. A listener may raise the event again. A new listener takes the place in the
// order that was freed last.
#pragma once
#include <optional>
#include <tuple>

#include "platform/base/action.h"
#include "platform/base/task.h"

// The listeners of any event.
class Listeners {
  public:
    Listeners() = default;
    Listeners(const Listeners&) = delete;
    Listeners& operator=(const Listeners&) = delete;
    ~Listeners() { Clear(); }

    bool IsEmpty() const;
    bool HasNone() const { return !list_; }  // quicker: false also while some are left whose owners have gone
    // The new listener's id, at least 1 and never used again; 0 when an equal one listens already.
    int Insert(const AnyAction& listener);
    bool Erase(const AnyAction& listener);
    bool Erase(int id);
    void Clear();

  private:
    friend class Raising;
    struct List;
    List& Changeable();
    std::optional<size_t> Find(const AnyAction& listener) const;
    void EraseAt(size_t place);
    static AnyAction Vacate(List& list, size_t place);

    List* list_ = nullptr;  // null without listeners
};

// Goes through the listeners of one moment, whatever happens to them meanwhile.
class Raising {
  public:
    explicit Raising(const Listeners& listeners);
    Raising(const Raising&) = delete;
    ~Raising();
    const AnyAction* Next();         // null after the last
    void Failed();                   // only inside a catch
    void ThrowFirstFailure() const;  // if there was one

  private:
    Listeners::List* list_;
    size_t next_ = 0;
    std::exception_ptr failure_;
};

template <class... A>
class Event {
  public:
    // All ways to add return the listener's id, or 0: for an empty one, and with an error line when it listens already.
    int Add(const Action<A...>& listener) { return Added(listeners_.Insert(listener), listener); }
    template <class T, class F>
    int Add(T& owner, F&& listener) {
        return Add(Action<A...>(owner, std::forward<F>(listener)));
    }
    bool Remove(int id) { return listeners_.Erase(id); }
    bool Remove(const Action<A...>& listener) { return listeners_.Erase(listener); }
    template <class T, class F>
    bool Remove(T& owner, F method) {
        return Remove(Action<A...>(owner, method));
    }
    void Clear() { listeners_.Clear(); }
    bool IsEmpty() const { return listeners_.IsEmpty(); }

    void Raise(A... arguments) const {
        OnlyOnMainThread();
        if (listeners_.HasNone()) return;
        Raising raising(listeners_);
        while (const AnyAction* listener = raising.Next()) {
            try {
                Action<A...>::CallHeld(*listener, arguments...);
            } catch (...) {
                raising.Failed();
            }
        }
        raising.ThrowFirstFailure();
    }

  private:
    static int Added(int id, const AnyAction& listener);

    Listeners listeners_;
};

void LogListensAlready(const AnyAction& listener);

template <class... A>
int Event<A...>::Added(int id, const AnyAction& listener) {
    if (!id && listener) LogListensAlready(listener);
    return id;
}

// Happens once: who comes later is called at once, with the same arguments. A second Raise() does nothing.
template <class... A>
class OneTimeEvent {
  public:
    bool HasHappened() const { return arguments_.has_value(); }
    Task<> Wait() { return happened_.Wait(); }
    int Add(const Action<A...>& listener) {
        if (!HasHappened()) return event_.Add(listener);
        std::apply(listener, *arguments_);
        return 0;
    }
    template <class T, class F>
    int Add(T& owner, F&& listener) {
        return Add(Action<A...>(owner, std::forward<F>(listener)));
    }
    bool Remove(int id) { return event_.Remove(id); }
    bool Remove(const Action<A...>& listener) { return event_.Remove(listener); }

    // The tasks that wait go on first, then the listeners are called.
    void Raise(A... arguments) {
        if (arguments_) return;
        arguments_.emplace(arguments...);
        happened_.Give();
        event_.Raise(std::move(arguments)...);
        event_.Clear();
    }

  private:
    std::optional<std::tuple<A...>> arguments_;
    Event<A...> event_;
    Answer<> happened_;
};
