/*
 * Answers from the device's facts and the kit; an id of "7" gives the account "gid.7".
 */
#include "platform/kits/sign_in.h"

#include "platform/outside/kit.h"
#include "platform/outside/outside.h"

namespace sign_in {

static constexpr Kit kit("sign_in");

bool IsAvailable() { return TheOutside().device.playServices == 0; }
Task<std::string> SignIn() { return kit.Ask("SignIn", {}, "gid." + TheOutside().device.id); }
void SignOut() { kit.Tell("SignOut"); }

}  // namespace sign_in
