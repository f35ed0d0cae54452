// Has the backend validate the receipt of each purchase; only then does it count as revenue. The player already has
// what they bought. Receipts wait in a file until the server has answered, whatever the result.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/services/payments/in_app_product.h"
#include "engine/services/payments/payment.h"
#include "platform/base/task.h"
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {

enum class ValidationResult {
    Unknown = 0,
    Passed = 1,
    Failed = 2,
    NotVerified = 3,
    HackerAttack = 4,
    ConnectionError = 5,
    DuplicatedTransaction = 6,
};

struct ValidationRequestModel {
    ValidationRequestModel() = default;
    explicit ValidationRequestModel(const PaymentResult& result);

    std::string IapId, Sku, PaymentId;
    Json ReceiptDict;
    std::string ReceiptBase64;
    std::optional<std::map<std::string, std::string>> Attribution;

    Json Receipt() const { return ReceiptDict.IsNull() ? Json(ReceiptBase64) : ReceiptDict; }
    static void Describe();
};

struct ValidationResponse {
    ValidationResult result = ValidationResult::Unknown;  // after a ConnectionError, the receipt stays queued
    std::string iapId;                                    // the purchase that was validated
};

class IValidationRequestProvider {
  public:
    virtual ~IValidationRequestProvider() = default;
    virtual Task<ValidationResponse> Execute(std::string paymentService, InAppProductType type,
                                             ValidationRequestModel request) = 0;
};

class PaymentManager;

class PaymentValidationManager final : public Owner {
  public:
    PaymentValidationManager(std::string paymentService, PaymentManager& manager);
    void Add(const ValidationRequestModel& model);  // on disk when it returns
    bool TryStartValidation();                      // validates all queued receipts, one by one

  private:
    Task<> ValidateAll();
    Task<> Validate(std::shared_ptr<ValidationRequestModel> receipt);
    std::shared_ptr<ValidationRequestModel> Next(const std::set<std::string>& asked) const;

    const std::string paymentService_;
    PaymentManager& manager_;
    PersistedJson<std::vector<std::shared_ptr<ValidationRequestModel>>> queue_;
    Task<> validating_;
};

}  // namespace DeduzUrazod
