#pragma once

namespace DeduzUrazod::UI {

// An optional service that shows popups about balances. Whoever changes a balance without the player disables them
// meanwhile.
class IPopupInfoHandler {
  public:
    virtual ~IPopupInfoHandler() = default;
    virtual void SaveState() = 0;
    virtual void SetDisabled(bool isDisabled) = 0;
    virtual void RestoreState() = 0;  // as it was at SaveState()
};

}  // namespace DeduzUrazod::UI
