// Notifications that the system shows while the game isn't running.
#pragma once
#include <string>

#include "platform/base/task.h"

namespace pond::notifications {

enum class Access { NotDetermined = 0, Denied = 1, Authorized = 2, Provisional = 3 };
enum Options { Badge = 1, Sound = 2, Alert = 4 };

struct Notification {
    std::string id;  // replaces one with the same id
    std::string title, body;
    std::string largeIcon;
    double seconds = 0;  // from now
    bool repeats = false;
};

Task<Access> GetAccess();                    // what the player has decided so far
Task<Access> AskForAccess(int options);      // asks the player, unless they have decided already
Task<> Schedule(Notification notification);  // throws a KitError if the system refuses it
void CancelAll();

}  // namespace pond::notifications
