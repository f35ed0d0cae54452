// The framework's events. A service owns an event and exposes it as an interface; only the owner invokes it.
//
//     TavroEvent<int> onLevel;
//     onLevel.AddListener({*this, &LevelLabel::Show});      // removed when *this is destroyed
//     onLevel.Invoke(5);
//
// Invoke() calls the listeners registered when it began, including those removed during the call. They are called in
// order of registration, except that a new listener takes the place that was freed last. An exception in a listener
// reaches the caller at once, and the remaining listeners aren't called. (The platform's Event logs it and goes on;
// prefer that where no interface requires these.) Invocations may be nested and run on several threads, but listeners
// may only be added or removed while no other thread uses the event.
#pragma once
#include <cstddef>
#include <exception>
#include <optional>
#include <string_view>
#include <tuple>
#include <typeinfo>

#include "platform/types/type_of.h"

namespace DeduzUrazod::Events {

// L is the listener type: an Action with the event's arguments. Actions for the same method of the same object are
// equal, so they count as one listener.
template <class L>
struct ITavroEventAbstract {
    virtual ~ITavroEventAbstract() = default;
    virtual bool IsEmpty() const = 0;
    virtual void AddListener(const L& listener) = 0;  // logs an error if it is already registered
    // Logs an error if the listener isn't registered, unless `skipCheck` is set.
    virtual void RemoveListener(const L& listener, bool skipCheck = false) = 0;
    virtual void RemoveAllListeners() = 0;
};

template <class... A>
struct ITavroEvent : ITavroEventAbstract<Action<A...>> {
    virtual void Invoke(A... arguments) = 0;
};

template <class... A>
struct ITavroOneTimeEvent : ITavroEventAbstract<Action<A...>> {
    virtual bool Fired() const = 0;
    virtual void Reset() = 0;
    virtual void Invoke(A... arguments) = 0;
};

// Logs "{event}: {message} {the listener's object} {its method}". An event with one argument is named "TavroEvent`1".
void LogEventError(const std::type_info& event, size_t arguments, std::string_view message, const AnyAction* listener);

// The base of all events. Derived classes may extend the virtual functions, to detect their first and last listener.
template <class Interface, class... A>
class TavroEventAbstract : public Interface {
  public:
    using Listener = Action<A...>;

    bool IsEmpty() const override { return listeners_.IsEmpty(); }
    void AddListener(const Listener& listener) override {
        if (listener && !listeners_.Insert(listener)) LogError("Can't add listener", &listener);
    }
    void RemoveListener(const Listener& listener, bool skipCheck = false) override {
        if (listener && !listeners_.Erase(listener) && !skipCheck) LogError("Can't remove listener", &listener);
    }
    void RemoveAllListeners() override { listeners_.Clear(); }

  protected:
    void LogError(std::string_view message, const AnyAction* listener = nullptr) const {
        LogEventError(typeid(*this), sizeof...(A), message, listener);
    }

    Listeners listeners_;
};

template <class... A>
class TavroEvent : public TavroEventAbstract<ITavroEvent<A...>, A...> {
  public:
    void Invoke(A... arguments) override {
        if (this->listeners_.HasNone()) return;
        ListenerIteration raising(this->listeners_);
        while (const AnyAction* listener = raising.Next()) Action<A...>::CallHeld(*listener, arguments...);
    }
};

// Marks an event that is also invoked from other threads.
template <class... A>
class TavroEventThreadSafe : public TavroEvent<A...> {};

// An event that occurs once: a listener added later is called at once, with the same arguments.
template <class... A>
class TavroOneTimeEvent : public TavroEventAbstract<ITavroOneTimeEvent<A...>, A...> {
    using Base = TavroEventAbstract<ITavroOneTimeEvent<A...>, A...>;

  public:
    using typename Base::Listener;

    bool Fired() const override { return fired_; }
    void Reset() override {
        this->RemoveAllListeners();
        fired_ = false;
    }
    void AddListener(const Listener& listener) override {
        if (!fired_) return Base::AddListener(listener);
        if (listener.CanBeCalled()) Call(Listener(listener));
    }
    void RemoveListener(const Listener& listener, bool = true) override { Base::RemoveListener(listener, true); }
    // A second call is rejected and logged as an error.
    void Invoke(A... arguments) override {
        if (fired_) return this->LogError("Invoke method has already been called once");
        arguments_.emplace(std::move(arguments)...);
        fired_ = true;
        ListenerIteration raising(this->listeners_);
        this->RemoveAllListeners();
        while (const AnyAction* listener = raising.Next()) Call(*listener);
    }

  private:
    void Call(const AnyAction& listener) {
        const std::tuple<A...> arguments = *arguments_;  // copied, since a listener may invoke the event again
        try {
            std::apply([&](A... each) { Listener::CallHeld(listener, std::forward<A>(each)...); }, arguments);
        } catch (const std::exception& error) {
            this->LogError(error.what(), &listener);
            throw;
        }
    }

    std::optional<std::tuple<A...>> arguments_;
    bool fired_ = false;
};

// Scripts use these like all other events: timer.OnFinish:AddListener(function() ... end)
template <class E, class... A>
struct TavroEventOf {
    static void Add(void* event, const void* callback) {
        static_cast<E*>(event)->AddListener(*static_cast<const Action<A...>*>(callback));
    }
    static void Remove(void* event, const void* callback, bool skipCheck) {
        static_cast<E*>(event)->RemoveListener(*static_cast<const Action<A...>*>(callback), skipCheck);
    }
    static void Clear(void* event) { static_cast<E*>(event)->RemoveAllListeners(); }
    static bool IsEmpty(const void* event) { return static_cast<const E*>(event)->IsEmpty(); }
    static void MakeInvoke(void* event, void* callback) {
        *static_cast<Action<A...>*>(callback) = [event](A... arguments) {
            static_cast<E*>(event)->Invoke(std::forward<A>(arguments)...);
        };
    }
    static constexpr EventOperations Make() {
        EventOperations all{&typeOf<Action<A...>>, Add, Remove, Clear, IsEmpty, MakeInvoke};
        if constexpr (requires(E& event) { event.Reset(); }) {
            all.fired = [](const void* event) { return static_cast<const E*>(event)->Fired(); };
            all.reset = [](void* event) { static_cast<E*>(event)->Reset(); };
        }
        return all;
    }
    static constexpr EventOperations all = Make();
};

}  // namespace DeduzUrazod::Events

template <class... A>
struct pond::TypeMaker<DeduzUrazod::Events::ITavroEvent<A...>> {
    using Event = DeduzUrazod::Events::ITavroEvent<A...>;
    static constexpr Type initial{
        .kind = Kind::Event, .size = sizeof(Event), .event = &DeduzUrazod::Events::TavroEventOf<Event, A...>::all};
};
template <class... A>
struct pond::TypeMaker<DeduzUrazod::Events::ITavroOneTimeEvent<A...>> {
    using Event = DeduzUrazod::Events::ITavroOneTimeEvent<A...>;
    static constexpr Type initial{
        .kind = Kind::Event, .size = sizeof(Event), .event = &DeduzUrazod::Events::TavroEventOf<Event, A...>::all};
};
