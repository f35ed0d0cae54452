// Accounts from elsewhere with which the player signs in, so that the garden is found again on another phone.
//     if (co_await system->Login({}) == AuthResult::Success) ...
// A log-in always ends. Once it has succeeded, the player stays signed in until they sign out, also after a restart.
#pragma once
#include "platform/base/task.h"

class Preferences;

namespace DeduzUrazod {

class IUserPicture;

enum class AuthResult { Success = 0, Error = 1, Cancel = 2 };

struct Profile {
    std::string userId, name, firstName, lastName, email;
};

class IAuthenticationSystem {
  public:
    virtual ~IAuthenticationSystem() = default;
    virtual bool IsAvailable() const = 0;  // on this phone
    virtual bool IsLoggedIn() const = 0;
    virtual std::string UserId() const = 0;     // empty without one
    virtual std::string UserIdKey() const = 0;  // what saved gardens call it
    virtual Task<AuthResult> Login(std::vector<std::string> permissions) = 0;
    virtual void LogOut() = 0;
};

// One type for each, by which it is found.
struct IAppleSignIn : IAuthenticationSystem {};
struct IGoogleSignIn : IAuthenticationSystem {};
struct ILoginWithAmazon : IAuthenticationSystem {};
// The phone's own accounts for games: asked quietly, and nobody signs out of them.
struct IAppleGameCenterAuth : IAuthenticationSystem {};
struct IGooglePlayGamesAuth : IAuthenticationSystem {};

// Makes them all known, for this phone.
void RegisterSignIns(Preferences& preferences);

}  // namespace DeduzUrazod
