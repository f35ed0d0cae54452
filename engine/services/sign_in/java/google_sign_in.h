// Google's accounts on the phone, as its Java library offers them.
//     GoogleApi::Call("GoogleSignInAccount_GetEmail", {account})
// Accounts, clients, options and their builders are numbers that earlier calls gave. Scripts reach all of it, too.
#pragma once
#include "engine/services/sign_in/java/java_bridge.h"
#include "platform/base/task.h"

namespace QuorvanVorta::Android {

struct GoogleApi {
    static constexpr int DefaultGamesSignIn = 100, DefaultSignIn = 101;  // what a builder begins with
    static constexpr int SignInCancelled = 12501;                        // the code of an answer

    // Throws std::invalid_argument for an operation that there isn't. Objects are given as their number, or null.
    static Json Call(const std::string& operation, const Json::List& arguments = {});
    static void CallLater(const std::string& operation, const Json::List& arguments, const Action<Result>& onResult);

    static bool IsAvailable();
    // The account's id; empty when the player changed their mind. Fails with a KitError.
    static Task<std::string> SignIn(Owner& owner);
    static void SignOut();
    static void Describe();
};

}  // namespace QuorvanVorta::Android
