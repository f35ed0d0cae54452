// Phones of the other make ask the player themselves whether apps may follow him. This one has no such question, so nobody
// has agreed.
#pragma once
#include "platform/base/action.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class AppTrackingTransparencyHandler final : public Component {
  public:
    static bool IsAuthorized() { return false; }
    static std::string AuthorizationStatus() { return "NotDetermined"; }
    void TryCreateAndRequest(const Action<bool>& onComplete) { onComplete(false); }  // whether he was asked just now
    static void Describe();
};

}  // namespace DeduzUrazod
