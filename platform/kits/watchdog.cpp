/*
 * Only logs each call with its arguments: no thread is watched here and no limit or label is kept,
 * so the calls may come in any order.
 */
#include "platform/kits/watchdog.h"

#include "platform/outside/kit.h"

namespace pond::watchdog {

static constexpr Kit kit("watchdog");

void Start() { kit.LogCall("Start"); }
void SetLimits(const Limits& limits) {
    kit.LogCall("SetLimits", {{"checkInterval", limits.checkInterval},
                              {"warningTimeout", limits.warningTimeout},
                              {"anrTimeout", limits.anrTimeout},
                              {"maxTimeout", limits.maxTimeout}});
}
void SetLabel(const std::string& label) { kit.LogCall("SetLabel", {{"label", label}}); }
void Stop() { kit.LogCall("Stop"); }

}  // namespace pond::watchdog
