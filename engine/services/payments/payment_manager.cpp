/*
 * Runs purchases from the opening of the store to the removal of the finished attempt. ReadOffer
 * builds the products from the store's offer and from the types that AddProduct registered, so
 * registration has to come first. Purchase stores an attempt and places its order. EndPaid
 * delivers a paid one and passes it to End, which reports the result, hands the receipt on for
 * validation and removes the attempt. An attempt that isn't removed stays in the repository for
 * later.
 */
#include "engine/services/payments/payment_manager.h"

#include "engine/logging/logger.h"
#include "engine/services/payments/payment_analytics.h"
#include "engine/services/requests/network_reachability.h"
#include "platform/base/log.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("PaymentManager");

void Log(const PaymentResult& result) {
    using enum PaymentState;
    switch (result.state) {
        case Success:
        case NoInternetConnection:
        case Cancel:
        case InAppDisabled: return log.Info(result.ToString());
        case Pending:
        case PendingXsolla: return log.Warning(result.ToString());
        case Fail:
        case ItemUnavailable:
        case StoreNotReady: return log.Error(result.ToString());
        default:
            LogError("PaymentManager. Incorrect state: {}",
                     EnumerationText(typeOf<PaymentState>, static_cast<int>(result.state)));
    }
}

}  // namespace

PaymentManager::PaymentManager(std::shared_ptr<ITransactionRepository> attempts, const std::string& validationService)
    : attempts_(std::move(attempts)) {
    // An empty service name leaves `validation_` null, and End then reports the receipt as passed
    // by itself.
    if (!validationService.empty()) validation_ = Make<PaymentValidationManager>(validationService, *this);
}

void PaymentManager::AddProduct(const std::string& sku, InAppProductType type) {
    // For a duplicate, emplace changes nothing: the first type stays.
    if (!registered_.emplace(sku, type).second) log.Error("Product '{}' is already registered.", sku);
}

void PaymentManager::InitStore() {
    // Repeated calls do nothing while the store is open or being opened. After a timeout,
    // `opening_` is done, so the next call tries again.
    if (isOpen_ || !opening_.IsDone()) return;
    if (!Container::Get<INetworkReachabilityService>()->IsNetworkReachable()) {
        log.Warning("No Internet connection!");
        return OnInitEnd.Raise(PaymentState::NoInternetConnection);
    }
    opening_ = OpenInTime();
}

// A store that doesn't answer counts as closed, so that the player is informed and can try again. Until then, a late
// answer still opens it.
Task<> PaymentManager::OpenInTime() {
    constexpr double timeout = 30;  // seconds
    // The previous try may have timed out while its Open was still waiting. It is stopped here, so
    // that two don't run at once.
    answer_.Stop();
    answer_ = Open();
    try {
        co_await Within(timeout, answer_);
    } catch (const TimedOut&) {
        log.Warning("The store doesn't answer");
        OnInitEnd.Raise(PaymentState::Fail);
    }
}

void PaymentManager::ReadOffer(const std::vector<InAppProductFacts>& offer) {
    products_.clear();
    std::string added, missing;
    for (InAppProductFacts facts : offer) {
        const auto found = registered_.find(facts.sku);
        if (found == registered_.end()) {
            log.Error("Sku {} is not found in registered products", facts.sku);
        } else if (!facts.price) {
            log.Error("price is null for sku: {}", facts.sku);
        } else if (found->second == InAppProductType::Subscription && !facts.terms) {
            log.Error("Type Subscription is  not implemented for sku '{}'", facts.sku);
        } else {
            added += fmt::format("\n{} {}", facts.sku, facts.localizedPrice);
            // The registered type replaces the one in the offer, so that the product agrees with
            // TypeOf.
            facts.type = found->second;
            products_.push_back(std::make_shared<BaseInAppProduct>(std::move(facts)));
        }
    }
    // FindProduct sees only the accepted products, so a registered one that was refused above, for
    // example without a price, is listed as missing too.
    for (const auto& [sku, type] : registered_) missing += FindProduct(sku) ? "" : "\n" + sku;
    log.Info("Products added:{}", added);
    if (!missing.empty()) log.Error("The following products are not found:{}", missing);
}

PaymentManager::Product PaymentManager::FindProduct(std::string_view sku) const {
    const auto found =
        std::ranges::find_if(products_, [&](const Product& product) { return EqualIgnoringCase(product->Sku(), sku); });
    return found == products_.end() ? nullptr : *found;
}

bool PaymentManager::IsPurchased(const std::string& sku) const {
    const Product product = FindProduct(sku);
    return product && product->Purchased();
}

std::vector<PaymentManager::Product> PaymentManager::Offered(bool areSubscriptions) const {
    std::vector<Product> offered;
    std::ranges::copy_if(products_, std::back_inserter(offered), [&](const Product& product) {
        return (product->Type() == InAppProductType::Subscription) == areSubscriptions;
    });
    return offered;
}

// A SKU that isn't registered counts as consumable.
InAppProductType PaymentManager::TypeOf(const std::string& sku) const {
    const auto found = registered_.find(sku);
    return found == registered_.end() ? InAppProductType::Consumable : found->second;
}

// Returns Success if nothing stands in the way. Ownership is checked before the network, so a
// player who is offline still learns that they own the product.
PaymentState PaymentManager::Refusal(const std::string& sku) const {
    if (!isOpen_) return PaymentState::StoreNotReady;
    if (IsPurchased(sku)) return PaymentState::AlreadyPurchased;
    const bool hasNetwork = Container::Get<INetworkReachabilityService>()->IsNetworkReachable();
    return hasNetwork ? PaymentState::Success : PaymentState::NoInternetConnection;
}

void PaymentManager::Purchase(const Transaction& transaction) {
    OnPurchaseBegin.Raise(transaction->Sku);
    // A refused attempt was never stored, so the event is raised directly: End would have nothing
    // to remove.
    if (const PaymentState refusal = Refusal(transaction->Sku); refusal != PaymentState::Success)
        return OnPurchaseEnd.Raise({.transaction = transaction, .state = refusal});
    // The state is set before Add, so that the attempt is stored as pending, and it is stored
    // before the order is placed, so that an answer finds it.
    transaction->State = TransactionState::Pending;
    attempts_->Add(transaction);
    PlaceOrder(transaction);
}

void PaymentManager::RestorePurchases() {
    OnRestoreBegin.Raise();
    const PaymentState refusal = Refusal();
    if (refusal == PaymentState::Success)
        Restore();
    else
        OnRestoreEnd.Raise(refusal);
}

void PaymentManager::ReportStarted(const Transaction& transaction) {
    PaymentAnalytics::IapStarted(*transaction);
    attempts_->SetState(transaction, TransactionState::Started);
}

void PaymentManager::ReportHandoverStart(const PaymentTransaction& transaction, const std::string& source) const {
    const bool isConsumed = TypeOf(transaction.Sku) == InAppProductType::Consumable;
    const char* status = isConsumed ? "start_consume" : "start_acknowledge";
    PaymentAnalytics::IapStatus(transaction, status, source);
}
void PaymentManager::ReportHandoverEnd(const PaymentTransaction& transaction, const std::string& source) const {
    const bool isConsumed = TypeOf(transaction.Sku) == InAppProductType::Consumable;
    const char* status = isConsumed ? "consume_finished" : "acknowledge_finished";
    PaymentAnalytics::IapStatus(transaction, status, source);
}

// Returns true once the purchase is delivered, now or earlier, and false if it isn't. Without a
// transaction, the payment matches no stored attempt, and a new one is created for the SKU.
bool PaymentManager::EndPaid(Transaction transaction, const std::string& sku, const std::string& paymentId,
                             Json receipt) {
    if (!transaction) {
        if (attempts_->IsDelivered(paymentId)) return true;  // the store reports it again
        transaction = attempts_->Create(sku);
        if (!transaction) {
            End({.state = PaymentState::Fail});
            return false;  // a later version of the game may know the product
        }
        transaction->State = TransactionState::Started;
        attempts_->Add(transaction);
    }
    const PaymentResult paid{transaction, PaymentState::Success, paymentId, std::move(receipt)};
    // Delivery comes before the success is reported. If it fails, End isn't called, so the attempt
    // stays stored and the player hears that the payment is still open.
    if (!attempts_->Deliver(paid)) {
        log.Warning("The purchase is paid but can't be delivered now: {}", paid.ToString());
        OnPurchaseEnd.Raise({.transaction = transaction, .state = PaymentState::PendingXsolla});
        return false;
    }
    PaymentAnalytics::IapStatus(*transaction, "transaction_finished", paymentId);
    End(paid);
    return true;
}

// Success needs a transaction, since its SKU is read; other results may come without one.
void PaymentManager::End(const PaymentResult& result) {
    Log(result);
    const Product bought = result.state == PaymentState::Success ? FindProduct(result.transaction->Sku) : nullptr;
    // Marked before the event, so that listeners already see the product as owned. For a
    // consumable, Purchased stays false all the same.
    if (bought) bought->SetPurchased(true);
    OnPurchaseEnd.Raise(result);
    if (result.state == PaymentState::Success) {
        const ValidationRequestModel receipt(result);
        // With a validation manager, the receipt is handed to it and the attempt is removed below.
        // Without one, the listeners get the receipt at once, and a veto from them keeps the
        // attempt.
        if (validation_)
            validation_->Add(receipt);
        else if (!OnFinishValidation.RaiseWithVeto(receipt, ValidationResult::Passed))
            return;  // the attempt stays stored, so the next start ends it
    }
    // A payment that is still open keeps its attempt, so that it can be matched when it is paid.
    if (result.transaction && result.state != PaymentState::PendingXsolla) attempts_->Remove(result.transaction);
}

void PaymentManager::ExecuteDelayedValidation() {
    // Does nothing without a validation service or before the store is open.
    if (validation_ && isOpen_) validation_->TryStartValidation();
}

}  // namespace DeduzUrazod
