/*
 * Keeps two kinds of deadline as UTC times in the preferences. UpdateTimeChecker says when a check
 * is due again, and AppUpdateSkipTimeChecker how long a new version may be put off. The objects
 * hold no time themselves, so separate instances with the same key agree.
 */
#include "game/startup/update_times.h"

#include <optional>

#include "engine/core/parsing.h"
#include "engine/logging/logger.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/preferences/preferences.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("UpdateTimeChecker");
constexpr const char* skipTime = "app_update_no_skip_time";

std::optional<DateTime> TimeOf(const Preferences& preferences, const std::string& key) {
    return Utils::PastFromStoredUtc(preferences.GetText(key));
}

void SetNow(Preferences& preferences, const std::string& key) {
    preferences.SetText(key, Utils::StoredUtc(TheEnvironment().UtcNow()));
}

// For log messages only: the stored times stay in UTC, so a change of time zone doesn't shift a
// deadline.
std::string LocalTime(DateTime utc) { return TheEnvironment().ToLocal(utc).ToText("yyyy-MM-dd HH:mm:ss"); }

}  // namespace

UpdateTimeChecker::UpdateTimeChecker(Preferences& preferences, int forceCheckPerHours, std::string key)
    : preferences_(preferences), interval_(TimeSpan::Hours(forceCheckPerHours)), key_(std::move(key)) {}

bool UpdateTimeChecker::IsTimeToUpdate() const {
    const auto last = TimeOf(preferences_, key_);
    // Without a stored time a check is due. With an interval of 12 hours, a check at 08:00 makes
    // the next one due from 20:00 on, that moment included.
    return !last || TheEnvironment().UtcNow() >= *last + interval_;
}

void UpdateTimeChecker::RenewLastCheckTime() {
    log.Info("Next update check will be at {}", LocalTime(TheEnvironment().UtcNow() + interval_));
    SetNow(preferences_, key_);
}

void UpdateTimeChecker::ResetLastCheckTime() {
    log.Info("Update time has been reset");
    preferences_.Delete(key_);
}

AppUpdateSkipTimeChecker::AppUpdateSkipTimeChecker(Preferences& preferences, int hours)
    : preferences_(preferences), period_(TimeSpan::Hours(hours)) {}

bool AppUpdateSkipTimeChecker::CanSkip() {
    // Stores the start only if there is none, or the end would move on with each call.
    if (!TimeOf(preferences_, skipTime)) RenewTime();
    const DateTime end = TimeOf(preferences_, skipTime).value_or(TheEnvironment().UtcNow()) + period_;
    // A period of 24 hours that began at 10:00 allows skipping until just before 10:00 the next
    // day.
    const bool canSkip = TheEnvironment().UtcNow() < end;
    if (canSkip)
        LogInfo("Application update can be skipped and will be forced at time: {}", LocalTime(end));
    else
        LogInfo("Application update will be forced");
    return canSkip;
}

void AppUpdateSkipTimeChecker::RenewTime() { SetNow(preferences_, skipTime); }

void AppUpdateSkipTimeChecker::ResetTime() { preferences_.Delete(skipTime); }

}  // namespace Game
