// Updates of the app from the device's store. Fails with a KitError that contains the service's name for the problem:
// "Unknown", "ApiNotAvailable", "InvalidRequest", "UpdateUnavailable", "UpdateNotAllowed", "DownloadNotPresent",
// "UpdateInProgress", "InternalError", "UserCanceled", "UpdateFailed", "StoreNotFound", "AppNotOwned".
#pragma once
#include <string>

#include "platform/base/task.h"

namespace pond::app_update {

enum class Availability { Unknown, None, Available, InProgress };
enum class Kind { Flexible, Immediate };  // downloaded while the game runs, or in the store's own full-screen dialog

Task<Availability> Check();          // can be repeated at any time
bool Allows(Kind kind);              // according to the last check
Task<std::string> Start(Kind kind);  // returns the status: "Downloaded", "Installed", ...
Task<> Complete();                   // installs a flexible update that was downloaded

}  // namespace pond::app_update
