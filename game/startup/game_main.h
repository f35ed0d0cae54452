// The game's root. The startup is a list of steps in a fixed order (game_main.cpp). Each step can rely on the previous
// ones, and any of them may be the last: the player can leave, the game can restart, the operating system can end the
// process.
#pragma once
#include <cstdint>
#include <memory>

#include "engine/application/app_root.h"
#include "engine/ui/components/res_loaders.h"

namespace Game {

class GameMain final : public AppMain {
  public:
    static void Describe();

  protected:
    Task<bool> Main() override;
    void ShowFatalErrorMessage(const Action<>& onComplete) override;
    void ApplicationOnLowMemory(int64_t usedMemory, int64_t freeMemory) override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;
    void OnDestroyed() override;

  private:
    Ref<class LoadingScreenInitial> loadingScreen_;
    // Lists what is loaded during the startup; may be null.
    Ref<UI::TavroImageResLoader> preloadInfoHolder_;
    Task<bool> remoteValues_;  // whether the service has responded
    std::shared_ptr<class GameResourcesUpdaterController> updates_;
    Task<> updateCheck_;

    struct Step;
    static const Step steps[];

    // Each step returns whether the startup can continue. Steps that may have to wait are tasks; without anything to
    // wait for, they complete within the same frame.
    bool RegisterRoot();
    bool RegisterDevice();
    Task<bool> WaitForDiskSpace();
    bool FetchRemoteValues();
    Task<bool> WaitForContent();
    Task<bool> LoadResources();
    bool ShowLoadingScreen();
    bool RegisterScripts();
    bool LoadTexts();
    bool OpenDatabase();
    bool SendOldLogs();
    bool RegisterSession();
    bool RegisterUpdater();
    Task<bool> LoadWindowLayer();
    Task<bool> ChooseBalance();
    Task<bool> AskForConsent();
    Task<bool> LookForUpdates();
    bool RunScripts();
    Task<bool> ReportVersion();
    Task<bool> ShowFirstScene();

    Task<> PackAndSendLogs(bool isWanted);
    Task<> LookForVersionQuietly();
};

}  // namespace Game
