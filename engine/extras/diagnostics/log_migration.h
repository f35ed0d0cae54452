// Repacks the logs that an earlier version left in another layout, "deduzurazod.log" and "deduzurazod.log.1.zip", into
// archives like those of this version.
#pragma once
#include <filesystem>

#include "platform/base/action.h"

namespace DeduzUrazod {

struct LogMigrationHelper {
    // Works in the background. Calls back with true if everything was repacked, and with false at once if there is
    // nothing to do.
    static void StartAsync(const Action<bool>& onComplete);

    // The work itself, callable on any thread.
    static bool NeedMigrate(const std::filesystem::path& folder);
    static bool Migrate(const std::filesystem::path& folder);

    static void Describe();
};

}  // namespace DeduzUrazod
