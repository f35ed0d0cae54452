#include "platform/base/action.h"

#include <dlfcn.h>

#include <algorithm>

namespace pond {

MethodTarget::MethodTarget(void* object, const Owner* owner, const void* method, size_t size)
    : CallTarget(LifeOfOwner(owner), owner != nullptr), object(object), owner_(owner) {
    std::memcpy(this->method, method, size);
}

bool MethodTarget::Same(const CallTarget& other) const {
    auto* same = dynamic_cast<const MethodTarget*>(&other);
    // Compares the owners too, since a new object may have the address of a destroyed one.
    return same && same->object == object && HasOwnerOf(other) &&
           std::memcmp(same->method, method, sizeof(method)) == 0;
}

std::string MethodTarget::TargetText() const { return owner_ && StillExists() ? owner_->ToString() : std::string(); }

// Finds the name by the method's address, since the program exports its symbols. Pointers to virtual methods hold none.
std::string MethodTarget::MethodText() const {
    void* address;
    std::memcpy(&address, method, sizeof(address));
    Dl_info symbol{};
    if (reinterpret_cast<uintptr_t>(address) & 1 || !dladdr(address, &symbol) || !symbol.dli_sname) return "method";
    std::string name = Demangled(symbol.dli_sname);
    name.resize(std::min(name.size(), name.find('(')));
    return name.substr(name.rfind(':') + 1);
}

}  // namespace pond
