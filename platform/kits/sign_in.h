// The account that the player has on the phone.
#pragma once
#include "platform/base/task.h"

namespace sign_in {

bool IsAvailable();          // only with the phone's play services: "playServices": 0 among the device's facts
Task<std::string> SignIn();  // the account's id; or a KitError, with the code Canceled when the player gave up
void SignOut();

constexpr int Canceled = 12501;

}  // namespace sign_in
