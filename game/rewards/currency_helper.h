// The single place through which all prices and rewards go: it changes the player's balances, reports the reason to
// analytics, and opens the shop if something is missing. `source` is that reason: "inventory_slot", "sell_boarditem".
#pragma once
#include <cstdint>
#include <string>

#include "game/economy/currency.h"
#include "platform/base/event.h"

namespace Game {

class IRewardItem;
class Reward;

class ICurrencyHelper {
  public:
    virtual ~ICurrencyHelper() = default;

    // Takes the price, then calls `paidAction`, and refunds the price if that returns false. Returns whether the action
    // was done; without `paidAction` it counts as done. Infinite energy costs nothing. `openShop` opens the shop if the
    // balance is too low.
    virtual bool Pay(CurrencyType currency, int64_t value, const std::string& source, const Func<bool>& paidAction,
                     bool openShop = true) = 0;
    // Adds `value`, or deducts it if negative. Returns false and changes nothing if the balance is too low.
    virtual bool ModifyCurrency(CurrencyType currency, int64_t value, const std::string& source) = 0;
    // Deducts all currencies of the reward as one price.
    virtual bool WithdrawCurrency(const Game::Reward& currencyPack, const std::string& source) = 0;
    virtual bool IsEnough(const Game::Reward& currencyPack) const = 0;
    virtual bool IsEnough(CurrencyType currency, int64_t value) const = 0;

    // Infinite energy and loot boxes can't be granted here: the caller has to grant them directly.
    virtual void Reward(const Game::Reward& reward, const Action<>& onComplete = {}) = 0;
    virtual void Reward(const IRewardItem& item, const std::string& source) = 0;

    virtual void OpenShop(CurrencyType currency) = 0;
    Event<> OnShowDiamonds;  // raised instead of opening a shop that is already open
};

class CurrencyHelper final : public ICurrencyHelper {
  public:
    bool Pay(CurrencyType currency, int64_t value, const std::string& source, const Func<bool>& paidAction,
             bool openShop) override;
    bool ModifyCurrency(CurrencyType currency, int64_t value, const std::string& source) override;
    bool WithdrawCurrency(const Game::Reward& currencyPack, const std::string& source) override;
    bool IsEnough(const Game::Reward& currencyPack) const override;
    bool IsEnough(CurrencyType currency, int64_t value) const override;
    void Reward(const Game::Reward& reward, const Action<>& onComplete) override;
    void Reward(const IRewardItem& item, const std::string& source) override;
    void OpenShop(CurrencyType currency) override { OpenShop(currency, false); }

    static void Describe();

  private:
    void OpenShop(CurrencyType currency, bool isMissing);
};

}  // namespace Game
