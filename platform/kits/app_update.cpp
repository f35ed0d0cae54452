#include "platform/kits/app_update.h"

#include "platform/outside/kit.h"

namespace app_update {

static constexpr Kit kit("app_update");

Task<Availability> Check() { return kit.Ask("Check", {}, Availability::None); }
bool Allows(Kind kind) { return kit.Now(kind == Kind::Flexible ? "AllowsFlexible" : "AllowsImmediate", true); }
Task<std::string> Start(Kind kind) {
    const bool isFlexible = kind == Kind::Flexible;
    return kit.Ask("Start", {{"flexible", isFlexible}}, std::string(isFlexible ? "Downloaded" : "Installed"));
}
Task<> Complete() { return kit.Ask("Complete"); }

}  // namespace app_update
