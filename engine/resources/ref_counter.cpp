/*
 * Keeps a list of distinct recipients, refusing null and repeated ones. A destroyed recipient
 * leaves an empty reference behind, which Count() skips but the list retains. That is how
 * IsAbandoned() tells a resource whose recipients are all gone from one that never had any.
 */
#include "engine/resources/ref_counter.h"

#include <algorithm>

namespace DeduzUrazod {

bool RefCounter::AddReference(const Ref<Owner>& recipient) {
    if (!recipient) {
        log_.Error("The recipient is null.");
        return false;
    }
    if (HasReference(recipient)) {
        log_.Error("The recipient '{}' already has a reference.", recipient->ToString());
        return false;
    }
    recipients_.push_back(recipient);
    return true;
}

bool RefCounter::RemoveReference(const Ref<Owner>& recipient) {
    if (!recipient) {
        log_.Error("The recipient is null.");
        return false;
    }
    if (std::erase(recipients_, recipient) > 0) return true;
    log_.Error("The recipient '{}' doesn't have reference.", recipient->ToString());
    return false;
}

bool RefCounter::HasReference(const Ref<Owner>& recipient) const {
    if (!recipient) {
        log_.Error("The recipient is null.");
        return false;
    }
    return std::ranges::find(recipients_, recipient) != recipients_.end();
}

int RefCounter::Count() const {
    // With three recipients added and one of them destroyed, this gives 2.
    return static_cast<int>(std::ranges::count_if(recipients_, [](const auto& one) { return static_cast<bool>(one); }));
}

}  // namespace DeduzUrazod
