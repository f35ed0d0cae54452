// Native functions of the operating system that the framework uses.
#pragma once
#include <cstdint>
#include <string>

#include "platform/base/action.h"

namespace DeduzUrazod {

class INativePlugin {
  public:
    virtual ~INativePlugin() = default;
    virtual int64_t FreeFileSystemSizeInBytes() const = 0;  // on the volume of the player's folder
    // Shows a native dialog above everything, even before any content is loaded. Calls back when its button is pressed.
    virtual void ShowFatalErrorDialog(const std::string& title, const std::string& message,
                                      const std::string& okButtonText, const Action<>& okButtonCallback = {}) = 0;
    virtual void OpenApplicationPageInStore() = 0;
    virtual int AndroidSdk() const = 0;  // the Android API level

    // Functions that only exist on iOS.
    virtual bool IosShouldShowConsentPopup() const { return false; }
    virtual bool IosCanShowAdvancedRateUs() const { return true; }
    virtual void IosShowAdvancedRateUs();
};

}  // namespace DeduzUrazod
