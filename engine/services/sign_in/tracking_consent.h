// Some operating systems ask the player whether apps may track them. This one doesn't, so tracking is never authorized.
#pragma once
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
