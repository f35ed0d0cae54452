/*
 * Simulates a store without an update: Check() yields None by default, although Allows() defaults
 * to true and Start() has a successful default result.
 */
#include "platform/kits/app_update.h"

#include "platform/outside/kit.h"

namespace pond::app_update {

static constexpr Kit kit("app_update");

Task<Availability> Check() { return kit.Request("Check", {}, Availability::None); }
bool Allows(Kind kind) { return kit.Get(kind == Kind::Flexible ? "AllowsFlexible" : "AllowsImmediate", true); }
Task<std::string> Start(Kind kind) {
    const bool isFlexible = kind == Kind::Flexible;
    // The explicit std::string makes this a Task<std::string>; the bare literals would give a
    // const char*.
    return kit.Request("Start", {{"flexible", isFlexible}}, std::string(isFlexible ? "Downloaded" : "Installed"));
}
Task<> Complete() { return kit.Request("Complete"); }

}  // namespace pond::app_update
