// The device's watchdog: records when the game's main thread doesn't respond for too long.
#pragma once
#include <string>

#include "platform/base/namespace.h"

namespace pond::watchdog {

struct Limits {  // milliseconds
    int checkInterval = 100, warningTimeout = 3000, anrTimeout = 4000, maxTimeout = 4800;
};
void Start();
void SetLimits(const Limits& limits);
void SetLabel(const std::string& label);  // current activity of the game, for the records
void Stop();

}  // namespace pond::watchdog
