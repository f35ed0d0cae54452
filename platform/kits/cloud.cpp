/*
 * Simulates a device that supports the cloud service: Check() yields Available and
 * CollectsCrashes() true unless the Kit has another answer. The functions for crash reports pass
 * their arguments to the log and return nothing to the caller.
 */
#include "platform/kits/cloud.h"

#include "platform/outside/kit.h"

namespace pond::cloud {

static constexpr Kit kit("cloud");

Task<Status> Check() { return kit.Request("Check", {}, Status::Available); }

bool CollectsCrashes() { return kit.Get("CollectsCrashes", true); }
void SetCrashUser(std::string_view id) { kit.LogCall("SetCrashUser", {{"id", id}}); }
void SetCrashKey(std::string_view key, std::string_view value) {
    kit.LogCall("SetCrashKey", {{"key", key}, {"value", value}});
}
void LogForCrash(std::string_view line) { kit.LogCall("LogForCrash", {{"line", line}}); }
void ReportException(std::string_view what) { kit.LogCall("ReportException", {{"what", what}}); }
void ReportUncaughtAsFatal(bool fatal) { kit.LogCall("ReportUncaughtAsFatal", {{"fatal", fatal}}); }

}  // namespace pond::cloud
