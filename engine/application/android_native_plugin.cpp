/*
 * Connects the engine to Android through calls to Java classes and the messages that come back. A
 * dialog's callback waits in `dialogs_` until a click message arrives, which runs the newest one
 * and removes it. The other methods ask the system directly and use a fallback value when no
 * number comes back.
 */
#include "engine/application/android_native_plugin.h"

#include <limits>

#include "engine/core/app_paths.h"
#include "platform/kits/java.h"
#include "platform/kits/phone.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {

AndroidNativePlugin::AndroidNativePlugin() { java::OnMessage().Add(*this, &AndroidNativePlugin::OnMessage); }

int64_t AndroidNativePlugin::FreeFileSystemSizeInBytes() const {
    const Json folder = AppPaths::PersistentData().string();
    const Json free = java::Call("com.deduzurazod.utils.MemoryInfo", "getAvailableMemorySize", {folder});
    // -1 stands for a missing answer, so that a real 0, a full disk, is still reported as 0.
    const int64_t bytes = free.To<int64_t>(-1);
    return bytes >= 0 ? bytes : std::numeric_limits<int64_t>::max();  // if unknown, assume that there is enough
}

void AndroidNativePlugin::ShowFatalErrorDialog(const std::string& title, const std::string& message,
                                               const std::string& okButtonText, const Action<>& okButtonCallback) {
    // Stored before the call, so that the callback is there when the click is reported.
    dialogs_.push_back(okButtonCallback);
    java::Call("com.deduzurazod.utils.PopUpsManager", "ShowFatalErrorDialog",
               {Json(title), Json(message), Json(okButtonText)});
}

void AndroidNativePlugin::OnMessage(const std::string& object, const std::string& method) {
    if (object != "DeduzUrazodAndroidPopUp" || method != "OnClick" || dialogs_.empty()) return;
    // Moved out and removed before it runs, so that a callback that shows another dialog can add
    // to the list.
    const Action<> onClick = std::move(dialogs_.back());
    dialogs_.pop_back();
    onClick();
}

void AndroidNativePlugin::OpenApplicationPageInStore() {
    phone::OpenUrl("market://details?id=" + TheEnvironment().device.package);
}

int AndroidNativePlugin::AndroidSdk() const {
    // Asked once and then kept, including the fallback 0.
    if (!sdk_) sdk_ = java::StaticField("android.os.Build$VERSION", "SDK_INT").To<int>(0);
    return *sdk_;
}

}  // namespace DeduzUrazod
