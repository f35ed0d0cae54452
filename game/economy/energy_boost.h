// With the boost a tap on an emitter costs 2 energy, and what it gives is a level higher where the chain allows. The
// player switches it, from a level on.
#pragma once
#include "platform/base/event.h"

namespace Game {

class IEnergyBoost {
  public:
    virtual ~IEnergyBoost() = default;
    virtual bool IsAvailable() const = 0;
    // Stays as the player left it, also while it isn't available.
    virtual bool BoostEnabled() const = 0;
    virtual void SetBoostEnabled(bool isEnabled) = 0;
    bool IsOn() const { return IsAvailable() && BoostEnabled(); }  // taps cost and bring more now
    virtual void TutorialShown() = 0;                              // the window that explains it has been closed

    Event<bool> OnChangeAvailability;
    Event<bool> OnChangeActivity;
};

}  // namespace Game
