/*
 * Sells products through the store kit and turns what the store reports into ended attempts. Open
 * registers the products, reads the offer and then starts to listen. PlaceOrder marks the attempt
 * as Started and sends the order; the outcome arrives separately in OnPurchase, which passes it on
 * by its state. The handlers find the attempt again by its sku and the Started state, since the
 * store knows nothing of attempts. WaitForResult runs beside this and ends an attempt for which no
 * outcome arrives.
 */
#include "engine/services/payments/store_billing.h"

#include "engine/logging/logger.h"
#include "engine/services/payments/payment_analytics.h"
#include "platform/base/numbers.h"
#include "platform/kits/java.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("PaymentCPNP");

PaymentState StateOf(const store::Purchase& failed) {
    using enum PaymentState;
    // Maps the store's error names to the states that the game knows. A name that isn't listed
    // becomes Unknown.
    static constexpr std::pair<std::string_view, PaymentState> states[] = {
        {"USER_CANCELED", Cancel},
        {"FEATURE_NOT_SUPPORTED", NotSupported},
        {"SERVICE_DISCONNECTED", StoreNotReady},
        {"ITEM_UNAVAILABLE", ItemUnavailable},
        {"ITEM_ALREADY_OWNED", AlreadyPurchased},
        {"SERVICE_TIMEOUT", Fail},
        {"BILLING_UNAVAILABLE", Fail},
        {"DEVELOPER_ERROR", Fail},
        {"SERVICE_UNAVAILABLE", Fail},
        {"ITEM_NOT_OWNED", Fail},
        {"ERROR", Fail},
        {"OK", Fail},  // the purchase failed nonetheless: nothing was paid
    };
    const auto* found = std::ranges::find(states, failed.error, &std::pair<std::string_view, PaymentState>::first);
    const PaymentState state = found == std::end(states) ? Unknown : found->second;
    // Only the errors grouped as Fail are logged. The others, such as a cancelled dialog or an
    // item that is already owned, have a state of their own that tells the listeners what
    // happened.
    if (state == Fail) log.Error("{}: {} [{}]", failed.product, failed.error, failed.errorCode);
    return state;
}

// Identifies the payment when it is reported again. Without an id of the store, the receipt does.
std::string PaymentId(const store::Purchase& paid) { return paid.id.empty() ? HashOf(paid.receipt) : paid.id; }

store::ProductKind KindOf(InAppProductType type) {
    switch (type) {
        case InAppProductType::Consumable: return store::ProductKind::Consumable;
        case InAppProductType::NonConsumable: return store::ProductKind::Permanent;
        case InAppProductType::Subscription: return store::ProductKind::Subscription;
    }
    return {};
}

std::optional<SubscriptionTerms> TermsOf(const store::Product& product) {
    // No period means no terms, and ReadOffer then refuses to sell the product if it is a
    // subscription.
    if (product.period.empty()) return {};
    return SubscriptionTerms{.SubscriptionPeriod = product.period};
}

}  // namespace

// --- Products

Task<> PaymentCPNP::Open() {
    std::vector<store::Definition> definitions;
    for (const auto& [sku, type] : registered_) definitions.push_back({sku, KindOf(type)});
    store::Offer offer;
    try {
        offer = co_await store::Open(std::move(definitions));
    } catch (const KitError& error) {
        log.Error("Store setup error [{}] {}", error.code, error.what());
        co_return OnInitEnd.Raise(PaymentState::Fail);
    }
    // An empty offer is a failure only if products were registered. isOpen_ stays false here, so
    // the store doesn't count as open.
    if (offer.products.empty() && !registered_.empty()) {
        log.Warning("OnInitializeStoreComplete Failed");
        co_return OnInitEnd.Raise(PaymentState::Fail);
    }
    std::vector<InAppProductFacts> products;
    for (const store::Product& product : offer.products) {
        products.push_back({.sku = product.id,
                            .title = product.title,
                            .description = product.description,
                            .localizedPrice = product.localizedPrice,
                            .currency = product.currency,
                            .price = ParseNumber<float>(product.price),
                            .terms = TermsOf(product),
                            .isPurchased = store::IsOwned(product.id)});
    }
    log.Info("OnInitializeStoreComplete IsReady = {}", store::IsAvailable() ? "True" : "False");
    if (store::IsAvailable()) {
        log.Info("BillingServicesInitializeStore SUCCESS List = {}", products.size());
        ReadOffer(products);
    }
    std::string rejected;
    for (size_t i = 0; i < offer.rejected.size(); i++) rejected += fmt::format("\n[{}]: {}", i, offer.rejected[i]);
    if (!rejected.empty()) log.Info("Invalid products are found:{}", rejected);
    // Set before the event, so that listeners that ask StoreInited() already get true.
    isOpen_ = true;
    OnInitEnd.Raise(PaymentState::Success);
    // From here on, the store reports payments that were made in the meantime.
    if (!std::exchange(isListening_, true)) {
        // The handlers are added after the offer was read and OnInitEnd was raised, so a payment
        // reported at once meets an open store. isListening_ keeps them from being added twice,
        // which would handle each purchase twice.
        store::OnPurchases().Add(*this, [this](const std::vector<store::Purchase>& purchases) {
            for (const store::Purchase& purchase : purchases) OnPurchase(purchase);
        });
        store::OnRestored().Add(*this, [this](const std::string& error) {
            if (error.empty())
                log.Info("Restore completed");
            else
                log.Error("Restore transactions error {}", error);
            OnRestoreEnd.Raise(error.empty() ? PaymentState::Success : PaymentState::Fail);
        });
    }
}

// --- Buying

void PaymentCPNP::PlaceOrder(const Transaction& transaction) {
    // Both refusals end the attempt while it is still Pending. It never becomes Started, so no
    // later report from the store can be matched to it.
    if (!FindProduct(transaction->Sku))
        return End({.transaction = transaction, .state = PaymentState::ItemUnavailable});
    if (!store::CanPay()) return End({.transaction = transaction, .state = PaymentState::Cancel});
    // Must come before Buy: the handlers look for a Started attempt, and a result that came in
    // earlier would find none.
    ReportStarted(transaction);
    store::Buy(transaction->Sku);
    // Runs on its own, so PlaceOrder returns while the store's dialog may still be open.
    WaitForResult(transaction).RunDetached();
}

void PaymentCPNP::OnPurchase(const store::Purchase& purchase) {
    using enum store::PurchaseState;
    // The receipt appears only as a hash, which is enough to recognise it in the log without
    // writing out the purchase token.
    log.Info("SKU: {} TransactionState: {} Receipt: {} ReceiptVerificationState: {}", purchase.product,
             EnumerationText(typeOf<store::PurchaseState>, static_cast<int>(purchase.state)),
             purchase.receipt.empty() ? "" : HashOf(purchase.receipt), purchase.verification);
    switch (purchase.state) {
        case Purchased: return OnPaid(purchase);
        case Purchasing: return OnBegun(purchase);
        case Failed: return OnFailed(purchase);
        // The payment is postponed, so the attempt ends as pending right away instead of after the
        // timeout. StopWaiting ignores a null attempt.
        case Deferred: return StopWaiting(attempts_->FindLast(purchase.product, TransactionState::Started));
        case Restored:
        case Refunded: return;
    }
}

// The product must be delivered before this returns, since the store forgets the purchase afterwards.
void PaymentCPNP::OnPaid(const store::Purchase& purchase) {
    // Null if no attempt is Started any more, for example because WaitForResult ended it before
    // the money came. EndPaid then ends a new attempt for the sku, so the product is delivered all
    // the same.
    const Transaction attempt = attempts_->FindLast(purchase.product, TransactionState::Started);
    if (attempt) ReportHandoverEnd(*attempt, purchase.id + " true");
    // Analytics count two of these for a purchase: this one, and another after its delivery.
    if (attempt && purchase.state == store::PurchaseState::Purchased)
        PaymentAnalytics::IapStatus(*attempt, "transaction_finished", purchase.id);
    // An object rather than a text, which is why ValidationRequestModel keeps such a receipt in
    // ReceiptDict and not in ReceiptBase64.
    const Json receipt = Json::Object{{"packageName", TheEnvironment().device.package},
                                      {"productId", purchase.product},
                                      {"purchaseToken", purchase.receipt},
                                      {"subscription", TypeOf(purchase.product) == InAppProductType::Subscription}};
    // If the product can't be delivered now, the store has to report the payment once more, or it
    // would be lost.
    if (!EndPaid(attempt, purchase.product, PaymentId(purchase), receipt)) store::ReportAgain(purchase.id);
}

// Called for a purchase that takes a while, or that was paid long after its order.
void PaymentCPNP::OnBegun(const store::Purchase& purchase) {
    const std::string type = EnumerationText(typeOf<InAppProductType>, static_cast<int>(TypeOf(purchase.product)));
    const bool isOwned = store::IsOwned(purchase.product);
    const Transaction attempt = attempts_->FindLast(purchase.product, TransactionState::Started);
    if (attempt) {
        ReportHandoverStart(*attempt, purchase.id + " " + purchase.product);
        PaymentAnalytics::IapStatus(*attempt, "transaction_update",
                                    fmt::format("{} {} {}", type, purchase.id, isOwned ? "True" : "False"));
        if (isOwned) PaymentAnalytics::IapStatus(*attempt, "start_processing_delayed_transaction", purchase.id);
    }
    // Without ownership nothing has been paid yet, so the purchase is only noted and the attempt
    // stays Started for a later report. An owned product goes through OnPaid like any other
    // payment, but its state is Purchasing, so OnPaid doesn't send transaction_finished for it.
    if (!isOwned) return;
    log.Info("Start processing delayed transaction {} {}", purchase.id, purchase.product);
    OnPaid(purchase);
}

// The store may never report a result. The player's time to pay doesn't count: the game is paused meanwhile, or the
// store reports an open dialog.
Task<> PaymentCPNP::WaitForResult(Transaction attempt) {
    constexpr double timeout = 30;  // seconds
    while (store::IsDialogOpen()) co_await NextFrame();
    // Counts from the moment the dialog closes: if it closes 20 seconds after the order, the
    // attempt is checked about 50 seconds after the order.
    co_await Seconds(timeout);
    // The attempt may have ended during the wait, and the player may have ordered the same product
    // again. The lookup then finds nothing or the newer attempt, which has its own wait and must
    // not be ended by this one.
    if (attempts_->FindLast(attempt->Sku, TransactionState::Started) == attempt) StopWaiting(attempt);
}

// The purchase may still be paid later, perhaps after days, so the player no longer has to wait for it.
void PaymentCPNP::StopWaiting(const Transaction& attempt) {
    if (attempt) End({.transaction = attempt, .state = PaymentState::PendingXsolla});
}

void PaymentCPNP::OnFailed(const store::Purchase& purchase) {
    const Transaction attempt = attempts_->FindLast(purchase.product, TransactionState::Started);
    if (attempt) ReportHandoverEnd(*attempt, purchase.id + " false");
    // The attempt can be null here, for example if it timed out before the failure was reported.
    // The result is raised nonetheless, so listeners of OnPurchaseEnd must check the transaction.
    End({.transaction = attempt, .state = StateOf(purchase)});
    ExecuteDelayedValidation();
}

bool HasStoreServices() {
    const Json answer =
        java::Call("com.google.android.gms.common.GoogleApiAvailability", "isGooglePlayServicesAvailable", {});
    const int code = answer.To<int>(0);
    // Codes without a name below are logged as their number, so 5 appears as "5".
    std::string name = fmt::to_string(code);
    switch (code) {
        // The services are present in these three cases, even if they have to be updated first, so
        // the store counts as usable.
        case 0:   // available
        case 2:   // update required
        case 18:  // being updated
            return true;
        case 1: name = "ServiceMissing"; break;
        case 3: name = "ServiceDisabled"; break;
        case 9: name = "ServiceInvalid"; break;
        default: break;
    }
    log.Error("isGooglePlayServicesAvailable result: {}", name);
    return false;
}

}  // namespace DeduzUrazod
