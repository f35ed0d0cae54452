/*
 * Ties a button to the purchase of one product. Both Initialize overloads lead to Begin, which
 * hooks up the button and then either shows the price or waits for the store to open. Buy runs a
 * purchase through PurchaseActivity, while OnLatePayment picks up payments that complete outside
 * it; both report through Notify. The flag isBuying_ separates the two paths, so that one purchase
 * isn't reported twice.
 */
#include "game/shop/win_purchase_helper.h"

#include "engine/core/container.h"
#include "engine/ui/windows/window_abstract.h"
#include "game/shop/delivery.h"
#include "game/shop/purchase_activity.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game {

void WinPurchaseHelper::Initialize(const std::string& sku, const std::shared_ptr<Reward>& reward) {
    // Replaced even if the SKU is unchanged, so a repeated call can update the reward without
    // Begin adding its handlers again.
    reward_ = reward;
    if (!sku_.empty() && sku_ == sku) return;  // already selling that product
    sku_ = sku;
    Begin();
}

void WinPurchaseHelper::Initialize(const std::shared_ptr<IStoreContent>& product) {
    product_ = product;
    Begin();
}

void WinPurchaseHelper::Begin() {
    WindowAbstract* window = Host().GetInParents<WindowAbstract>();
    if (window && btnPurchase_->Host().Name() == "btnOk")
        window->onOkButton = {*this, &WinPurchaseHelper::Buy};
    else
        btnPurchase_->OnClick.Add(*this, &WinPurchaseHelper::Buy);
    Container::Get<IBankManager>()->OnPurchaseCompleted.Add(*this, &WinPurchaseHelper::OnLatePayment);
    if (Container::Get<IBankManager>()->Initialized()) {
        ShowWaiting(false);
        return ShowPrice();
    }
    btnPurchase_->Host().SetActive(false);
    ShowWaiting(true);
    WaitForStore().RunDetached();
}

// Looked up anew on each call unless a product was given, so the price and the purchase follow the
// best deal of that moment. The reward is assigned each time because the deal found may be a
// different one.
std::shared_ptr<IStoreContent> WinPurchaseHelper::Product() const {
    if (product_) return product_;
    const auto deal = Container::Get<IBankManager>()->FindBestDeal(sku_);
    if (deal && reward_) deal->TryAssignReward(*reward_);
    return deal;
}

Task<> WinPurchaseHelper::WaitForStore() {
    const auto bank = Container::Get<IBankManager>();
    // Subscribes before InitStore, so the result can't arrive unheard.
    bank->OnStoreInitCompleted.Add(*this, &WinPurchaseHelper::OnStoreInited);
    co_await NextFrame();
    bank->InitStore();
}

// If the store can't be opened, the window keeps waiting until there is a network connection.
void WinPurchaseHelper::OnStoreInited(bool isOpen) {
    const auto bank = Container::Get<IBankManager>();
    const WindowAbstract* window = Host().GetInParents<WindowAbstract>();
    if (window && window->IsClosing()) return;
    // The handler stays subscribed after a failure, so a later successful opening still ends the
    // waiting; it is removed only below, once the store is open.
    if (!isOpen) return bank->ShowInitErrorWindow();
    bank->OnStoreInitCompleted.Remove(*this, &WinPurchaseHelper::OnStoreInited);
    ShowWaiting(false);
    btnPurchase_->Host().SetActive(true);
    ShowPrice();
}

// Hides the button if the store doesn't sell the product.
void WinPurchaseHelper::ShowPrice() {
    const auto product = Product();
    if (!product) LogError("The shop has no product \"{}\"", sku_);
    // This is null in three cases: the shop has no such product, the product is inactive, or it
    // has no store product. Only the first is logged as an error.
    const auto inStore = product && product->IsActive() ? product->StoreProduct() : nullptr;
    btnPurchase_->Host().SetActive(inStore != nullptr);
    if (!inStore) return OnMissing.Raise();
    inStore->SetLocalizedPrice(*priceText_);
}

void WinPurchaseHelper::ShowWaiting(bool isWaiting) {
    for (const auto& control : selectables_) control->SetInteractable(!isWaiting);
    if (spinner_) spinner_->Host().SetActive(isWaiting);
}

void WinPurchaseHelper::Buy() {
    const auto product = Product();
    if (!product) return;
    // The button and the flag are set before Start, because a callback that ran within it would
    // otherwise have its reset overwritten, leaving the button disabled.
    btnPurchase_->SetInteractable(false);
    isBuying_ = true;
    PurchaseActivity::Start(product, btnPurchase_->Host().WorldPosition(), {*this, [this](bool isPaid) {
        isBuying_ = false;
        btnPurchase_->SetInteractable(true);
        Notify(isPaid);
    }});
}

// Some payments take minutes or days. Meanwhile the window offers the product again, perhaps at another price.
void WinPurchaseHelper::OnLatePayment(PaymentState state, const std::shared_ptr<IStoreContent>& product) {
    // While a purchase from this button is running, its own callback reports the result.
    if (isBuying_ || state != PaymentState::Success || !product) return;
    const auto offered = Product();
    const auto delivery = Container::Get<IDelivery>();
    // Compares what OwnedSku returns rather than the SKUs themselves: a payment for one SKU counts
    // while another is on offer if both map to the same value.
    if (offered && delivery->OwnedSku(product->Sku()) == delivery->OwnedSku(offered->Sku())) Notify(true);
}

void WinPurchaseHelper::Notify(bool isPaid) {
    // A closing window gets no more results; a helper outside any window still raises the event.
    const WindowAbstract* window = Host().GetInParents<WindowAbstract>();
    if (!window || !window->IsClosing()) OnPurchase.Raise(isPaid);
}

void WinPurchaseHelper::Describe() {
    Class<WinPurchaseHelper> c("Game.WinPurchaseHelper");
    c.bases<Component>();
    using H = WinPurchaseHelper;
    c.method<void(const std::string&, const std::shared_ptr<Reward>&)>("Initialize", &H::Initialize).optional();
    c.method("BeginWaiting", &H::BeginWaiting);
    c.method("EndWaiting", &H::EndWaiting);
    c.field("OnPurchase", &H::OnPurchase);
    c.field("spinner", &H::spinner_).optional().hidden();
    c.parts<&H::btnPurchase_, &H::priceText_>();
    c.field("selectables", &H::selectables_).optional().hidden();
}

}  // namespace Game
