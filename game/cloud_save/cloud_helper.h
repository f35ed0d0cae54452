// Saves the player's garden in the cloud, and manages the accounts with which it can be restored on another device.
//     Container::Get<ICloudHelper>()->ScheduleUploadProgress(20);  // after anything that players would hate to lose
// After a log-in, the better of two gardens is chosen: this device's, or the saved one that the backend lists first for
// that account (ReplacesGarden()). The next start loads it. Between log-ins, each device only saves its own garden.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/container.h"
#include "engine/services/requests/network_reachability.h"
#include "engine/services/sign_in/authentication.h"
#include "game/cloud_save/saved_garden.h"
#include "platform/base/task_mutex.h"
#include "platform/types/json.h"

namespace DeduzUrazod {
class IPlayerAssetService;
class IScheduledTimer;
class WindowAbstract;
}  // namespace DeduzUrazod

namespace Game {

class ICloudHelper {
  public:
    virtual ~ICloudHelper() = default;
    virtual void ScheduleUploadProgress(int seconds) = 0;  // restarts the delay
    virtual Task<bool> RemoveAllAssets() = 0;              // false if the backend still has them
    // Returns whether this garden is being replaced by another one or a new one. Whatever it still receives is lost.
    virtual bool IsGardenDiscarded() const = 0;
    // Chooses the better garden, for one account or, without `system`, for all that are signed in. If `quiet`, the player
    // is only asked to retry when the saved garden can't be downloaded, and the message about a better one waits until no
    // other window is open.
    virtual void SyncProgress(const Action<bool>& resultCallback, bool quiet,
                              const std::shared_ptr<IAuthenticationSystem>& system) = 0;

    // The sign-ins that this device supports.
    virtual bool HasSyncFeature() const = 0;  // any of them
    virtual bool HasFacebook() const = 0;
    virtual bool HasSignInWithApple() const = 0;
    virtual bool HasSignInWithGoogle() const = 0;
    virtual bool HasLoginWithAmazon() const = 0;
    // The accounts with which the player is signed in.
    virtual bool HasLogin() const = 0;  // any of them
    virtual bool HasFacebookLogin() const = 0;
    virtual bool HasAppleLogin() const = 0;
    virtual bool HasGoogleLogin() const = 0;
    virtual bool HasAmazonLogin() const = 0;

    // `onComplete` receives true once the player is signed in and the better garden has been chosen. If that fails, the
    // player is signed out. A second log-in with the same account replaces the first one.
    virtual void LogInFacebook(const Action<bool>& onComplete) = 0;
    virtual void LogInApple(const Action<bool>& onComplete) = 0;
    virtual void LogInGoogle(const Action<bool>& onComplete) = 0;
    virtual void LogInAmazon(const Action<bool>& onComplete) = 0;
    virtual void SignOut(const Action<bool>& onComplete) = 0;  // calls back once per account
};

// Created by scripts, once the player, the windows and the timers exist.
class CloudHelper final : public Owner, public ICloudHelper {
  public:
    CloudHelper();

    void ScheduleUploadProgress(int seconds) override;
    Task<bool> RemoveAllAssets() override;
    bool IsGardenDiscarded() const override;
    void SyncProgress(const Action<bool>& resultCallback, bool quiet,
                      const std::shared_ptr<IAuthenticationSystem>& system) override;

    bool HasSyncFeature() const override {
        return HasFacebook() || HasSignInWithGoogle() || HasSignInWithApple() || HasLoginWithAmazon();
    }
    bool HasFacebook() const override;
    bool HasSignInWithApple() const override { return apple_->IsAvailable(); }
    bool HasSignInWithGoogle() const override { return google_->IsAvailable(); }
    bool HasLoginWithAmazon() const override { return amazon_->IsAvailable(); }
    bool HasLogin() const override {
        return HasFacebookLogin() || HasAppleLogin() || HasGoogleLogin() || HasAmazonLogin();
    }
    bool HasFacebookLogin() const override { return facebook_->IsLoggedIn(); }
    bool HasAppleLogin() const override { return apple_->IsLoggedIn(); }
    bool HasGoogleLogin() const override { return google_->IsLoggedIn(); }
    bool HasAmazonLogin() const override { return amazon_->IsLoggedIn(); }

    void LogInFacebook(const Action<bool>& onComplete) override;
    void LogInApple(const Action<bool>& onComplete) override;
    void LogInGoogle(const Action<bool>& onComplete) override;
    void LogInAmazon(const Action<bool>& onComplete) override;
    void SignOut(const Action<bool>& onComplete) override;

  private:
    using System = std::shared_ptr<IAuthenticationSystem>;
    // Found: the next start loads the saved garden. Damaged: that one can't be opened, so this one was saved.
    enum class Synced { Not, Saved, Found, Damaged, TooNew };
    std::vector<System> Systems() const;  // in the order in which saved gardens list them
    static Json::Object AccountsOf(const std::vector<System>& systems);

    void Save();
    Task<bool> UploadProgress(bool isCopyBeforeSync);
    Json::Object Metadata() const;
    Progress CurrentProgress() const;

    // Quiet: as in SyncProgress(). Silent: also without the question whether to retry a download.
    enum class Mode { Normal, Quiet, Silent };
    Task<> LogIn(System system, Mode mode, Action<bool> onComplete = {}, std::vector<std::string> permissions = {});
    void LogInToGames();
    // Searches for the better garden for log-ins of earlier runs. `onComplete` receives false if this garden still has to be
    // saved.
    void CompleteLogIns(Mode mode, const Action<bool>& onComplete);
    Task<> Sync(std::vector<System> systems, Mode mode, Action<bool> onComplete);
    Task<Synced> ChooseGarden(Json::Object accounts, Mode mode);
    Task<Synced> Compare(SavedGarden saved, Mode mode);
    Task<std::string> Download(SavedGarden saved, bool mayAsk);
    Task<bool> UploadWithRetries(bool isCopyBeforeSync, Mode mode);
    Task<bool> AskToRetry(bool mayAsk);

    void ShowWaiting();
    void HideWaiting();

    const std::shared_ptr<IPlayerAssetService> assets_;
    const System facebook_, apple_, games_, google_, playGames_, amazon_;
    std::shared_ptr<IScheduledTimer> uploadTimer_;
    Preferences& preferences_;
    NetworkConnectController network_;
    GardenForNextStart next_;
    // A task that needs both locks `searches_` first.
    TaskMutex searches_, uploads_;
    // This garden must not be saved or receive payments any more.
    bool isBeingReplaced_ = false, isBeingRemoved_ = false;
    // Pending log-ins, one per system: the first result completes the latest one.
    std::map<const IAuthenticationSystem*, Action<bool>> logIns_;
    Ref<WindowAbstract> waiting_;
};

}  // namespace Game
