// The player's permission to be tracked by ads, which some operating systems require. Without such a permission,
// tracking is never authorized.
#pragma once
#include <string>

#include "platform/base/action.h"
#include "platform/base/task.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class AppTrackingTransparencyHandler final : public Component {
  public:
    // The status is shared by all instances, and NotDetermined until one of them has read it.
    static bool IsAuthorized();
    static std::string AuthorizationStatus();
    // Reads the status, and asks the player unless they have decided before. Passes true if they were asked now.
    void TryCreateAndRequest(const Action<bool>& onComplete) { Request(onComplete).RunDetached(); }
    static void Describe();

  private:
    Task<> Request(Action<bool> onComplete);
};

}  // namespace DeduzUrazod
