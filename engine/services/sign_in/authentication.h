// Third-party accounts that the player signs in with, so that their garden can be found again on another device.
//     if (co_await system->Login({}) == AuthResult::Success) ...
// Login always completes. After a success, the player stays signed in until they sign out, even after a restart.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/base/event.h"
#include "platform/base/task.h"

namespace pond {
class Preferences;
}

namespace DeduzUrazod {

class IUserPicture;

enum class AuthResult { Success = 0, Error = 1, Cancel = 2 };

struct Profile {
    std::string userId, name, firstName, lastName, email;
    std::shared_ptr<IUserPicture> picture;  // only set for scripts
};

class IAuthenticationSystem {
  public:
    virtual ~IAuthenticationSystem() = default;
    virtual bool IsAvailable() const = 0;  // on this device
    virtual bool IsLoggedIn() const = 0;
    virtual std::string UserId() const = 0;     // empty if not signed in
    virtual std::string UserIdKey() const = 0;  // name of the id in saved progress
    virtual Task<AuthResult> Login(std::vector<std::string> permissions) = 0;
    virtual void LogOut() = 0;

    // For observers such as scripts: callers of Login() receive its result.
    Event<> OnBeforeLogIn;
    Event<AuthResult> OnAuthEvent;
    // True after a success: raised after OnAuthEvent by Facebook, and before it by the others. The game services also
    // report a failure, after OnAuthEvent.
    Event<bool> OnProfileLoaded;
    Event<bool> OnLogOut;  // always true
    static void Describe();
};

// Each system has a type of its own, by which the container finds it.
struct IAppleSignIn : IAuthenticationSystem {};
struct IGoogleSignIn : IAuthenticationSystem {};
struct ILoginWithAmazon : IAuthenticationSystem {};
// The device's own gaming accounts: the game signs in without a dialog, and never signs out.
struct IAppleGameCenterAuth : IAuthenticationSystem {};
struct AppleGameCenterPermissions {  // for Login() without a dialog
    static constexpr const char *AuthenticateOnlyOnFutureLogins = "authenticate_only_on_future_logins",
                                *LimitLoginAttempts = "limit_login_attempts";
};
struct IGooglePlayGamesAuth : IAuthenticationSystem {};

// Registers all systems, including those that this device doesn't support.
void RegisterSignIns(Preferences& preferences);

}  // namespace DeduzUrazod
