/*
 * Builds an analytics event for a step of a purchase and hands it to the analytics manager. The
 * public functions fill in the attributes of their event, then move it into the local Send, which
 * appends the attribution passed to it.
 */
#include "engine/services/payments/payment_analytics.h"

#include "engine/core/analytics.h"
#include "engine/core/container.h"

namespace DeduzUrazod::PaymentAnalytics {
namespace {

void Send(AnalyticsEvent event, const Attribution& attribution = {}) {
    // Attribution is optional, and an empty optional must not be dereferenced. Without it, the
    // event goes out as it was built.
    if (attribution) {
        for (const auto& [name, value] : *attribution) event.AddAttribute(name, value);
    }
    Container::Get<IAnalyticsManager>()->Send(std::move(event));
}

// Leaves the attribute out when the value is empty, so that the event doesn't carry a blank one.
void AddIfKnown(AnalyticsEvent& event, const char* name, const std::string& value) {
    if (!value.empty()) event.AddAttribute(name, value);
}

}  // namespace

void IapStarted(const PaymentTransaction& transaction) {
    AnalyticsEvent event("iap_started");
    event.AddAttribute("sku", transaction.Sku).AddAttribute("entity_id", transaction.Id);
    Send(std::move(event), transaction.Attribution);
}

void IapStatus(const std::string& sku, const std::string& name, const std::string& source, const std::string& iapId,
               const Attribution& attribution) {
    AnalyticsEvent event("iap_status");
    event.AddAttribute("sku", sku).AddAttribute("entity_name", name).AddAttribute("entity_source", source);
    AddIfKnown(event, "entity_id", iapId);
    Send(std::move(event), attribution);
}

void IapStatus(const PaymentTransaction& transaction, const std::string& name, const std::string& source) {
    // Uses the id of the attempt as "entity_id", the same as in "iap_started", so the steps of one
    // attempt can be joined.
    IapStatus(transaction.Sku, name, source, transaction.Id, transaction.Attribution);
}

void IapPurchased(int iapNumber, const std::string& sku, const std::string& iapId, const std::string& currencyCode,
                  double configPrice, const Attribution& attribution) {
    AnalyticsEvent event("iap_purchased");
    event.AddMetric("iap_number", iapNumber).AddAttribute("sku", sku).AddAttribute("entity_id", iapId);
    // The number and the price are metrics; the texts are attributes. "usd_price" takes the
    // configured price, whatever the currency code says.
    event.AddAttribute("currency_code", currencyCode).AddMetric("usd_price", configPrice);
    Send(std::move(event), attribution);
}

void IapValidationFailed(const std::string& sku, const std::string& iapId, const std::string& validationResult,
                         const Attribution& attribution) {
    AnalyticsEvent event("iap_validation_failed");
    event.AddAttribute("sku", sku).AddAttribute("entity_id", iapId).AddAttribute("entity_source", validationResult);
    Send(std::move(event), attribution);
}

void IapCancelled(const PaymentTransaction& transaction) {
    AnalyticsEvent event("iap_cancelled");
    event.AddAttribute("sku", transaction.Sku).AddAttribute("entity_id", transaction.Id);
    Send(std::move(event));
}

void IapError(const std::string& error, const std::string& sku, const std::string& iapId,
              const std::string& currencyCode) {
    AnalyticsEvent event("iap_error");
    event.AddAttribute("error", error);
    // An error can occur before a product or an attempt is known, so these three are added only if
    // given.
    AddIfKnown(event, "sku", sku);
    AddIfKnown(event, "entity_id", iapId);
    AddIfKnown(event, "currency_code", currencyCode);
    Send(std::move(event));
}

}  // namespace DeduzUrazod::PaymentAnalytics
