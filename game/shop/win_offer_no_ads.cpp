#include "game/shop/win_offer_no_ads.h"

#include "engine/core/container.h"
#include "game/rewards/reward.h"
#include "game/shop/purchase_activity.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/controls.h"

namespace Game::Windows {

using DeduzUrazod::Container;

void WinOfferNoAds::Initialize(const std::shared_ptr<IStarterPackStoreGroup>& pack) {
    const auto products = pack->StoreItems();
    if (products.empty()) return Close();
    product_ = products.front();
    const std::string badge = GetString("BADGE");
    badgeObj_->SetActive(!badge.empty());
    badgeText_->SetText(badge);
    ShowReward(product_->Reward());
    const bool isOpen = Container::Get<IBankManager>()->Initialized();
    spinner_->Host().SetActive(!isOpen);
    btnOk_->Host().SetActive(isOpen);
    if (isOpen) return ShowPrice();
    spinner_->Show();
    WaitForStore().LetRun();
}

void WinOfferNoAds::ShowReward(const Reward& reward) {
    diamondsText_->Host().SetActive(false);
    energyText_->Host().SetActive(false);
    for (const auto& item : reward.GetSortedItems()) {
        const auto* currency = dynamic_cast<const RewardItemCurrency*>(item.get());
        if (!currency) {
            LogError("Wrong reward found: " + item->ToString(), this);
            continue;
        }
        const auto& [kind, amount] = currency->Value;
        if (kind != CurrencyType::Energy && kind != CurrencyType::Diamonds) {
            LogError("Wrong reward type found: " + item->ToString(), this);
            continue;
        }
        const Ref<Text>& text = kind == CurrencyType::Energy ? energyText_ : diamondsText_;
        text->Host().SetActive(true);
        text->SetText(Format(GetString("REWARD_TEMPL"), CurrencyIcon(kind), Format("{0:N0}", amount)));
    }
}

Task<> WinOfferNoAds::WaitForStore() {
    const auto bank = Container::Get<IBankManager>();
    bank->OnStoreInitCompleted.Add(*this, &WinOfferNoAds::OnStoreInited);
    co_await NextFrame();
    bank->InitStore();
}

// Without the store the offer stays as it is, below the word about it.
void WinOfferNoAds::OnStoreInited(bool isOpen) {
    const auto bank = Container::Get<IBankManager>();
    bank->OnStoreInitCompleted.Remove(*this, &WinOfferNoAds::OnStoreInited);
    if (IsClosing()) return;
    if (!isOpen) return bank->ShowInitErrorWindow();
    spinner_->Hide();
    spinner_->Host().SetActive(false);
    btnOk_->Host().SetActive(true);
    ShowPrice();
}

void WinOfferNoAds::ShowPrice() {
    const auto inStore = product_->StoreProduct();
    if (!product_->IsActive() || !inStore) return btnOk_->Host().SetActive(false);
    btnOk_->Label()->SetText(inStore->LocalizedPrice());
}

void WinOfferNoAds::OnOkPressed() {
    btnOk_->SetInteractable(false);
    PurchaseActivity::Start(product_,
                            {*this,
                             [this](bool isPaid) {
        btnOk_->SetInteractable(true);
        if (isPaid && !IsClosing()) Close();
    }},
                            btnOk_->Host().WorldPosition());
}

void WinOfferNoAds::Describe() {
    Class<WinOfferNoAds> c("Game.Windows.WinOfferNoAds");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinOfferNoAds::Initialize);
    using W = WinOfferNoAds;
    c.parts("spinner", &W::spinner_, "badgeObj", &W::badgeObj_, "badgeText", &W::badgeText_, "diamondsText",
            &W::diamondsText_, "energyText", &W::energyText_);
}

}  // namespace Game::Windows
