/*
 * Keeps two maps: one leads from a requested type to its class and a conversion, the other from
 * the class to its instance or creator. Find() goes through both, and creators call it again for
 * constructor arguments, so one request can build a whole chain of objects.
 */
#include "engine/extras/tools/ioc_container.h"

#include "engine/logging/logger.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("IoCContainer");

}  // namespace

void IoCContainer::Add(const Type& type, Registration registration, TypeData data) {
    if (!types_.emplace(&type, registration).second)
        return log.Error("Register. {} is already registered", ShortName(type));
    const auto [known, isNew] = typeDatas_.try_emplace(registration.type, data);
    // Creators can't be compared, so only these two fields reveal a conflict. The new type stays
    // registered even then, but uses the class's first data.
    if (!isNew && (known->second.IsSingleton != data.IsSingleton || known->second.Instance != data.Instance))
        log.Error("Register. {} has different instances", ShortName(type));
}

const Type* IoCContainer::GetRegisteredType(const Type& type) const {
    const auto found = types_.find(&type);
    if (found != types_.end()) return found->second.type;
    log.Error("The type {} is not registered", ShortName(type));
    return nullptr;
}

IoCContainer::Object IoCContainer::Find(const Type& type) {
    const Type* registered = GetRegisteredType(type);
    if (!registered) return nullptr;
    TypeData& data = typeDatas_.at(registered);
    Object object = data.Instance;
    if (!object && data.Create) object = data.Create(*this);
    // Stored as the class, before the conversion, because several interfaces can share this object
    // and each may need a different pointer into it.
    if (data.IsSingleton) data.Instance = object;
    return types_.at(&type).toInterface(object);
}

IoCContainer::Object IoCContainer::ResolveType(const Type& type) {
    Object object = Find(type);
    if (!object) log.Error("Resolve. Can't resolve {}", ShortName(type));
    return object;
}

}  // namespace DeduzUrazod
