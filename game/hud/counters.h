// Animations above all windows: rewards that fly to the counters that show them, and any other flying objects. The
// balance is stored before the flight; the counter follows when the first piece lands.
//
//     const auto counters = Container::Get<ICurrencyUIHandlersManager>();
//     counters->SuspendUpdate();
//     currencyHelper->ModifyCurrency(CurrencyType::Gold, 50, "sale");
//     counters->AnimateCharging(CurrencyType::Gold, 5, button.WorldPosition());
#pragma once
#include <memory>
#include <string>

#include "engine/effects/flights.h"
#include "game/economy/currency.h"

namespace Game {
class Reward;
}

namespace Game::UI {

class CurrencyCounter;

class ICurrencyUIHandlersManager {
  public:
    using Completion = Action<bool>;  // true: it was cancelled

    virtual ~ICurrencyUIHandlersManager() = default;
    virtual void RegisterHandler(CurrencyCounter& counter) = 0;
    // Returns the currency's visible counter, the newest one if there are several. Returns null and logs an error if
    // there is none.
    virtual Ref<CurrencyCounter> GetHandler(CurrencyType currency) = 0;
    virtual bool HasCounter(CurrencyType currency) const = 0;  // whether one is visible

    // Freezes the counters and the stack until something arrives at one of them. With `latestOnly`, freezes only the
    // topmost counter of each currency, to which rewards fly, but not those below it.
    virtual void SuspendUpdate(bool latestOnly = false) = 0;
    virtual void ResumeUpdate() = 0;
    // Returns true if nothing is flying and no counter is frozen or counting. Windows that can wait are opened then.
    virtual bool IsQuiet() const = 0;
    virtual bool IsFlying() const = 0;  // whether anything is flying

    // --- Flights. Each function returns the number of the flight, for CancelAnimation(). Without a target nothing
    // flies: the result is 0, and `onComplete` has been called with false. A flight is cancelled when the player leaves
    // the screen of its goal; money flies on if the new screen has the same counter. On a screen without the currency's
    // counter, currencies fly to where board items go.
    // Lets `pieces` pictures of the currency burst out of `from` and fly to the counter one after the other.
    virtual int AnimateCharging(CurrencyType currency, int pieces, Vector2 from, const Completion& onComplete = {}) = 0;
    // Moves `flying` to the counter, where it disappears. It leaves its parent. The counters stay frozen: the caller
    // resumes them.
    virtual int AnimateCharging(CurrencyType currency, Object& flying, const Completion& onComplete = {}) = 0;
    // Moves the picture of `items` board items to the stack of those that wait for a free cell, where it disappears. On
    // screens without a board, a CurrencyUIHandlerStub marks the position to fly to.
    virtual int AnimateToStack(Object& flying, int items = 1, const Completion& onComplete = {},
                               const FlightPath& path = {}) = 0;
    // Flies anything to any position: see flights.h.
    virtual int Fly(Flights::Swarm swarm) = 0;
    virtual void CancelAnimation(int flight) = 0;

    // --- The stack
    virtual void AddStack(Ref<Object> stack) = 0;
    // The number of its newest items that the stack doesn't show yet, since their pictures are on their way. May be more
    // than it has.
    virtual int ItemsOnTheWay() const = 0;
    // For items whose pictures fly later than they are stored: they are on their way until the result is released.
    virtual std::shared_ptr<void> HoldItems(int items) = 0;
    Event<> OnItemsArrived;  // the stack may show more of its items now

    // Shows a short text that rises from `position` and fades, with a picture if `sprite` isn't empty.
    virtual void ThrowPopupInfo(Vector2 position, const std::string& text, const std::string& sprite = {}) = 0;
};

// Number of pieces that fly for a value: from `minObjects` at `minValue` up to `maxObjects` at `maxValue`.
int CalcObjectsQuantity(int value, int minValue, int maxValue, int minObjects = 1, int maxObjects = 10);

// Lets the reward's currencies fly from `from` to their counters. Returns whether there were any.
bool AnimateCurrencies(const Reward& reward, Vector2 from);

}  // namespace Game::UI
