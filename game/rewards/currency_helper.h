// The one door for prices and rewards, whatever they are paid with: it changes what the player has, tells analytics why,
// and opens the shop when something is missing. `source` is that why: "inventory_slot", "sell_boarditem".
#pragma once
#include "game/economy/currency.h"
#include "platform/base/event.h"

namespace Game {

class IRewardItem;
class Reward;

class ICurrencyHelper {
  public:
    virtual ~ICurrencyHelper() = default;

    // Takes the price, then does what is paid for; what answers false gets it back. False when it isn't done.
    // Energy costs nothing while it is infinite. No `paidAction`: it is done already. `openShop`: where there isn't enough.
    virtual bool Pay(CurrencyType currency, int64_t value, const std::string& source, const Func<bool>& paidAction,
                     bool openShop) = 0;
    // Gives, or takes what is below 0. False, and nothing has changed, when there isn't enough.
    virtual bool ModifyCurrency(CurrencyType currency, int64_t value, const std::string& source) = 0;
    // All currencies of the reward as one price.
    virtual bool WithdrawCurrency(const Game::Reward& currencyPack, const std::string& source) = 0;
    virtual bool IsEnough(const Game::Reward& currencyPack) const = 0;
    virtual bool IsEnough(CurrencyType currency, int64_t value) const = 0;

    // Infinite energy and loot boxes aren't granted here: that is left to whoever gives them.
    virtual void Reward(const Game::Reward& reward, const Action<>& onComplete = {}) = 0;
    virtual void Reward(const IRewardItem& item, const std::string& source) = 0;

    virtual void OpenShop(CurrencyType currency) = 0;
    Event<> OnShowDiamonds;  // for a shop that is open already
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
