// The service behind crash reports, remote configuration and event analytics.
#pragma once
#include "platform/base/task.h"

namespace cloud {

// Whether the device has all that its parts need: "Available", or the name of what is wrong. Always ends.
Task<std::string> Check();

// Crash reports. From any thread, once Check has answered.
bool CollectsCrashes();  // unless the player or the build forbids it
void SetCrashUser(std::string_view id);
void SetCrashKey(std::string_view key, std::string_view value);
void LogForCrash(std::string_view line);
void ReportException(std::string_view what);  // one that didn't end the game
void ReportUncaughtAsFatal(bool fatal);

}  // namespace cloud
