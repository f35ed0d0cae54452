// The player's progress in the cloud, and the accounts by which he finds it again.
#pragma once
#include "platform/base/action.h"

namespace Game {

class ICloudHelper {
  public:
    virtual ~ICloudHelper() = default;
    virtual void ScheduleUploadProgress(int seconds) = 0;  // anew from now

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

    virtual void LogInFacebook(const Action<bool>& onComplete) = 0;
    virtual void LogInApple(const Action<bool>& onComplete) = 0;
    virtual void LogInGoogle(const Action<bool>& onComplete) = 0;
    virtual void LogInAmazon(const Action<bool>& onComplete) = 0;
    virtual void SignOut(const Action<bool>& onComplete) = 0;
};

// Progress stays on this phone.
class CloudHelper final : public ICloudHelper {
  public:
    void ScheduleUploadProgress(int) override {}
    bool HasSyncFeature() const override { return false; }
    bool HasFacebook() const override { return false; }
    bool HasSignInWithApple() const override { return false; }
    bool HasSignInWithGoogle() const override { return false; }
    bool HasLoginWithAmazon() const override { return false; }
    bool HasLogin() const override { return false; }
    bool HasFacebookLogin() const override { return false; }
    bool HasSighInWithAppleLogin() const override { return false; }
    bool HasGoogleLogin() const override { return false; }
    void LogInFacebook(const Action<bool>& onComplete) override { onComplete(false); }
    void LogInApple(const Action<bool>& onComplete) override { onComplete(false); }
    void LogInGoogle(const Action<bool>& onComplete) override { onComplete(false); }
    void LogInAmazon(const Action<bool>& onComplete) override { onComplete(false); }
    void SignOut(const Action<bool>& onComplete) override { onComplete(false); }
};

}  // namespace Game
