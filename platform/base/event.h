// Events: the owner of an event raises it, which calls all its listeners.
//
//   Event<int> changed;
//   changed.Add(*this, &Counter::OnChanged);                   // until *this is destroyed; may return a Task
//   int id = changed.Add(*this, [this](int v) { ... });        // lambdas can't be compared, so use Remove(id)
//   changed.Raise(5);
//
// Raise() calls the listeners that were registered when it began, in order. A listener that is removed meanwhile is
// still called; one that is added meanwhile, or whose owner was destroyed, isn't. Exceptions of listeners are logged,
// and affect neither the caller nor the other listeners. A listener may raise the event again. A new listener takes the
// most recently freed position in the order, or else the last one.
#pragma once
#include <cstddef>
#include <optional>

#include "platform/base/action.h"
#include "platform/base/log.h"
#include "platform/base/task.h"

namespace pond {

// The listeners of an event, whatever its arguments.
class Listeners {
  public:
    Listeners() = default;
    Listeners(const Listeners&) = delete;
    Listeners& operator=(const Listeners&) = delete;
    ~Listeners() { Clear(); }

    bool IsEmpty() const;
    bool HasNone() const { return !list_; }  // faster, but false if listeners of destroyed owners are left
    // Returns the id of the new listener (positive, never reused), or 0 if it is empty or an equal one is registered.
    int Insert(const AnyAction& listener);
    bool Erase(const AnyAction& listener);
    bool Erase(int id);
    void Clear();

  private:
    friend class ListenerIteration;
    struct List;
    List& Writable();
    std::optional<size_t> Find(const AnyAction& listener) const;
    void EraseAt(size_t slot);
    static AnyAction Vacate(List& list, size_t slot);

    List* list_ = nullptr;  // null if there are none
};

// Iterates over the listeners as they were when it was created, even if they change meanwhile.
class ListenerIteration {
  public:
    explicit ListenerIteration(const Listeners& listeners);
    ListenerIteration(const ListenerIteration&) = delete;
    ~ListenerIteration();
    const AnyAction* Next();  // null at the end

  private:
    Listeners::List* list_;
    size_t next_ = 0;
};

template <class... A>
class Event {
  public:
    // All overloads return the listener's id, or 0 if it is empty or registered already; the latter logs an error.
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

    void Raise(A... arguments) const { (void)RaiseWithVeto(std::forward<A>(arguments)...); }
    // Like Raise(), but returns false if a listener failed. For callers that must not go on then.
    [[nodiscard]] bool RaiseWithVeto(A... arguments) const {
        AssertMainThread();
        if (listeners_.HasNone()) return true;
        bool isVetoed = false;
        ListenerIteration raising(listeners_);
        while (const AnyAction* listener = raising.Next()) {
            try {
                Action<A...>::CallHeld(*listener, arguments...);
            } catch (...) {
                LogCurrentException("in a listener");
                isVetoed = true;
            }
        }
        return !isVetoed;
    }

  private:
    static int Added(int id, const AnyAction& listener);

    Listeners listeners_;
};

void LogAlreadyListening(const AnyAction& listener);

template <class... A>
int Event<A...>::Added(int id, const AnyAction& listener) {
    if (!id && listener) LogAlreadyListening(listener);
    return id;
}

}  // namespace pond
