/*
 * Publishes the application's classes to scripts under their full dotted names.
 * DescribeApplication is the entry point: it calls the local functions for types that are
 * described from outside, and the static Describe() of those that describe themselves. Where a C++
 * signature doesn't suit a script, a small lambda adapts it, for instance by turning an optional
 * into a flag and a number, or a task into a callback.
 */
#include "engine/application/app_root.h"
#include "engine/application/device_overlays.h"
#include "engine/application/disk_space.h"
#include "engine/application/journal.h"
#include "engine/core/container.h"
#include "engine/core/coroutine_starter.h"
#include "engine/support/crash_logger.h"
#include "engine/support/log_packing.h"
#include "engine/support/logs_sender.h"
#include "engine/updates/cipher.h"
#include "platform/app/app.h"
#include "platform/outside/environment.h"
#include "platform/outside/memory_info.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

// The name by which scripts access the restart in place.
struct RestartEngineComponent {};

void DescribeDiskSpace() {
    Class<DiskSpaceChecker> c("DeduzUrazod.DiskSpaceChecker");
    c.constructor<std::shared_ptr<INativePlugin>>();
    c.property("IsEnough", &DiskSpaceChecker::IsEnough);
    c.method("Check", &DiskSpaceChecker::Check);
    c.method("ShowNoDiskSpaceDialog", &DiskSpaceChecker::ShowNoDiskSpaceDialog);
}

void DescribeMemory() {
    Class<MemoryInfo> c("DeduzUrazod.MemoryInfo");
    // Support is found by taking a reading: if the value is unknown at this moment, the answer is
    // false.
    c.staticProperty("UsedMemoryReportSupport", +[] { return MemoryInfo::UsedMemory().has_value(); });
    c.staticProperty("FreeMemoryReportSupport", +[] { return MemoryInfo::FreeMemory().has_value(); });
    // The number goes out through the reference parameter and the result tells whether it is
    // valid. An unknown amount is written as -1, the same mark that ApplicationOnLowMemory uses.
    c.staticMethod("TryGetUsedMemory", +[](int64_t& bytes) {
        const auto used = MemoryInfo::UsedMemory();
        bytes = used.value_or(-1);
        return used.has_value();
    });
    c.staticMethod("TryGetFreeMemory", +[](int64_t& bytes) {
        const auto free = MemoryInfo::FreeMemory();
        bytes = free.value_or(-1);
        return free.has_value();
    });
    // A script may leave out the prefix; the call then goes to GetFormattedStr without one, so its
    // own default applies.
    c.staticMethod("GetFormattedStr", +[](int64_t bytes, const std::optional<std::string>& prefix) {
        return prefix ? MemoryInfo::GetFormattedStr(bytes, *prefix) : MemoryInfo::GetFormattedStr(bytes);
    });
    c.staticMethod("GetChangedFormattedStr", &MemoryInfo::GetChangedFormattedStr);
    c.staticMethod("Truncate", &MemoryInfo::Truncate);
}

void DescribeLogs() {
    Class<ILogsSender> sender("DeduzUrazod.ILogsSender");
    sender.method("Prepare", &ILogsSender::Prepare);
    // Send() yields a task, so it is passed on together with the script's callback. The coroutine
    // is detached: the script's call returns without waiting for the sending to end.
    sender.method("Send", +[](ILogsSender& self, const Action<bool>& onComplete) {
        CoroutineStarter::StartCoroutine(&CallWithResult<bool>, self.Send(), onComplete).RunDetached();
    });
    sender.property("IsSendingInProgress", &ILogsSender::IsSendingInProgress);
    Class<LogBackupHelper> packing("DeduzUrazod.LogBackupHelper");
    packing.staticMethod("PrepareDatabaseBackup",
                         +[] { return CoroutineStarter::StartCoroutine(&LogBackupHelper::PrepareDatabaseBackup); });
    // Two coroutines are nested here: the inner one makes the backup, the outer one takes its
    // result and the callback. PrepareDatabaseBackup above takes no callback and returns its
    // started coroutine to the caller instead.
    packing.staticMethod("Backup", +[](const Action<bool>& onComplete) {
        CoroutineStarter::StartCoroutine(&CallWithResult<bool>,
                                         CoroutineStarter::StartCoroutine(&LogBackupHelper::Backup), onComplete)
            .RunDetached();
    });
}

void DescribeInstallation() {
    // An empty local type serves only as a key for Class, since all members described for it are
    // static and no object is needed.
    struct AppInfo {};
    Class<AppInfo> info("DeduzUrazod.AppInfo");
    info.staticProperty("Version", +[] { return TheEnvironment().device.version; });
    info.staticProperty("Identifier", +[] { return TheEnvironment().device.package; });
    info.staticProperty("InstallerName", +[] { return TheEnvironment().device.installer; });
    struct PlatformUtils {};
    Class<PlatformUtils> platform("DeduzUrazod.PlatformUtils");
    platform.staticProperty("IsRunningInAppStoreEnvironment", +[] { return true; });
    // Converted, so that scripts get the build number as text.
    platform.staticMethod("GetBuildNumber", +[] { return std::to_string(TheEnvironment().device.build); });
}

}  // namespace

void DescribeApplication() {
    DescribeLogs();
    DescribeDiskSpace();
    DescribeMemory();
    DescribeInstallation();
    AppMain::Describe();
    Cipher::Describe();
    CrashLogger::Describe();
    Class<RestartEngineComponent> restart("DeduzUrazod.RestartEngineComponent");
    // Functions of scripts end with the run, so they are called before it.
    restart.staticMethod("Restart", +[](const Action<>& handler, const Action<>& asyncHandler) {
        // Both handlers are called unconditionally and in this order. Nothing waits for work that
        // asyncHandler leaves running: the restart is requested as soon as it returns.
        handler();
        asyncHandler();
        app::TheApp().Restart();
    });
    Actions::Worker::Describe();
    // The base class comes before the two counters, which name it as their base.
    DeviceOverlay::Describe();
    FPSCounter::Describe();
    MemoryCounter::Describe();
}
