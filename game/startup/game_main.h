// The game's root. A start is a list of steps in one fixed order (game_main.cpp); each finds what those before it made,
// and any of them may be the last: the player can leave, the game can restart, the phone can end the program.
#pragma once
#include "engine/application/app_root.h"

namespace Game {

class GameMain final : public DeduzUrazod::AppMain {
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
    Task<bool> remoteValues_;  // whether they were answered
    std::shared_ptr<class GameResourcesUpdaterController> updates_;
    Task<> quietLook_;

    struct Step;
    static const Step steps[];

    // Each tells whether the start may go on. What waits is a task; waiting for what is there already takes no frame.
    bool RegisterRoot();
    bool LoadTexts();
    bool ShowLoadingScreen();
    bool RegisterScripts();
    bool RegisterPhone();
    Task<bool> WaitForDiskSpace();
    bool OpenDatabase();
    bool CareForLogs();
    bool RegisterSession();
    bool RegisterUpdater();
    Task<bool> WaitForContent();
    Task<bool> LoadResources();
    bool AskForRemoteValues();
    Task<bool> LoadWindowLayer();
    Task<bool> ChooseBalance();
    Task<bool> AskForConsent();
    Task<bool> LookForUpdates();
    bool RunScripts();
    Task<bool> TellVersion();
    Task<bool> ShowFirstScene();

    Task<> PackAndSendLogs(bool isWanted);
    Task<> LookForUpdatesQuietly();
};

}  // namespace Game
