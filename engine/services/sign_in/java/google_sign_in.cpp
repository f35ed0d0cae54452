/*
 * Turns names of Google sign-in operations into calls of the game's own Java classes, made through
 * the Java bridge. Call() returns the answer directly, while CallLater() passes a parsed Result to
 * a callback. SignIn() wraps such a callback in a task that can be awaited. Sign-in and sign-out
 * share one client object, created by whichever needs it first and known here only by its number.
 */
#include "engine/services/sign_in/java/google_sign_in.h"

#include <algorithm>

#include "platform/outside/kit.h"

namespace QuorvanVorta::Android {
namespace {

// Decides how an answer is treated. Secret keeps it out of the log, Object extracts a number from
// JSON text, and LaterObject turns a callback's response without an object into an error.
enum class Gives { Value, Secret, Object, Later, LaterObject };

struct Operation {
    const char *name, *javaClass, *method;
    Gives gives = Gives::Value;
};
// The name before the underscore needn't be the Java class:
// GoogleSignInAccount_Builder_RequestIdToken runs on GoogleSignInOptionsBuilder. Entries with
// Later or LaterObject belong to CallLater(), which adds the callback as the last argument.
constexpr Operation operations[] = {
    {"IsGooglePlayServicesAvailable", "GMS_GoogleApiAvailability", "IsGooglePlayServicesAvailable"},
    {"MakeGooglePlayServicesAvailable", "GMS_GoogleApiAvailability", "MakeGooglePlayServicesAvailable", Gives::Later},
    {"GoogleSignInAccount_GetId", "GMS_GoogleSignInAccount", "GetId"},
    {"GoogleSignInAccount_GetDisplayName", "GMS_GoogleSignInAccount", "GetDisplayName"},
    {"GoogleSignInAccount_GetGivenName", "GMS_GoogleSignInAccount", "GetGivenName"},
    {"GoogleSignInAccount_GetEmail", "GMS_GoogleSignInAccount", "GetEmail"},
    {"GoogleSignInAccount_GetPhotoUrl", "GMS_GoogleSignInAccount", "GetPhotoUrl"},
    {"GoogleSignInAccount_GetServerAuthCode", "GMS_GoogleSignInAccount", "GetServerAuthCode", Gives::Secret},
    {"GoogleSignInAccount_GetIdToken", "GMS_GoogleSignInAccount", "GetIdToken", Gives::Secret},
    {"GoogleSignIn_GetClient", "GMS_GoogleSignIn", "GetClient", Gives::Object},
    {"GoogleSignIn_GetLastSignedInAccount", "GMS_GoogleSignIn", "GetLastSignedInAccount", Gives::Object},
    {"GoogleSignInClient_SignIn", "GMS_GoogleSignInClient", "SignIn", Gives::LaterObject},
    {"GoogleSignInClient_SilentSignIn", "GMS_GoogleSignInClient", "SilentSignIn", Gives::LaterObject},
    {"GoogleSignInClient_SignOut", "GMS_GoogleSignInClient", "SignOut", Gives::Later},
    {"GoogleSignInClient_RevokeAccess", "GMS_GoogleSignInClient", "RevokeAccess", Gives::Later},
    {"GoogleSignInOptions_Builder_Create", "GoogleSignInOptionsBuilder", "Create"},
    {"GoogleSignInOptions_Builder_Build", "GoogleSignInOptionsBuilder", "Build", Gives::Object},
    {"GoogleSignInOptions_Builder_RequestId", "GoogleSignInOptionsBuilder", "RequestId"},
    {"GoogleSignInOptions_Builder_RequestEmail", "GoogleSignInOptionsBuilder", "RequestEmail"},
    {"GoogleSignInOptions_Builder_RequestProfile", "GoogleSignInOptionsBuilder", "RequestProfile"},
    {"GoogleSignInOptions_Builder_RequestServerAuthCode", "GoogleSignInOptionsBuilder", "RequestServerAuthCode"},
    {"GoogleSignInAccount_Builder_RequestIdToken", "GoogleSignInOptionsBuilder", "RequestIdToken"},
    {"GoogleSignInAccount_Builder_RequestScope", "GoogleSignInOptionsBuilder", "RequestScope"},
};

// Since `name` is a std::string, the search compares the text and not the pointers.
const Operation& Find(const std::string& name) {
    const auto found = std::ranges::find(operations, name, &Operation::name);
    if (found == std::end(operations)) throw std::invalid_argument("Google sign-in has no operation '" + name + "'");
    return *found;
}
std::string ClassOf(const Operation& operation) {
    return std::string("com.zentrafolk.vorta.gsign.") + operation.javaClass;
}

// Created once per process, and used for all sign-ins.
Json TheClient() {
    // The first use runs these three steps, each of which needs the number returned by the one
    // before. If one throws, the static stays uninitialized and the next use starts again.
    static const Json client = [] {
        const Json builder = GoogleApi::Call("GoogleSignInOptions_Builder_Create", {GoogleApi::DefaultSignIn});
        const Json options = GoogleApi::Call("GoogleSignInOptions_Builder_Build", {builder});
        return GoogleApi::Call("GoogleSignIn_GetClient", {options});
    }();
    return client;
}

}  // namespace

Json GoogleApi::Call(const std::string& name, const Json::List& arguments) {
    const Operation& operation = Find(name);
    Json answer = Java::CallStatic(ClassOf(operation), operation.method, arguments, operation.gives == Gives::Secret);
    if (operation.gives != Gives::Object) return answer;
    const std::string* text = answer.AsText();
    // An object arrives as JSON text: {"m_HashCode": 42} gives 42. A missing or empty text gives
    // null.
    return text && !text->empty() ? Json::Parse(*text)["m_HashCode"] : Json();
}

void GoogleApi::CallLater(const std::string& name, const Json::List& arguments, const Action<Result>& onResult) {
    const Operation& operation = Find(name);
    const bool hasObject = operation.gives == Gives::LaterObject;
    // The lambda holds copies, because Java may answer after this function has returned.
    Java::CallStaticWithCallback(
        ClassOf(operation), operation.method, arguments,
        [onResult, hasObject](const std::string& json) { onResult(Result::FromJson(json, hasObject)); });
}

bool GoogleApi::IsAvailable() { return Call("IsGooglePlayServicesAvailable") == Json(ConnectionResult::Success); }

Task<std::string> GoogleApi::SignIn(Owner& owner) {
    // Shared with the callback, so that the promise still exists if Java answers when this
    // coroutine is gone.
    const auto answer = std::make_shared<Promise<Result>>();
    CallLater("GoogleSignInClient_SignIn", {TheClient()}, [answer](const Result& result) { answer->Resolve(result); });
    const Result result = co_await answer->Wait();
    // Must come before HasError(), which is true for any code but 0 and would turn a cancellation
    // into an exception.
    if (result.code == GoogleSignInStatusCodes::SignInCancelled) co_return std::string();
    if (result.HasError()) throw KitError(result.FullMessage(), result.code);
    // The operation is a LaterObject, so a response without an account has already been thrown as
    // an error above.
    co_return Call("GoogleSignInAccount_GetId", {result.linkedObject}).To<std::string>("");
}

// Doesn't wait for the outcome. Creates the client first if nobody has signed in yet.
void GoogleApi::SignOut() { CallLater("GoogleSignInClient_SignOut", {TheClient()}, {}); }

}  // namespace QuorvanVorta::Android
