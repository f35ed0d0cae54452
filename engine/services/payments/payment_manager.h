// The store that takes the player's money, whichever it is. The shop owns it, says what is for sale, and hears how things
// end. One purchase:
//     stored as Pending, then Started -> the store is asked -> paid -> delivered, on the disk -> the shop is told
//     -> the receipt waits for the makers' server -> the attempt is forgotten
// Killed at any moment, the next start goes on from what is stored and from what the store tells again.
#pragma once
#include "engine/services/payments/in_app_product.h"
#include "engine/services/payments/receipt_validation.h"
#include "platform/base/event.h"
#include "platform/base/texts.h"

namespace DeduzUrazod {

class PaymentManager : public Owner {
  public:
    using Product = std::shared_ptr<IInAppProduct>;

    // `validationService`: by which the makers' server knows the store's receipts. None: each purchase counts at once.
    PaymentManager(std::shared_ptr<ITransactionRepository> attempts, const std::string& validationService);

    // --- What is for sale
    void AddProduct(const std::string& sku, InAppProductType type);  // before the store is opened
    void InitStore();                                                // ends with OnInitEnd
    bool StoreInited() const { return isOpen_; }
    // In the store's order; none before it is open. Subscriptions are apart.
    std::vector<Product> Products() const { return Offered(false); }
    std::vector<Product> Subscriptions() const { return Offered(true); }
    Product FindProduct(std::string_view sku) const;  // in any case of letters; null when there is none
    virtual bool IsPurchased(const std::string&) const { return false; }  // for good: it isn't sold a second time

    // --- Buying. Refusals, too, are told by OnPurchaseEnd.
    void Purchase(const Transaction& transaction);
    void RestorePurchases();  // ends with OnRestoreEnd
    void ExecuteDelayedValidation();

    Event<PaymentState> OnInitEnd;
    Event<const std::string&> OnPurchaseBegin;  // of this product, also when it is refused
    Event<> OnRestoreBegin;
    Event<PaymentState> OnRestoreEnd;
    Event<const PaymentResult&> OnPurchaseEnd;
    Event<const ValidationRequestModel&, ValidationResult> OnFinishValidation;

  protected:
    virtual Task<> Open() = 0;
    // What the store has. What nobody registered or has no price is an error line and isn't sold, nor is a subscription
    // without its terms.
    void ReadOffer(const std::vector<InAppProductFacts>& offer);

    virtual void PlaceOrder(const Transaction& transaction) = 0;  // stored as Pending
    void TellStarted(const Transaction& transaction);             // the order goes to the store
    // The store hands a product over: it is consumed, or acknowledged and stays with the player.
    void TellHandover(const PaymentTransaction& transaction, bool hasEnded, const std::string& source) const;
    bool IsConsumed(const std::string& sku) const;
    virtual void Restore() { OnRestoreEnd.Raise(PaymentState::NotSupported); }
    // The store has the money: what was paid for is given now, and the attempt ends. A payment whose attempt is gone gets
    // a new one. False: it couldn't be given, and must be tried again.
    bool EndPaid(Transaction transaction, const std::string& sku, const std::string& paymentId, Json receipt);
    void End(const PaymentResult& result);

    std::shared_ptr<ITransactionRepository> attempts_;
    std::map<std::string, InAppProductType, std::less<>> registered_;
    bool isOpen_ = false;

  private:
    Task<> opening_;
    std::vector<Product> products_;
    std::vector<Product> Offered(bool areSubscriptions) const;
    PaymentState Refusal(const std::string& sku = {}) const;
    std::shared_ptr<PaymentValidationManager> validation_;
};

}  // namespace DeduzUrazod
