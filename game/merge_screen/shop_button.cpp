/*
 * Checks for offers once, when the button is created, to decide whether it is shown, and makes a
 * tap open the shop at the diamonds.
 */
#include "game/merge_screen/shop_button.h"

#include "engine/core/container.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/shop_offers.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

void ShopButton::OnCreated() {
    Host().SetActive(Container::Get<IShopOffers>()->HasOffers());
    button_->OnClick.Add(*this, [] { Container::Get<ICurrencyHelper>()->OpenShop(CurrencyType::Diamonds); });
}

void ShopButton::Describe() {
    Class<ShopButton> c("Game.MergeGames.MergeGame.ShopButton");
    c.bases<Component>();
    c.parts<&ShopButton::button_>();
}

}  // namespace Game::MergeGames
