// A container that creates its services itself, each with the services that its constructor needs. For a part of a game
// that has services of its own, such as a level; those of the whole game are in Container. Main thread only.
//
//     IoCContainer level;
//     level.RegisterSingleton<IRules, Rules, IBoard>();  // Rules(std::shared_ptr<IBoard>)
//     level.RegisterSingleton<IBoard, Board>();
//     const auto rules = level.Resolve<IRules>();        // creates the board, then the rules
#pragma once
#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <type_traits>

#include "platform/types/types.h"

namespace DeduzUrazod {

class IServiceLocator {
  public:
    virtual ~IServiceLocator() = default;
    // Returns null and logs an error if the type isn't registered.
    template <class T>
    std::shared_ptr<T> Resolve() {
        return std::static_pointer_cast<T>(ResolveType(typeOf<T>));
    }

  protected:
    virtual std::shared_ptr<void> ResolveType(const Type& type) = 0;
};

// Logs an error and keeps the first registration if a type is registered twice, or a class in two different ways.
class IoCContainer final : public IServiceLocator {
  public:
    // TArguments are the types that T's constructor takes: a std::shared_ptr to each of them, null if it isn't
    // registered. No class may need itself, not even through others.

    template <class TInterface, class T, class... TArguments>
    void Register() {  // each Resolve() creates a new object
        Add<TInterface, T>({.Create = Creator<T, TArguments...>()});
    }
    template <class TInterface, class T, class... TArguments>
    void RegisterSingleton() {  // the first Resolve() creates the object
        Add<TInterface, T>({.IsSingleton = true, .Create = Creator<T, TArguments...>()});
    }
    template <class TInterface, class T>
    void RegisterSingleton(const std::shared_ptr<T>& instance) {
        Add<TInterface, T>({.IsSingleton = true, .Instance = instance});
    }

    // Register a class under itself.

    template <class T, class... TArguments>
    void RegisterObject(const std::shared_ptr<T>& /*example*/) {  // isn't kept: each Resolve() creates a new object
        Add<T, T>({.Create = Creator<T, TArguments...>()});
    }
    template <class T>
    void RegisterObjectSingleton(const std::shared_ptr<T>& instance) {
        Add<T, T>({.IsSingleton = true, .Instance = instance});
    }

    // Returns the class that is registered for the type. Returns null and logs an error if there is none.
    const Type* GetRegisteredType(const Type& type) const;

  private:
    using Object = std::shared_ptr<void>;
    struct TypeData {  // one for each class, even if it is registered for several interfaces
        bool IsSingleton = false;
        Object Instance = {};
        std::function<Object(IoCContainer&)> Create = {};
    };
    struct Registration {
        const Type* type;
        Object (*toInterface)(const Object&);
    };

    template <class T, class... TArguments>
    static auto Creator() {
        return [](IoCContainer& container) {  // braces evaluate the arguments in order
            return Object(
                std::shared_ptr<T>(new T{std::static_pointer_cast<TArguments>(container.Find(typeOf<TArguments>))...}));
        };
    }
    template <class TInterface, class T>
    void Add(TypeData data) {
        static_assert(std::is_same_v<TInterface, T> || std::is_abstract_v<TInterface>, "must be an interface");
        static_assert(std::derived_from<T, TInterface>, "the class must inherit the interface");
        const auto toInterface = [](const Object& object) -> Object {
            return std::shared_ptr<TInterface>(std::static_pointer_cast<T>(object));
        };
        Add(typeOf<TInterface>, {&typeOf<T>, toInterface}, std::move(data));
    }
    void Add(const Type& type, Registration registration, TypeData data);
    Object Find(const Type& type);
    Object ResolveType(const Type& type) override;

    std::map<const Type*, Registration> types_;
    std::map<const Type*, TypeData> typeDatas_;
};

}  // namespace DeduzUrazod
