// The root component of the app. It belongs to the first scene, which stays until the game restarts in place. It runs
// the start, raises the lifecycle events of IAppMain, and shows an error message if the start fails.
#pragma once
#include <atomic>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "engine/core/app_main.h"
#include "platform/base/task.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class AppMain : public Component, public UpdateHandler, public IAppMain {
  public:
    Events::ITavroEvent<>& OnUpdateEvent() override { return onUpdate_; }
    Events::ITavroEvent<bool>& OnApplicationFocusEvent() override { return onFocus_; }
    Events::ITavroEvent<bool>& OnApplicationPauseEvent() override { return onPause_; }
    Events::ITavroEvent<bool>& OnApplicationPauseUnsafeEvent() override { return onPauseUnsafe_; }
    Events::ITavroOneTimeEvent<>& OnApplicationQuitEvent() override { return onQuit_; }
    Events::ITavroOneTimeEvent<>& OnDestroyEvent() override { return onDestroy_; }
    Events::ITavroOneTimeEvent<>& OnGameInitializedEvent() override { return onGameInitialized_; }
    bool AppInitialized() const override { return isInitialized_; }
    bool LogBackupComplete() const override { return isLogPacked_; }
    const std::string& Version() const override;
    const std::string& PreviousVersion() const override;
    void SetSendLogsFlag() override { needsToSendLogs = true; }
    void UnloadResources() override;
    void Stop() override;

    // Raised after an update with the previous and the new version, before the scripts' own hooks.
    Events::TavroOneTimeEvent<std::string, std::string> OnApplicationVersionChanged;

    static void Describe();

  protected:
    virtual Task<bool> Main() = 0;  // runs the whole start; returns whether it succeeded
    virtual void ShowFatalErrorMessage(const Action<>& onComplete) = 0;
    // The device is low on memory. Takes the used and the free bytes, -1 if unknown.
    virtual void ApplicationOnLowMemory(int64_t, int64_t) {}

    void SetPreviousVersion(std::string version) { previousVersion_ = std::move(version); }
    void SetLogBackupComplete() { isLogPacked_ = true; }  // callable from any thread
    // Waits until the disk has enough space. Once the start has done so, each return to the game does it again.
    Task<> CheckDiskSpace();

    void OnCreated() override;
    void OnUpdate() override;
    void OnFocus(bool hasFocus) override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;
    void OnDestroyed() override;

    static bool needsToSendLogs;     // kept during a restart in place
    bool isUpdateSuspected_ = true;  // if the startup fails now, the installed content update may be the reason

  private:
    Task<> Start();
    void ReportFailure();
    void FreeMemory();

    Events::TavroEvent<> onUpdate_;
    Events::TavroEvent<bool> onFocus_, onPause_, onPauseUnsafe_;
    Events::TavroOneTimeEvent<> onQuit_, onDestroy_, onGameInitialized_;
    std::optional<std::string> previousVersion_;
    bool isInitialized_ = false;
    bool isCheckingSpace_ = true;  // also before the start checks it
    double memoryFreed_ = 0;       // time of the last FreeMemory(), in seconds since the start
    std::atomic<bool> isLogPacked_ = false;
};

}  // namespace DeduzUrazod
