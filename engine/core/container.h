// The program's services, one for each interface. They are registered while the program starts and fetched where they
// are needed, at that moment: a restart in place makes new ones. Only for the main thread.
//
//     Container::Register<ITimeService>(Make<TimeService>());
//     const auto time = Container::Get<ITimeService>();    // there: a missing one ends the handler that asks
//     if (const auto player = Container::Find<IPlayer>())  // it may be missing
//     Container::CallOnRegister<IPlayer>(Action<std::shared_ptr<IPlayer>>(*this, &Window::OnPlayer));
#pragma once
#include "platform/types/types.h"

namespace DeduzUrazod {

// A service that ends with the run: Dispose() is called before anybody lets go of it. A second call must do nothing.
struct IDisposable {
    virtual ~IDisposable() = default;
    virtual void Dispose() = 0;
};

class Container {
  public:
    // Throws when the interface has a service already or there is no instance.
    template <class T>
    static void Register(const std::shared_ptr<T>& instance) {
        static_assert(std::is_abstract_v<T>, "a service is registered by its interface");
        Add(typeOf<T>, instance, dynamic_cast<IDisposable*>(instance.get()));
    }
    // A component, which its object owns.
    template <class T, std::derived_from<Owner> U>
    static void Register(U& owner) {
        Register<T>(std::shared_ptr<T>(owner.shared_from_this(), &owner));
    }
    // For scripts: by the interface's full name.
    static void Register(std::string_view interfaceName, const Value& instance);

    // Never null: without one it writes an error line and throws Gone.
    template <class T>
    static std::shared_ptr<T> Get() {
        return std::static_pointer_cast<T>(FindOrThrow(typeOf<T>));
    }
    // Null where there may be none: before its step of the start, or because this phone has no such thing.
    template <class T>
    static std::shared_ptr<T> Find() {
        return std::static_pointer_cast<T>(FindInstance(typeOf<T>));
    }
    // For scripts, which know no pointers: nothing, with an error line, when there is none.
    static Value Get(std::string_view interfaceName);
    static bool TryGet(std::string_view interfaceName, Value& result);

    // Now, or as soon as it is registered, inside that call.
    template <class T>
    static void CallOnRegister(const Action<std::shared_ptr<T>>& onAvailable) {
        if (!onAvailable) return;
        WhenRegistered(typeOf<T>, [onAvailable](std::shared_ptr<void> instance) {
            onAvailable(std::static_pointer_cast<T>(std::move(instance)));
        });
    }

    // Disposes in order of registration and forgets everything. One that fails is logged, the others follow.
    static void Dispose();

    static void Describe();

  private:
    // `instance` points at the interface.
    static void Add(const Type& type, std::shared_ptr<void> instance, IDisposable* disposable);
    static std::shared_ptr<void> FindInstance(const Type& type);
    static std::shared_ptr<void> FindOrThrow(const Type& type);
    static void WhenRegistered(const Type& type, const Action<std::shared_ptr<void>>& onAvailable);
};

}  // namespace DeduzUrazod
