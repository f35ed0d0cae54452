// Small services for scripts, which can't wait: Utils.InvokeWithDelay(2, function() ... end)
#pragma once
#include "platform/base/action.h"

namespace DeduzUrazod::Utils {

void InvokeWithDelay(float seconds, const Action<>& method);  // of play: they stand still while the game is paused
// Whether the internet can be reached, not only the next network. Asks two hosts of the settings, "probe1" and "probe2".
void CheckInternetReachabilityAsync(const Action<bool>& resultAction);

void DescribeUtils();

}  // namespace DeduzUrazod::Utils
