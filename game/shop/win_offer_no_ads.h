// Offers the starter pack on its own after an interstitial. After buying it, the player sees no more of them.
#pragma once
#include <memory>

#include "engine/ui/windows/window_abstract.h"
#include "game/shop/win_purchase_helper.h"
#include "platform/ui/text.h"

namespace Game::Windows {

class WinOfferNoAds final : public WindowAbstract {
  public:
    void Initialize(const std::shared_ptr<IStarterPackStoreGroup>& pack);  // offers its first product
    static void Describe();

  private:
    void ShowReward(const Reward& reward);

    Ref<Object> badgeObj_;
    Ref<Text> badgeText_, diamondsText_, energyText_;
    Ref<WinPurchaseHelper> purchase_;
};

}  // namespace Game::Windows
