// The player's garden in the cloud, and the accounts by which it is found again on another phone.
//     Container::Get<ICloudHelper>()->ScheduleUploadProgress(20);  // after anything that players would hate to lose
// With each log-in the better of two gardens is taken, this phone's or the saved one: ReplacesGarden tells which. The
// other is kept by the makers, and so is a damaged one, which counts as none.
#pragma once
#include "engine/core/container.h"
#include "engine/services/requests/network_reachability.h"
#include "engine/services/sign_in/authentication.h"
#include "game/cloud_save/saved_garden.h"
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
    virtual void ScheduleUploadProgress(int seconds) = 0;  // anew from now
    virtual Task<bool> RemoveAllAssets() = 0;              // false: the makers have them still
    // The next start brings another garden or a new one: whatever this one still gets is lost.
    virtual bool IsLeaving() const = 0;
    // Chooses the better garden once more, for all accounts that are signed in. `quiet`: the player is only asked to try
    // again when a garden was found that doesn't arrive.
    virtual void SyncProgress(const Action<bool>& resultCallback, bool quiet) = 0;

    // The sign-ins that this phone offers.
    virtual bool HasSyncFeature() const = 0;  // any of them
    virtual bool HasFacebook() const = 0;
    virtual bool HasSignInWithApple() const = 0;
    virtual bool HasSignInWithGoogle() const = 0;
    virtual bool HasLoginWithAmazon() const = 0;
    // By what the player is signed in.
    virtual bool HasLogin() const = 0;  // any of them
    virtual bool HasFacebookLogin() const = 0;
    virtual bool HasSighInWithAppleLogin() const = 0;
    virtual bool HasGoogleLogin() const = 0;
    virtual bool HasAmazonLogin() const = 0;

    // True once the player is signed in and the better garden is chosen. What went wrong is told, and leaves them
    // signed out. A second log-in with the same account takes the first one's place.
    virtual void LogInFacebook(const Action<bool>& onComplete) = 0;
    virtual void LogInApple(const Action<bool>& onComplete) = 0;
    virtual void LogInGoogle(const Action<bool>& onComplete) = 0;
    virtual void LogInAmazon(const Action<bool>& onComplete) = 0;
    virtual void SignOut(const Action<bool>& onComplete) = 0;  // told once for each account
};

// Scripts make it, when there are the player, the windows and the timers.
class CloudHelper final : public Owner, public ICloudHelper {
  public:
    CloudHelper();

    void ScheduleUploadProgress(int seconds) override;
    Task<bool> RemoveAllAssets() override;
    bool IsLeaving() const override { return isLeaving_; }
    void SyncProgress(const Action<bool>& resultCallback, bool quiet) override;
    // One upload of the garden as it is now. False when it didn't reach the makers, and while another one runs.
    Task<bool> UploadProgress(bool isCopyBeforeSync = false);

    bool HasSyncFeature() const override;
    bool HasFacebook() const override;
    bool HasSignInWithApple() const override { return apple_->IsAvailable(); }
    bool HasSignInWithGoogle() const override { return google_->IsAvailable(); }
    bool HasLoginWithAmazon() const override { return amazon_->IsAvailable(); }
    bool HasLogin() const override;
    bool HasFacebookLogin() const override { return facebook_->IsLoggedIn(); }
    bool HasSighInWithAppleLogin() const override { return apple_->IsLoggedIn(); }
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
    // Again: the gardens' addresses may have grown old. Unclear: what came isn't what was saved, or there is no room to
    // look at it. Damaged: it was saved so, or the makers have lost it. Later: the garden of another account comes first.
    enum class Synced { Not, Again, Saved, Found, Unclear, Damaged, TooNew, Later };
    std::vector<System> Systems() const;  // in the order in which saved gardens name them
    static Json::Object AccountsOf(const std::vector<System>& systems);
    bool HasLeft(const Json::Object& accounts) const;  // one of them
    bool IsSyncOwed() const;
    void Save();
    Json::Object Metadata(Json::Object accounts) const;
    Task<bool> Upload(Json::Object accounts, bool isCopyBeforeSync);
    Progress Here() const;

    Task<> LogIn(System system, Action<bool> onComplete, std::vector<std::string> permissions, bool isQuiet);
    void LogInToGames();
    void LogOutOfAll(const Action<bool>& onComplete);
    Task<> SaveLast(Json::Object accounts);
    void StayHere();
    Task<bool> Sync(Json::Object accounts, bool isQuiet, Action<bool> onComplete);
    Task<Synced> ChooseGarden(Json::Object accounts, bool isQuiet);
    Task<Synced> Compare(SavedGarden saved, Json::Object accounts, bool isQuiet);
    Task<bool> UploadUntilItIsThere(bool isCopyBeforeSync, bool isQuiet);
    Task<bool> KeepDamaged(SavedGarden saved, std::string archive, bool isQuiet);
    Task<bool> AsksAgain();
    Task<> OfferNewVersion();

    void ShowWaiting();
    Task<> HideWaiting();

    const std::shared_ptr<DeduzUrazod::IPlayerAssetService> assets_;
    const System facebook_, apple_, games_, google_, playGames_, amazon_;
    std::shared_ptr<DeduzUrazod::IScheduledTimer> uploadTimer_;
    Preferences& preferences_;
    GardenForNextStart next_;
    Json::Object foundBy_;  // the accounts whose garden the next start brings
    DeduzUrazod::NetworkConnectController network_;
    int uploads_ = 0, syncs_ = 0;  // that are going on
    bool isLeaving_ = false;       // nothing of this garden may be saved any more
    std::map<const DeduzUrazod::IAuthenticationSystem*, int> logIns_;
    Ref<DeduzUrazod::WindowAbstract> waiting_;
    double waitingSince_ = 0;
};

}  // namespace Game
