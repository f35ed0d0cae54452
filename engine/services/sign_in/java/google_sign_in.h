// Google accounts on the device, accessed through Google's Java library.
//     GoogleApi::Call("GoogleSignInAccount_GetEmail", {account})
// Accounts, clients, options and builders are numbers that earlier calls returned. Scripts have no access, since some
// operations return secrets of the player's account.
#pragma once
#include <string>

#include "engine/services/sign_in/java/java_bridge.h"
#include "platform/base/task.h"

namespace QuorvanVorta::Android {

struct GoogleApi {
    static constexpr int DefaultGamesSignIn = 100, DefaultSignIn = 101;  // initial options of a builder
    static constexpr int SignInCancelled = 12501;                        // a result code

    // Throws std::invalid_argument for an unknown operation. Objects are returned as their number, or null.
    static Json Call(const std::string& operation, const Json::List& arguments = {});
    static void CallLater(const std::string& operation, const Json::List& arguments, const Action<Result>& onResult);

    static bool IsAvailable();
    // Returns the account's id; empty if the player cancelled. Throws KitError on failure.
    static Task<std::string> SignIn(Owner& owner);
    static void SignOut();
};

}  // namespace QuorvanVorta::Android
