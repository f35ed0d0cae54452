// Google accounts on the device, accessed through Google's Java library.
//     GoogleApi::Call("GoogleSignInAccount_GetEmail", {account})
// Accounts, clients, options and builders are numbers that earlier calls returned. Scripts have no access, since some
// operations return secrets of the player's account.
#pragma once
#include <string>

#include "engine/services/sign_in/java/java_bridge.h"
#include "platform/base/task.h"

namespace QuorvanVorta::Android {

// Codes of a Result.
struct CommonStatusCodes {
    static constexpr int SuccessCache = -1, Success = 0, SignInRequired = 4, InvalidAccount = 5, ResolutionRequired = 6,
                         NetworkError = 7, InternalError = 8, DeveloperError = 10, Error = 13, Interrupted = 14,
                         Timeout = 15, Canceled = 16, ApiNotConnected = 17;
};
struct GoogleSignInStatusCodes {
    static constexpr int SignInFailed = 12500, SignInCancelled = 12501, SignInCurrentlyInProgress = 12502;
};

// What IsGooglePlayServicesAvailable returns.
struct ConnectionResult {
    static constexpr int Unknown = -1, Success = 0, ServiceMissing = 1, ServiceVersionUpdateRequired = 2,
                         ServiceDisabled = 3, ServiceInvalid = 9, ServiceUpdating = 18;
};

struct GoogleApi {
    static constexpr int DefaultGamesSignIn = 100, DefaultSignIn = 101;  // initial options of a builder

    // Throws std::invalid_argument for an unknown operation. Objects are returned as their number, or null.
    static Json Call(const std::string& operation, const Json::List& arguments = {});
    static void CallLater(const std::string& operation, const Json::List& arguments, const Action<Result>& onResult);

    static bool IsAvailable();
    // Returns the account's id; empty if the player cancelled. Throws KitError on failure.
    static Task<std::string> SignIn(Owner& owner);
    static void SignOut();
};

}  // namespace QuorvanVorta::Android
