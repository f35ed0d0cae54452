#include "platform/kits/cloud.h"

#include "platform/outside/kit.h"

namespace cloud {

static constexpr Kit kit("cloud");

Task<std::string> Check() { return kit.Ask("Check", {}, std::string("Available")); }

bool CollectsCrashes() { return kit.Now("CollectsCrashes", true); }
void SetCrashUser(std::string_view id) { kit.Tell("SetCrashUser", {{"id", id}}); }
void SetCrashKey(std::string_view key, std::string_view value) {
    kit.Tell("SetCrashKey", {{"key", key}, {"value", value}});
}
void LogForCrash(std::string_view line) { kit.Tell("LogForCrash", {{"line", line}}); }
void ReportException(std::string_view what) { kit.Tell("ReportException", {{"what", what}}); }
void ReportUncaughtAsFatal(bool fatal) { kit.Tell("ReportUncaughtAsFatal", {{"fatal", fatal}}); }

}  // namespace cloud
