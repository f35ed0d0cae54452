/*
 * Describes a payment result for the log, where the purchase token appears only as its SHA-256
 * hash.
 */
#include "engine/services/payments/payment.h"

#include <fmt/format.h>

#include "platform/digests/digests.h"

namespace DeduzUrazod {

std::string HashOf(const std::string& receipt) { return digests::Hex(digests::Of(digests::Kind::Sha256, receipt)); }

std::string PaymentResult::ToString() const {
    const std::string name = EnumerationText(typeOf<PaymentState>, static_cast<int>(state));
    // Without an attempt there is no id or SKU to print, so the text ends after the state.
    if (!transaction) return "PaymentResult: " + name;
    std::string text =
        fmt::format("PaymentResult: {}\n SKU: {}\n PayState: {}", transaction->Id, transaction->Sku, name);
    if (!paymentId.empty()) text += "\n Id: " + paymentId;
    const std::string token = receipt.TextOf("purchaseToken");
    if (!token.empty()) text += "\n Receipt: " + HashOf(token);
    return text;
}

}  // namespace DeduzUrazod
