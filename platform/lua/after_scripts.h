// Runs follow-up code once the outermost running script call has returned or failed, or at once if none is running: for
// what belongs together, though a script can only change it step by step.
#pragma once
#include "platform/base/action.h"

namespace pond {

void AfterScripts(const Action<>& run);

}  // namespace pond
