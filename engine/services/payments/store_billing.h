// Payments through the device's own store.
#pragma once
#include <memory>
#include <string>
#include <utility>

#include "engine/services/payments/payment_manager.h"
#include "platform/kits/store.h"

namespace DeduzUrazod {

class PaymentCPNP final : public PaymentManager {
  public:
    explicit PaymentCPNP(std::shared_ptr<ITransactionRepository> attempts)
        : PaymentManager(std::move(attempts), store::Name) {}

  protected:
    Task<> Open() override;
    void PlaceOrder(const Transaction& transaction) override;

  private:
    void OnPurchase(const store::Purchase& purchase);
    void OnPaid(const store::Purchase& purchase);
    void OnBegun(const store::Purchase& purchase);
    void OnFailed(const store::Purchase& purchase);
    Task<> WaitForResult(Transaction attempt);
    void StopWaiting(const Transaction& attempt);

    bool isListening_ = false;
};

// Returns whether the device has the services that this store needs.
bool HasStoreServices();

}  // namespace DeduzUrazod
