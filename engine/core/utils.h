// What scripts know as Utils, together with conversions.h, parsing.h and paths.h:
//     Utils.InvokeWithDelay(2, function() ... end)
#pragma once
#include "platform/base/action.h"

namespace pond {
class Control;
}

namespace DeduzUrazod::Utils {

bool IsNetworkReachable();
void InvokeWithDelay(float seconds, const Action<>& method);  // game time, which stops while the game is paused
// Checks whether the internet is reachable, not just the local network, by requesting the URLs that the settings file
// names "probe1" and "probe2". Without them, a local network is enough.
void CheckInternetReachabilityAsync(const Action<bool>& resultAction);
bool IsButtonInteractable(const Control& button);  // whether the player could press it now

void DescribeUtils();

}  // namespace DeduzUrazod::Utils
