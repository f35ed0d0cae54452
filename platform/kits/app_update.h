// A newer version of the game in the phone's store. Its errors are KitErrors with the service's names: "Unknown",
// "ApiNotAvailable", "InvalidRequest", "UpdateUnavailable", "UpdateNotAllowed", "DownloadNotPresent",
// "UpdateInProgress", "InternalError", "UserCanceled", "UpdateFailed", "StoreNotFound", "AppNotOwned".
#pragma once
#include "platform/base/task.h"

namespace app_update {

enum class Availability { Unknown, None, Available, InProgress };
enum class Kind { Flexible, Immediate };  // loaded while the game goes on, or by the store's own full-screen flow

Task<Availability> Check();          // can be asked anew at any time
bool Allows(Kind kind);              // by the last check
Task<std::string> Start(Kind kind);  // its status: "Downloaded", "Installed", ...
Task<> Complete();                   // installs a flexible update that was loaded

}  // namespace app_update
