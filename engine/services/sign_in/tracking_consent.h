// The player's permission to be tracked, which some operating systems require. This one has no such permission, so
// tracking is never authorized.
#pragma once
#include <string>

#include "platform/base/action.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class AppTrackingTransparencyHandler final : public Component {
  public:
    static bool IsAuthorized() { return false; }
    static std::string AuthorizationStatus() { return "NotDetermined"; }
    void TryCreateAndRequest(const Action<bool>& onComplete) { onComplete(false); }  // true if the player was asked now
    static void Describe();
};

}  // namespace DeduzUrazod
