// The framework's events. A service keeps one and hands it out as an interface; others listen, only the owner invokes.
//
//     TavroEvent<int> onLevel;
//     onLevel.AddListener({*this, &LevelLabel::Show});      // ends with *this
//     onLevel.Invoke(5);
//
// Invoke() calls those who listened when it began, in the order of their places: also one that is removed meanwhile,
// none that is added meanwhile. When a listener fails, its failure reaches the caller at once and the rest isn't
// called. (The platform's Event calls them all; use that where nothing asks for these.) Invocations may nest and run on
// several threads; listeners are added and removed on one thread.
#pragma once
#include <tuple>

#include "platform/types/type_of.h"

namespace DeduzUrazod::Events {

// L is the listener: an Action of the event's arguments. The same method of the same object is the same listener.
template <class L>
struct ITavroEventAbstract {
    virtual ~ITavroEventAbstract() = default;
    virtual bool IsEmpty() const = 0;
    virtual void AddListener(const L& listener) = 0;  // an error line if it listens already
    // An error line if it doesn't listen, unless that check is skipped.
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

// "{event}: {message} {the listener's object} {its method}", the event named as "TavroEvent`1" when it has one
// argument.
void LogEventError(const std::type_info& event, size_t arguments, std::string_view message, const AnyAction* listener);

// The base of all events. Derived ones may extend the virtual operations, to notice their first and last listener.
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
        Raising raising(this->listeners_);
        while (const AnyAction* listener = raising.Next()) Action<A...>::CallHeld(*listener, arguments...);
    }
};

// Says that it is invoked from other threads too.
template <class... A>
class TavroEventThreadSafe : public TavroEvent<A...> {};

// Announces what happens once: who listens later is called at once, with the same arguments.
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
    // A second call is refused with an error line.
    void Invoke(A... arguments) override {
        if (fired_) return this->LogError("Invoke method has already been called once");
        arguments_.emplace(std::move(arguments)...);
        fired_ = true;
        Raising raising(this->listeners_);
        this->RemoveAllListeners();
        while (const AnyAction* listener = raising.Next()) Call(*listener);
    }

  private:
    void Call(const AnyAction& listener) {
        const std::tuple<A...> arguments = *arguments_;  // the event may fire anew meanwhile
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

}  // namespace DeduzUrazod::Events

// Scripts know them as all events: timer.OnFinish:Add(function() ... end)
template <class E, class... A>
struct TavroEventOf {
    static void Add(void* event, const void* callback) {
        static_cast<E*>(event)->AddListener(*static_cast<const Action<A...>*>(callback));
    }
    static void Remove(void* event, const void* callback) {
        static_cast<E*>(event)->RemoveListener(*static_cast<const Action<A...>*>(callback));
    }
    static constexpr EventOperations all{&typeOf<Action<A...>>, Add, Remove};
};
template <class... A>
struct TypeMaker<DeduzUrazod::Events::ITavroEvent<A...>> {
    using Event = DeduzUrazod::Events::ITavroEvent<A...>;
    static constexpr Type made{.kind = Kind::Event, .size = sizeof(Event), .event = &TavroEventOf<Event, A...>::all};
};
template <class... A>
struct TypeMaker<DeduzUrazod::Events::ITavroOneTimeEvent<A...>> {
    using Event = DeduzUrazod::Events::ITavroOneTimeEvent<A...>;
    static constexpr Type made{.kind = Kind::Event, .size = sizeof(Event), .event = &TavroEventOf<Event, A...>::all};
};
