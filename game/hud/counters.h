// Flights above all windows: of rewards to the counters that show them, and of anything else. The balance is stored
// before; the counter follows when the first piece lands.
//
//     const auto counters = Container::Get<ICurrencyUIHandlersManager>();
//     counters->SuspendUpdate();
//     currencyHelper->ModifyCurrency(CurrencyType::Gold, 50, "sale");
//     counters->AnimateCharging(CurrencyType::Gold, 5, button.WorldPosition());
#pragma once
#include "engine/effects/flights.h"
#include "game/economy/currency.h"

namespace Game {
class Reward;
}

namespace Game::UI {

class CurrencyCounter;

class ICurrencyUIHandlersManager {
  public:
    using Completion = Action<bool>;  // forced: it was cancelled

    virtual ~ICurrencyUIHandlersManager() = default;
    virtual void RegisterHandler(CurrencyCounter& counter) = 0;
    // The one that was shown last. One that rests, because the player had nothing yet, comes now. Null without any.
    virtual Ref<CurrencyCounter> GetHandler(CurrencyType currency) = 0;

    // Counters stop following what the player has, until something arrives at one of them. `latestOnly`: of each currency
    // only the one to which it would fly; those that lie below it go on.
    virtual void SuspendUpdate(bool latestOnly = false) = 0;
    virtual void ResumeUpdate() = 0;
    // Nothing is on its way to them, or waited for. A good moment for windows that can wait.
    virtual bool IsQuiet() const = 0;
    virtual bool IsFlying() const = 0;  // something is on its way

    // Each gives the flight's number for CancelAnimation. Without a counter nothing flies: the number is 0, and
    // `onComplete` was called with false.
    // So many pictures of the currency burst out of this place and fly one after the other.
    virtual int AnimateCharging(CurrencyType currency, int pieces, Vector2 from, const Completion& onComplete = {}) = 0;
    // This object glides there and goes. It leaves its parent; only its own counter follows again.
    virtual int AnimateCharging(CurrencyType currency, Object& flying, const Completion& onComplete = {}) = 0;
    // The same for a thing of the board, to where these wait for a place. Screens without the board tell by a
    // CurrencyUIHandlerStub which way they go.
    virtual int AnimateToStack(Object& flying, const Completion& onComplete = {}) = 0;
    virtual void AddStack(Ref<Object> stack) = 0;
    // Anything to any place: see flights.h.
    virtual int Fly(DeduzUrazod::Flights::Swarm swarm) = 0;
    virtual void CancelAnimation(int flight) = 0;

    // A short text that rises from there and fades, with a picture if one is named.
    virtual void ThrowPopupInfo(Vector2 at, const std::string& text, const std::string& sprite = {}) = 0;
};

// The number of pieces that fly for a value: from the fewest at its least to the most at its greatest.
int CalcObjectsQuantity(int value, int minValue, int maxValue, int minObjects = 1, int maxObjects = 10);

// The money in a reward bursts out of this place and flies to its counters. Whether there was any.
bool FlyMoney(const Reward& reward, Vector2 from);

}  // namespace Game::UI
