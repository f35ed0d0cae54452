#include "engine/services/payments/web_store_payments.h"

#include "engine/core/app_global.h"
#include "engine/core/app_main.h"
#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/services/payments/payment_analytics.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/base/numbers.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/text/translations.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("PaymentXsolla");

constexpr int deliveryTimeout = 15;  // seconds that a player waits for the store after paying
constexpr double orderTimeout = 30;  // seconds that they wait for an order, which isn't paid yet

int64_t Age(const PaymentTransaction& attempt) { return UnixNow() - attempt.Timestamp; }
bool IsOpen(const web_store::OrderState& order) { return order.status == "new" || order.status == "paid"; }

// Opens a message at once, or when the game has started.
void ShowMessage(Owner& owner, const char* message) {
    Container::Get<IAppMain>()->OnGameInitializedEvent().AddListener(
        {owner, [message] { Open("Win1BtnDlg", {Translated("common", message)}); }});
}

}  // namespace

PaymentXsolla::PaymentXsolla(std::shared_ptr<ITransactionRepository> attempts, std::string country, std::string locale,
                             std::string currency)
    : PaymentManager(std::move(attempts), {}),
      country_(std::move(country)),
      locale_(std::move(locale)),
      currency_(std::move(currency)) {
    Container::Get<IAppMain>()->OnApplicationPauseEvent().AddListener(
        {*this, [this](bool isPaused) { isBack_ = isBack_ || !isPaused; }});
}

// --- Products

Task<> PaymentXsolla::Open() {
    constexpr int maxItems = 50;
    web_store::SetUp(AppGlobal::IsSandbox(), TheEnvironment().device.development);
    const bool isSignedIn = co_await account_->SignIn();
    if (!isSignedIn) co_return OnInitEnd.Raise(PaymentState::Fail);
    std::vector<web_store::Item> items;
    try {
        items = co_await web_store::GetCatalogue(maxItems, 0, locale_, country_);
    } catch (const KitError& error) {
        if (!web_store::ProblemOf(error).isNetwork) log.Error("GetCatalog: {}", error.what());
        co_return OnInitEnd.Raise(PaymentState::Fail);
    }
    log.Info("OnGetCatalogSuccess List = {}", items.size());
    std::vector<InAppProductFacts> products;
    for (const web_store::Item& item : items) {
        const std::string price = item.price.value_or("");
        products.push_back({.sku = item.product,
                            .title = item.name,
                            .description = item.description,
                            .localizedPrice = price + " " + item.currency,
                            .currency = item.currency,
                            .price = ParseNumber<float>(price)});
    }
    ReadOffer(products);
    isOpen_ = true;
    // Listed before OnInitEnd, whose listeners may start purchases: only orders of earlier runs are reopened.
    const std::vector<Transaction> open = attempts_->All();
    OnInitEnd.Raise(PaymentState::Success);
    ReopenOrders(open).RunDetached();
}

// --- Buying

// Renews the session once if the store no longer accepts it.
Task<web_store::Order> PaymentXsolla::CreateOrder(std::string sku) {
    const bool isSignedIn = co_await account_->SignIn();
    if (!isSignedIn) throw KitError("NetworkError");
    const bool isComplete = !locale_.empty() && !currency_.empty();
    const std::string currency = isComplete ? currency_ : "", locale = isComplete ? locale_ : "";
    try {
        co_return co_await web_store::CreateOrder(sku, currency, locale);
    } catch (const KitError& error) {
        const web_store::Problem problem = web_store::ProblemOf(error);
        if (problem.status != "401" || problem.code != "8002") throw;
    }
    co_await account_->SignInWithDevice();
    co_return co_await web_store::CreateOrder(sku, currency, locale);
}

Task<> PaymentXsolla::Buy(Transaction attempt) {
    if (!FindProduct(attempt->Sku)) co_return End({.transaction = attempt, .state = PaymentState::ItemUnavailable});
    web_store::Order order;
    try {
        order = co_await Within(orderTimeout, CreateOrder(attempt->Sku));
    } catch (const std::runtime_error& error) {  // a KitError or TimedOut
        log.Error("OnPurchaseError: SKU: {} TransactionState: Purchase fail {}", attempt->Sku, error.what());
        co_return End({.transaction = attempt, .state = PaymentState::Fail});
    }
    // If the game is closed while the player pays, the next start finds the order only by its stored ID.
    if (!attempts_->SetOrderId(attempt, order.id)) co_return End({.transaction = attempt, .state = PaymentState::Fail});
    ReportStarted(attempt);
    log.Info("SKU: {} TransactionState: Started", attempt->Sku);
    ReportHandoverStart(*attempt, fmt::format("{} {} {}", attempt->Id, attempt->Sku, order.id));
    awaited_ = onPage_ = attempt;
    isBack_ = false;
    WaitForPlayer(attempt, web_store::OpenBrowser(order.payToken)).RunDetached();
    TrackOrder(attempt, true).RunDetached();
}

// The player may take any time to pay. Once they have returned, the store has a few seconds to report the result.
Task<> PaymentXsolla::WaitForPlayer(Transaction attempt, Task<bool> browser) {
    log.Info("PurchaseController: Waiting for exit purchase ui");
    while (!browser.IsDone() && !isBack_) co_await NextFrame();
    try {
        if (browser.IsDone()) log.Info("OnPurchaseClose: manually closed: {}", browser.Result() ? "True" : "False");
    } catch (const KitError& error) {
        log.Error("OnPurchaseClose: {}", error.what());
    }
    log.Info("PurchaseController: Waiting up to {}s for purchase query result", deliveryTimeout);
    co_await RealSeconds(deliveryTimeout);
    if (awaited_ != attempt) co_return;
    log.Info("PurchaseController: SKU: {} TransactionState: Postponed OrderId: {}", attempt->Sku,
             attempt->OrderId.value_or(0));
    EndAttempt(attempt, PaymentState::PendingXsolla);
}

// While the store has no result or can't be queried, the order is reopened later, since the player may have paid.
Task<> PaymentXsolla::TrackOrder(Transaction attempt, bool playerPays) {
    const int order = attempt->OrderId.value_or(0);
    web_store::OrderState state;
    try {
        co_await web_store::Track(order, playerPays);
        ClosePage(attempt);
        state = co_await web_store::GetOrder(order);
        log.Info("OnPurchaseQuerySuccess");
    } catch (const KitError& error) {
        // Each error is reported to the developers, and a reopened order may fail every minute.

        const std::string text = fmt::format("OnPurchaseError: SKU: {} TransactionState: Purchase fail OrderId: {} {}",
                                             attempt->Sku, order, error.what());
        if (playerPays)
            log.Error(text);
        else
            log.Warning(text);
        if (!web_store::ProblemOf(error).isOrderNotFound) ReopenLater(attempt).RunDetached();
    }
    if (IsOpen(state)) ReopenLater(attempt).RunDetached();
    Finish(attempt, state);
}

// Paying may take so long that the player no longer waits for this attempt.
void PaymentXsolla::ClosePage(const Transaction& attempt) {
    if (onPage_ == attempt && web_store::IsBrowserOpen()) web_store::CloseBrowser();
}

void PaymentXsolla::Finish(const Transaction& attempt, const web_store::OrderState& state) {
    const bool isPaid = state.status == "done", isCancelled = state.status == "cancel";
    if (isPaid && std::ranges::find(state.products, attempt->Sku) == state.products.end())
        log.Error("Wrong product sku detected: {}, should be: {}", fmt::join(state.products, ", "), attempt->Sku);
    if (isPaid || isCancelled) {
        const int order = attempt->OrderId.value_or(0);
        log.Info("SKU: {} TransactionState: {} OrderId: {}", attempt->Sku, isPaid ? "Purchased" : "Cancelled", order);
        ReportHandoverEnd(*attempt, fmt::format("{} {} OrderId: {}", attempt->Id, isPaid, order));
        if (isPaid)
            PaymentAnalytics::IapStatus(*attempt, "transaction_finished",
                                        fmt::format("{} OrderId: {}", attempt->Id, order));
    }
    EndAttempt(attempt, isPaid        ? PaymentState::Success
                        : isCancelled ? PaymentState::Cancel
                                      : PaymentState::PendingXsolla);
}

// A message reports the result if the player no longer waits for this attempt, and thanks them if paying took long.
void PaymentXsolla::EndAttempt(const Transaction& attempt, PaymentState state) {
    const bool isAwaited = awaited_ == attempt;
    if (isAwaited) awaited_ = nullptr;
    if (state == PaymentState::Success) {
        const bool isDelivered = EndPaid(attempt, attempt->Sku, attempt->Id, Json(""));
        if (isDelivered && (!isAwaited || Age(*attempt) > deliveryTimeout)) ShowMessage(*this, "TRANSACTION_SUCCESS");
    } else if (isAwaited || state == PaymentState::Cancel) {
        End({.transaction = attempt, .state = state});
        if (!isAwaited) ShowMessage(*this, "TRANSACTION_CANCEL");
    }
}

// --- Untracked orders

Task<> PaymentXsolla::ReopenOrders(std::vector<Transaction> attempts) {
    constexpr double pause = 5;      // seconds between two requests
    std::ranges::reverse(attempts);  // newest first
    for (const Transaction& attempt : attempts) {
        if (!attempt->OrderId) {
            log.Warning("Removing {} transaction without order id: {}",
                        attempt->State == TransactionState::Pending ? "pending" : "started", attempt->Id);
            attempts_->Remove(attempt);
            continue;
        }
        Reopen(attempt).RunDetached();
        co_await RealSeconds(pause);
    }
}

Task<> PaymentXsolla::Reopen(Transaction attempt) {
    constexpr int64_t day = 86400;  // seconds
    const int order = attempt->OrderId.value_or(0);
    log.Info("Trying to restore transaction: {} for sku: {} with order id: {}", attempt->Id, attempt->Sku, order);
    web_store::OrderState state;
    try {
        state = co_await web_store::GetOrder(order);
    } catch (const KitError& error) {
        const web_store::Problem problem = web_store::ProblemOf(error);
        if (problem.isOrderNotFound) {
            log.Warning("Removing transaction {} with not found order id {}", attempt->Id, order);
            co_return attempts_->Remove(attempt);
        }
        log.Warning("Order {} can't be queried now: {}", order, error.what());
        if (problem.status == "401") account_->SignInWithDevice().RunDetached();  // the session has expired
        co_return ReopenLater(attempt).RunDetached();
    }
    if (state.status == "new" && Age(*attempt) > day) {
        log.Warning("Removing outdated transaction {} with order id {}", attempt->Id, order);
        attempts_->Remove(attempt);
    } else if (IsOpen(state)) {
        TrackOrder(attempt, false).RunDetached();
    } else {
        ClosePage(attempt);
        Finish(attempt, state);
    }
}

// Repeated until the store reports a result.
Task<> PaymentXsolla::ReopenLater(Transaction attempt) {
    co_await RealSeconds(60);
    Reopen(attempt).RunDetached();
}

}  // namespace DeduzUrazod
