#include "platform/kits/watchdog.h"

#include "platform/outside/kit.h"

namespace watchdog {

static constexpr Kit kit("watchdog");

void Start() { kit.Tell("Start"); }
void SetLimits(const Limits& limits) {
    kit.Tell("SetLimits", {{"checkInterval", limits.checkInterval},
                           {"warningTimeout", limits.warningTimeout},
                           {"anrTimeout", limits.anrTimeout},
                           {"maxTimeout", limits.maxTimeout}});
}
void SetLabel(const std::string& label) { kit.Tell("SetLabel", {{"label", label}}); }
void Stop() { kit.Tell("Stop"); }

}  // namespace watchdog
