// On phones of the other make the system asks whether apps may follow the player. This one has no such question, so
// nobody has agreed.
#pragma once
#include "platform/base/action.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class AppTrackingTransparencyHandler final : public Component {
  public:
    static bool IsAuthorized() { return false; }
    static std::string AuthorizationStatus() { return "NotDetermined"; }
    void TryCreateAndRequest(const Action<bool>& onComplete) { onComplete(false); }  // whether it asked just now
    static void Describe();
};

}  // namespace DeduzUrazod
