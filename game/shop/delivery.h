// Grants what was paid for with real money, exactly once: the reward and the record of its delivery are written in one
// unit of work, which is on disk when Deliver returns.
//
// An event that sells more than a plain reward registers as the product's owner as soon as it exists, at each start:
//     Container::Get<IDelivery>()->RegisterOwner("golden_pass.4_99", {*this, &GoldenPass::OnPaid});
// Windows play no part in this: a purchase may be reported only after a restart, when no window waits for it.
#pragma once
#include <map>
#include <string>

#include "platform/base/action.h"
#include "platform/base/texts.h"

namespace Game {

class Reward;

struct Payment {
    std::string id;           // assigned by the store, never reused
    std::string sku;          // name of the product
    std::string transaction;  // id of the purchase attempt that it completes
    // The product has no reward: it is sold for the effect of any purchase, which is that interstitials stop.
    bool isWithoutReward = false;
    // Set by Deliver() for the product's owner: the reward that was stored with the purchase attempt has been granted.
    bool isRewardGranted = false;
};

class IDelivery {
  public:
    virtual ~IDelivery() = default;
    // `onPaid` grants what the product brings besides its reward, and stores it. It is called inside the unit of work,
    // so it must not suspend. If a product gets several owners, the last one counts. Case doesn't matter in `sku`; an
    // empty one is ignored.
    virtual void RegisterOwner(const std::string& sku, const Action<const Payment&>& onPaid) = 0;
    // Returns the SKU whose owner delivers the product: its own or, since an update may have changed the price while a
    // payment took days, one that differs only in the price at its end. Returns `sku` if nobody owns either.
    virtual std::string OwnedSku(const std::string& sku) const = 0;
    virtual bool HasOwner(const std::string& sku) const = 0;
    // Returns false and grants nothing if the delivery couldn't be stored, if the product has neither a reward nor an
    // owner, or if another garden is about to replace this one. The caller must then try again at the next start. Also
    // returns true for a payment that has already been delivered.
    virtual bool Deliver(const Payment& payment, const Game::Reward* reward) = 0;
    virtual bool IsDelivered(const std::string& paymentId) const = 0;
    // Marks a payment as counted, inside the caller's unit of work. Returns true only the first time.
    virtual bool Count(const std::string& paymentId, const std::string& sku) = 0;
};

class Delivery final : public IDelivery {
  public:
    void RegisterOwner(const std::string& sku, const Action<const Payment&>& onPaid) override;
    std::string OwnedSku(const std::string& sku) const override;
    bool HasOwner(const std::string& sku) const override;
    bool Deliver(const Payment& payment, const Game::Reward* reward) override;
    bool IsDelivered(const std::string& paymentId) const override;
    bool Count(const std::string& paymentId, const std::string& sku) override;

  private:
    std::map<std::string, Action<const Payment&>, LessIgnoringCase> owners_;
};

void RegisterPurchases();  // a startup step, before the script creates the shop

}  // namespace Game
