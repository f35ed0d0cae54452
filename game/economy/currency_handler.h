// Currencies with rules of their own. The player's energy, event energy and experience have some; features can add
// others:
//     Container::Get<ICurrencyHandlers>()->SetCustomCurrencyHandler(CurrencyType::Gold, std::make_shared<GoldRules>());
#pragma once
#include <cstdint>
#include <functional>
#include <memory>

#include "game/economy/currency.h"

namespace Game {

class ICurrencyHandler {
  public:
    virtual ~ICurrencyHandler() = default;
    // Called when the handler is installed. `setValue` stores a new balance.
    virtual void Initialize(std::function<int64_t()> getValue, std::function<void(int64_t)> setValue) = 0;
    // If true, a change by `delta` counts as done, but the balance stays the same.
    virtual bool IsModificationForbidden(int64_t delta) const = 0;
    virtual bool HasCustomModifier() const { return false; }  // whether ModifyValue() computes the new balance
    // Returns false to refuse the change.
    virtual bool ModifyValue([[maybe_unused]] int64_t modifier, [[maybe_unused]] int64_t& result) { return false; }
    virtual void CurrencyChanged(int64_t value) = 0;  // called while each change is being stored
};

// Implemented by the player.
class ICurrencyHandlers {
  public:
    virtual ~ICurrencyHandlers() = default;
    // Throws std::invalid_argument if the currency already has a handler.
    virtual void SetCustomCurrencyHandler(CurrencyType currency, std::shared_ptr<ICurrencyHandler> handler) = 0;
    // Logs an error and returns null if the currency has no handler.
    virtual std::shared_ptr<ICurrencyHandler> GetCustomCurrencyHandler(CurrencyType currency) const = 0;
};

}  // namespace Game
