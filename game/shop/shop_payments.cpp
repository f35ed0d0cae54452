/*
 * Connects the shop with the payment system: opens the store, starts purchases, and reports
 * payments and revenue. The constructor chooses the provider and registers the products; once the
 * store has opened, Offer links each product with its counterpart there. Purchase remembers one
 * active transaction, and OnPurchaseEnd clears it and tells the shop's listeners. Validation
 * reports separately through OnFinishValidation, which counts the revenue before it sends
 * anything. Work that needs a network is repeated when the connection returns.
 */
#include "game/shop/shop_payments.h"

#include "engine/core/analytics.h"
#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"
#include "engine/services/payments/payment_analytics.h"
#include "engine/services/payments/store_billing.h"
#include "engine/services/payments/subscriptions.h"
#include "engine/services/payments/web_store_payments.h"
#include "engine/support/error_sender.h"
#include "engine/time/session_manager.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/economy/lifetime_value.h"
#include "game/settings/remote_config.h"
#include "game/settings/remote_models.h"
#include "game/shop/delivery.h"
#include "game/shop/product_groups.h"
#include "game/shop/transactions_repository.h"
#include "platform/app/app.h"
#include "platform/base/texts.h"
#include "platform/kits/store.h"
#include "platform/kits/watchdog.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("BankManager");

// Serves both as the provider's name in the remote config and as the StoreName by which later code
// recognizes the web store.
constexpr const char* webStore = "xsolla";

std::string NameOf(PaymentState state) { return EnumerationText(typeOf<PaymentState>, static_cast<int>(state)); }

}  // namespace

ShopPayments::ShopPayments(IBankManager& shop, const Products& products)
    : shop_(shop), attempts_(std::make_shared<GameTransactionsRepository>(shop)) {
    const auto config = Container::Get<IGameRemoteConfig>()->GetModel("payment_system", PaymentSystemRemoteConfig());
    // The web store is also the fallback for a device without store services, whatever the config
    // says.
    const bool isWebStore = EqualIgnoringCase(config.Provider, webStore) || !HasStoreServices();
    BankManager::StoreName = isWebStore ? webStore : store::Name;
    if (isWebStore)
        payments_ = Make<PaymentXsolla>(attempts_, config.Country, config.Locale, config.Currency);
    else
        payments_ = Make<PaymentCPNP>(attempts_);
    Container::Register<PaymentManager>(payments_);
    SellSubscriptions(products);  // listens to payments first, so that the shop's listeners find a new subscription
    payments_->OnInitEnd.Add(*this, &ShopPayments::OnInitEnd);
    payments_->OnPurchaseEnd.Add(*this, &ShopPayments::OnPurchaseEnd);
    payments_->OnFinishValidation.Add(*this, &ShopPayments::OnFinishValidation);
    payments_->OnRestoreEnd.Add(*this, [this](PaymentState state) { shop_.OnRestorePurchasesCompleted.Raise(state); });
    // The game may stay in memory for weeks, without a start that would open the store.
    Container::Get<ISessionManager>()->OnNewSession().AddListener({*this, &ShopPayments::CheckPurchases});
    for (const auto& product : products) payments_->AddProduct(product->Sku(), product->Type());
    // Kept for OnInitEnd, since the products can't be linked before the store is open.
    products_ = products;
}

void ShopPayments::SellSubscriptions(const Products& products) {
    subscriptions_ = Make<SubscriptionsController>();
    for (const auto& product : products)
        if (product->Type() == InAppProductType::Subscription) subscriptions_->AddSubscription(product->Sku());
    // Sold again after its end. Without a network, the state is only an estimate, and is checked again later.
    subscriptions_->OnSubscriptionStateChanged.Add(*this, [this](const std::string& sku, bool isActive) {
        if (!network_.IsConnected())
            network_.ExecuteWhenNetworkConnected({*this, &ShopPayments::CheckPurchases});
        else if (const auto product = payments_->FindProduct(sku))
            product->SetPurchased(isActive);
    });
    Container::Register<ISubscriptionsController>(subscriptions_);
}

// Runs after each attempt to open the store, at each new session, and when the network returns
// after a subscription changed offline.
void ShopPayments::CheckPurchases() {
    payments_->ExecuteDelayedValidation();
    subscriptions_->CheckSubscriptionsState(0);
}

// --- Opening the store

void ShopPayments::InitStore() {
    // An open store isn't opened again. The answer is raised within this call, so a caller has to
    // add its listener first.
    if (initState_ == PaymentState::Success) {
        shop_.OnStoreInitCompleted.Raise(true);
        return payments_->ExecuteDelayedValidation();
    }
    payments_->InitStore();
}

void ShopPayments::OnInitEnd(PaymentState state) {
    // Set before Offer is called, which does nothing but keep the list unless the state is
    // Success.
    initState_ = state;
    if (state == PaymentState::NoInternetConnection)
        network_.ExecuteWhenNetworkConnected({*this, &ShopPayments::InitStore});
    const auto errors = Container::Find<IErrorSender>();  // not registered for developers
    if (errors && state == PaymentState::Success && BankManager::StoreName == webStore)
        errors->SetCustomKey("WebStoreUserId", WebStoreAccount::UserId(app::TheApp().GetPreferences()));
    // Comes before the event, so that listeners already find the store's products and prices.
    Offer(products_);
    shop_.OnStoreInitCompleted.Raise(state == PaymentState::Success);
    CheckPurchases();
}

// May be called at any time with a new list. Before the store is open, the list is only
// remembered, and OnInitEnd offers it later.
void ShopPayments::Offer(const Products& products) {
    products_ = products;
    if (initState_ != PaymentState::Success) return;
    for (const auto& product : products_) {
        auto storeProduct = payments_->FindProduct(product->Sku());
        if (!storeProduct) log.Error("AssignStoreProducts. Sku {} is not found", product->Sku());
        // Null if the store doesn't know the sku. The product is then inactive, its pack is
        // hidden, and Purchase refuses it.
        product->AssignStoreProduct(std::move(storeProduct));
    }
}

// --- Purchases

bool ShopPayments::Purchase(const IStoreContent& product) {
    const std::string& sku = product.Sku();
    // What is reported if one of the checks below leaves the transaction empty. The first check
    // that applies decides, and only a discarded garden changes the reason from Fail to Cancel.
    // Create may also return nothing, which ends as Fail.
    PaymentState refusal = PaymentState::Fail;
    Transaction transaction;
    if (Container::Get<ICloudHelper>()->IsGardenDiscarded())
        refusal = PaymentState::Cancel;  // the player sees that nothing was bought
    else if (!product.IsActive())
        log.Error("Purchase. {} is not active", sku);
    else if (product.Reward().IsEmpty() && !product.NoReward() && !Container::Get<IDelivery>()->HasOwner(sku))
        log.Error("Purchase. {} has neither a reward nor an owner", sku);  // nothing could be delivered
    else if (HasActiveTransaction())
        log.Error("Can't start a transaction, because the other is in process.");
    else
        transaction = attempts_->Create(sku);
    if (!transaction) {
        // Listeners hear of a refusal just as of a failed payment. The return value tells the
        // caller that no other report will follow.
        shop_.OnPurchaseCompleted.Raise(refusal, shop_.FindStoreProduct(sku));
        return false;
    }
    // Remembered before the payment starts: if it ended within the call, OnPurchaseEnd would have
    // nothing to clear, and the transaction would then stay active.
    active_ = transaction;
    watchdog::SetLabel("PurchaseBegin");
    payments_->Purchase(transaction);
    return true;
}

// Without a network, the store can't even be opened.
void ShopPayments::RestorePurchases() {
    if (network_.IsConnected()) return payments_->RestorePurchases();
    shop_.OnRestorePurchasesCompleted.Raise(PaymentState::NoInternetConnection);
}

// Also called for purchases that began before the game was closed. What was paid for has been delivered by now.
void ShopPayments::OnPurchaseEnd(const PaymentResult& result) {
    if (result.state != PaymentState::Success) ReportFailure(result);
    // A result without a transaction ends the active one, too, since no better answer may come. A
    // result for another transaction leaves it alone: if A is active and an earlier order B is
    // reported, A stays active. Cleared before the event is raised, because PurchaseActivity asks
    // for an active transaction in its listener.
    if (active_ && (!result.transaction || result.transaction == active_)) {
        active_ = nullptr;
        watchdog::SetLabel("Game");
    }
    const auto product = result.transaction ? shop_.FindStoreProduct(result.transaction->Sku) : nullptr;
    if (result.transaction && !product)
        log.Error("InvokeOnPurchaseCompleted. Product {} is not found", result.transaction->Sku);
    // Without a transaction, the listeners get Fail whatever the state says, and no product.
    shop_.OnPurchaseCompleted.Raise(result.transaction ? result.state : PaymentState::Fail, product);
}

void ShopPayments::ReportFailure(const PaymentResult& result) const {
    using enum PaymentState;
    if (!result.transaction) {
        log.Error("Transaction is null");
        return PaymentAnalytics::IapError("Unknown transaction " + NameOf(result.state));
    }
    const PaymentTransaction& transaction = *result.transaction;
    // Cancel and InAppDisabled count as the player's cancellation, the next four as errors. A
    // pending payment hasn't failed yet, so nothing is sent for it.
    switch (result.state) {
        case Cancel:
        case InAppDisabled: return PaymentAnalytics::IapCancelled(transaction);
        case Fail:
        case NoInternetConnection:
        case ItemUnavailable:
        case StoreNotReady: {
            const auto product = payments_->FindProduct(transaction.Sku);
            // The currency stays empty if the payment system doesn't know the product.
            return PaymentAnalytics::IapError(NameOf(result.state), transaction.Sku, transaction.Id,
                                              product ? product->PriceCurrencyCode() : "");
        }
        case Pending:
        case PendingXsolla: return;
        default: log.Error("Incorrect state: {}", NameOf(result.state));
    }
}

// --- Revenue

// Counts each purchase once, even if the game is killed before the receipt is deleted. If the count can't be stored,
// throws so that the receipt is kept: it is the only proof left that the player has paid.
void ShopPayments::OnFinishValidation(const ValidationRequestModel& receipt, ValidationResult result) {
    const std::string name = EnumerationText(typeOf<ValidationResult>, static_cast<int>(result));
    log.Info("Validation result: {} / {} / {}", receipt.IapId, receipt.Sku, name);
    // Other results are sent to analytics and end here, before anything is counted.
    if (result != ValidationResult::Passed)
        return PaymentAnalytics::IapValidationFailed(receipt.Sku, receipt.IapId, name, receipt.Attribution);
    // Encloses both writes, so that they are stored together or not at all. Otherwise, a game
    // killed between them could leave a payment marked as counted without its revenue.
    db::UnitOfWork counting(DataRequesterLocal::Connection());
    const bool isNew = Container::Get<IDelivery>()->Count(receipt.PaymentId, receipt.Sku);
    // A payment that was counted before adds nothing. The same receipt may arrive twice: the
    // second time isNew is false, and the method returns after the commit without sending events.
    const int count = isNew ? Container::Get<ILtvHelper>()->TrackRevenue(receipt.Sku) : 0;
    if (!counting.Commit()) throw std::runtime_error("The revenue from " + receipt.Sku + " can't be stored");
    if (!isNew) return;
    // Everything from here on happens after the commit, so no event is sent for revenue that
    // wasn't stored.
    ReportRevenue(receipt, count);
    shop_.OnValidationCompleted.Raise(shop_.FindStoreProduct(receipt.Sku));
    Container::Get<ICloudHelper>()->ScheduleUploadProgress(1);
}

void ShopPayments::ReportRevenue(const ValidationRequestModel& receipt, int purchasesCount) const {
    const auto product = payments_->FindProduct(receipt.Sku);
    if (!product) return log.Error("TrackRevenue: Product \"{}\" not found.", receipt.Sku);
    const auto content = shop_.FindStoreProduct(receipt.Sku);
    if (!content) log.Error("TrackRevenue. Config price for {} is not found", receipt.Sku);
    // The config holds hundredths: 499 becomes 4.99. Without a config entry, the price is 0.
    const double configPrice = content ? content->ConfigPrice() / 100.0 : 0;
    // The store's own price is preferred, the config price is the fallback. The next line decides
    // by the same condition, so that a config price is labelled USD and not with the currency of
    // the player's store.
    const double price = product->Price() ? std::stod(fmt::to_string(*product->Price())) : configPrice;
    const std::string currency = product->Price() ? product->PriceCurrencyCode() : "USD";

    // The web store gets this event in addition to the common one below, with the account's id.
    if (BankManager::StoreName == webStore) {
        AnalyticsEvent event("xsolla_purchased");
        event.AddAttribute("sku", product->Sku()).AddAttribute("iap_number", receipt.IapId);
        event.AddAttribute("currency_code", currency)
            .AddAttribute("entity_name", WebStoreAccount::UserId(app::TheApp().GetPreferences()));
        event.AddMetric("entity_value", price);
        Container::Get<IAnalyticsManager>()->Send(std::move(event));
    }
    AnalyticsEvent event(product);
    event.AddAttribute("PaymentId", receipt.PaymentId)
        .AddMetric("Price", price)
        .AddAttribute("Store", BankManager::StoreName);
    event.AddAttribute("Currency", currency);
    // Receipts come in two forms, and whichever is present is attached.
    if (!receipt.ReceiptDict.IsNull()) event.AddAttribute("ReceiptDict", receipt.ReceiptDict.ToText());
    if (!receipt.ReceiptBase64.empty()) event.AddAttribute("ReceiptBase64", receipt.ReceiptBase64);
    Container::Get<IAnalyticsManager>()->Send(std::move(event));
    // The count is the one that TrackRevenue returned for this payment.
    PaymentAnalytics::IapPurchased(purchasesCount, product->Sku(), receipt.IapId, product->PriceCurrencyCode(),
                                   configPrice, receipt.Attribution);
}

}  // namespace Game
