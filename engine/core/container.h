// The game's services, one per interface. They are registered during the start. Fetch a service where you need it:
// a restart in place creates new ones, so only what ends with the run may keep one. Main thread only.
//
//     Container::Register<ITimeService>(Make<TimeService>());
//     const auto time = Container::Get<ITimeService>();    // required: throws GoneError if it is missing
//     if (const auto player = Container::Find<IPlayer>())  // optional
//     Container::CallOnRegister<IPlayer>(Action<std::shared_ptr<IPlayer>>(*this, &Window::OnPlayer));
#pragma once
#include <concepts>
#include <memory>
#include <string_view>
#include <utility>

#include "platform/types/types.h"

namespace DeduzUrazod {

// A service that must release something at the end of the run. Dispose() is called while all other services still
// exist, and may be called twice: the second call must do nothing.
struct IDisposable {
    virtual ~IDisposable() = default;
    virtual void Dispose() = 0;
};

class Container {
  public:
    // Throws std::invalid_argument if the interface already has a service or `instance` is null.
    template <class T>
    static void Register(const std::shared_ptr<T>& instance) {
        static_assert(std::is_abstract_v<T>, "T must be the service's interface");
        Add(typeOf<T>, instance, dynamic_cast<IDisposable*>(instance.get()));
    }
    // Registers a component, which its object continues to own.
    template <class T, std::derived_from<Owner> U>
    static void Register(U& owner) {
        Register<T>(std::shared_ptr<T>(owner.shared_from_this(), &owner));
    }
    // For scripts: takes the interface's full name.
    static void Register(std::string_view interfaceName, const Value& instance);

    // Never returns null: if the service is missing, it logs an error and throws GoneError.
    template <class T>
    static std::shared_ptr<T> Get() {
        return std::static_pointer_cast<T>(FindOrThrow(typeOf<T>));
    }
    // Returns null if the service is missing: before it is registered, or because this device doesn't support it.
    template <class T>
    static std::shared_ptr<T> Find() {
        return std::static_pointer_cast<T>(FindInstance(typeOf<T>));
    }
    // For scripts, which have no pointers: logs an error and returns an empty value if the service is missing.
    static Value Get(std::string_view interfaceName);
    static bool TryGet(std::string_view interfaceName, Value& result);

    // Calls back at once if the service exists, otherwise while it is being registered.
    template <class T>
    static void CallOnRegister(const Action<std::shared_ptr<T>>& onAvailable) {
        if (!onAvailable) return;
        WhenRegistered(typeOf<T>, [onAvailable](std::shared_ptr<void> instance) {
            onAvailable(std::static_pointer_cast<T>(std::move(instance)));
        });
    }

    // Disposes all services in order of registration and removes them. Exceptions are logged and stop nothing.
    static void Dispose();

    static void Describe();

  private:
    // `instance` points to the interface.
    static void Add(const Type& type, std::shared_ptr<void> instance, IDisposable* disposable);
    static std::shared_ptr<void> FindInstance(const Type& type);
    static std::shared_ptr<void> FindOrThrow(const Type& type);
    static void WhenRegistered(const Type& type, const Action<std::shared_ptr<void>>& onAvailable);
};

}  // namespace DeduzUrazod
