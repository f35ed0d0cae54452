/*
 * Declares the implementation of ICurrencyHelper. The public OpenShop() calls the private overload
 * with `isMissing` set to false, so that flag never shows in the interface.
 */
#pragma once
#include "game/rewards/currency_helper.h"

namespace Game {

class CurrencyHelper final : public ICurrencyHelper {
  public:
    // The default for `openShop` exists only in ICurrencyHelper, so a call through this class has
    // to pass the argument.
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
