// Stores the receipts of subscriptions, and has the backend check whether they are still active. The shop creates this
// service, adds the subscriptions that it sells, and checks them regularly. What a subscription brings while it is active
// belongs to a feature that listens:
//     Container::Get<ISubscriptionsController>()->OnSubscriptionStateChanged.Add(*this, &GardenClub::OnStateChanged);
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "engine/core/container.h"
#include "engine/services/account/auth_service.h"
#include "engine/services/payments/payment_manager.h"
#include "platform/base/event.h"

namespace DeduzUrazod {

struct SubscriptionData {
    std::string PaymentId;
    Json Receipt;
    std::optional<int64_t> ExpiresIn;  // Unix seconds

    static void Describe();
};

class ISubscriptionsController {
  public:
    virtual ~ISubscriptionsController() = default;
    virtual void AddSubscription(const std::string& sku) = 0;     // tracks purchases of this product
    virtual void CheckSubscriptionsState(int checkInterval) = 0;  // minimum seconds between checks
    virtual bool HasActiveSubscriptions() const = 0;

    Event<const std::string&, bool> OnSubscriptionStateChanged;  // true if it is active
    Event<const std::string&> OnNewSubscription;                 // raised with each payment
};

class SubscriptionsController final : public Owner, public ISubscriptionsController, public IDisposable {
  public:
    SubscriptionsController();
    void AddSubscription(const std::string& sku) override { skus_.insert(sku); }
    void CheckSubscriptionsState(int checkInterval) override;
    bool HasActiveSubscriptions() const override { return !bought_->empty(); }
    void Dispose() override;  // purchases aren't tracked anymore

  private:
    void OnPurchaseEnd(const PaymentResult& result);
    Task<> CheckSoon();  // checks several purchases together
    Task<> Check(std::set<std::string> skus);
    Task<bool> ShouldKeep(std::string sku);
    void ReportState(const std::string& sku, bool isActive);

    std::shared_ptr<IAuthService> account_;
    PersistedJson<std::map<std::string, SubscriptionData>> bought_;  // by sku
    std::set<std::string> skus_, waiting_;
    double lastPurchase_ = 0;
    int64_t lastCheck_ = 0;
    Task<> soon_, check_;
};

}  // namespace DeduzUrazod
