#include "engine/services/payments/payment.h"

#include <fmt/format.h>

namespace DeduzUrazod {

std::string PaymentResult::ToString() const {
    const std::string name = EnumerationText(typeOf<PaymentState>, static_cast<int>(state));
    if (!transaction) return "PaymentResult: " + name;
    std::string text =
        fmt::format("PaymentResult: {}\n SKU: {}\n PayState: {}", transaction->Id, transaction->Sku, name);
    if (!paymentId.empty()) text += "\n Id: " + paymentId;
    return text;
}

}  // namespace DeduzUrazod
