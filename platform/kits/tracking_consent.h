// The player's permission to be tracked by ads, which some operating systems require. On the desktop, there is no such
// permission unless the settings file answers:
//     "tracking_consent.GetStatus": "NotDetermined",
//     "tracking_consent.Request": "Authorized",              the player's answer
//     "tracking_consent.GetAdvertisingId": "00000000-0000-0000-0000-000000000000"
#pragma once
#include <string>

#include "platform/base/task.h"

namespace pond::tracking_consent {

enum class Status { NotDetermined = 0, Restricted = 1, Denied = 2, Authorized = 3 };

bool IsSupported();
Status GetStatus();
Task<Status> Request();  // asks the player
std::string GetAdvertisingId();

}  // namespace pond::tracking_consent
