/*
 * Describes the engine's services and their data types to the scripting layer under fixed names.
 * DescribeServices is the entry point: it calls the static Describe of the classes that have their
 * own, and DescribePayments for the payment types, whose enumerations and interfaces are listed
 * here. The strings are what scripts refer to, so they have to stay the same even if a C++ name
 * changes.
 */
#include "engine/services/account/leaderboard.h"
#include "engine/services/local_notifications.h"
#include "engine/services/payments/receipt_validation.h"
#include "engine/services/payments/subscriptions.h"
#include "engine/services/requests/network_reachability.h"
#include "engine/services/sign_in/authentication.h"
#include "engine/services/sign_in/facebook.h"
#include "engine/services/sign_in/game_center.h"
#include "engine/services/sign_in/java/google_sign_in.h"
#include "engine/services/sign_in/player_properties.h"
#include "engine/services/sign_in/tracking_consent.h"
#include "engine/services/sign_in/user_picture.h"
#include "engine/services/tournaments/match.h"
#include "engine/services/tournaments/tournament_service.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

// Nil for products that aren't subscriptions.
template <auto term>
auto TermOf(const IInAppProduct& product) {
    // `term` is a pointer to a member of SubscriptionTerms, so each term makes a separate function
    // whose address can serve as a property getter. TermOf<&Terms::FreeTrialPeriod>, for example,
    // returns a copy of that field in an optional. The null check must come first, since ->* on a
    // null pointer is undefined. Both branches convert to the same optional type, which becomes
    // the return type.
    const SubscriptionTerms* terms = product.Terms();
    return terms ? std::optional(terms->*term) : std::nullopt;
}

void DescribePayments() {
    using enum PaymentState;
    Enumeration<PaymentState> payment("DeduzUrazod.PaymentSystem.PaymentState");
    // The short names come from the using declaration above. An enumerator added to PaymentState
    // needs its own line here to get a name.
    payment.value("Unknown", Unknown);
    payment.value("Success", Success);
    payment.value("Fail", Fail);
    payment.value("NoInternetConnection", NoInternetConnection);
    payment.value("Pending", Pending);
    payment.value("Cancel", Cancel);
    payment.value("InAppDisabled", InAppDisabled);
    payment.value("ItemUnavailable", ItemUnavailable);
    payment.value("Invalid", Invalid);
    payment.value("NotSupported", NotSupported);
    payment.value("StoreNotReady", StoreNotReady);
    payment.value("AlreadyPurchased", AlreadyPurchased);
    payment.value("PendingXsolla", PendingXsolla);
    // The values from here on are written with their enumeration. TransactionState also has
    // Pending and Success, which would clash with those of PaymentState if both were brought in by
    // using enum.
    Enumeration<TransactionState> attempt("DeduzUrazod.PaymentSystem.TransactionState");
    attempt.value("Undefined", TransactionState::Undefined);
    attempt.value("Created", TransactionState::Created);
    attempt.value("Pending", TransactionState::Pending);
    attempt.value("Started", TransactionState::Started);
    attempt.value("Success", TransactionState::Success);
    attempt.value("Failed", TransactionState::Failed);
    attempt.value("Canceled", TransactionState::Canceled);
    Enumeration<ValidationResult> receipt("DeduzUrazod.PaymentSystem.ValidationResult");
    receipt.value("Unknown", ValidationResult::Unknown);
    receipt.value("Passed", ValidationResult::Passed);
    receipt.value("Failed", ValidationResult::Failed);
    receipt.value("NotVerified", ValidationResult::NotVerified);
    receipt.value("HackerAttack", ValidationResult::HackerAttack);
    receipt.value("ConnectionError", ValidationResult::ConnectionError);
    receipt.value("DuplicatedTransaction", ValidationResult::DuplicatedTransaction);
    Enumeration<InAppProductType> kind("DeduzUrazod.PaymentSystem.InAppProductType");
    kind.value("Consumable", InAppProductType::Consumable);
    kind.value("NonConsumable", InAppProductType::NonConsumable);
    kind.value("Subscription", InAppProductType::Subscription);
    Enumeration<SubscriptionPaymentMode> mode("DeduzUrazod.PaymentSystem.SubscriptionPaymentMode");
    mode.value("NotAvailable", SubscriptionPaymentMode::NotAvailable);
    mode.value("PayAsYouGo", SubscriptionPaymentMode::PayAsYouGo);
    mode.value("PayUpFront", SubscriptionPaymentMode::PayUpFront);
    mode.value("FreeTrial", SubscriptionPaymentMode::FreeTrial);
    // Scripts see an interface, so the same description serves any class that implements it.
    // LocalizedPrice is read as a property but changed through a separate method.
    Class<IInAppProduct> product("DeduzUrazod.PaymentSystem.IInAppProduct");
    product.property("Sku", &IInAppProduct::Sku);
    product.property("Title", &IInAppProduct::Title);
    product.property("Description", &IInAppProduct::Description);
    product.property("LocalizedPrice", &IInAppProduct::LocalizedPrice);
    product.method("SetLocalizedPrice", &IInAppProduct::SetLocalizedPrice);
    product.property("Type", &IInAppProduct::Type);
    product.property("PriceCurrencyCode", &IInAppProduct::PriceCurrencyCode);
    product.property("Price", &IInAppProduct::Price);
    product.property("Purchased", &IInAppProduct::Purchased);
    using Terms = SubscriptionTerms;
    // The terms appear as properties of the product itself, so a script needs no separate terms
    // object. They share one null check in TermOf: a product without terms gives nil for each of
    // these seven.
    product.property("FreeTrialPeriod", &TermOf<&Terms::FreeTrialPeriod>);
    product.property("SubscriptionPeriod", &TermOf<&Terms::SubscriptionPeriod>);
    product.property("IntroductoryMode", &TermOf<&Terms::IntroductoryMode>);
    product.property("IntroductoryPricePeriod", &TermOf<&Terms::IntroductoryPricePeriod>);
    product.property("IntroductoryPriceCycles", &TermOf<&Terms::IntroductoryPriceCycles>);
    product.property("LocalizedIntroductoryPrice", &TermOf<&Terms::LocalizedIntroductoryPrice>);
    product.property("IntroductoryPrice", &TermOf<&Terms::IntroductoryPrice>);
    // Only the type's name is described; no members are offered through it.
    Class<IValidationRequestProvider> provider("DeduzUrazod.PaymentSystem.IValidationRequestProvider");
    Class<ISubscriptionsController> subscriptions("DeduzUrazod.PaymentSystem.ISubscriptionsController");
    subscriptions.property("HasActiveSubscriptions", &ISubscriptionsController::HasActiveSubscriptions);
    subscriptions.method("CheckSubscriptionsState", &ISubscriptionsController::CheckSubscriptionsState);
    // The shop sells a subscription again once its end is reported.
    subscriptions.constantEvents<&ISubscriptionsController::OnSubscriptionStateChanged,
                                 &ISubscriptionsController::OnNewSubscription>();
    // These two list their own members, so a new field of theirs is added in their Describe and
    // not here.
    ValidationRequestModel::Describe();
    SubscriptionData::Describe();
}

}  // namespace

// Declared outside the anonymous namespace, so it has external linkage, unlike the helpers above.
// A service that gets a Describe of its own must be added to this list, as nothing here finds it
// automatically.
void DescribeServices() {
    FacebookPicture::Describe();
    IAuthenticationSystem::Describe();
    Facebook::Describe();
    GameCenter::Describe();
    AppTrackingTransparencyHandler::Describe();
    PlayerPropertiesProvider::Describe();
    LeaderboardService::Describe();
    DescribePayments();
    LocalNotificationProvider::Describe();
    NetworkReachabilityService::Describe();
    NetworkConnectController::Describe();
    PrizeBundle::Describe();
    Tournament::Describe();
    Match::Describe();
    TournamentService::Describe();
}
