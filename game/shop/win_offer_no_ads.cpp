/*
 * Fills a window that sells the first product of a starter pack: its badge, the amounts in its
 * reward and the buy button. The purchase itself is left to WinPurchaseHelper, whose OnPurchase
 * event closes the window once paid.
 */
#include "game/shop/win_offer_no_ads.h"

#include "game/rewards/reward.h"
#include "game/settings/tools.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game::Windows {

void WinOfferNoAds::Initialize(const std::shared_ptr<IStarterPackStoreGroup>& pack) {
    const auto products = pack->StoreItems();
    // Must come before the calls to front(), which is undefined for an empty list.
    if (products.empty()) return Close();
    const std::string badge = GetString("BADGE");
    badgeObj_->SetActive(!badge.empty());
    badgeText_->SetText(badge);
    ShowReward(products.front()->Reward());
    purchase_->OnPurchase.Add(*this, [this](bool isPaid) {
        // An unpaid result leaves the window open, so the player can try again.
        if (isPaid) Close();
    });
    purchase_->Initialize(products.front());
}

void WinOfferNoAds::ShowReward(const Reward& reward) {
    // Both texts start hidden, so a currency that the reward lacks leaves no old or placeholder
    // amount on screen.
    diamondsText_->Host().SetActive(false);
    energyText_->Host().SetActive(false);
    for (const auto& item : reward.GetSortedItems()) {
        const auto* currency = dynamic_cast<const RewardItemCurrency*>(item.get());
        if (!currency) {
            LogError(this, "Wrong reward found: {}", item->ToString());
            continue;
        }
        const auto& [kind, amount] = currency->Value;
        // The window has texts for these two currencies only; any other item is logged and left
        // out of the display, and the rest are still shown.
        if (kind != CurrencyType::Energy && kind != CurrencyType::Diamonds) {
            LogError(this, "Wrong reward type found: {}", item->ToString());
            continue;
        }
        const Ref<Text>& text = kind == CurrencyType::Energy ? energyText_ : diamondsText_;
        text->Host().SetActive(true);
        text->SetText(Format(GetString("REWARD_TEMPL"), CurrencyIcon(kind), Tools::NumberToString(amount)));
    }
}

void WinOfferNoAds::Describe() {
    Class<WinOfferNoAds> c("Game.Windows.WinOfferNoAds");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinOfferNoAds::Initialize);
    using W = WinOfferNoAds;
    c.parts<&W::purchase_, &W::badgeObj_, &W::badgeText_, &W::diamondsText_, &W::energyText_>();
}

}  // namespace Game::Windows
