/*
 * Keeps the services in one table for the whole process, as a list in order of registration and as
 * a map by interface. A registration enters both, then serves the callbacks that wait for an
 * interface of the new object. A lookup tries the map first and then asks each listed object
 * whether it has the wanted interface. Scripts come in by interface name and end up in the same
 * functions as C++ code. At the end of a run the services are disposed in order while lookups
 * still work, then the map is emptied, and the references are dropped in reverse order.
 */
#include "engine/core/container.h"

#include <fmt/format.h>

#include <unordered_map>

#include "engine/core/run_end.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/types/description.h"

namespace DeduzUrazod {
namespace {

struct Service {
    const Type* type;
    std::shared_ptr<void> instance;
    IDisposable* disposable;
};
// An interface is a key in `byType` only if it was registered itself; other interfaces of a class
// are found through `list`. `waiting` holds callbacks for interfaces that no service has yet.
struct Services {
    std::vector<Service> list;  // in order of registration
    std::unordered_map<const Type*, std::shared_ptr<void>> byType;
    std::map<const Type*, Event<std::shared_ptr<void>>> waiting;
};
Services& All() {
    // Allocated and never deleted, so the table outlives all static objects and their destructors
    // can still reach it.
    static Services& services = *new Services;
    return services;
}
const AtRunEnd cleanup(RunEnd::Services, &Container::Dispose);

// Returns the service as another interface of its class, or null if the class doesn't have it.
std::shared_ptr<void> As(const Type& type, const Service& service) {
    if (&type == service.type) return service.instance;
    // `service.instance` points to the registered interface, so the whole object must be found
    // first: only from there can a cast reach a sibling interface.
    const ObjectRef whole = WholeObject({service.type, service.instance.get(), {}, service.instance});
    void* address = CastToBase(*whole.type, whole.address, type);
    // Shares ownership with the service but points to the other interface, whose address may
    // differ within the same object.
    return address ? std::shared_ptr<void>(service.instance, address) : nullptr;
}

// The name must equal the described one exactly, and the type must be described as an interface;
// anything else gives null.
const Type* FindInterface(std::string_view name) {
    const Type* type = FindType(name);
    return type && type->kind == Kind::Class && type->description->isInterface && type->description->name == name
               ? type
               : nullptr;
}

}  // namespace

// Both checks throw before the list changes, so a failed registration leaves the earlier service
// in place and calls nobody.
void Container::Add(const Type& type, std::shared_ptr<void> instance, IDisposable* disposable) {
    Services& services = All();
    if (!instance) {
        throw std::invalid_argument(
            fmt::format("Object instance with interface '{}' is not assigned!", ShortName(type)));
    }
    if (!services.byType.emplace(&type, instance).second) {
        throw std::invalid_argument(fmt::format("'{}' type already registered!", TypeName(type)));
    }
    // A copy, not a reference: a callback below may register another service, and the growing list
    // would move its elements.
    const Service service = services.list.emplace_back(&type, std::move(instance), disposable);
    for (auto waiting = services.waiting.begin(); waiting != services.waiting.end();) {
        const std::shared_ptr<void> found = As(*waiting->first, service);
        if (!found) {
            ++waiting;
            continue;
        }
        // Taken out before the call, so a callback that registers something and re-enters this
        // function doesn't meet the same entry again. Each waiting callback is thus served once.
        const auto served = services.waiting.extract(waiting);
        served.mapped().Raise(found);
        waiting = services.waiting.begin();  // the callbacks may have registered other services
    }
}

void Container::Register(std::string_view interfaceName, const Value& instance) {
    const Type* type = FindInterface(interfaceName);
    if (!type) throw std::invalid_argument(fmt::format("'{}' must be a full interface name!", interfaceName));
    if (instance.IsNothing()) {
        throw std::invalid_argument(fmt::format("Object instance with interface '{}' is not assigned!", interfaceName));
    }
    const bool isObject = instance.GetType().kind == Kind::Pointer;
    const ObjectRef object = isObject ? ObjectBehind(instance.GetType(), instance.Address()) : ObjectRef();
    void* address = object ? CastToBase(*object.type, object.address, *type) : nullptr;
    // Null covers several cases: the value is no pointer, there is no object behind it, or its
    // class lacks the interface.
    if (!address) {
        throw std::invalid_argument(fmt::format("Object instance ({}) must inherit a provided interface '{}'!",
                                                instance.TypeName(), TypeName(*type)));
    }
    // The value's own shared pointer is preferred. Otherwise the owner is asked for one, which
    // yields null if no shared_ptr holds it.
    std::shared_ptr<void> keeper = object.keeper;
    if (!keeper && object.owner) keeper = object.owner->weak_from_this().lock();
    if (!keeper)
        throw std::invalid_argument(fmt::format("Object instance ({}) has no shared owner", instance.TypeName()));
    Add(*type, std::shared_ptr<void>(keeper, address), dynamic_cast<IDisposable*>(object.owner.Get()));
}

std::shared_ptr<void> Container::FindInstance(const Type& type) {
    const Services& services = All();
    if (const auto found = services.byType.find(&type); found != services.byType.end()) return found->second;
    if (services.byType.empty()) return nullptr;  // the services are being destroyed
    // A service is also found by the other interfaces of its class, unless these have services of their own.
    for (const Service& service : services.list) {
        // If several services have the interface, the one registered first wins.
        if (std::shared_ptr<void> found = As(type, service)) return found;
    }
    return nullptr;
}

std::shared_ptr<void> Container::FindOrThrow(const Type& type) {
    if (std::shared_ptr<void> instance = FindInstance(type)) return instance;
    const std::string name = TypeName(type);
    LogError("There is no registered instance of '{}'!", name);
    throw GoneError(fmt::format("Missing service '{}'", name));
}

Value Container::Get(std::string_view interfaceName) {
    Value result;
    if (!TryGet(interfaceName, result)) LogError("There is no registered instance of '{}'!", interfaceName);
    return result;
}

bool Container::TryGet(std::string_view interfaceName, Value& result) {
    const Type* type = FindInterface(interfaceName);
    const std::shared_ptr<void> instance = type ? FindInstance(*type) : nullptr;
    // `result` is overwritten in any case, so a failed lookup leaves no old value in it. Scripts
    // get the whole object rather than the interface alone.
    result = instance ? ObjectValue(WholeObject({type, instance.get(), {}, instance})) : Value();
    return instance != nullptr;
}

// A callback runs either here or later in Add(), not both.
void Container::WhenRegistered(const Type& type, const Action<std::shared_ptr<void>>& onAvailable) {
    if (std::shared_ptr<void> instance = FindInstance(type))
        onAvailable(instance);
    else
        All().waiting[&type].Add(onAvailable);
}

void Container::Dispose() {
    Services& services = All();
    services.waiting.clear();
    // Counts by index and asks for the size each time, since a Dispose() that registers a service
    // would invalidate iterators.
    for (size_t i = 0; i < services.list.size(); ++i) {
        try {
            if (services.list[i].disposable) services.list[i].disposable->Dispose();
        } catch (...) {
            LogCurrentException(TypeName(*services.list[i].type));
        }
    }
    // Destructors of services may look up other services: they get null.
    services.byType.clear();
    // The entry leaves the list before `last` releases its reference at the end of the loop body,
    // so a destructor that runs then finds the list in order. Going from the back destroys later
    // services before those they could build on, unless someone else still holds them.
    while (!services.list.empty()) {
        const Service last = std::move(services.list.back());
        services.list.pop_back();
    }
}

void Container::Describe() {
    Class<Container> container("DeduzUrazod.Container");
    container.staticMethod("Register", static_cast<void (*)(std::string_view, const Value&)>(&Container::Register));
    container.staticMethod("Get", static_cast<Value (*)(std::string_view)>(&Container::Get));
    container.staticMethod("TryGet", static_cast<bool (*)(std::string_view, Value&)>(&Container::TryGet));
}

}  // namespace DeduzUrazod
