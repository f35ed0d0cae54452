// Saves the player's garden in the cloud, and manages the accounts with which it can be restored on another device.
//     Container::Get<ICloudHelper>()->ScheduleUploadProgress(20);  // after anything that players would hate to lose
// Each log-in takes the better of two gardens, this device's or the saved one: see ReplacesGarden(). The backend keeps
// a copy of the other one. It also keeps a copy of a damaged garden, which counts as none. From then on, whenever the player
// returns to a device, it takes over what they have done in the same garden on another one.
#pragma once
#include "engine/core/container.h"
#include "engine/services/requests/network_reachability.h"
#include "engine/services/sign_in/authentication.h"
#include "game/cloud_save/saved_garden.h"
#include "platform/base/time.h"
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
    // Returns whether the next start loads another garden or a new one. Whatever this garden still receives is lost.
    virtual bool IsGardenDiscarded() const = 0;
    // Chooses the better garden again, for all accounts that are signed in. If `quiet`, the player is only asked to
    // retry when a garden was found, but can't be downloaded, and they have just begun or resumed playing.
    virtual void SyncProgress(const Action<bool>& resultCallback, bool quiet) = 0;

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

    // `onComplete` receives true once the player is signed in and the better garden has been chosen. If anything fails,
    // the player sees a message and is signed out. A second log-in with the same account replaces the first one.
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
    bool IsGardenDiscarded() const override { return isGardenDiscarded_; }
    void SyncProgress(const Action<bool>& resultCallback, bool quiet) override;
    // Uploads the garden as it is now. Returns false if that fails, or if another upload is running.
    Task<bool> UploadProgress(bool isCopyBeforeSync = false);

    bool HasSyncFeature() const override;
    bool HasFacebook() const override;
    bool HasSignInWithApple() const override { return apple_->IsAvailable(); }
    bool HasSignInWithGoogle() const override { return google_->IsAvailable(); }
    bool HasLoginWithAmazon() const override { return amazon_->IsAvailable(); }
    bool HasLogin() const override;
    bool HasFacebookLogin() const override { return facebook_->IsLoggedIn(); }
    bool HasAppleLogin() const override { return apple_->IsLoggedIn(); }
    bool HasGoogleLogin() const override { return google_->IsLoggedIn(); }
    bool HasAmazonLogin() const override { return amazon_->IsLoggedIn(); }

    void LogInFacebook(const Action<bool>& onComplete) override;
    void LogInApple(const Action<bool>& onComplete) override;
    void LogInGoogle(const Action<bool>& onComplete) override;
    void LogInAmazon(const Action<bool>& onComplete) override;
    void SignOut(const Action<bool>& onComplete) override;

    static void Describe();

  private:
    using System = std::shared_ptr<DeduzUrazod::IAuthenticationSystem>;
    // Again: the download links may have expired. Unclear: the download differs from what was saved, or the disk is too
    // full to check it. Damaged: the garden was saved in this state, or the backend has lost it. Later: the garden of
    // another account is loaded first.
    enum class Synced { Not, Again, Saved, Found, Unclear, Damaged, TooNew, Later };
    std::vector<System> Systems() const;  // in the order in which saved gardens list them
    static Json::Object AccountsOf(const std::vector<System>& systems);
    bool HasSignedOut(const Json::Object& accounts) const;  // whether one of them is signed out
    bool IsSyncPending() const;
    void Save();
    Task<> SaveLatest();
    Task<> WelcomePlayer();  // after the start and each pause
    bool HasJustReturned() const;
    // Looks for a later state of this garden, which the next start loads. Returns whether this one may be saved.
    Task<bool> FollowOtherDevices();
    Json::Object Metadata(Json::Object accounts) const;
    Task<bool> Upload(Json::Object accounts, bool isCopyBeforeSync);
    Progress CurrentProgress() const;

    Task<> LogIn(System system, Action<bool> onComplete, std::vector<std::string> permissions, bool isQuiet);
    void LogInToGames();
    void LogOutOfAll(const Action<bool>& onComplete);
    Task<> SaveLast(Json::Object accounts);
    Task<bool> Sync(Json::Object accounts, bool isQuiet, Action<bool> onComplete);
    Task<Synced> ChooseGarden(Json::Object accounts, bool isQuiet);
    // `mayReplace` restricts which gardens can replace this one, for a player who hasn't just signed in. They aren't
    // asked to retry either. `keepsCopy`: the one that is given up, or damaged, may not be saved elsewhere.
    Task<Synced> Compare(SavedGarden saved, Json::Object accounts, bool isQuiet, Func<bool, Progress, Kin> mayReplace,
                         bool keepsCopy);
    Task<bool> UploadWithRetries(bool isCopyBeforeSync, bool isQuiet);
    Task<bool> KeepDamaged(SavedGarden saved, std::string archive, bool isQuiet);
    Task<bool> AskToRetry(bool isQuiet);
    Task<> OfferNewVersion();

    void ShowWaiting();
    Task<> HideWaiting();

    const std::shared_ptr<DeduzUrazod::IPlayerAssetService> assets_;
    const System facebook_, apple_, games_, google_, playGames_, amazon_;
    std::shared_ptr<DeduzUrazod::IScheduledTimer> uploadTimer_;
    Preferences& preferences_;
    GardenForNextStart next_;
    Json::Object foundAccounts_;  // accounts of the garden that the next start loads
    DeduzUrazod::NetworkConnectController network_;
    int uploads_ = 0, syncs_ = 0;     // number of those in progress
    bool isGardenDiscarded_ = false;  // this garden must not be saved any more
    bool isLatest_ = false;           // no other device has continued this garden
    int failures_ = 0;                // of attempts to find that out, in a row
    bool isCounted_ = false;          // CountSave() was called for progress that couldn't be uploaded
    TimeSpan returned_;               // when the player began or resumed playing
    // Hashes of saved gardens that can't replace this one. Comparing them again after each pause, such as a rewarded ad,
    // would take time in which the game stands still.
    std::set<std::string> rejected_;
    std::map<const DeduzUrazod::IAuthenticationSystem*, int> logIns_;
    Ref<DeduzUrazod::WindowAbstract> waiting_;
    double waitingSince_ = 0;
};

}  // namespace Game
