// The player's account with the phone's game services.
#pragma once
#include "platform/base/task.h"

namespace game_services {

enum class SignInStatus { Success, InternalError, Canceled };

// The game asks at every start until it succeeds, so a service that isn't there says Canceled, as the stand-in does.
Task<SignInStatus> SignIn();
bool IsSignedIn();
std::string UserId();  // empty until then

}  // namespace game_services
