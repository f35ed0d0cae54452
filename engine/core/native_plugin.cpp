/*
 * The default for plugins that don't override this iOS function: it only logs an error.
 */
#include "engine/core/native_plugin.h"

#include "platform/base/log.h"

namespace DeduzUrazod {

void INativePlugin::IosShowAdvancedRateUs() { LogError("NativePluginBase. ShowAdvancedRateUs"); }

}  // namespace DeduzUrazod
