// With the energy boost, a tap on an emitter costs 2 energy and gives an item one level higher, if the chain has that
// level. The player can switch it on and off once they have reached a certain level.
#pragma once
#include "platform/base/event.h"

namespace Game {

class IEnergyBoost {
  public:
    virtual ~IEnergyBoost() = default;
    virtual bool IsAvailable() const = 0;
    // The player's choice, which is kept while the boost isn't available.
    virtual bool BoostEnabled() const = 0;
    virtual void SetBoostEnabled(bool isEnabled) = 0;
    bool IsOn() const { return IsAvailable() && BoostEnabled(); }  // the boost has an effect now
    virtual void TutorialShown() = 0;                              // the player has closed the window that explains it

    Event<bool> OnChangeAvailability;
    Event<bool> OnChangeActivity;
};

}  // namespace Game
