// The phone's own functions that the framework calls.
#pragma once
#include <cstdint>
#include <string>

#include "platform/base/action.h"

namespace DeduzUrazod {

class INativePlugin {
  public:
    virtual ~INativePlugin() = default;
    virtual int64_t FreeFileSystemSizeInBytes() const = 0;  // where the player's folder lies
    // Over everything, also before any content is there. Calls back when its button is pressed.
    virtual void ShowFatalErrorDialog(const std::string& title, const std::string& message,
                                      const std::string& okButtonText, const Action<>& okButtonCallback = {}) = 0;
    virtual void OpenApplicationPageInStore() = 0;
    virtual int AndroidSdk() const = 0;  // the level of the system's interface

    // Functions that only phones of the other make have.
    virtual bool IosShouldShowConsentPopup() const { return false; }
    virtual bool IosCanShowAdvancedRateUs() const { return true; }
    virtual void IosShowAdvancedRateUs();
};

}  // namespace DeduzUrazod
