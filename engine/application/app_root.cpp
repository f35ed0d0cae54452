/*
 * Runs the app from creation to shutdown and holds back its events until the start has succeeded.
 * OnCreated connects the listeners and launches Start, which awaits Main of the derived class;
 * success sets isInitialized_, failure leads to ReportFailure. Until that flag is set, updates,
 * focus changes and the ordinary pause event are dropped, while the unsafe pause event and the low
 * memory hook still get through. On destruction the script's hook runs first, then the listeners,
 * and only then are Lua and the resources released.
 */
#include "engine/application/app_root.h"

#include "engine/application/disk_space.h"
#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/database/database_error_handler.h"
#include "engine/resources/sounds/audio_resource.h"
#include "engine/scripting/lua_app_script.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/kits/phone.h"
#include "platform/objects/object.h"
#include "platform/outside/environment.h"
#include "platform/outside/memory_info.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/graphic.h"

namespace DeduzUrazod {
namespace {

// Logs exceptions, so that a failing listener doesn't interrupt the shutdown.
template <class F>
void LogExceptions(const char* what, F&& step) {
    try {
        step();
    } catch (...) {
        LogCurrentException(what);
    }
}

}  // namespace

bool AppMain::needsToSendLogs = false;

const std::string& AppMain::Version() const { return TheEnvironment().device.version; }
const std::string& AppMain::PreviousVersion() const {
    // Throws until SetPreviousVersion() has been called, so code that asks too early can't take a
    // missing version for an empty one.
    if (!previousVersion_) throw std::logic_error("AppMain: PreviousVersion is not initialized yet!");
    return *previousVersion_;
}
void AppMain::Stop() { Host().SetActive(false); }
void AppMain::UnloadResources() {
    for (IResManager* manager : ResManagerProvider::GetAll()) manager->UnLoadAllResources({}, true);
}

// --- The start

void AppMain::OnCreated() {
    // The flag may still be true from the run before a restart in place, because OnDestroyed sets
    // it.
    AppGlobal::SetAppQuittingFlag(false);
    phone::OnLowMemory().Add(*this, &AppMain::FreeMemory);
    TheScreen().OnResized.Add(*this, &AppGlobal::UpdateSafeArea);
    audio::SetClipFinder(&AudioResource::FindClip);
    Start().RunDetached();
}

Task<> AppMain::Start() {
    bool hasSucceeded = false;
    try {
        hasSucceeded = co_await Main();
    } catch (const std::exception& error) {
        LogException(error, "AppMain: startup");
    }
    // A result of false and a caught exception are treated alike; in both cases isInitialized_
    // stays false.
    if (!hasSucceeded) co_return ReportFailure();
    isInitialized_ = true;
    LogInfo("AppMain: Application was initialized");
    if (const auto used = MemoryInfo::UsedMemory())
        LogInfo("MemoryInfo: Used memory: '{}'", MemoryInfo::GetFormattedStr(*used));
    // Frees the images of the loading screen, which are the largest of all and no longer visible.
    co_await Seconds(1);
    FreeHiddenPictures();
}

// Stops at the first step that applies: the database's own dialog, then a restart once the
// suspected content update has been rejected, then a fatal message whose callback quits the app.
void AppMain::ReportFailure() {
    DatabaseErrorHandler* database = DatabaseErrorHandler::Instance();
    if (database && database->TryShowAlertDialog()) return;
    if (isUpdateSuspected_ && app::TheContent().RejectUpdate()) return app::TheApp().Restart();
    LogError("AppMain: Fatal error during initialization or update!");
    ShowFatalErrorMessage([] { app::TheApp().Quit(); });
}

// --- The run

void AppMain::OnUpdate() {
    if (!isInitialized_) return;
    onUpdate_.Invoke();
    if (LuaScriptHelper* script = LuaAppScriptReflection::Helper()) script->CallCachedFunction("extern_OnUpdate");
}
void AppMain::OnFocus(bool hasFocus) {
    if (isInitialized_) onFocus_.Invoke(hasFocus);
}
void AppMain::OnPause(bool isPaused) {
    onPauseUnsafe_.Invoke(isPaused);
    // Other apps may have filled the disk while the game was in the background.
    if (!isPaused && !isCheckingSpace_) CheckDiskSpace().RunDetached();
    if (isInitialized_) onPause_.Invoke(isPaused);
}
// Turns the callback of Check() into something a coroutine can await. The flag stays set
// meanwhile, so another return to the game while the dialog is open doesn't start a second check.
Task<> AppMain::CheckDiskSpace() {
    isCheckingSpace_ = true;
    const auto isEnough = std::make_shared<Promise<void>>();
    DiskSpaceChecker(Container::Get<INativePlugin>()).Check([isEnough] { isEnough->Resolve(); });
    co_await isEnough->Wait();
    isCheckingSpace_ = false;
}

// Some devices report low memory repeatedly, hence the minimum interval.
void AppMain::FreeMemory() {
    constexpr double seconds = 15;
    const double now = TheEnvironment().SinceStart().TotalSeconds();
    // For example, of reports at 20, 30 and 36 seconds the second is dropped, being 10 seconds
    // after the first, and the third passes at 16. As memoryFreed_ begins at 0, reports in the
    // first 15 seconds are dropped too.
    if (now - memoryFreed_ < seconds) return;
    memoryFreed_ = now;
    const auto used = MemoryInfo::UsedMemory(), free = MemoryInfo::FreeMemory();
    LogWarning("AppMain: Low memory!{}{}", used ? MemoryInfo::GetFormattedStr(*used, " Used memory: ") : "",
               free ? MemoryInfo::GetFormattedStr(*free, " Free memory: ") : "");
    ApplicationOnLowMemory(used.value_or(-1), free.value_or(-1));
    if (!isInitialized_) return;
    app::TheApp().FreeMemory();
    // The bracketed number is the change: 300 MiB before and 260 MiB after give -40 MiB. If the
    // first reading was unknown, it counts as 0 and the change equals the whole use.
    if (const auto after = MemoryInfo::UsedMemory())
        LogInfo("AppMain: Memory after Clean: {}[{}]", MemoryInfo::GetFormattedStr(*after),
                MemoryInfo::GetFormattedStr(*after - used.value_or(0)));
}

void AppMain::OnQuit() {
    AppGlobal::SetAppQuittingFlag(true);
    onQuit_.Invoke();
}

// All later scenes are already destroyed. Services still exist; they are disposed after this.
void AppMain::OnDestroyed() {
    LogExceptions("extern_OnDestroy", [] { LuaAppScriptReflection::Call("extern_OnDestroy"); });
    // Repeats what OnQuit does, so that the listeners below see the flag even if OnQuit hasn't
    // run.
    AppGlobal::SetAppQuittingFlag(true);
    LogExceptions("OnDestroyEvent", [this] { onDestroy_.Invoke(); });
    LuaAppScriptReflection::Dispose();
    UnloadResources();
}

void AppMain::Describe() {
    Class<AppMain> c("DeduzUrazod.AppMain");
    c.bases<Component, IAppMain>();
    using VersionChanged = Events::ITavroOneTimeEvent<std::string, std::string>;
    c.property("OnApplicationVersionChanged",
               +[](AppMain& main) -> VersionChanged& { return main.OnApplicationVersionChanged; });
}

}  // namespace DeduzUrazod
