// Sells one product through a window's button: waits for the store, shows the price, makes the purchase and reports the
// result. The reward is granted by IDelivery, even if the window is gone.
//     answering_button{ buys = true, label = "btnOkCaption" }    in the template; the window has it as its part "purchase"
//     purchase_->Initialize("dice_tickets.1_99", reward);
//     purchase_->OnPurchase.Add(*this, [this](bool isPaid) { if (isPaid) Close(); });
// If the button is the window's btnOk, a tap buys instead of closing the window.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/hud/image_spinner.h"
#include "game/rewards/reward.h"
#include "game/shop/bank_manager.h"
#include "platform/ui/controls.h"

namespace Game {

class WinPurchaseHelper final : public Component {
  public:
    // Without a reward, the product's owner grants what was bought: IDelivery::RegisterOwner.
    void Initialize(const std::string& sku, const std::shared_ptr<Reward>& reward = nullptr);
    void Initialize(const std::shared_ptr<IStoreContent>& product);  // with the reward defined in the shop
    // For another operation that takes time.
    void BeginWaiting() { ShowWaiting(true); }
    void EndWaiting() { ShowWaiting(false); }
    static void Describe();

    Event<bool> OnPurchase;
    Event<> OnMissing;  // the store doesn't sell the product, so its button was hidden

  private:
    void Begin();
    std::shared_ptr<IStoreContent> Product() const;
    Task<> WaitForStore();
    void OnStoreInited(bool isOpen);
    void ShowPrice();
    void ShowWaiting(bool isWaiting);
    void Buy();
    void OnLatePayment(PaymentState state, const std::shared_ptr<IStoreContent>& product);
    void Notify(bool isPaid);

    Ref<ImageSpinner> spinner_;
    Ref<Button> btnPurchase_;
    Ref<Text> priceText_;
    std::vector<Ref<Control>> selectables_;  // disabled while waiting

    std::shared_ptr<IStoreContent> product_;
    std::string sku_;  // if it isn't a product of the shop
    std::shared_ptr<Reward> reward_;
    bool isBuying_ = false;
};

}  // namespace Game
