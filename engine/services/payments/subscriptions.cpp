/*
 * Remembers bought subscriptions with their receipts and asks the account service whether they are
 * still active. OnPurchaseEnd stores each successful payment for a tracked sku and has CheckSoon
 * verify it after a short pause, while CheckSubscriptionsState verifies all stored ones. Both go
 * through Check, which drops an entry when ShouldKeep returns false. Keeping an entry and
 * reporting it as active are separate decisions: the entry can stay while listeners are told that
 * the subscription is inactive.
 */
#include "engine/services/payments/subscriptions.h"

#include "engine/logging/logger.h"
#include "engine/services/requests/network_reachability.h"
#include "platform/app/app.h"
#include "platform/base/frame.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("SubscriptionsController");

}  // namespace

void SubscriptionData::Describe() {
    Class<SubscriptionData> c("DeduzUrazod.PaymentSystem.SubscriptionData");
    c.field("PaymentId", &SubscriptionData::PaymentId).json("id");
    c.field("Receipt", &SubscriptionData::Receipt).hidden().json("receipt");
    c.field("ExpiresIn", &SubscriptionData::ExpiresIn).json("expiresIn");
}

SubscriptionsController::SubscriptionsController()
    : account_(Container::Get<IAuthService>()),
      bought_(InPreference(app::TheApp().GetPreferences(), "_@SubscriptionsController@_")) {
    Container::Get<PaymentManager>()->OnPurchaseEnd.Add(*this, &SubscriptionsController::OnPurchaseEnd);
}

void SubscriptionsController::Dispose() {
    Container::Get<PaymentManager>()->OnPurchaseEnd.Remove({*this, &SubscriptionsController::OnPurchaseEnd});
}

void SubscriptionsController::OnPurchaseEnd(const PaymentResult& result) {
    if (!result.transaction || result.state != PaymentState::Success) return;
    const std::string sku = result.transaction->Sku;
    // Only products passed to AddSubscription are tracked, so they must be added before their
    // purchases end.
    if (!skus_.contains(sku)) return;
    if (!bought_->contains(sku)) log.Info("CheckSubscription. Subscription {} added.", sku);
    SubscriptionData& data = (*bought_)[sku];
    // A first payment creates the entry here, so the previous id is empty and the log line below
    // leaves out the change.
    const std::string before = std::exchange(data.PaymentId, result.paymentId);
    data.Receipt = result.receipt;
    // On disk before the listeners run, so the receipt isn't lost if the game is killed while they
    // react.
    bought_.Save();

    log.Info("CheckSubscription. Subscription {} receipt updated.{}", sku,
             before.empty() ? "" : fmt::format(" {} -> {}", before, result.paymentId));
    OnNewSubscription.Raise(sku);
    waiting_.insert(sku);
    lastPurchase_ = ThisFrame().real;
    // If CheckSoon is already running, it picks the sku up from waiting_, and the new
    // lastPurchase_ prolongs its pause.
    if (soon_.IsDone()) soon_ = CheckSoon();
}

Task<> SubscriptionsController::CheckSoon() {
    constexpr double pause = 6;  // seconds after the last purchase
    while (!waiting_.empty()) {
        while (ThisFrame().real - lastPurchase_ < pause) co_await NextFrame();
        // Payments at 0 and 4 seconds are checked together at about 10. The set is emptied before
        // the wait, so a payment that arrives during the check lands in a fresh set and gets
        // another round.
        co_await Check(std::exchange(waiting_, {}));
    }
}

void SubscriptionsController::CheckSubscriptionsState(int checkInterval) {
    if (!check_.IsDone()) return;
    if (bought_->empty()) return log.Info("CheckSubscriptionsState. No subscriptions.");
    // With an interval of 60 and a last check at 1000, a call at 1030 returns and one at 1060
    // checks. Zero or less turns the limit off. lastCheck_ isn't stored, so the limit starts anew
    // with each game start.
    if (checkInterval > 0 && UnixNow() - lastCheck_ < checkInterval) return;
    lastCheck_ = UnixNow();
    // The skus are copied because Check erases entries from bought_ while it goes through them.
    std::set<std::string> all;
    for (const auto& [sku, data] : *bought_) all.insert(sku);
    check_ = Check(std::move(all));
}

Task<> SubscriptionsController::Check(std::set<std::string> skus) {
    for (const std::string& sku : skus) {
        const bool isActive = co_await ShouldKeep(sku);
        if (!isActive && bought_->erase(sku) > 0) bought_.Save();
    }
}

// A subscription stays active until the server says otherwise. Its expiry date is stored for starts without a network.
Task<bool> SubscriptionsController::ShouldKeep(std::string sku) {
    if (!bought_->contains(sku)) co_return false;
    if (!Container::Get<INetworkReachabilityService>()->IsNetworkReachable()) {
        const auto end = (*bought_)[sku].ExpiresIn;
        log.Info("CheckSubscription.{} network is not reachable.", sku);
        if (end) log.Info("CheckSubscription.{} Current time {}, expireTime {}.", sku, UnixNow(), *end);
        // With a stored end of 1000 and a current time of 1200, listeners hear that the
        // subscription is inactive. The entry is kept all the same, since it may have been renewed
        // and only the server can tell. Without a stored end it counts as inactive too.
        ReportState(sku, end && UnixNow() < *end);
        co_return true;
    }
    const Json receipt = (*bought_)[sku].Receipt;
    if (receipt.IsNull()) {
        log.Error("CheckSubscription. Sku {} receipt is null.", sku);
        co_return false;
    }
    const PurchaseInfoResponse info = co_await account_->GetPurchaseInfo(sku, true, receipt);
    // A failed request says nothing about the subscription, so the entry stays and no state is
    // reported.
    if (info.result != RequestResult::Success) co_return true;
    if (!info.expirationDate) {
        log.Error("CheckSubscription. {} expiration date is not found", sku);
        co_return false;
    }
    if ((*bought_)[sku].ExpiresIn != info.expirationDate) {
        (*bought_)[sku].ExpiresIn = info.expirationDate;
        bought_.Save();
    }
    // A missing isExpired counts as not expired. A canceled subscription remains active until it
    // expires; isCanceled only shows up in the log.
    const bool isExpired = info.isExpired.value_or(false), isActive = info.isValidated && !isExpired;
    log.Info("CheckSubscription. {} {} - {} {}{}{}", sku, (*bought_)[sku].PaymentId,
             info.isValidated ? "valid" : "invalid", *info.expirationDate,
             info.isCanceled.value_or(false) ? " canceled" : "", isExpired ? " expired" : "");
    if (!isActive) log.Info("CheckSubscription. {} {}.", sku, isExpired ? "expired" : "invalid");
    ReportState(sku, isActive);
    co_return isActive;
}

void SubscriptionsController::ReportState(const std::string& sku, bool isActive) {
    log.Info("CheckSubscription.{} Invoke OnSubscriptionStateChanged with {}.", sku, isActive);
    OnSubscriptionStateChanged.Raise(sku, isActive);
}

}  // namespace DeduzUrazod
