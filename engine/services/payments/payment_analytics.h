// Analytics events for purchases, from the press of the button to the payment.
#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/services/payments/payment.h"

namespace DeduzUrazod::PaymentAnalytics {

using Attribution = std::optional<std::map<std::string, std::string>>;

void IapStarted(const PaymentTransaction& transaction);
// Reports a step of the purchase, such as "start_consume" or "transaction_finished". `iapId` may be empty.
void IapStatus(const std::string& sku, const std::string& name, const std::string& source,
               const std::string& iapId = {}, const Attribution& attribution = {});
void IapStatus(const PaymentTransaction& transaction, const std::string& name, const std::string& source);
void IapPurchased(int iapNumber, const std::string& sku, const std::string& iapId, const std::string& currencyCode,
                  double configPrice, const Attribution& attribution);
void IapValidationFailed(const std::string& sku, const std::string& iapId, const std::string& validationResult,
                         const Attribution& attribution);
void IapCancelled(const PaymentTransaction& transaction);
void IapError(const std::string& error, const std::string& sku = {}, const std::string& iapId = {},
              const std::string& currencyCode = {});

}  // namespace DeduzUrazod::PaymentAnalytics
