// The service behind crash reports, remote configuration and event analytics.
#pragma once
#include <string_view>

#include "platform/base/task.h"

namespace pond::cloud {

enum class Status { Available, Missing, Outdated, Disabled, Unknown };
Task<Status> Check();  // whether the device supports the service

// Crash reports. Thread-safe, but only after Check() has completed.
bool CollectsCrashes();  // false if the player or the build forbids it
void SetCrashUser(std::string_view id);
void SetCrashKey(std::string_view key, std::string_view value);
void LogForCrash(std::string_view line);
void ReportException(std::string_view what);  // a handled exception, which didn't end the game
void ReportUncaughtAsFatal(bool fatal);

}  // namespace pond::cloud
