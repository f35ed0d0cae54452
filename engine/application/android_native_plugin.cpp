#include "engine/application/android_native_plugin.h"

#include <limits>

#include "engine/core/app_paths.h"
#include "platform/files/files.h"
#include "platform/kits/phone.h"
#include "platform/outside/environment.h"
#include "platform/system_ui/system_ui.h"

namespace DeduzUrazod {

int64_t AndroidNativePlugin::FreeFileSystemSizeInBytes() const {
    const int64_t set = TheEnvironment().device.freeSpace;
    const int64_t free = set >= 0 ? set : files::FreeSpace(AppPaths::PersistentData());
    return free >= 0 ? free : std::numeric_limits<int64_t>::max();  // if unknown, assume that there is enough
}

void AndroidNativePlugin::ShowFatalErrorDialog(const std::string& title, const std::string& message,
                                               const std::string& okButtonText, const Action<>& okButtonCallback) {
    system_ui::ShowDialog({.title = title, .message = message, .yes = okButtonText},
                          [okButtonCallback](system_ui::DialogAnswer) { okButtonCallback(); });
}

void AndroidNativePlugin::OpenApplicationPageInStore() {
    phone::OpenUrl("market://details?id=" + TheEnvironment().device.package);
}

int AndroidNativePlugin::AndroidSdk() const { return TheEnvironment().device.sdk; }

}  // namespace DeduzUrazod
