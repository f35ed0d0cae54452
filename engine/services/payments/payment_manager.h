// The base class of the stores that the player can pay through. The shop owns the store, registers the products and
// listens to the events. A purchase takes these steps:
//     attempt stored as Pending, then Started -> order sent to the store -> paid -> delivered and on disk
//     -> OnPurchaseEnd -> receipt queued for the backend -> attempt deleted
// If the game is killed at any point, the next start continues from what is stored and what the store reports again.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/services/payments/in_app_product.h"
#include "engine/services/payments/receipt_validation.h"
#include "platform/base/event.h"
#include "platform/base/texts.h"

namespace DeduzUrazod {

class PaymentManager : public Owner {
  public:
    using Product = std::shared_ptr<IInAppProduct>;

    // `validationService` is the name by which the backend recognises this store's receipts. If it is empty, each
    // purchase counts as valid at once.
    PaymentManager(std::shared_ptr<ITransactionRepository> attempts, const std::string& validationService);

    // --- Products
    void AddProduct(const std::string& sku, InAppProductType type);  // before the store is opened
    void InitStore();  // raises OnInitEnd when done; no-op if the store is open or being opened
    bool StoreInited() const { return isOpen_; }
    // In the store's order; empty until the store is open. Subscriptions are listed separately.
    std::vector<Product> Products() const { return Offered(false); }
    std::vector<Product> Subscriptions() const { return Offered(true); }
    Product FindProduct(std::string_view sku) const;  // ignores case; null if there is none
    bool IsPurchased(const std::string& sku) const;   // if so, it isn't sold again

    // --- Buying. Refused purchases also raise OnPurchaseEnd.
    void Purchase(const Transaction& transaction);
    void RestorePurchases();  // raises OnRestoreEnd when done
    void ExecuteDelayedValidation();

    Event<PaymentState> OnInitEnd;
    Event<const std::string&> OnPurchaseBegin;  // with the sku, even if the purchase is refused
    Event<> OnRestoreBegin;
    Event<PaymentState> OnRestoreEnd;
    Event<const PaymentResult&> OnPurchaseEnd;
    Event<const ValidationRequestModel&, ValidationResult> OnFinishValidation;

  protected:
    virtual Task<> Open() = 0;  // raises OnInitEnd
    // Reads the store's offer. Products that aren't registered or have no price are logged as errors and not sold, nor
    // are subscriptions without terms.
    void ReadOffer(const std::vector<InAppProductFacts>& offer);

    virtual void PlaceOrder(const Transaction& transaction) = 0;  // the attempt is stored as Pending
    void ReportStarted(const Transaction& transaction);           // call when the order is sent to the store
    // A product is handed over by being either consumed, or acknowledged and kept.
    void ReportHandoverStart(const PaymentTransaction& transaction, const std::string& source) const;
    void ReportHandoverEnd(const PaymentTransaction& transaction, const std::string& source) const;
    InAppProductType TypeOf(const std::string& sku) const;
    virtual void Restore() { OnRestoreEnd.Raise(PaymentState::NotSupported); }
    // Called when the store has received the money: delivers the product and ends the attempt, or a new one if that is
    // missing. Returns false if the product can't be delivered now; the payment must then be reported again.
    bool EndPaid(Transaction transaction, const std::string& sku, const std::string& paymentId, Json receipt);
    void End(const PaymentResult& result);

    std::shared_ptr<ITransactionRepository> attempts_;
    std::map<std::string, InAppProductType, std::less<>> registered_;
    bool isOpen_ = false;

  private:
    Task<> OpenInTime();

    Task<> opening_, answer_;
    std::vector<Product> products_;
    std::vector<Product> Offered(bool areSubscriptions) const;
    PaymentState Refusal(const std::string& sku = {}) const;
    std::shared_ptr<PaymentValidationManager> validation_;
};

}  // namespace DeduzUrazod
