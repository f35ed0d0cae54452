// The player's account in the game services of the device.
#pragma once
#include <string>

#include "platform/base/task.h"

namespace pond::game_services {

enum class SignInStatus { Success, InternalError, Canceled };

// The game calls this at every start until it succeeds. A missing service returns Canceled, as the simulated one does.
Task<SignInStatus> SignIn();
std::string UserId();  // empty if not signed in

}  // namespace pond::game_services
