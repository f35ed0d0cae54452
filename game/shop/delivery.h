// What was paid for with real money reaches the player once: it is given, and that it was given is written, in one unit of
// work that is on the disk when Deliver returns.
//
// An event that sells more than a plain reward says so as soon as it exists, at each start:
//     Container::Get<IDelivery>()->Owns("golden_pass.4_99", {*this, [this](const Payment&) { ActivateGoldenPass(); }});
// It isn't asked who pressed the button: the purchase may be told only after a restart, when no window waits for it.
#pragma once
#include <map>

#include "platform/base/action.h"
#include "platform/base/texts.h"

namespace Game {

class Reward;

struct Payment {
    std::string id;           // the store's own, never used again
    std::string sku;          // what was paid for
    std::string transaction;  // the attempt that it ends
    // The shop sells it so, for what a purchase itself does: no more films between two things.
    bool isWithoutReward = false;
};

class IDelivery {
  public:
    virtual ~IDelivery() = default;
    // Gives what the product brings beside its reward, and stores it: inside the unit of work, so nothing may wait. The
    // last one to own a product has it. Products are told apart in any case of letters.
    virtual void Owns(const std::string& sku, const Action<const Payment&>& give) = 0;
    // False: it couldn't be stored, nobody knows what it brings, or another garden takes this one's place. Nothing was
    // given: ask again with the next start.
    // True also for a payment that was delivered already.
    virtual bool Deliver(const Payment& payment, const Game::Reward* reward) = 0;
    virtual bool IsDelivered(const std::string& paymentId) const = 0;
    // For whoever counts what was paid: true only the first time, as part of the caller's unit of work.
    virtual bool Count(const std::string& paymentId) = 0;
};

class Delivery final : public IDelivery {
  public:
    void Owns(const std::string& sku, const Action<const Payment&>& give) override;
    bool Deliver(const Payment& payment, const Game::Reward* reward) override;
    bool IsDelivered(const std::string& paymentId) const override;
    bool Count(const std::string& paymentId) override;

  private:
    std::map<std::string, Action<const Payment&>, LessIgnoringCase> owners_;
};

}  // namespace Game
