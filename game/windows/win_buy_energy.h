// Sells energy to players who don't want to wait. Each refill costs more than the previous one on the same day; the
// first ones of a new player are free.
#pragma once
#include <vector>

#include "engine/ui/windows/window_abstract.h"
#include "game/economy/currency.h"
#include "game/hud/button_with_spinner.h"
#include "game/shop/bank_manager.h"

namespace Game {
class WinPurchaseHelper;
}

namespace Game::Windows {

class WinBuyEnergyBase : public WindowAbstract {
  public:
    static void Describe();

  protected:
    struct Offer {
        CurrencyType currency;
        int amount;
        std::vector<int> prices;  // in diamonds, for the first refill of the day, the second ...
        IBankManager::Counter counter;
        const char* source;
        bool isFree = false;
    };
    void Show(Offer offer);

  private:
    int Price() const;  // of today's next refill
    void ShowPrice();
    void Buy();

    Ref<Button> btnBuy_;
    Ref<Text> purchaseAmount_;
    Ref<Object> currencyIcon_;
    Offer offer_;
};

class WinBuyEnergy final : public WinBuyEnergyBase {
  public:
    void Initialize();
    static void Describe();

  private:
    void ShowAds();
    void UpdateAdsButton();
    void Watch();

    Ref<ButtonWithSpinner> btnAds_;
    Ref<Text> adPurchaseAmount_;
    int adAmount_ = 0;
};

class WinBuyEventEnergy final : public WinBuyEnergyBase {
  public:
    void Initialize();
    static void Describe();

  private:
    Ref<Object> skuOffer_;
    Ref<Text> purchaseSkuAmount_;
    Ref<WinPurchaseHelper> purchase_;
};

}  // namespace Game::Windows
