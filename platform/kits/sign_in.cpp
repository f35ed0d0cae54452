#include "platform/kits/sign_in.h"

#include "platform/base/outside.h"
#include "platform/kits/kit.h"

namespace sign_in {

static constexpr Kit kit("sign_in");

bool IsAvailable() { return TheOutside().device.playServices == 0; }
Task<std::string> SignIn() { return kit.Ask("SignIn", {}, "gid." + TheOutside().device.id); }
void SignOut() { kit.Tell("SignOut"); }

}  // namespace sign_in
