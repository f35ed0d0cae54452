/*
 * Simulates signing in: SignIn() awaits the Kit's answer and notes in `isSignedIn` whether it was
 * Success, and UserId() builds an id from the device's id while that is set.
 */
#include "platform/kits/game_services.h"

#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace pond::game_services {

static constexpr Kit kit("game_services");
static bool isSignedIn = false;

static Task<SignInStatus> SignInFor(Owner& services) {
    const SignInStatus status = co_await kit.Request("SignIn", {}, SignInStatus::Canceled);
    // A later attempt that ends without Success clears the flag again.
    isSignedIn = status == SignInStatus::Success;
    co_return status;
}

Task<SignInStatus> SignIn() {
    static Owner& services = *new Owner;
    return SignInFor(services);
}
std::string UserId() { return isSignedIn ? "player." + TheEnvironment().device.id : ""; }

}  // namespace pond::game_services
